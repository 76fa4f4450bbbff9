import type { CurrencyService } from '../../../core/money/currency.service';
import type { ExpenseCurrencyTotal } from '../../../core/records/cash';
import { defaultPeriod, filterOperatingCategories, renderTotal } from './expense-totals';

/**
 * Each formatter leaves its own mark on the amount, so the expected texts show which one produced
 * them.
 */
const money = {
  getBaseCurrency: () => 'USD',
  formatInCurrency: (amount, code) => `${amount} ${code}`,
  formatBase: (amount) => `${amount} base`,
} as Partial<CurrencyService> as CurrencyService;

const dollars: ExpenseCurrencyTotal = { currency: 'USD', totalAmount: 20 };
const pounds: ExpenseCurrencyTotal = { currency: 'SYP', totalAmount: 1400 };

// A lone base currency keeps its prefix but has a null base, so nothing is repeated. One foreign
// currency gives '≈', several give '='.
it.each([
  ['base currency alone', [dollars], ['20 USD'], '≈', null],
  ['other currency', [pounds], ['1400 SYP'], '≈', '30 base'],
  ['both', [dollars, pounds], ['20 USD', '1400 SYP'], '=', '30 base'],
  ['nothing', [], [], '', '30 base'],
  ['a reply without a list', undefined, [], '', '30 base'],
])('total: %s', (_, totals, native, basePrefix, base) => {
  expect(renderTotal(money, totals, 30)).toEqual({ native, basePrefix, base });
});

// Rent is already offered and is not repeated; Personal, PurchaseCost and the empty category are
// left out.
it('still finds what was spent under a type that was deleted', () => {
  const chip = (category: string) => ({ category, count: 1, total: renderTotal(money, [], 0) });
  const chips = ['Rent', 'Fuel', 'Personal', 'PurchaseCost', 'WorkerPay', ''].map(chip);
  expect(filterOperatingCategories(['Rent', 'Other'], chips)).toEqual([
    'Rent',
    'Other',
    'Fuel',
    'WorkerPay',
  ]);
});

// The end is day 0 of the following month, so February 2028 closes on the 29th.
it.each([
  ['2025-03-14', '2025-01-01', '2025-03-31'],
  ['2028-02-01', '2028-01-01', '2028-02-29'],
])('opens %s on %s to %s', (today, from, to) => {
  expect(defaultPeriod(today)).toEqual({ from, to });
});
