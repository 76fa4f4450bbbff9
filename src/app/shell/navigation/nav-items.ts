/*
 * Holds the table of pages that the navigation can offer, each with its route, icon and a test of
 * whether the signed-in user sees it. The tests read only the `NavContext` handed to them, so the
 * caller decides when rights and features are looked at again. The ids in the table also form the
 * type `NavItemId`, and the list and the map exported below share the same entries. The page for
 * table orders is the special case: two functions at the end work out its visibility and its
 * label.
 */
import {
  ArrowLeftRight,
  BanknoteArrowUp,
  BookOpen,
  Building2,
  CalendarRange,
  ChartColumn,
  ChartPie,
  ClipboardCheck,
  Clock,
  Dumbbell,
  Factory,
  FileText,
  HandCoins,
  Handshake,
  History,
  type IconNode,
  IdCard,
  LayoutDashboard,
  Package,
  PackageOpen,
  Pointer,
  ReceiptText,
  Scale,
  Scissors,
  ScrollText,
  Shapes,
  ShoppingBag,
  ShoppingCart,
  SprayCan,
  Tag,
  Truck,
  UserCheck,
  UserCog,
  Users,
  Wallet,
  Wrench,
} from 'lucide';

import type { FeatureName } from '../../core/config/client-config';
import type { TextKey } from '../../core/i18n/dictionary';

/** What decides whether the signed-in user sees an item. */
export interface NavContext {
  /**
   * Takes any string, so the compiler does not notice a misspelt permission; a feature name is
   * checked against `FeatureName`.
   */
  can: (permission: string) => boolean;
  feature: (name: FeatureName) => boolean;
  /**
   * Asked for in addition to a permission or feature, never instead of one: an administrator still
   * misses an item whose feature is off.
   */
  isAdmin: boolean;
  shiftsEnabled: boolean;
  /**
   * A finished answer, which the function of the same name below works out from `can` and
   * `feature`.
   */
  showTableOrders: boolean;
}

interface NavEntry {
  /**
   * Only a string here, because the union of ids is derived from the table that is itself checked
   * against this type. `NavItem` narrows it.
   */
  id: string;
  route: string;
  /** Missing only where the label depends on the shop, see `tableOrdersLabel`. */
  labelKey?: TextKey;
  /** Marked as the current page on exactly this address, not on the pages below it. */
  exact?: true;
  /** Shows a mark while an unfinished purchase waits on this device. */
  badge?: 'purchaseDraft';
  icon: IconNode;
  visible(context: NavContext): boolean;
}

/**
 * Shared by the four gym pages, so they appear and vanish together; the permission alone is not
 * enough while the feature is off.
 */
const seesGym = ({ can, feature }: NavContext) =>
  feature('subscriptions') && can('PAGE_SUBSCRIPTIONS');
/**
 * Pages for products, services, salon goods and sale items all hang on this one permission.
 */
const seesProducts = ({ can }: NavContext) => can('PAGE_PRODUCTS');
/**
 * No page permission is involved: being an administrator is enough once the feature is on.
 */
const seesShareholders = ({ isAdmin, feature }: NavContext) => isAdmin && feature('shareholders');

/**
 * `satisfies` checks each entry without widening it. Annotated as `NavEntry[]` instead, the ids
 * would become plain strings and `NavItemId` would accept any text. `gymHome` needs `exact`
 * because its route `/gym` is also the beginning of `/gym/members` and the other gym pages.
 */
