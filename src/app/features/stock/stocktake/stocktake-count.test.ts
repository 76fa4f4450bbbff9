/*
 * Exercises `StocktakeCount` through its public methods, and `normalizeSearchKey` by comparing
 * pairs of spellings. `countOf` starts a count on the given items with a currency conversion that
 * returns the price unchanged, so an impact is simply the difference times the cost price. Where
 * the age of a count matters, only `Date` is faked, and a test finish hook puts the real clock
 * back.
 */
import type { StocktakeSessionItem } from '../../../core/records/stocktake';
import { noteServerTime } from '../../../core/server/server-time';
import { normalizeSearchKey } from './count-rows';
import { BASE, StocktakeCount } from './stocktake-count';

/**
 * By default 27 pieces are expected at a cost of 2, so each piece too many or too few is worth 2.
 * `more` is spread last and therefore overrides any default.
 */
const item = (productId: number, productName: string, more = {}): StocktakeSessionItem => ({
  productId,
  productName,
  barcode: null,
  categoryId: 1,
  categoryName: 'Food',
  baseUnit: 'piece',
  costPrice: 2,
  pricingCurrency: 'USD',
  expectedQty: 27,
  actualQty: null,
  liveQtyAtApproval: null,
  ...more,
});

/**
 * The ids serve as input keys beside `BASE`: 2 under key 11 and 3 loose make 2 × 12 + 3 = 27.
 */
const packs = [
  { packagingId: 10, name: 'piece', conversionFactor: 1 },
  { packagingId: 11, name: 'box', conversionFactor: 12 },
];

function countOf(...items: StocktakeSessionItem[]): StocktakeCount {
  const count = new StocktakeCount({ pricingToBase: (price) => price });
  count.begin(items);
  return count;
}

it.each<[string, Record<string, number | null>, number | null, number]>([
  ['boxes and loose pieces', { 11: 2, [BASE]: 3 }, 27, 0],
  ['boxes alone', { 11: 2 }, 24, -3],
  ['nothing typed', {}, null, 0],
  ['none there', { [BASE]: 0 }, 0, -27],
  ['a field emptied again', { [BASE]: null }, null, 0],
  ['a negative count', { [BASE]: -4 }, null, 0],
])('counts %s', (_, typed, actual, difference) => {
  const count = countOf(item(1, 'Tea', { packagingOptions: packs }));
  // Typing and emptying a field first means that every case starts from a product that was
  // touched. "Nothing typed" gives null only if the time of typing goes together with the last
  // field.
  count.setInput(1, BASE, 5);
  count.setInput(1, BASE, null);
  for (const [key, value] of Object.entries(typed)) count.setInput(1, key, value);
  expect(count.computeActualQty(1)).toBe(actual);
  expect(count.difference(count.row(1)!)).toBe(difference);
  expect(count.changedRowCount()).toBe(difference === 0 ? 0 : 1);
});

it('takes three packs of 0.1 kg for 0.3 kg', () => {
  // In floating point 3 × 0.1 is 0.30000000000000004, so without rounding the row would count as
  // changed.
  const pack = { packagingId: 5, name: 'pack', conversionFactor: 0.1 };
  const count = countOf(item(1, 'Saffron', { expectedQty: 0.3, packagingOptions: [pack] }));
  count.setInput(1, '5', 3);
  expect(count.changedRowCount()).toBe(0);
});

it('sends all that was counted with its age, and sums up what is looked at', () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const products = [item(1, 'Tea'), item(2, 'Soap', { categoryId: 2 }), item(3, 'Salt')];
  const count = countOf(...products, item(4, 'Rice'));
  count.setInput(1, BASE, 26);
  // As expected, which it may no longer be once something was sold.
  count.setInput(3, BASE, 27);
  // Tea and Salt were typed before this jump and Soap after it, hence the ages 90, 90 and 0.
  vi.setSystemTime(Date.now() + 90_000);
  count.setInput(2, BASE, 30);
  count.selectedCategoryId.set(2);
  expect(count.visibleRows().map(({ name }) => name)).toEqual(['Soap']);
  // Changed rows are counted over the whole session: Tea is 1 short and Soap 3 over. The impact
  // covers only the visible Soap, 3 × 2 = 6.
  expect([count.changedRowCount(), count.totalImpact()]).toEqual([2, 6]);
  // Salt is sent although it matches, while Rice is left out because nothing was typed for it.
  expect(count.buildSubmitItems()).toEqual([
    { productId: 1, actualQuantity: 26, countedAgo: 90 },
    { productId: 2, actualQuantity: 30, countedAgo: 0 },
    { productId: 3, actualQuantity: 27, countedAgo: 90 },
  ]);
});

it('keeps the row in hand among the changed ones while its count is retyped', () => {
  const count = countOf(item(1, 'Tea'), item(2, 'Soap'));
  count.setInput(1, BASE, 2);
  count.showChangedOnly.set(true);
  count.inHand.set(1);
  count.setInput(1, BASE, null);
  expect(count.visibleRows()).toHaveLength(1);
  count.inHand.set(null);
  expect(count.visibleRows()).toHaveLength(0);
});

it.each([
  ['أرز', 'ارز'],
  ['قهوة', 'قهوه'],
  ['حلوى', 'حلوي'],
  ['ســكَّر', 'سكر'],
  ['  GREEN   Tea ', 'green tea'],
])('finds "%s" by "%s"', (one, other) => {
  expect(normalizeSearchKey(one)).toBe(normalizeSearchKey(other));
});

it.each([1, -1])('knows how old a count is when the clock is set by %d hours', (hours) => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => {
    vi.useRealTimers();
    // The noted server time lives outside the count, so it is noted again, and only once the real
    // clock is back.
    noteServerTime(new Date().toUTCString());
  });
  const count = countOf(item(1, 'Tea'));
  count.setInput(1, BASE, 26);
  const sentAt = Date.now() + 60_000;
  vi.setSystemTime(sentAt + hours * 3_600_000);
  noteServerTime(new Date(sentAt).toUTCString());
  const [{ countedAgo } = {}] = count.buildSubmitItems();
  // `toUTCString` drops the milliseconds, so the age may be slightly off 60 seconds; dividing by
  // 10 and rounding accepts 55 up to just under 65.
  expect(Math.round(countedAgo! / 10)).toBe(6);
});
