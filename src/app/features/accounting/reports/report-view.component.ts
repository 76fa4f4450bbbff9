/*
 * Turns one finished report into the lists and totals that its template shows. The parent hands in
 * the report and the safe's balance; the rest is derived from these through computed signals and
 * the functions of report-figures, so a new report or balance renews what depends on it. No report
 * is requested here: clicks leave as outputs, and the parent decides what opens.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, output } from '@angular/core';
import { ChartNoAxesColumn, ChevronRight } from 'lucide';

import { ExpenseCategoryService } from '../../../core/data/expense-category.service';
import { dateText } from '../../../core/days/days';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { CategoryRevenue } from '../../../core/records/reports';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { MoneyInPipe, MoneyPipe } from '../../../ui/pipes/money.pipes';
import { StateComponent } from '../../../ui/state/state.component';
import {
  barWidth,
  earnedFigures,
  formatMonthLabel,
  movedFigures,
  netIncomeFormula,
  owedFigures,
  type ShownReport,
  totalBusinessValue,
} from './report-figures';
import { RevenueBarsComponent } from './revenue-bars.component';

/** Only these have a picture here; the shop's own types bring theirs. */
const EXPENSE_ICONS: Readonly<Partial<Record<string, string>>> = {
  Personal: '👤',
  Hospitality: '☕',
  Utilities: '💡',
  Maintenance: '🔧',
  Other: '📦',
};

/** The figures of a period. First what was earned and what is in the drawer, then how that came about. */
@Component({
  selector: 'app-report-view',
  imports: [
    AmountComponent,
    IconDirective,
    MoneyInPipe,
    MoneyPipe,
    NgTemplateOutlet,
    RevenueBarsComponent,
    StateComponent,
  ],
  templateUrl: './report-view.component.html',
  styleUrl: './report-view.component.css',
  host: { '[class.is-settled]': 'owed().length === 0' },
})
export class ReportViewComponent {
  protected readonly icons = { chart: ChartNoAxesColumn, right: ChevronRight };

  readonly report = input.required<ShownReport>();
  /** Cash in the safe, in the base currency; null while unknown. */
  readonly safe = input.required<number | null>();
  readonly adjustmentsOpened = output();
  readonly categoryOpened = output<CategoryRevenue>();

  protected readonly texts = inject(TranslationService);
  private readonly expenseTypes = inject(ExpenseCategoryService);

  protected readonly figures = computed(() => this.report().figures);
  protected readonly earned = computed(() => earnedFigures(this.figures()));
  protected readonly owed = computed(() => owedFigures(this.figures()));
  protected readonly moved = computed(() => movedFigures(this.figures()));
  protected readonly formula = computed(() =>
    netIncomeFormula(this.figures(), (key) => this.texts.instant(key)),
  );
  /**
   * Stays null until the balance is known, even when the report is already there. A balance of 500
   * and stock worth 1000, with no debts, credits or assets, come to 1500.
   */
  protected readonly worth = computed(() => totalBusinessValue(this.figures(), this.safe()));
  /**
   * A missing list becomes an empty one. Each day keeps its own fields and gains the label that a
   * bar needs.
   */
  protected readonly days = computed(() =>
    (this.figures().dailyRevenue ?? []).map((day) => ({
      ...day,
      label: dateText(day.date, 'monthDay'),
    })),
  );
  /**
   * Month 3 of 2026 is labelled "Mar 2026".
   */
  protected readonly months = computed(() =>
    (this.figures().monthlyRevenue ?? []).map((month) => ({
      ...month,
      label: formatMonthLabel(month),
    })),
  );
  protected readonly categories = computed(() => this.figures().categoryBreakdown ?? []);
  protected readonly expenses = computed(() => this.figures().expensesBreakdown ?? []);
  /**
   * All three must hold: no days, no top products (null or an empty list) and no sales. Expenses
   * are not looked at.
   */
  protected readonly isEmpty = computed(
    () =>
      this.days().length === 0 &&
      !this.figures().topProducts?.length &&
      this.figures().salesCount === 0,
  );

  protected getCategoryLabel(name: string): string {
    return this.texts.categoryLabel(name);
  }

  /**
   * Measured against the largest category, not the sum: revenues of 80 and 20 give 100 and 25
   * percent.
   */
  protected getCategoryBarWidth(amount: number): number {
    const all = this.categories().map(({ revenue }) => revenue);
    return barWidth(amount, all);
  }

  /**
   * The least width is 4 percent here instead of the usual 2: beside an expense of 200, one of 4
   * would get 2 and is raised to 4.
   */
  protected getExpenseBarWidth(amount: number): number {
    const all = this.expenses().map(({ totalAmount }) => totalAmount);
    return barWidth(amount, all, 4);
  }

  /**
   * The built-in picture wins over the service's. Only null or undefined passes on to the next
   * choice.
   */
  protected getExpenseCategoryIcon(category: string): string {
    return EXPENSE_ICONS[category] ?? this.expenseTypes.iconFor(category) ?? '💸';
  }

  protected getExpenseCategoryLabel(category: string): string {
    return this.expenseTypes.categoryLabel(category);
  }
}
