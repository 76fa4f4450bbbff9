import { resolvePackaging } from '../../../core/goods/packagings';
import { roundTo } from '../../../core/numbers/numbers';
import type { ProductLookupItem, ProductPackaging } from '../../../core/records/catalogue';

/** What a tap on a card has chosen. */
export interface QuickPickSelection {
  productId: number;
  packagingId: number | null;
}

/** A new selling price of one packaging, in the currency that it is priced in. */
export interface CardPriceEdit {
  productId: number;
  packagingId: number;
  price: number;
}

export interface QuickPickCard {
  product: ProductLookupItem;
  packaging: ProductPackaging | null;
  /** The same for the same card, however often the list is made anew. */
  key: string;
  /** "amount" sells for what the customer wants to spend. */
  mode: 'unit' | 'amount';
}

/** Base units by which goods are sold by the kilogram. */
const KILO_UNITS = new Set([
  ...['kg', 'kgs', 'kilo', 'kilos', 'kilogram', 'kilograms', 'kilogramme'],
  ...['كغ', 'كغم', 'كجم', 'كيلو', 'كيلوغرام', 'كيلو غرام'],
]);

export function qualifiesForAmountCard(product: ProductLookupItem): boolean {
  return (
    KILO_UNITS.has(product.baseUnit?.trim().toLowerCase()) &&
    (resolvePackaging(product)?.retailPrice ?? 0) > 0
  );
}

export function buildCards(
  products: readonly ProductLookupItem[],
  { packagingCards, amountCards }: { packagingCards: boolean; amountCards: boolean },
): QuickPickCard[] {
  return products.flatMap((product) => {
    const usual = resolvePackaging(product);
    const packagings =
      packagingCards && product.packagings.length > 1 ? product.packagings : [usual];
    const cards = packagings.map((packaging) => card(product, packaging, 'unit'));
    const hasAmountCard = amountCards && qualifiesForAmountCard(product);
    return hasAmountCard ? [...cards, card(product, usual, 'amount')] : cards;
  });
}

function card(
  product: ProductLookupItem,
  packaging: ProductPackaging | null,
  mode: QuickPickCard['mode'],
): QuickPickCard {
  const key = `${product.id}:${packaging?.id ?? 'none'}${mode === 'amount' ? ':amount' : ''}`;
  return { product, packaging, key, mode };
}

export function selectionOf({ product, packaging }: QuickPickCard): QuickPickSelection {
  return { productId: product.id, packagingId: packaging?.id ?? null };
}

/** Stands for one of several units of its product: it can have a picture and needs a label of its own. */
export function isOneOfSeveral({ product, packaging }: QuickPickCard): boolean {
  return packaging !== null && product.packagings.length > 1;
}

/** "Box (12)"; the unit's own name goes through `unitLabel`. */
export function packagingText(
  { name, conversionFactor }: ProductPackaging,
  unitLabel: (unit: string) => string,
): string {
  const factor = conversionFactor || 1;
  return factor === 1 ? unitLabel(name) : `${unitLabel(name)} (${roundTo(factor, 4)})`;
}

/** What stands where a picture is missing. */
export function cardInitial({ product }: QuickPickCard): string {
  return Array.from(product.name.trim())[0] ?? '?';
}

interface CategoryColor {
  background: string;
  border: string;
  ink: string;
}

const CATEGORY_PALETTE: readonly CategoryColor[] = [
  { background: '#fef3e2', border: '#f5b970', ink: '#9a5b13' },
  { background: '#e6f4ea', border: '#7fc496', ink: '#2f7a47' },
  { background: '#e8f0fe', border: '#84a9f2', ink: '#2f5bb7' },
  { background: '#fce8f3', border: '#ec9dc4', ink: '#a83c78' },
  { background: '#f3e8fd', border: '#c096ee', ink: '#7a45b8' },
  { background: '#e0f7f6', border: '#5fc4bf', ink: '#1f7f7a' },
  { background: '#fff4e0', border: '#f0b94a', ink: '#8f6410' },
  { background: '#eaf1e0', border: '#9cc46b', ink: '#557a26' },
];

/** A category keeps its colour on every device. */
export function categoryColor(name: string | null): CategoryColor {
  let hash = 0;
  for (let at = 0; at < (name ?? '').length; at++) {
    hash = (Math.imul(hash, 31) + name!.charCodeAt(at)) | 0;
  }
  return CATEGORY_PALETTE[Math.abs(hash) % CATEGORY_PALETTE.length]!;
}
