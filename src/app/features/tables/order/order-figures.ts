import { fillText } from '../../../core/i18n/fill-text';
import type { TranslationService } from '../../../core/i18n/translation.service';
import { readTime } from '../../../core/days/days';
import { roundTo } from '../../../core/numbers/numbers';
import type { TableOrder, TableOrderItem } from '../../../core/records/table-orders';

export const lineName = ({ customName, productName }: TableOrderItem): string =>
  customName || productName;

export const lineTotal = ({ pricePerItem, quantity }: TableOrderItem): number =>
  pricePerItem * quantity;

/** What the kitchen has not had yet. */
export const unsentQuantity = ({ quantity, sentQuantity }: TableOrderItem): number =>
  Math.max(roundTo(quantity - sentQuantity, 3), 0);

export const unsentItems = (items: readonly TableOrderItem[]): TableOrderItem[] =>
  items.filter((item) => unsentQuantity(item) > 0);

/**
 * Whether a smaller quantity takes something off that the kitchen has got since the line was `shown`:
 * that is for the waiter to decide once he knows.
 */
export const takesOffUnseen = (
  shown: TableOrderItem,
  { quantity, sentQuantity }: TableOrderItem,
  wanted: number,
): boolean => wanted < Math.min(quantity, sentQuantity) && sentQuantity > shown.sentQuantity;

/** What was marked as sent between two states of an order, as the kitchen's ticket takes it. */
export function newlySent(before: TableOrder, marked: TableOrder): TableOrderItem[] {
  const had = new Map(before.items.map(({ id, sentQuantity }) => [id, sentQuantity]));
  return unsentItems(
    marked.items.map((item) => ({
      ...item,
      quantity: item.sentQuantity,
      sentQuantity: had.get(item.id) ?? 0,
    })),
  );
}

/** The line that has grown or come with a change; null when there is none. */
export function grownLine(before: TableOrder, after: TableOrder): TableOrderItem | null {
  const quantities = new Map(before.items.map(({ id, quantity }) => [id, quantity]));
  return after.items.find(({ id, quantity }) => quantity > (quantities.get(id) ?? 0)) ?? null;
}

/** How long the guests have been there: "45 min", "1 h 22 min". */
export function openDurationLabel(
  openedAt: string | null | undefined,
  nowMs: number,
  texts: Pick<TranslationService, 'instant'>,
): string {
  const opened = readTime(openedAt);
  if (!opened) return '';
  const minutes = Math.max(Math.floor((nowMs - opened.getTime()) / 60_000), 0);
  return minutes < 60
    ? fillText(texts.instant('tableOpenMinutes'), { n: minutes })
    : fillText(texts.instant('tableOpenHours'), { h: Math.floor(minutes / 60), m: minutes % 60 });
}
