/*
 * Turns the records of a cash shift into what the screens show: times, a duration, cash, the
 * signed difference with its tone, and the rows of a tab. The shift list and the panel of one
 * shift share these functions, so both show the same figures. Nothing is kept between calls; the
 * currency service and the formatter are passed in by the caller. For the rows, a common base
 * comes from row(), and the branch for the tab overrides what differs.
 */
import { isPersonalExpenseCategory, shortExpenseIcon } from '../../../core/data/expense-categories';
import { dateText, readTime } from '../../../core/days/days';
import type { TextKey } from '../../../core/i18n/dictionary';
import type { CurrencyService } from '../../../core/money/currency.service';
import type { Shift, ShiftDetail } from '../../../core/records/cash';
import type { DateTime } from '../../../core/records/values';
import type { Fact } from '../../../ui/facts/facts.component';

export type ShiftTab = 'sales' | 'purchases' | 'expenses';

/** A sale, purchase or expense of a shift. */
export interface ShiftRow {
  id: number;
  name: string;
  /** Who it was with, or what is noted on it. */
  more: string | null;
  badges: TextKey[];
  time: DateTime;
  /** In the base currency, whatever it was paid in. */
  amount: number;
  isCancelled: boolean;
  isReturn: boolean;
}

export function shortTime(time: DateTime | null | undefined): string {
  return time ? `${dateText(time, 'date')} ${dateText(time, 'clock')}` : '—';
}

/** An open shift lasts until now. */
export function duration({ openedAt, closedAt }: Shift, now = new Date()): string {
  const start = readTime(openedAt);
  if (!start) return '—';
  // A closing time that cannot be read counts like a missing one.
  const end = (closedAt && readTime(closedAt)) || now;
  // Cut, not rounded: 09:00 to 14:05 is 305 minutes and gives "5h 5m", while 59 minutes and 50
  // seconds gives "59m".
  const minutes = Math.trunc((end.getTime() - start.getTime()) / 60_000);
  const hours = Math.trunc(minutes / 60);
  return hours >= 1 ? `${hours}h ${minutes % 60}m` : `${minutes}m`;
}

/** Cash as it was counted: the same notes would be worth something else today. */
export function cashText(
  money: CurrencyService,
  amount: number | null,
  rate: number | null | undefined,
): string {
  // Without a rate, or with a rate of 0, the amount is formatted as any other money is at the
  // moment.
  if (!rate) return money.format(amount);
  // The mode is the one on screen, but the rate is the recorded one: 250 at a rate of 130 reads
  // 32,500 in pounds.
  const counted = { currencyMode: money.getModeValue(), currencyRate: rate };
  return money.formatInMode(money.toDocument(amount ?? 0, counted));
}

/** Cash that is missing has a minus; a drawer that is right has a plus, too. */
export function differenceText(
  difference: number | null | undefined,
  format: (amount: number) => string,
): string {
  // The sign is put on here and the formatter gets the absolute value, so there is never a second
  // minus. -5 gives "-" and 5, 0 gives "+" and 0, and null gives 0 without a sign.
  const sign = difference == null ? '' : difference < 0 ? '-' : '+';
  return sign + format(Math.abs(difference ?? 0));
}

export function differenceTone(difference: number | null | undefined): Fact['tone'] {
  // Null has to be told from 0 first: a drawer that was not counted is not a drawer that is right.
  if (difference == null) return undefined;
  if (difference === 0) return 'balance-zero';
  return difference > 0 ? 'up' : 'down';
}

export function shiftRows(shift: ShiftDetail, tab: ShiftTab): ShiftRow[] {
  if (tab === 'sales') {
    // row() is spread first so that the fields after it win. A cancelled return gets both badges,
    // "return" before "cancelled".
    return (shift.sales ?? []).map((sale) => ({
      ...row(sale),
      more: sale.clientName,
      badges: [...(sale.type === 'RETURN' ? (['return'] as const) : []), ...cancelled(sale)],
      time: sale.saleDate,
      isReturn: sale.type === 'RETURN',
    }));
  }
  if (tab === 'purchases') {
    return (shift.purchases ?? []).map((purchase) => ({
      ...row(purchase),
      more: purchase.supplierName,
      time: purchase.purchaseDate,
    }));
  }
  return (shift.expenses ?? []).map((expense) => ({
    ...row(expense),
    name: `${shortExpenseIcon(expense.category)} ${expense.category}`,
    more: expense.notes,
    badges: [
      ...(isPersonalExpenseCategory(expense.category) ? (['personalWithdrawals'] as const) : []),
      ...cancelled(expense),
    ],
    time: expense.expenseDate,
  }));
}

interface Recorded {
  id: number;
  status: string;
  baseAmount: number;
}

/**
 * The amount is baseAmount, not what was paid: a sale of 1,300,000 pounds at 130 is listed as
 * 10,000.
 */
function row(record: Recorded) {
  return {
    id: record.id,
    name: `#${record.id}`,
    badges: cancelled(record),
    amount: record.baseAmount,
    isCancelled: record.status === 'CANCELLED',
    isReturn: false,
  };
}

const cancelled = ({ status }: Recorded): TextKey[] =>
  status === 'CANCELLED' ? ['cancelled'] : [];
