/*
 * Holds the sidebar and the special settings of each kind of shop as plain data.
 * ShopProfileService picks one profile by the store type, narrows its nav to what the user may
 * see, and treats a page whose id is in no group as one the shop does not have. Leaving an id out
 * of nav therefore does more than tidy the sidebar: it hides the route for everybody. The optional
 * settings count as off, or as an empty list, where a profile omits them.
 */
import type { TextKey } from '../../core/i18n/dictionary';
import type { NavItemId } from './nav-items';

export interface BilingualName {
  ar: string;
  en: string;
}

/** A service that a new shop can take over instead of typing it. */
export interface SuggestedService {
  name: BilingualName;
}

/**
 * Dropped from the sidebar when the user may see none of its items, so a profile can list a group
 * without checking rights.
 */
export interface ShopProfileGroup {
  /** Without it the items stand alone. */
  labelKey?: TextKey;
  collapsible?: true;
  /**
   * Each id needs an entry in NAV_ITEMS_BY_ID, as navGroups() uses the looked-up item without
   * checking for undefined.
   */
  items: readonly NavItemId[];
}

/** How the application presents itself to one kind of shop. */
export interface ShopProfile {
  /**
   * 'cafe' stands for all food shops: a restaurant or a fast food shop gets the same profile and
   * so the same id.
   */
  id: 'barber' | 'cafe' | 'gym' | 'default';
  /**
   * Groups and items appear in the order written here; nothing sorts them later.
   */
  nav: readonly ShopProfileGroup[];
  /** The till offers services and goods apart. */
  splitServicesAndGoods?: true;
  /** The page that stands in for the products page. */
  productsRedirect?: string;
  /** Clients get no price list of their own. */
  hidePriceLists?: true;
  /**
   * Without it the service answers with an empty list, so callers need no check for undefined.
   */
  suggestedServices?: readonly SuggestedService[];
}

export function bilingualName(ar: string, en: string): BilingualName {
  return { ar, en };
}

/**
 * Offered in the barber profile alone. Entries carry a name in both languages and nothing else, so
 * no price comes with them.
 */
export const BARBER_SUGGESTED_SERVICES: readonly SuggestedService[] = [
  { name: bilingualName('حلاقة شعر', 'Haircut') },
  { name: bilingualName('حلاقة ذقن', 'Beard trim') },
  { name: bilingualName('حلاقة شعر وذقن', 'Haircut & beard') },
  { name: bilingualName('حلاقة أطفال', 'Kids haircut') },
  { name: bilingualName('حلاقة بالماكينة', 'Clipper cut') },
  { name: bilingualName('تحديد ذقن', 'Beard shaping') },
  { name: bilingualName('حلاقة ذقن بالموس', 'Razor shave') },
  { name: bilingualName('غسيل شعر', 'Hair wash') },
  { name: bilingualName('سشوار وتصفيف', 'Blow-dry & styling') },
  { name: bilingualName('تنظيف بشرة', 'Facial cleansing') },
  { name: bilingualName('ماسك للوجه', 'Face mask') },
  { name: bilingualName('واكس', 'Wax') },
  { name: bilingualName('خيط', 'Threading') },
  { name: bilingualName('مساج للرأس', 'Head massage') },
  { name: bilingualName('صبغة شعر', 'Hair colour') },
  { name: bilingualName('صبغة ذقن', 'Beard colour') },
  { name: bilingualName('كيراتين للشعر', 'Keratin treatment') },
  { name: bilingualName('بروتين للشعر', 'Protein treatment') },
  { name: bilingualName('تجهيز عريس', 'Groom package') },
];

/**
 * Goods are reached through salonGoods here, and products is in no group. The redirect has to lead
 * to a page this profile does have: /products and /sale-items are hidden for a barber,
 * /salon-products is not.
 */
