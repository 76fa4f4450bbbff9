import type { StockMovementReason } from '../../../src/app/core/records/stock';
import { exact, sum } from '../../money.ts';
import type { StoreData } from '../../state.ts';
import { days } from '../../table.ts';
import { onOwnSide, resultIn } from './chart.ts';

/** What a business report says about some days, in base. */
export interface Profit {
  revenue: number;
  cost: number;
  operatingExpenses: number;
  /** Stock lost and found at cost, both above 0. */
  wastage: number;
  gain: number;
  /** Result of exchange rates; a gain is above 0. */
  exchangeResult: number;
  netProfit: number;
}

/** What the profit counts as stock lost or found. */
export const lostAndFound: StockMovementReason[] = [
  'DAMAGED',
  'LOSS',
  'FOUND',
  'MANUAL_CORRECTION',
  'MONTHLY_RECONCILIATION',
  'OTHER',
];

/** All time counts unless days are given. */
export function profitOf(data: StoreData, period = days()): Profit {
  const result = resultIn(data, period);
  const credits = (...codes: string[]) => onOwnSide('REVENUE', result.of(...codes));

  const changes = data.stock.where({ reason: lostAndFound, date: period }).map((row) => row.value);
  const wastage = -sum(changes, (value) => Math.min(value, 0));
  const gain = sum(changes, (value) => Math.max(value, 0));

  const revenue = credits('4100', '4150', '4200');
  const cost = result.of('5100');
  const operatingExpenses = result.of('5200');
  const exchangeResult = credits('5300', '5350');
  const netProfit = exact(revenue - cost - operatingExpenses - wastage + gain + exchangeResult);
  return { revenue, cost, operatingExpenses, wastage, gain, exchangeResult, netProfit };
}