const items = [
  {
    id: 'gymHome',
    route: '/gym',
    labelKey: 'gymNavHome',
    exact: true,
    icon: Dumbbell,
    visible: seesGym,
  },
  {
    id: 'gymCheckIn',
    route: '/gym/check-in',
    labelKey: 'gymNavCheckIn',
    icon: UserCheck,
    visible: seesGym,
  },
  {
    id: 'gymMembers',
    route: '/gym/members',
    labelKey: 'gymNavMembers',
    icon: IdCard,
    visible: seesGym,
  },
  {
    id: 'gymPlans',
    route: '/gym/plans',
    labelKey: 'gymNavPlans',
    icon: CalendarRange,
    visible: seesGym,
  },
  {
    id: 'consignment',
    route: '/consignment',
    labelKey: 'consignmentTitle',
    icon: PackageOpen,
    visible: ({ can, feature }) => feature('consignment') && can('PAGE_CONSIGNMENT'),
  },
  {
    id: 'dashboard',
    route: '/dashboard',
    labelKey: 'dashboard',
    icon: LayoutDashboard,
    visible: ({ can }) => can('PAGE_DASHBOARD'),
  },
  {
    id: 'sales',
    route: '/transactions',
    labelKey: 'navSales',
    icon: ReceiptText,
    visible: ({ can }) => can('PAGE_TRANSACTIONS'),
  },
  {
    id: 'workers',
    route: '/workers',
    labelKey: 'wkNav',
    icon: UserCog,
    visible: ({ can, feature }) => feature('commissions') && can('PAGE_WORKERS'),
  },
  {
    id: 'clients',
    route: '/clients',
    labelKey: 'clients',
    icon: Users,
    visible: ({ can }) => can('PAGE_CLIENTS'),
  },
  {
    id: 'quotations',
    route: '/quotations',
    labelKey: 'quotations',
    icon: FileText,
    visible: ({ can, feature }) => feature('quotation') && can('PAGE_QUOTATIONS'),
  },
  {
    id: 'repair',
    route: '/repair-tickets',
    labelKey: 'repairNavLabel',
    icon: Wrench,
    visible: ({ can, feature }) => feature('deviceRepair') && can('PAGE_REPAIR'),
  },
  {
    id: 'tableOrders',
    route: '/table-orders',
    icon: Pointer,
    // This entry has no `labelKey`, so whoever shows it has to take the text from
    // `tableOrdersLabel`.
    visible: ({ showTableOrders }) => showTableOrders,
  },
  {
    id: 'products',
    route: '/products',
    labelKey: 'products',
    icon: Package,
    visible: seesProducts,
  },
  {
    id: 'services',
    route: '/services',
    labelKey: 'navServices',
    icon: Scissors,
    visible: seesProducts,
  },
  {
    id: 'salonGoods',
    route: '/salon-products',
    labelKey: 'navSalonGoods',
    icon: SprayCan,
    visible: seesProducts,
  },
  {
    id: 'saleItems',
    route: '/sale-items',
    labelKey: 'navSaleItems',
    icon: ShoppingBag,
    visible: seesProducts,
  },
  {
    id: 'categories',
    route: '/categories',
    labelKey: 'categories',
    icon: Shapes,
    visible: ({ can }) => can('PAGE_CATEGORIES'),
  },
  {
    id: 'priceLists',
    route: '/price-lists',
    labelKey: 'priceLists',
    icon: Tag,
    visible: ({ can }) => can('PAGE_PRICE_LISTS'),
  },
  {
    id: 'purchases',
    route: '/purchases',
    labelKey: 'purchases',
    badge: 'purchaseDraft',
    icon: ShoppingCart,
    // Purchases have no feature of their own: switching `suppliers` off hides this page along with
    // the one for suppliers.
    visible: ({ can, feature }) => feature('suppliers') && can('PAGE_PURCHASES'),
  },
  {
    id: 'suppliers',
    route: '/suppliers',
    labelKey: 'suppliers',
    icon: Truck,
    visible: ({ can, feature }) => feature('suppliers') && can('PAGE_SUPPLIERS'),
  },
  {
    id: 'stocktake',
    route: '/stock-reconciliation',
    labelKey: 'stockReconciliation',
    icon: ClipboardCheck,
    visible: ({ can, feature }) => feature('batchStocktake') && can('PAGE_STOCK_RECONCILIATION'),
  },
  {
    id: 'manufacturing',
    route: '/manufacturing',
    labelKey: 'manufacturingTitle',
    icon: Factory,
    visible: ({ can, feature }) => feature('manufacturing') && can('PAGE_MANUFACTURING'),
  },
  {
    id: 'expenses',
    route: '/expenses',
    labelKey: 'expenses',
    icon: Wallet,
    visible: ({ can }) => can('PAGE_EXPENSES'),
  },
  {
    id: 'withdrawals',
    route: '/withdrawals',
    labelKey: 'withdrawalsTitle',
    icon: BanknoteArrowUp,
    // Shares its permission with the expenses page, but a user who is no administrator sees only
    // that one.
    visible: ({ can, isAdmin }) => isAdmin && can('PAGE_EXPENSES'),
  },
  {
    id: 'currencyExchange',
    route: '/currency-exchanges',
    labelKey: 'currencyExchangeHistoryTitle',
    icon: ArrowLeftRight,
    visible: ({ can, feature }) => feature('currencyExchange') && can('PAGE_CURRENCY_EXCHANGE'),
  },
  {
    id: 'shareholders',
    route: '/shareholders',
    labelKey: 'shareholdersTitle',
    icon: Handshake,
    visible: seesShareholders,
  },
  {
    id: 'shareholderDashboard',
    route: '/shareholder-dashboard',
    labelKey: 'shareholderDashboardTitle',
    icon: ChartPie,
    visible: seesShareholders,
  },
  {
    id: 'fixedAssets',
    route: '/fixed-assets',
    labelKey: 'fixedAssetsTitle',
    icon: Building2,
    visible: ({ can, feature, isAdmin }) =>
      isAdmin && can('PAGE_FIXED_ASSETS') && feature('fixedAssets'),
  },
  {
    id: 'payments',
    route: '/payments',
    labelKey: 'paymentsNavLabel',
    icon: HandCoins,
    visible: ({ can }) => can('PAGE_PAYMENTS'),
  },
  {
    id: 'shifts',
    route: '/shifts',
    labelKey: 'shifts',
    icon: Clock,
    // Shifts depend on a flag of their own in the context, not on a feature name.
    visible: ({ can, shiftsEnabled }) => shiftsEnabled && can('PAGE_SHIFTS'),
  },
  {
    id: 'cashBook',
    route: '/cash-book',
    labelKey: 'cashBookTitle',
    icon: BookOpen,
    visible: ({ can }) => can('PAGE_CASH_BOOK'),
  },
  {
    id: 'reports',
    route: '/reports',
    labelKey: 'reports',
    icon: ChartColumn,
    visible: ({ can, feature }) => feature('reports') && can('PAGE_REPORTS'),
  },
  {
    id: 'itemLedger',
    route: '/item-ledger',
    labelKey: 'itemLedger',
    icon: History,
    visible: ({ can, feature }) => feature('itemLedger') && can('PAGE_ITEM_LEDGER'),
  },
  {
    id: 'accountStatement',
    route: '/account-statement',
    labelKey: 'accountStatement',
    icon: ScrollText,
    visible: ({ can, feature }) => feature('accountStatement') && can('PAGE_ACCOUNT_STATEMENT'),
  },
  {
    id: 'accounting',
    route: '/accounting-ledger',
    labelKey: 'accounting',
    icon: Scale,
    visible: ({ can, feature }) => feature('accounting') && can('PAGE_ACCOUNTING'),
  },
] as const satisfies readonly NavEntry[];

