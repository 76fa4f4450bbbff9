import { isSquareMetreUnit, splitAreaIntoBoxes } from '../../core/goods/area-goods';
import type { TranslationService } from '../../core/i18n/translation.service';
import { formatQty } from '../../core/numbers/numbers';
import type { Product } from '../../core/records/catalogue';
import { asFigure } from '../../core/text/direction';

const LOW_STOCK = 10;

export const unitOf = ({ baseUnit }: Pick<Product, 'baseUnit'>): string => baseUnit || 'piece';

/** What can be sold of a recipe is what its ingredients allow, unless it is made ahead. */
const isMadeAtSale = ({ recipe, makeToStock, recipeAvailableQuantity }: Product): boolean =>
  recipe && !makeToStock && recipeAvailableQuantity !== null;

export const isStockShown = (product: Product): boolean =>
  product.trackStock !== false || isMadeAtSale(product);

export const effectiveStock = (product: Product): number =>
  (isMadeAtSale(product) ? product.recipeAvailableQuantity : product.quantityInStock) ?? 0;

/** Stock that suffices is quiet. */
export function stockTone(stock: number): string {
  if (stock === 0) return 'chip tone-bad';
  return stock <= LOW_STOCK ? 'chip tone-warn' : 'up';
}

/** The stock as it reads in a list: "24 piece", "12 m² (8 box + 1 piece)". */
export function displayStock(product: Product, texts: TranslationService): string {
  const stock = effectiveStock(product);
  const unit = texts.unitLabel(unitOf(product));
  // The minus stays left of its number in Arabic, too.
  const all = `${asFigure(formatQty(stock))} ${unit}`;
  if (isMadeAtSale(product)) return `${all} ${texts.instant('recipeAvailableFromIngredients')}`;
  const split = isSquareMetreUnit(product.baseUnit)
    ? splitAreaIntoBoxes(stock, product.packagings)
    : null;
  if (!split) return all;
  const parts = [`${split.boxes} ${texts.unitLabel(split.boxName)}`];
  if (split.pieces > 0) parts.push(`${split.pieces} ${texts.unitLabel(split.pieceName)}`);
  if (split.remainderArea > 0) parts.push(`${formatQty(split.remainderArea)} ${unit}`);
  return `${all} (${parts.join(' + ')})`;
}
