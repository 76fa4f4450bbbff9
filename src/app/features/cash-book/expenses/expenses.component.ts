/*
 * Shows a page of expenses next to totals for the whole period, which come from two separate
 * requests. Filter signals hold the choice, and onFilterChange sends both requests from them.
 * Creating, changing and cancelling all report back through the expense service's change stream,
 * where takeOver decides between replacing one row and asking anew. The totals also refresh when
 * lost entries change. The panel and the cancel question are each driven by a signal that is null
 * while closed.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Ban, Pencil, Plus, Search } from 'lucide';
import { catchError, EMPTY, Subject, switchMap } from 'rxjs';

import {
  BUILT_IN_EXPENSE_CATEGORIES,
  isPersonalExpenseCategory,
} from '../../../core/data/expense-categories';
import { ExpenseCategoryService } from '../../../core/data/expense-category.service';
import { ExpenseService } from '../../../core/data/expense.service';
import { dateText } from '../../../core/days/days';
import { dayByClock } from '../../../core/days/today';
import { cashBookTexts } from '../../../core/i18n/cash-book-texts';
import { cashDialogsTexts } from '../../../core/i18n/cash-dialogs-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { Expense } from '../../../core/records/cash';
import { LostEntries } from '../../../core/server/lost-entries';
import { asFigure } from '../../../core/text/direction';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { InlineQuestionComponent } from '../../../ui/inline-question/inline-question.component';
import { DayRangeComponent } from '../../../ui/list/day-range/day-range.component';
import { ListFrameComponent } from '../../../ui/list/list-frame/list-frame.component';
import { PagedList } from '../../../ui/list/paged-list';
import { BaseMoneyPipe } from '../../../ui/pipes/money.pipes';
import { ExpensePanelComponent } from './expense-panel/expense-panel.component';
import { ExpenseTotalComponent } from './expense-total.component';
import {
  categoryChips,
  defaultPeriod,
  filterOperatingCategories,
  renderTotal,
} from './expense-totals';

addTexts(cashBookTexts, cashDialogsTexts);

const PAGE_SIZE = 25;

/** What the shop has spent over a period, by category; expenses are entered, changed and cancelled here. */
@Component({
  selector: 'app-expenses',
  imports: [
    AmountComponent,
    BaseMoneyPipe,
    BusyComponent,
    DayRangeComponent,
    ExpensePanelComponent,
    ExpenseTotalComponent,
    FieldComponent,
    IconDirective,
    InlineQuestionComponent,
    ListFrameComponent,
    NgTemplateOutlet,
    TextDirective,
  ],
  templateUrl: './expenses.component.html',
  styleUrl: './expenses.component.css',
})
export class ExpensesComponent {
  protected readonly icons = { ban: Ban, pencil: Pencil, plus: Plus, search: Search };

  private readonly expenses = inject(ExpenseService);
  protected readonly categories = inject(ExpenseCategoryService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);

  /**
   * Both ends derive from the current day: on 2025-03-14 the period runs from 2025-01-01 to
   * 2025-03-31.
   */
  protected readonly filterFrom = dayByClock((today) => defaultPeriod(today).from);
  protected readonly filterTo = dayByClock((today) => defaultPeriod(today).to);
  protected readonly filterSearch = signal('');
  protected readonly filterCategory = signal('');

  /**
   * One saving state serves all rows, so only one cancellation can run at a time.
   */
  protected readonly cancelling = new FormSaving({ inList: true });
  /**
   * Filters are read at the moment a page is asked for, so setting one has to be followed by
   * onFilterChange. The search is trimmed, which makes a lone blank the same as no search.
   */
  protected readonly list = new PagedList((page) => {
    // What went wrong on the list before is no news any more.
    this.cancelling.refuse('');
    return this.expenses.getAll(
      page,
      PAGE_SIZE,
      this.filterFrom(),
      this.filterTo(),
      this.filterSearch().trim(),
      this.filterCategory(),
    );
  });

  /**
   * Each emission asks for the summary of the current period. switchMap drops a reply still on its
   * way, so a slow answer for an earlier period cannot replace a newer one. The error is caught
   * inside the inner request; caught outside, the first failure would end the stream and later
   * emissions would do nothing. toSignal subscribes right here, before the constructor emits,
   * which matters because a Subject does not replay.
   */
  private readonly summaryAsked = new Subject<void>();
  /** Of the whole period, whatever is searched for. A failure leaves the one before. */
  private readonly summary = toSignal(
    this.summaryAsked.pipe(
      switchMap(() =>
        this.expenses.getSummary(this.filterFrom(), this.filterTo()).pipe(catchError(() => EMPTY)),
      ),
    ),
  );
  /**
   * Undefined until the first summary has arrived.
   */
  protected readonly periodTotal = computed(() => {
    const summary = this.summary();
    return summary && renderTotal(this.money, summary.currencyTotals, summary.totalBaseAmount);
  });
  /**
   * Empty until the first summary has arrived, so the filter then offers just the categories in
   * service.
   */
  protected readonly categoryChips = computed(() => {
    const summary = this.summary();
    return summary ? categoryChips(this.money, summary) : [];
  });

