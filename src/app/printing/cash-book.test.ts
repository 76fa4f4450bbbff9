/*
 * Checks the cash book summary on both papers, mostly by reading back the printed text of chosen
 * elements. Roll and A4 page are built from the same sample, so the two must agree on figures and
 * headings.
 */
import { buildDetailedSummaryA4Html } from './cash-book-page';
import { buildDetailedSummaryHtml } from './cash-book-roll';
import { formatQty, type SalesByProductGroup } from './cash-book-summary';
import { printed } from './testing/printed';
import { sampleCashBook } from './testing/sample-papers';
import { sampleFrame } from './testing/sample-shop';

const frame = sampleFrame('en');
const [dollars] = sampleCashBook().salesByProduct;

// Each change is laid over the sample's dollar group. 120 − 5 − 0.5 gives 114.50, and 120 − 2 +
// 0.5 gives 118.50; the net is supplied because the builders print it as given. A discount of
// 0.00005 lies below NO_MONEY, so no subtotal appears.
it.each<[string, Partial<SalesByProductGroup>, string[]]>([
  [
    'with discounts',
    {},
    ['Subtotal $120.00', 'Discount −$5.00', 'Rounding −$0.50', 'Net sales $114.50'],
  ],
  ['as priced', { discounts: 0.00005, rounding: 0 }, ['Total $120.00']],
  [
    'rounded up',
    { discounts: 0, settlementDiscounts: 2, rounding: 0.5, netRevenue: 118.5 },
    ['Subtotal $120.00', 'Settlement discount −$2.00', 'Rounding +$0.50', 'Net sales $118.50'],
  ],
])('leads from goods to money for a day %s', (_, change, expected) => {
  // Expense, refund and cash rows share the selector used below, so they are emptied to leave the
  // sales rows alone.
  const summary = sampleCashBook({
    salesByProduct: [{ ...dollars, ...change }],
    expensesTotals: [],
    balanceRefunds: [],
    cashIn: [],
    cashOut: [],
  });
  expect(printed(buildDetailedSummaryHtml(frame, summary, 72), '.r-totals-row')).toEqual(expected);
  expect(printed(buildDetailedSummaryA4Html(frame, summary, null), '.cb-subtotal-row')).toEqual(
    expected,
  );
});

it('keeps to cash in, cash out and net in the simple form', () => {
  const summary = sampleCashBook();
  const roll = buildDetailedSummaryHtml(frame, summary, 72, 'simple');
  const page = buildDetailedSummaryA4Html(frame, summary, null, 'simple');
  expect(printed(roll, 'h2')).toEqual(['Cash In', 'Cash Out']);
  expect(printed(page, 'h2')).toEqual(['Cash In', 'Cash Out']);
  expect(printed(roll, '.r-total-row')).toEqual(['Net (USD) $114.50', 'Net (SYP) SYP 900,000']);
});

it('says which parts of a quiet day had nothing in them', () => {
  const quiet = sampleCashBook({
    salesByProduct: [],
    expenses: [],
    balanceRefunds: undefined,
    cashIn: [],
    cashOut: [],
  });
  const roll = buildDetailedSummaryHtml(frame, quiet, 72);
  expect(printed(roll, 'h2')).toEqual(['Sales by Product', 'Expenses', 'Cash In', 'Cash Out']);
  // One notice each for sales, expenses, cash in and cash out; missing refunds print nothing. The
  // filter is needed because the date has the same class.
  expect(printed(roll, '.r-small').filter((text) => text.startsWith('No cash'))).toHaveLength(4);
});

it('names built-in expense types in the reader’s language and leaves the shop’s own alone', () => {
  const roll = buildDetailedSummaryHtml(sampleFrame('ar'), sampleCashBook(), 72);
  const types = printed(roll, '.r-item-row b').filter((text) => !text.startsWith('—'));
  expect(types).toEqual(['إيجار', 'ثلج']);
});

// Rounding comes before the test for a whole number, so 3.0004 loses its decimals.
it.each([
  [2.5, '2.500'],
  [3.0004, '3'],
  [0.0006, '0.001'],
])('writes the quantity %s as %s', (quantity, text) => {
  expect(formatQty(quantity)).toBe(text);
});