/**
 * Grows with the table: a new entry's id is accepted at once, and a removed one becomes a compile
 * error wherever it is still used.
 */
export type NavItemId = (typeof items)[number]['id'];

/** A page that the sidebar can offer. */
export interface NavItem extends NavEntry {
  id: NavItemId;
}

/**
 * Widens the entries to one common type, so that `labelKey`, `exact` and `badge` can be read on
 * each item, including those that leave them out.
 */
export const NAV_ITEMS: readonly NavItem[] = items;

/**
 * Relies on unique ids: of two entries with the same id the map would keep the later one, while
 * the list would still show both.
 */
export const NAV_ITEMS_BY_ID: ReadonlyMap<NavItemId, NavItem> = new Map(
  NAV_ITEMS.map((item) => [item.id, item]),
);

/**
 * Leaves out the flags of `NavContext`, so the two functions below can be called before
 * `showTableOrders` is known.
 */
type Shop = Pick<NavContext, 'can' | 'feature'>;

/** One page serves the tables of a café and the tap cards of a quick sale; either opens it. */
export function showTableOrders({ can, feature }: Shop): boolean {
  // `PAGE_QUICK_SALE` opens the page with either feature, but `PAGE_TABLE_ORDERS` only with
  // `tableOrders`. A user who has just the latter permission sees nothing in a shop with
  // `quickPickCards` alone.
  return (
    (feature('tableOrders') && (can('PAGE_TABLE_ORDERS') || can('PAGE_QUICK_SALE'))) ||
    (feature('quickPickCards') && can('PAGE_QUICK_SALE'))
  );
}

export function tableOrdersLabel({ can, feature }: Shop): TextKey {
  // Stricter than the test above: with `tableOrders` on but only `PAGE_QUICK_SALE` granted, the
  // page is shown under the label `quickSale`. That label is also the answer when the page is not
  // visible at all, so visibility has to be asked separately.
  return feature('tableOrders') && can('PAGE_TABLE_ORDERS') ? 'tableOrders' : 'quickSale';
}
