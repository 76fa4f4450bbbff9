import { isPersonalExpenseCategory } from '../../../core/data/expense-categories';
import { calendarDayKey } from '../../../core/days/days';
import type { CurrencyService } from '../../../core/money/currency.service';
import type { ExpenseCurrencyTotal, ExpenseSummary } from '../../../core/records/cash';
import type { Day } from '../../../core/records/values';

/** What was spent, in the currencies it was paid in, and what that comes to in the base currency. */
export interface RenderedTotal {
  native: string[];
  basePrefix: '' | '≈' | '=';
  /** Null where it would only repeat the amount. */
  base: string | null;
}

export interface CategoryChip {
  category: string;
  count: number;
  total: RenderedTotal;
}

/** From New Year to the end of this month. */
export function defaultPeriod(today: Day): { from: Day; to: Day } {
  const [year = 0, month = 0] = today.split('-').map(Number);
  return {
    from: calendarDayKey(new Date(year, 0, 1)),
    to: calendarDayKey(new Date(year, month, 0)),
  };
}

export function renderTotal(
  money: CurrencyService,
  currencyTotals: readonly ExpenseCurrencyTotal[] | undefined,
  totalBaseAmount: number,
): RenderedTotal {
  const totals = currencyTotals ?? [];
  const isInBase = totals.length === 1 && totals[0].currency === money.getBaseCurrency();
  return {
    native: totals.map(({ currency, totalAmount }) =>
      money.formatInCurrency(totalAmount, currency),
    ),
    basePrefix: totals.length > 1 ? '=' : totals.length === 1 ? '≈' : '',
    base: isInBase ? null : money.formatBase(totalBaseAmount),
  };
}

export function categoryChips(money: CurrencyService, summary: ExpenseSummary): CategoryChip[] {
  return (summary.breakdown ?? []).map(({ category, count, currencyTotals, totalBaseAmount }) => ({
    category,
    count,
    total: renderTotal(money, currencyTotals, totalBaseAmount),
  }));
}

/** With what occurs in the period but is no choice any more, such as a type that was deleted. */
export function filterOperatingCategories(
  offered: readonly string[],
  chips: readonly CategoryChip[],
): string[] {
  const others = chips
    .map(({ category }) => category)
    .filter(
      (category) =>
        category &&
        category !== 'PurchaseCost' &&
        !isPersonalExpenseCategory(category) &&
        !offered.includes(category),
    );
  return [...offered, ...others];
}
