/*
 * Lets a posted sale be corrected and sends the correction through the `editing` object the page
 * supplies. The lines and sums live in a `SaleEdit`, the remaining fields in signals of this
 * component, and `RecordEdit` ties both together through its callbacks. `ngOnInit` hands the sale
 * to the record, and `show()` fills the state that `edit` and much else here rely on. `submit()`
 * then checks the input, asks once more if lines were changed, and saves with the revision the
 * record provides.
 */
import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Lock, Pencil, Plus, X } from 'lucide';
import { catchError, map, of } from 'rxjs';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { ProductService } from '../../../core/data/product.service';
import { dateText } from '../../../core/days/days';
import { ProductIndex } from '../../../core/goods/product-index';
import { addTexts, type TextKey } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { posTexts } from '../../../core/i18n/pos-texts';
import { salesHistoryTexts } from '../../../core/i18n/sales-history-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { Client } from '../../../core/records/accounts';
import type { Sale, SaleEditRequest } from '../../../core/records/sales';
import type { DateTime } from '../../../core/records/values';
import { asFigure } from '../../../core/text/direction';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { RecordEdit } from '../../../ui/form/record-edit';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { InlineQuestionComponent } from '../../../ui/inline-question/inline-question.component';
import { NumberDirective } from '../../../ui/number/number.directive';
import { MoneyInPipe } from '../../../ui/pipes/money.pipes';
import { ClientPickerComponent } from '../../pos/client-picker/client-picker.component';
import { LineProductComponent } from './line-product/line-product.component';
import { type EditLine, SaleEdit, type SaleEditFields } from './sale-edit';
import type { SaleEditing } from './sale-editing';

// Runs once as the module loads, before any instance looks up a text.
addTexts(posTexts, salesHistoryTexts);

/** As a date and time field holds it, to the minute. */
const fieldTime = (time: Date | DateTime) => dateText(time, 'isoClock').replace(' ', 'T');

/** What the dialog holds of a sale beside its lines and sums. */
const fieldsOf = (sale: Sale) => ({
  client: sale.clientId
    ? { id: sale.clientId, name: sale.clientName ?? '', phoneNumber: sale.clientPhone }
    : null,
  saleDate: fieldTime(sale.saleDate),
  settleRemainderAsDiscount: sale.settlementDiscountAmount > 0,
  notes: sale.notes ?? '',
  /** Never typed here, but another one may have rounded it. */
  total: sale.totalAmount,
});

/**
 * The lines and sums of `SaleEdit` joined with the fields above: one shape for the sale as stored
 * and as typed.
 */
type SaleFields = SaleEditFields & ReturnType<typeof fieldsOf>;

/**
 * Cuts a picked client down to the three fields that `fieldsOf` builds, so the stored and the
 * typed client have the same shape.
 */
const clientOf = (client: Client | null): SaleFields['client'] =>
  client && { id: client.id, name: client.name, phoneNumber: client.phoneNumber };

