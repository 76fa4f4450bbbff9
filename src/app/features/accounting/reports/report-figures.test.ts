/*
 * Checks the figures behind the report page: the steps from revenue to profit, the wording of the
 * net income formula, the worth of the business and the width of bars. The cases share one small
 * report whose figures add up, 100 − 60 = 40, and each overrides just what it is about.
 */
import type { ReportSummary } from '../../../core/records/reports';
import { barWidth, earnedFigures, netIncomeFormula, totalBusinessValue } from './report-figures';

const report = (figures: Partial<ReportSummary>) =>
  ({
    totalRevenue: 100,
    totalCost: 60,
    grossProfit: 40,
    operatingExpenses: 0,
    ...figures,
  }) as ReportSummary;

// A step is written as where it starts and how long it is, on the scale of the figures. With a
// profit of 40, a loss of 5 and a gain of 2 leave a net loss of 3, so that step runs from 37 for
// 3. Expenses of 70 are cut to the 40 there are. Null means that no step is expected.
it.each<[string, Partial<ReportSummary>, Record<string, [from: number, size: number] | null>]>([
  [
    'a good week',
    { operatingExpenses: 10 },
    { cost: [40, 60], profit: [0, 40], expenses: [30, 10] },
  ],
  ['stock lost', { totalWastageCost: 5, totalInventoryGain: 2 }, { wastage: [37, 3] }],
  ['stock found', { totalInventoryGain: 2 }, { wastage: [40, 2] }],
  ['more spent than earned', { operatingExpenses: 70 }, { expenses: [0, 40] }],
  ['sold below cost', { totalCost: 130, grossProfit: -30 }, { cost: [0, 100], profit: [0, 0] }],
  ['nothing sold', { totalRevenue: 0, grossProfit: 0 }, { revenue: null, cost: null }],
])('the steps from revenue to profit: %s', (_, figures, expected) => {
  const steps = earnedFigures(report(figures)).map(({ kind, step }) => [kind, step]);
  // Only the kinds a case names are checked; others may be present without failing it.
  for (const [kind, step] of Object.entries(expected)) {
    // A null step leaves both parts undefined, which is fine because the branch for null does not
    // read them.
    const [from, size] = step ?? [];
    const found = Object.fromEntries(steps)[`kpi-${kind}`];
    if (step)
      expect(found, kind).toEqual({ from: expect.closeTo(from!), size: expect.closeTo(size!) });
    else expect(found, kind).toBeNull();
  }
});

// The translator is replaced by one that returns the key, so the expected strings hold keys and do
// not depend on a language.
it('names what the net income is made of', () => {
  const formula = (figures: Partial<ReportSummary>) =>
    netIncomeFormula(report(figures), (key) => key);
  // An exchange result of 0 leaves no term behind, and neither do figures that are 0 or absent.
  expect(formula({ fxGainLoss: 0 })).toBe('grossProfit');
  // The exchange term is joined by `±` although the value is −1: the sign is not taken from the
  // amount.
  expect(
    formula({ operatingExpenses: 1, totalWastageCost: 1, totalInventoryGain: 1, fxGainLoss: -1 }),
  ).toBe('grossProfit − operatingExpenses − wastageCost + inventoryGainCost ± fxGainLossShort');
});

it('adds up the business, once the safe has been counted', () => {
  const worth = report({
    outstandingClientDebt: 10,
    outstandingSupplierDebt: 4,
    supplierAdvances: 2,
    clientCreditBalances: 1,
    inventoryCostValue: 50,
    fixedAssetsNetBookValue: null,
  });
  // 3 in the safe + 10 − 4 + 2 − 1 + 50 = 60, with the null asset value counting as nothing. An
  // uncounted safe gives null, not a sum without it.
  expect([totalBusinessValue(worth, 3), totalBusinessValue(worth, null)]).toEqual([60, null]);
});

it.each([
  [50, [100, 50], undefined, 50],
  [0.5, [0.5], undefined, 50],
  [0, [100], undefined, 2],
  [-5, [100], 4, 4],
])('a bar for %d among %j', (amount, all, least, width) => {
  expect(barWidth(amount, all, least)).toBe(width);
});
