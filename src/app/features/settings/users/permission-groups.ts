/*
 * Sorts the keys of rights into headed groups for the screen and shortens the name of a single
 * right. The component for a user's rights walks through this table and looks up each key among
 * the rights that were loaded. A key without such a right therefore shows nothing, and a right
 * whose key is not listed here gets no switch.
 */
import {
  ChartColumn,
  type IconNode,
  LayoutDashboard,
  Package,
  Pencil,
  ReceiptText,
  Truck,
  Wallet,
  Wrench,
  Zap,
} from 'lucide';

import type { Language } from '../../../core/i18n/dictionary';
import type { Permission } from '../../../core/records/settings';

interface PermissionGroup {
  /**
   * The record type makes the compiler demand a text for each language.
   */
  label: Record<Language, string>;
  icon: IconNode;
  /**
   * Compared exactly with `Permission.key`. A key put into two groups would be shown and counted
   * in both.
   */
  keys: readonly string[];
}

/** Rights in the order in which they are shown; the server says which of them there are. */
export const permissionGroups: readonly PermissionGroup[] = [
  {
    label: { en: 'Dashboard', ar: 'لوحة التحكم' },
    icon: LayoutDashboard,
    keys: [
      'PAGE_DASHBOARD',
      'DASHBOARD_SAFE_BALANCE',
      'DASHBOARD_TODAY_PERFORMANCE',
      'DASHBOARD_CASH_DRAWER',
    ],
  },
  {
    label: { en: 'Selling', ar: 'البيع' },
    icon: ReceiptText,
    keys: [
      'ADD_SALE',
      'PAGE_TABLE_ORDERS',
      'PAGE_TRANSACTIONS',
      'PAGE_QUOTATIONS',
      'PAGE_PRICE_LISTS',
      'PAGE_CLIENTS',
    ],
  },
  {
    label: { en: 'Quick Sale', ar: 'البيع السريع' },
    icon: Zap,
    keys: ['PAGE_QUICK_SALE', 'QUICK_SALE_TODAY_TOTAL', 'EDIT_CARD_PRICE', 'EDIT_CARD_IMAGE'],
  },
  {
    label: { en: 'Changing sales', ar: 'تعديل الفواتير' },
    icon: Pencil,
    keys: ['CANCEL_SALE', 'RETURN_SALE', 'EDIT_SALE'],
  },
  {
    label: { en: 'Products & stock', ar: 'المواد والمخزون' },
    icon: Package,
    keys: [
      'PAGE_PRODUCTS',
      'PAGE_CATEGORIES',
      'PAGE_STOCK_RECONCILIATION',
      'PAGE_ITEM_LEDGER',
      'PAGE_MANUFACTURING',
      'PAGE_CONSIGNMENT',
    ],
  },
  {
    label: { en: 'Purchasing', ar: 'المشتريات' },
    icon: Truck,
    keys: ['PAGE_PURCHASES', 'PAGE_SUPPLIERS'],
  },
  {
    label: { en: 'Money & accounts', ar: 'المال والحسابات' },
    icon: Wallet,
    keys: [
      'SHOW_COSTS',
      'PAGE_PAYMENTS',
      'PAGE_EXPENSES',
      'PAGE_CASH_BOOK',
      'PAGE_SHIFTS',
      'PAGE_ACCOUNT_STATEMENT',
      'PAGE_ACCOUNTING',
      'PAGE_CURRENCY_EXCHANGE',
    ],
  },
  {
    label: { en: 'Services', ar: 'الخدمات' },
    icon: Wrench,
    keys: ['PAGE_REPAIR', 'PAGE_SUBSCRIPTIONS', 'PAGE_WORKERS'],
  },
  {
    label: { en: 'Reports & settings', ar: 'التقارير والإعدادات' },
    icon: ChartColumn,
    keys: ['PAGE_REPORTS', 'PAGE_SETTINGS'],
  },
];

/** The name of a right without the word "page": all of a group would begin with it. */
export function permLabel({ arTranslation, key }: Permission): string {
  // `||` falls back to the key for an empty name as well as a missing one. The pattern is anchored
  // and includes the space, so only a leading word goes: "صفحة التقارير" becomes "التقارير", while
  // a key such as PAGE_REPORTS passes unchanged.
  return (arTranslation || key).replace(/^صفحة /, '');
}
