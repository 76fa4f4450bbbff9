/*
 * Derives stock alerts and stock values from the store's data at the moment of the request. The
 * lists start from countedProducts, and the notification summary joins two of them: expiring
 * yields batches sorted by date, lowStock with a threshold of 0 yields what has run out, and both
 * become notices of one shape. The alerts go by what lies on the shelf, while the two values go by
 * ownStock.
 */
import type {
  ExpiryAlert,
  ExpirySeverity,
  NotificationAlert,
  NotificationSummary,
} from '../../../src/app/core/records/dashboard';
import { daysBetween, sum } from '../../money.ts';
import { paged, route, signedIn } from '../../routes.ts';
import { today, type Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import { ownStock } from '../../stock-levels.ts';
import {
  activeProducts,
  averageCostBase,
  defaultPriceList,
  keepsStock,
  sellingPrice,
  type StoredProduct,
} from '../catalogue/data.ts';
import { Shelves } from '../catalogue/shelves.ts';

/** Products whose stock is kept. */
export const countedProducts = (data: StoreData): StoredProduct[] =>
  activeProducts(data).filter((product) => !product.system && keepsStock(product));

/**
 * The threshold itself counts as low. Equal quantities fall back on the id, which keeps the order
 * fixed from one page to the next. The sort works on the filtered copy and leaves the store's own
 * list as it is.
 */
export function lowStock(data: StoreData, threshold: number): StoredProduct[] {
  const stock = ({ shelf }: StoredProduct) => shelf.quantity;
  return countedProducts(data)
    .filter((product) => stock(product) <= threshold)
    .sort((a, b) => stock(a) - stock(b) || a.id - b.id);
}

/**
 * Each limit belongs to the more urgent side: 0 to 7 days are CRITICAL, 8 to 14 WARNING, and 15 or
 * more SOON, however far ahead the caller looks.
 */
function severityOf(days: number): ExpirySeverity {
  if (days < 0) return 'EXPIRED';
  if (days <= 7) return 'CRITICAL';
  return days <= 14 ? 'WARNING' : 'SOON';
}

/** Goods on hand that have expired or will within these days, the earliest first. */
export function expiring(shop: Shop, withinDays: number): ExpiryAlert[] {
  const { data } = shop;
  const alerts = countedProducts(data).flatMap((product) => {
    const category = data.categories.find(({ id }) => id === product.categoryId);
    // One product can yield several alerts, one for each dated batch, with the quantity of that
    // batch and not of the whole shelf.
    return product.shelf.batches.flatMap(({ expiryDate, quantity }) => {
      // An empty array makes flatMap drop the batch: without a date it cannot expire.
      if (expiryDate === null) return [];
      const daysUntilExpiry = daysBetween(today(shop), expiryDate);
      // There is no lower limit. A batch that expired 40 days ago has -40 here and stays in the
      // list as long as it is on the shelf.
      if (daysUntilExpiry > withinDays) return [];
      return {
        productName: product.name,
        categoryName: category?.name ?? null,
        quantity,
        baseUnit: product.baseUnit,
        expiryDate,
        daysUntilExpiry,
        severity: severityOf(daysUntilExpiry),
      };
    });
  });
  // The order is more than display: notifications splits this list by position.
  return alerts.sort((a, b) => a.daysUntilExpiry - b.daysUntilExpiry);
}

/** The screen translates exactly these phrases. */
function daysLeft(days: number): string {
  if (days === 0) return 'expires today';
  if (days === 1) return 'expires tomorrow';
  if (days > 0) return `${days} days left`;
  return days === -1 ? 'expired 1 day ago' : `expired ${-days} days ago`;
}

const colors: Record<ExpirySeverity, NotificationAlert['color']> = {
  EXPIRED: 'red',
  CRITICAL: 'yellow',
  WARNING: 'yellow',
  SOON: 'blue',
};

const expiryNotice = (alert: ExpiryAlert): NotificationAlert => ({
  type: alert.severity,
  title: alert.productName,
  subtitle: `${alert.quantity} ${alert.baseUnit} · ${daysLeft(alert.daysUntilExpiry)} (${alert.expiryDate})`,
  color: colors[alert.severity],
  actionPayload: JSON.stringify({ expiryDate: alert.expiryDate }),
});

const soldOutNotice = ({ name, baseUnit }: StoredProduct): NotificationAlert => ({
  type: 'OUT_OF_STOCK',
  title: name,
  subtitle: `0 ${baseUnit}`,
  color: 'red',
  actionPayload: '{}',
});

const shownNotices = 10;

function notifications(shop: Shop): NotificationSummary {
  const batches = expiring(shop, 30);
  const soldOut = lowStock(shop.data, 0);
  const expired = batches.filter(({ severity }) => severity === 'EXPIRED');
  // What has expired comes first, then what is sold out, then what will expire. As the batches run
  // from the earliest date, the expired ones lead the list: with 1 expired out of 5, slice(1)
  // gives the other 4.
  const notices = [
    ...expired.map(expiryNotice),
    ...soldOut.map(soldOutNotice),
    ...batches.slice(expired.length).map(expiryNotice),
  ];
  // The counts are taken from the full lists, so they can exceed what recentAlerts shows after the
  // cut.
  return {
    expiredBatchesCount: expired.length,
    criticalBatchesCount: batches.filter(({ severity }) => severity === 'CRITICAL').length,
    outOfStockCount: soldOut.length,
    recentAlerts: notices.slice(0, shownNotices),
  };
}

/** At cost. Goods that suppliers left on commission are not the shop's. */
export const stockValue = (data: StoreData): number =>
  sum(
    countedProducts(data),
    (product) => ownStock(product) * (averageCostBase(data, product) ?? 0),
  );

/** The same at the prices of the default list. */
export function sellingValue(data: StoreData): number {
  const { id: listId } = defaultPriceList(data);
  const listed = data.prices.filter(({ priceListId }) => priceListId === listId);
  // Keyed by packaging, so that pricing a product needs no search through the list. Of two prices
  // for one packaging the later would win.
  const prices = new Map(listed.map((price) => [price.packagingId, price]));
  return sum(
    countedProducts(data),
    (product) => ownStock(product) * sellingPrice(data, product, (id) => prices.get(id)),
  );
}

export const alertRoutes = [
  route('GET', '/products/low-stock', signedIn, ({ data }, { query }) => {
    const shelves = new Shelves(data);
    // A threshold of 0 is kept as asked for, which `||` would have turned into 10.
    const products = lowStock(data, query.num('threshold') ?? 10);
    return paged(products, query, 10, (product) => shelves.product(product));
  }),
  route('GET', '/products/expiry-alerts', signedIn, (shop, { query }) =>
    paged(expiring(shop, query.num('withinDays') ?? 30), query, 10),
  ),
  route('GET', '/notifications/summary', signedIn, notifications),
  route('GET', '/dashboard/inventory-value', signedIn, ({ data }) => stockValue(data)),
];