export const BARBER_PROFILE: ShopProfile = {
  id: 'barber',
  splitServicesAndGoods: true,
  productsRedirect: '/salon-products',
  hidePriceLists: true,
  suggestedServices: BARBER_SUGGESTED_SERVICES,
  nav: [
    {
      labelKey: 'navGroupSales',
      items: ['dashboard', 'sales', 'tableOrders', 'workers', 'clients'],
    },
    {
      labelKey: 'navGroupServicesGoods',
      items: ['services', 'salonGoods', 'purchases', 'suppliers'],
    },
    {
      labelKey: 'navGroupOperations',
      items: [
        'expenses',
        'withdrawals',
        'fixedAssets',
        'payments',
        'cashBook',
        'shifts',
        'currencyExchange',
        'shareholders',
        'shareholderDashboard',
      ],
    },
    { labelKey: 'navGroupReports', items: ['reports', 'accountStatement', 'accounting'] },
  ],
};

/** Cafés, restaurants and fast food: selling first, everything else behind "More". */
export const FOOD_SHOP_PROFILE: ShopProfile = {
  id: 'cafe',
  nav: [
    { items: ['consignment', 'tableOrders', 'sales', 'products'] },
    {
      labelKey: 'more',
      collapsible: true,
      items: [
        'dashboard',
        'clients',
        'quotations',
        'repair',
        'categories',
        'priceLists',
        'purchases',
        'suppliers',
        'stocktake',
        'manufacturing',
        'expenses',
        'withdrawals',
        'currencyExchange',
        'shareholders',
        'shareholderDashboard',
        'fixedAssets',
        'payments',
        'shifts',
        'cashBook',
        'reports',
        'itemLedger',
        'accountStatement',
        'accounting',
      ],
    },
  ],
};

/**
 * Goods are sold from saleItems, so /products is hidden and redirected to /sale-items, which has
 * to stay in nav. Neither clients nor services is listed; gymMembers and gymPlans are.
 */
export const GYM_PROFILE: ShopProfile = {
  id: 'gym',
  productsRedirect: '/sale-items',
  hidePriceLists: true,
  nav: [
    { labelKey: 'gymNavGroup', items: ['gymHome', 'gymCheckIn', 'gymMembers', 'gymPlans'] },
    { labelKey: 'navGroupSales', items: ['dashboard', 'sales', 'tableOrders', 'workers'] },
    { labelKey: 'navGroupInventory', items: ['saleItems', 'purchases', 'suppliers'] },
    {
      labelKey: 'navGroupOperations',
      items: [
        'expenses',
        'withdrawals',
        'fixedAssets',
        'payments',
        'cashBook',
        'shifts',
        'currencyExchange',
        'shareholders',
        'shareholderDashboard',
      ],
    },
    { labelKey: 'navGroupReports', items: ['reports', 'accountStatement', 'accounting'] },
  ],
};

/**
 * The fallback for a store type that no other profile claims, such as 'supermarket', and for none
 * at all. It also lists the gym pages, and leaves out services, salonGoods and saleItems. A new
 * item has to be added here too, or these shops will not have its page.
 */
export const DEFAULT_PROFILE: ShopProfile = {
  id: 'default',
  nav: [
    { labelKey: 'gymNavGroup', items: ['gymHome', 'gymCheckIn', 'gymMembers', 'gymPlans'] },
    {
      labelKey: 'navGroupSales',
      items: [
        'consignment',
        'dashboard',
        'sales',
        'workers',
        'clients',
        'quotations',
        'repair',
        'tableOrders',
      ],
    },
    {
      labelKey: 'navGroupInventory',
      items: [
        'products',
        'categories',
        'priceLists',
        'purchases',
        'suppliers',
        'stocktake',
        'manufacturing',
      ],
    },
    {
      labelKey: 'navGroupOperations',
      items: [
        'expenses',
        'withdrawals',
        'currencyExchange',
        'shareholders',
        'shareholderDashboard',
        'fixedAssets',
        'payments',
        'shifts',
        'cashBook',
      ],
    },
    {
      labelKey: 'navGroupReports',
      items: ['reports', 'itemLedger', 'accountStatement', 'accounting'],
    },
  ],
};