  protected readonly dateText = dateText;
  protected readonly isPersonalExpenseCategory = isPersonalExpenseCategory;
  protected readonly personalCategories =
    BUILT_IN_EXPENSE_CATEGORIES.filter(isPersonalExpenseCategory);
  protected readonly filterOperatingCategories = computed(() =>
    filterOperatingCategories(this.categories.operatingCategories(), this.categoryChips()),
  );

  /** What the panel holds while it is open: an expense to change, or none for a new one. */
  protected readonly panel = signal<{ expense: Expense | null } | null>(null);

  /** The row that is asked about. */
  protected readonly confirmCancelId = signal<number | null>(null);
  /**
   * Tells which row the shared saving state belongs to. It keeps its value after the reply, so
   * whether a cancellation is running is known from cancelling.busy().
   */
  protected readonly cancellingId = signal<number | null>(null);

  constructor() {
    this.categories.load();
    // Doubles as the first load. The list, the summary stream and the filters are fields, so they
    // exist by now.
    this.onFilterChange();
    // Also from the quick actions, and from a panel that was closed before the reply came.
    this.expenses.changes$
      .pipe(takeUntilDestroyed())
      .subscribe((expense) => this.takeOver(expense));
    // Only the summary is asked for on this signal; the list is not touched by this subscription.
    inject(LostEntries)
      .changes$.pipe(takeUntilDestroyed())
      .subscribe(() => this.summaryAsked.next());
  }

  /**
   * Goes back to the first page, since the page being viewed may not exist under the new filters.
   */
  protected onFilterChange(): void {
    this.list.first();
    this.summaryAsked.next();
  }

  protected openAddPanel(): void {
    // The wrapper object means open, and the null inside it means a new expense; a bare null would
    // mean closed.
    this.panel.set({ expense: null });
  }

  protected openEditPanel(expense: Expense): void {
    this.panel.set({ expense });
  }

  protected closeAddPanel(): void {
    this.panel.set(null);
  }

  protected askCancel(id: number): void {
    this.confirmCancelId.set(id);
  }

  protected dismissCancel(): void {
    this.confirmCancelId.set(null);
  }

  /**
   * Success needs no handling here: the cancelled expense comes back through changes$ and takeOver
   * puts it into its row. Only the failure text is supplied.
   */
  protected confirmCancel(expense: Expense): void {
    // A second press while a request is running is ignored, which also keeps cancellingId on the
    // row that was sent.
    if (this.cancelling.busy()) return;
    this.confirmCancelId.set(null);
    this.cancellingId.set(expense.id);
    this.cancelling.send(this.expenses.cancel(expense), () =>
      this.texts.instant('expenseCancelFailed'),
    );
  }

  /**
   * An expense without a currency of its own is taken to be in the base currency.
   */
  protected formatAmount({ amount, currencyMode }: Expense): string {
    return this.money.formatInCurrency(amount, currencyMode ?? this.money.getBaseCurrency());
  }

  /**
   * False for an expense without a currency, in line with formatAmount.
   */
  protected isInOtherCurrency({ currencyMode }: Expense): boolean {
    return !!currencyMode && currencyMode !== this.money.getBaseCurrency();
  }

  /** It lies over the amount, so it names it. */
  protected cancelQuestion(expense: Expense): string {
    return `${this.texts.instant('cancelExpenseConfirm')} ${asFigure(this.formatAmount(expense))}`;
  }

  protected purchaseNote(id: number): string {
    return fillText(this.texts.instant('extraCostOfPurchase'), { id });
  }

  /** A cancelled expense stays where it was. */
  private takeOver(expense: Expense | null): void {
    // With no expense given there is no row to replace, so the list has to be loaded.
    if (!expense) {
      this.list.load();
      return;
    }
    // A new or changed expense may belong on another page or fall outside the filters, so its
    // place cannot be worked out here and both requests are sent again.
    if (expense.status !== 'CANCELLED') {
      this.onFilterChange();
      return;
    }
    // Swapping the one row keeps page and order without a list request. The period's totals did
    // change, so the summary is still asked for.
    this.list.change((row) => (row.id === expense.id ? expense : row));
    this.summaryAsked.next();
  }
}
