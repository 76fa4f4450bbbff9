import { closeYear } from '../areas/accounting/closing.ts';
import { recordExpense } from '../areas/cash/expenses.ts';
import type { Happening } from './diary.ts';
import { sell } from './sales.ts';

/**
 * The first weeks, when the goods were not entered yet and the takings were written down in one sum.
 * That year was closed before there were partners: its earnings belong to nobody so far.
 */
export function ledgerDiary(today: string): Happening[] {
  const year = Number(today.slice(0, 4)) - 2;
  const takings: [day: string, amount: number][] = [
    ['10-15', 130],
    ['11-14', 175],
    ['12-13', 210],
  ];
  return [
    ...(takings.map(([day, unitPrice]) => ({
      at: `${year}-${day}T20:45:00`,
      run: (shop) => {
        const items = [{ productId: 1, quantity: 1, unitPrice, customName: 'بضاعة متنوعة' }];
        sell(shop, 430, 'USD', {}, { items });
        recordExpense(shop, {
          category: 'Rent',
          amount: 12,
          currencyMode: 'USD',
          currencyRate: 1,
          notes: null,
        });
      },
    })) satisfies Happening[]),
    { at: `${year + 1}-01-10T19:00:00`, run: (shop) => void closeYear(shop, year) },
  ];
}