/** Corrects a posted sale. The page makes it anew for each sale and sends the request. */
@Component({
  selector: 'app-edit-sale-modal',
  imports: [
    AmountComponent,
    BannerComponent,
    BusyComponent,
    ClientPickerComponent,
    DialogComponent,
    FieldComponent,
    IconDirective,
    InlineQuestionComponent,
    LineProductComponent,
    MoneyInPipe,
    NumberDirective,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './edit-sale-modal.component.html',
  styleUrl: './edit-sale-modal.component.css',
})
export class EditSaleModalComponent implements OnInit {
  protected readonly icons = { lock: Lock, plus: Plus, x: X };

  readonly sale = input.required<Sale>();
  readonly editing = input.required<SaleEditing>();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);
  private readonly clientLedgerEnabled =
    inject(ClientConfigService).isFeatureEnabled('clientLedger');
  protected readonly icon = Pencil;

  /**
   * The error is caught before the mapping, so a failed lookup also ends in an empty index. The
   * dialog stays usable, and lines already sold still have their own names.
   */
  protected readonly products = toSignal(
    inject(ProductService)
      .getProductsForLookup()
      .pipe(
        catchError(() => of([])),
        map((products) => new ProductIndex(products)),
      ),
    { initialValue: new ProductIndex([]) },
  );

  /**
   * The sale and its edit are replaced in one step, so the sums never belong to a different sale
   * record than the one beside them. `show()` is the one place that sets it.
   */
  private readonly state = signal<{ sale: Sale; edit: SaleEdit } | null>(null);
  protected readonly client = signal<Client | null>(null);
  protected readonly saleDate = signal('');
  /** Half of a date is none, and would pass for an empty field. */
  protected readonly isDateUnfinished = signal(false);
  protected readonly settleRemainderAsDiscount = signal(false);
  protected readonly saleNote = signal('');

  protected readonly showLineChangeConfirm = signal(false);
  /** What is wrong before anything is sent. */
  protected readonly problem = signal('');

  protected readonly heading = computed(
    () => `${this.texts.instant('editSale')} ${asFigure(`#${this.sale().id}`)}`,
  );
  /**
   * A sale without a currency mode is shown in the base currency.
   */
  protected readonly code = computed(
    () => this.sale().currencyMode ?? this.money.getBaseCurrency(),
  );
  /**
   * Both sides are cut to the minute, so a sale stored at 10:00:30 does not count as moved while
   * the field says 10:00. An empty field does not count as moved either.
   */
  protected readonly saleDateMoved = computed(
    () => !!this.saleDate() && this.saleDate() !== fieldTime(this.state()!.sale.saleDate),
  );
  /**
   * An unpaid remainder is a debt just where the client ledger is switched on; elsewhere no client
   * is demanded for it.
   */
  protected readonly saleHasDebt = () => this.clientLedgerEnabled && this.edit.shortfall() > 0;

  /**
   * `read` gives the fields of a stored sale, `typed` the same fields as they stand in the dialog,
   * and `show` puts a sale and typed values on the screen. `names` pairs each field with a label
   * and, where needed, a way to put its value into words. A field added to `SaleFields` has to be
   * considered in each of them.
   */
  private readonly record = new RecordEdit<Sale, SaleFields>({
    // A separate `SaleEdit` works out the stored sale's fields the same way as the typed ones,
    // without disturbing the edit in progress.
    read: (sale) => ({
      ...fieldsOf(sale),
      ...new SaleEdit(sale, this.money).fields(),
    }),
    typed: () => ({
      client: clientOf(this.client()),
      saleDate: this.saleDate(),
      settleRemainderAsDiscount: this.settleRemainderAsDiscount(),
      notes: this.saleNote(),
      total: this.state()!.sale.totalAmount,
      ...this.edit.fields(),
    }),
    show: (sale, typed) => this.show(sale, typed),
    names: {
      lines: ['items', (lines) => lines.map((line) => this.lineText(line))],
      client: ['client', (client, texts) => client?.name ?? texts.instant('walkInCustomer')],
      saleDate: ['saleDate', (time) => time.replace('T', ' ')],
      notes: 'saleNote',
      discount: ['discount', ({ type, value }) => (type === 'NONE' ? '' : String(value ?? ''))],
      rate: 'currencyRate',
      amountToCharge: 'grandTotal',
      total: 'grandTotal',
      paid: ['amountPaid', (paid, texts) => String(paid?.amount ?? texts.instant('paid'))],
      settleRemainderAsDiscount: 'settleRemainderAsDiscount',
    },
    hasSums: true,
  });

  /**
   * Throws while the state is still null, so nothing may use it before `ngOnInit` has run.
   */
  protected get edit(): SaleEdit {
    return this.state()!.edit;
  }

  /**
   * A required input has no value yet in the constructor, so the start has to wait until here.
   */
  ngOnInit(): void {
    const sale = this.sale();
    this.record.begin(sale, this.editing().present(sale.id));
  }

  private show(sale: Sale, typed: Partial<SaleFields>): void {
    const edit = new SaleEdit(sale, this.money);
    // Typed lines and sums go in before the edit is published in `state`, so the template does not
    // see it half filled.
    edit.take(typed);
    this.state.set({ sale, edit });
    // Typed values win over the sale's, field by field: with `{ notes: 'x' }` the note is 'x' and
    // the client and date come from the sale.
    const fields = { ...fieldsOf(sale), ...typed };
    // Only who it is counts here.
    this.client.set(fields.client as Client | null);
    this.saleDate.set(fields.saleDate);
    this.settleRemainderAsDiscount.set(fields.settleRemainderAsDiscount);
    this.saleNote.set(fields.notes);
  }

  private lineText({ sold, productId, quantity, price }: EditLine): string {
    // The name kept with the sold line comes first, a custom one before the product's. A line
    // without `sold` is looked up in the catalogue, and a dash stands in when that finds nothing.
    const name = sold?.customName ?? sold?.productName ?? this.products().product(productId)?.name;
    // An empty price skips the conversion and appears as 0, as does an empty quantity: `Tea × 0 ·
    // 0`.
    const shown = price && this.edit.amounts.shown(price);
    return `${name ?? '—'} × ${quantity ?? 0} · ${shown ?? 0}`;
  }

  protected rateHint(): TextKey {
    return this.edit.amounts.isRateEditable
      ? 'editSaleCurrencyModeLockedHint'
      : 'editSaleRateLockedBaseHint';
  }

  /**
   * Taken afresh on each call, so the limit moves on while the dialog is open. A `computed` would
   * keep its first result, as no signal is read here.
   */
  protected latestTime(): string {
    return fieldTime(new Date());
  }

  protected isDateInFuture(): boolean {
    // Both texts have the same fixed layout, so comparing them as strings compares the times:
    // `2025-03-14T14:06` is after `2025-03-14T14:05`. A date left alone passes even if this
    // device's clock is behind it.
    return this.saleDateMoved() && this.saleDate() > this.latestTime();
  }

  /**
   * A debt without a client is not among these conditions; `submit()` handles it, because it has a
   * message to show for it.
   */
  protected isInvalid(): boolean {
    return (
      !this.edit.areLinesComplete() ||
      !this.edit.amounts.isRateGood() ||
      this.isDateUnfinished() ||
      this.isDateInFuture()
    );
  }

  protected roundingHint(): string {
    const rounding = this.edit.rounding();
    if (rounding === 0) return '';
    // The sign picks the wording and the amount is shown without it: a rounding of -3 gives the
    // deficit text with 3.
    const amount = this.money.formatInCurrency(Math.abs(rounding), this.code());
    const key = rounding > 0 ? 'roundingHintExtra' : 'roundingHintDeficit';
    return fillText(this.texts.instant(key), { amount });
  }

  /**
   * With changed lines this runs twice: the first call raises the question and stops, and the
   * second, with the question showing, sends.
   */
  protected submit(): void {
    if (this.editing().busy() || this.isInvalid()) return;
    const needsClient = this.saleHasDebt() && !this.client();
    // Written on each attempt, so an earlier message disappears once a client has been chosen.
    this.problem.set(needsClient ? this.texts.instant('debtRequiresPartySelection') : '');
    if (needsClient) return;
    // Comes after the check for a client, so nobody confirms a change that could not be sent
    // anyway.
    if (this.edit.linesTouched() && !this.showLineChangeConfirm()) {
      this.showLineChangeConfirm.set(true);
      return;
    }
    this.showLineChangeConfirm.set(false);
    // Read once, so the save and the request inside its callback use the same object and sale id
    // even if the inputs change in between.
    const editing = this.editing();
    const { id } = this.sale();
    // The request is built inside the callback, where the record supplies the revision to send
    // with it.
    editing.save(this.record.save((revision) => editing.edit(id, { ...this.request(), revision })));
  }

  /**
   * The date goes along only if it was moved. The field has no seconds, so they are added:
   * `2025-03-14T09:30` is sent as `2025-03-14T09:30:00`.
   */
  private request(): SaleEditRequest {
    const clientId = this.client()?.id;
    const notes = this.saleNote().trim();
    return {
      ...(clientId && { clientId }),
      ...(this.saleDateMoved() && { saleDate: `${this.saleDate()}:00` }),
      settleRemainderAsDiscount: this.settleRemainderAsDiscount(),
      ...(notes && { notes }),
      ...this.edit.request(),
    };
  }
}
