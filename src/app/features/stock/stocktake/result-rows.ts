import { roundTo } from '../../../core/numbers/numbers';
import type { StocktakeSession } from '../../../core/records/stocktake';
import { figure } from './count-rows';

/** What became of one counted product. Quantities are in its base unit, money is in the base currency. */
export interface StocktakeResultRow {
  productId: number;
  name: string;
  baseUnit: string;
  /** When the session was opened. */
  expectedQty: number;
  liveQtyAtApproval: number | null;
  movementDuringCount: number | null;
  actualQty: number;
  /** 0: sales and deliveries during the count explain the whole difference. Null: not known. */
  discrepancy: number | null;
  impactBase: number | null;
}

/** The counted products of an approved session that were corrected or moved; the costliest first. */
export function buildDetailRows(session: StocktakeSession): StocktakeResultRow[] {
  const adjustments = new Map((session.adjustments ?? []).map((each) => [each.productId, each]));
  return session.items
    .filter(({ actualQty }) => actualQty != null)
    .map((item): StocktakeResultRow => {
      const adjustment = adjustments.get(item.productId);
      const expectedQty = figure(item.expectedQty);
      const actualQty = figure(item.actualQty);
      const live = item.liveQtyAtApproval ?? adjustment?.stockBefore ?? null;
      const since = (quantity: number) =>
        live === null ? null : roundTo(quantity - figure(live), 6);
      const discrepancy = adjustment ? figure(adjustment.quantityChange) : since(actualQty);
      const unitCost = adjustment?.unitCostBase ?? null;
      return {
        productId: item.productId,
        name: item.productName,
        baseUnit: item.baseUnit ?? '',
        expectedQty,
        liveQtyAtApproval: live === null ? null : figure(live),
        movementDuringCount: live === null ? null : roundTo(figure(live) - expectedQty, 6),
        actualQty,
        discrepancy,
        impactBase:
          discrepancy === null || unitCost === null ? null : discrepancy * figure(unitCost),
      };
    })
    .filter(({ discrepancy, movementDuringCount }) => !!discrepancy || !!movementDuringCount)
    .sort(
      (a, b) =>
        Number(!a.discrepancy) - Number(!b.discrepancy) ||
        Math.abs(b.impactBase ?? 0) - Math.abs(a.impactBase ?? 0),
    );
}

export interface ResultFigures {
  losses: number;
  gains: number;
  /** Their movements explain the difference, so that nothing was corrected. */
  covered: number;
  netImpact: number;
}

export function resultFigures(rows: readonly StocktakeResultRow[]): ResultFigures {
  const count = (is: (discrepancy: number) => boolean) =>
    rows.filter(({ discrepancy }) => is(discrepancy ?? 0)).length;
  return {
    losses: count((discrepancy) => discrepancy < 0),
    gains: count((discrepancy) => discrepancy > 0),
    covered: rows.filter(({ discrepancy }) => discrepancy === 0).length,
    netImpact: roundTo(
      rows.reduce((sum, { impactBase }) => sum + (impactBase ?? 0), 0),
      6,
    ),
  };
}
