/*
 * Opens a dialog on the record that a journal entry refers to. On init the reference type picks
 * one service call, and its result lands in the one signal kept for that kind of record; the
 * template shows whatever signal is filled. A sale is shown as a PDF, the others as rows of facts,
 * and a purchase gets its table of goods as well. Loading and error state are shared by all kinds,
 * since one dialog makes one request.
 */
import {
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  type OnInit,
  output,
  signal,
  type WritableSignal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { from, type Observable } from 'rxjs';

import { ExpenseCategoryService } from '../../../../core/data/expense-category.service';
import { ExpenseService } from '../../../../core/data/expense.service';
import { PaymentService } from '../../../../core/data/payment.service';
import { PurchaseService } from '../../../../core/data/purchase.service';
import { dateText } from '../../../../core/days/days';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import type { Payment } from '../../../../core/records/accounts';
import type { Expense } from '../../../../core/records/cash';
import type { Purchase } from '../../../../core/records/purchases';
import { asFigure } from '../../../../core/text/direction';
import { SaleInvoiceFile } from '../../../../printing/sale-invoice-file.service';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { type Fact, FactsComponent } from '../../../../ui/facts/facts.component';
import { PdfViewComponent } from '../../../../ui/pdf-view/pdf-view.component';
import { StateComponent } from '../../../../ui/state/state.component';
import type { EntrySource } from '../journal/journal.component';
import { JournalWords } from '../journal/journal-words.service';
import { PurchaseLinesComponent } from './purchase-lines.component';

/** The sale, purchase, payment or expense behind a journal entry, to look at. */
@Component({
  selector: 'app-source-document',
  imports: [
    BannerComponent,
    DialogComponent,
    FactsComponent,
    PdfViewComponent,
    PurchaseLinesComponent,
    StateComponent,
  ],
  template: `
    <app-dialog
      closeOnEscape
      [width]="source().referenceType === 'SALE' ? 960 : 640"
      [heading]="heading()"
      (closed)="closed.emit()"
    >
      <app-banner [text]="sourceError()" />
      @if (sourceLoading()) {
        <app-state kind="loading" [heading]="texts.instant('accLoading')" />
      }
      @if (sourceInvoice(); as invoice) {
        <app-pdf-view [pdf]="invoice" />
      }
      @if (facts(); as rows) {
        <app-facts [rows]="rows" />
      }
      @if (sourcePurchase(); as purchase) {
        <app-purchase-lines [purchase]="purchase" />
      }
    </app-dialog>
  `,
  styles: `
    app-pdf-view {
      block-size: 78dvh;
    }
    app-purchase-lines {
      display: block;
      margin-block-start: var(--s4);
    }
  `,
})
export class SourceDocumentComponent implements OnInit {
  /**
   * Read once for the request, in `ngOnInit`. To look at another entry, create the component anew.
   */
  readonly source = input.required<EntrySource>();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  private readonly words = inject(JournalWords);
  private readonly money = inject(CurrencyService);
  private readonly invoices = inject(SaleInvoiceFile);
  private readonly purchases = inject(PurchaseService);
  private readonly payments = inject(PaymentService);
  private readonly expenses = inject(ExpenseService);
  private readonly categories = inject(ExpenseCategoryService);
  /**
   * Kept as a field because `fetch` runs from `ngOnInit`, outside the injection context, where
   * `takeUntilDestroyed` needs to be handed its `DestroyRef`.
   */
  private readonly destroyRef = inject(DestroyRef);

  /**
   * Starts as true, so that the loading state is there from the first render, before any answer.
   */
  protected readonly sourceLoading = signal(true);
  protected readonly sourceError = signal('');
  /**
   * Of this signal and the three after it, at most one is ever filled, because `ngOnInit` starts a
   * single request. Null means not loaded, or not this kind of document.
   */
  protected readonly sourceInvoice = signal<Blob | null>(null);
  protected readonly sourcePurchase = signal<Purchase | null>(null);
  private readonly sourcePayment = signal<Payment | null>(null);
  private readonly sourceExpense = signal<Expense | null>(null);
  /**
   * Turns the loaded record into rows. It stays null while nothing has arrived, after a failure,
   * and for a sale, whose invoice is not looked at here; the template then leaves the facts out.
   */
  protected readonly facts = computed(() => {
    const [purchase, payment] = [this.sourcePurchase(), this.sourcePayment()];
    const expense = this.sourceExpense();
    if (purchase) return this.purchaseFacts(purchase);
    if (payment) return this.paymentFacts(payment);
    return expense && this.expenseFacts(expense);
  });

  /**
   * Has to wait for init: a required input cannot be read in the constructor or in a field
   * initializer.
   */
  ngOnInit(): void {
    const { referenceType, referenceId: id } = this.source();
    switch (referenceType) {
      case 'SALE':
        // `from` gives the result of `load` the Observable shape that `fetch` takes, so that a
        // sale shares the loading, error and closing rules of the other kinds.
        return this.fetch(from(this.invoices.load(id)), this.sourceInvoice);
      case 'PURCHASE':
        return this.fetch(this.purchases.getById(id), this.sourcePurchase);
      case 'EXPENSE':
        return this.fetch(this.expenses.getById(id), this.sourceExpense);
      // Every type not named above is looked up as a payment. A new reference type with records of
      // its own needs a case here, or its id would be asked of the payment service.
      default:
        return this.fetch(this.payments.getById(id), this.sourcePayment);
    }
  }

  protected heading(): string {
    const { referenceType, referenceId } = this.source();
    // For a sale with the id 12 this is the label of `SALE`, a space, and `#12` as `asFigure`
    // returns it.
    return `${this.words.referenceTypeLabel(referenceType)} ${asFigure(`#${referenceId}`)}`;
  }

  /**
   * Runs the request and puts its answer into the given signal. `T` ties the two together, so a
   * purchase request cannot be paired with the expense signal.
   */
  private fetch<T>(request: Observable<T>, place: WritableSignal<T | null>): void {
    // What comes after the dialog was closed is nobody's any more.
    request.pipe(takeUntilDestroyed(this.destroyRef)).subscribe({
      // Loading ends together with the arrival of the document, so the spinner and the content do
      // not show side by side.
      next: (document) => {
        this.sourceLoading.set(false);
        place.set(document);
      },
      // The signal of the document stays null here, so the dialog is left with its heading and the
      // banner. Loading must end in this branch too, or the loading state would stand beside the
      // error.
      error: () => {
        this.sourceLoading.set(false);
        this.sourceError.set(this.texts.instant('accSourceLoadFailed'));
      },
    });
  }

  /**
   * A missing supplier is written as a dash, while empty notes are handed on as null. The goods
   * are not listed here: the template gives the same purchase to the table below.
   */
  private purchaseFacts(purchase: Purchase): Fact[] {
    return [
      { label: this.texts.instant('date'), value: dateText(purchase.purchaseDate, 'isoClock') },
      { label: this.texts.instant('supplier'), value: purchase.supplierName || '—' },
      this.status(purchase.status),
      { label: this.texts.instant('notes'), value: purchase.notes || null },
    ];
  }

  /**
   * Client and supplier, like the sale and the purchase, each have a row of their own, with null
   * for whatever the payment does not have. The amount is the one in base currency.
   */
  private paymentFacts(payment: Payment): Fact[] {
    // 12 becomes `#12`; null gives null, and so does 0, which therefore does not count as an id.
    const numbered = (id: number | null) => (id ? `#${id}` : null);
    return [
      { label: this.texts.instant('date'), value: dateText(payment.paymentDate, 'isoClock') },
      { label: this.texts.instant('receiptNumber'), value: payment.receiptNumber },
      { label: this.texts.instant('client'), value: payment.clientName || null },
      { label: this.texts.instant('supplier'), value: payment.supplierName || null },
      { label: this.texts.instant('amount'), value: this.money.formatBase(payment.baseAmount) },
      { label: this.texts.instant('accRefSale'), value: numbered(payment.saleId) },
      { label: this.texts.instant('accRefPurchase'), value: numbered(payment.purchaseId) },
      { label: this.texts.instant('notes'), value: payment.notes || null },
    ];
  }

  /**
   * The category goes through the service for its label, and the status through the same helper
   * that purchases use.
   */
  private expenseFacts(expense: Expense): Fact[] {
    return [
      { label: this.texts.instant('date'), value: dateText(expense.expenseDate, 'isoClock') },
      {
        label: this.texts.instant('category'),
        value: this.categories.categoryLabel(expense.category),
      },
      { label: this.texts.instant('amount'), value: this.money.formatBase(expense.baseAmount) },
      { label: this.texts.instant('recordedBy'), value: expense.username },
      this.status(expense.status),
      { label: this.texts.instant('notes'), value: expense.notes || null },
    ];
  }

  /**
   * Shared by purchases and expenses, so the table of names covers the codes of both.
   */
  private status(code: string): Fact {
    // `Partial` makes a lookup possibly undefined, which the fallback below relies on: a code
    // without a name here is shown as it came.
    const names: Partial<Record<string, string>> = {
      RECEIVED: this.texts.instant('received'),
      ACTIVE: this.texts.instant('active'),
      CANCELLED: this.texts.instant('cancelled'),
    };
    // Anything but `CANCELLED` counts as good, unknown codes included: `PENDING` would read
    // `PENDING` with the tone `up`.
    const tone = code === 'CANCELLED' ? 'down' : 'up';
    return { label: this.texts.instant('status'), value: names[code] ?? code, tone };
  }
}
