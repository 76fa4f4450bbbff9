import { isSquareMetreUnit } from '../../../../core/goods/area-goods';
import { roundTo } from '../../../../core/numbers/numbers';
import type { PackagingRow, ProductForm } from '../product-form';

/** What a box comes to at the price of a square metre; none while one of them is missing. */
export function derivedAreaPrice(form: ProductForm, row: PackagingRow): number | null {
  const price = (form.packagings[0].retailPrice.amount ?? 0) * (row.conversionFactor ?? 0);
  return price > 0 ? roundTo(price, 2) : null;
}

export function withAreaPrice(form: ProductForm, row: PackagingRow): PackagingRow {
  const price = derivedAreaPrice(form, row);
  if (price === null) return row;
  return {
    ...row,
    retailPrice: { ...row.retailPrice, amount: price, isConverted: false },
    areaAutoPrice: price,
  };
}

/**
 * Boxes of goods sold by the square metre follow its price, unless somebody typed another one.
 * A price that is being typed itself is left in peace.
 */
export function syncAreaPrices(next: ProductForm, before: ProductForm): readonly PackagingRow[] {
  const [base, ...boxes] = next.packagings;
  if (!isSquareMetreUnit(next.baseUnit) || !boxes.length) return next.packagings;
  const priceMoved =
    next.baseUnit !== before.baseUnit ||
    base.retailPrice.amount !== before.packagings[0].retailPrice.amount;
  const follows = (row: PackagingRow) => {
    const { amount } = row.retailPrice;
    if (amount !== null && amount !== row.areaAutoPrice) return false;
    const old = before.packagings.find(({ key }) => key === row.key);
    return priceMoved || old?.conversionFactor !== row.conversionFactor;
  };
  return [base, ...boxes.map((row) => (follows(row) ? withAreaPrice(next, row) : row))];
}
