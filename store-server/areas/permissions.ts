/** Every permission there is, with its Arabic name. A new one goes to the end: ids follow the order. */
export const permissionNames = {
  PAGE_DASHBOARD: 'صفحة لوحة التحكم',
  DASHBOARD_SAFE_BALANCE: 'رصيد الخزنة',
  DASHBOARD_TODAY_PERFORMANCE: 'أداء اليوم',
  DASHBOARD_CASH_DRAWER: 'درج النقد',
  ADD_SALE: 'إضافة بيع',
  PAGE_TABLE_ORDERS: 'صفحة الطاولات',
  PAGE_TRANSACTIONS: 'صفحة المبيعات',
  PAGE_QUOTATIONS: 'صفحة عروض الأسعار',
  PAGE_PRICE_LISTS: 'صفحة قوائم الأسعار',
  PAGE_CLIENTS: 'صفحة العملاء',
  PAGE_QUICK_SALE: 'صفحة البيع السريع',
  QUICK_SALE_TODAY_TOTAL: 'مجموع اليوم في البيع السريع',
  EDIT_CARD_PRICE: 'تعديل سعر البطاقة',
  EDIT_CARD_IMAGE: 'تعديل صورة البطاقة',
  CANCEL_SALE: 'إلغاء فاتورة',
  RETURN_SALE: 'إرجاع مواد',
  EDIT_SALE: 'تعديل فاتورة',
  PAGE_PRODUCTS: 'صفحة المواد',
  PAGE_CATEGORIES: 'صفحة الفئات',
  PAGE_CONSIGNMENT: 'صفحة الأمانة',
  PAGE_PURCHASES: 'صفحة المشتريات',
  PAGE_SUPPLIERS: 'صفحة الموردين',
  SHOW_COSTS: 'إظهار التكاليف',
  PAGE_PAYMENTS: 'صفحة الدفعات',
  PAGE_EXPENSES: 'صفحة المصاريف',
  PAGE_CASH_BOOK: 'صفحة دفتر الصندوق',
  PAGE_SHIFTS: 'صفحة الورديات',
  PAGE_ACCOUNT_STATEMENT: 'صفحة كشف الحساب',
  PAGE_ACCOUNTING: 'صفحة المحاسبة',
  PAGE_CURRENCY_EXCHANGE: 'صفحة تصريف العملات',
  PAGE_REPAIR: 'صفحة الصيانة',
  PAGE_SUBSCRIPTIONS: 'صفحة الاشتراكات',
  PAGE_WORKERS: 'صفحة العمال',
  PAGE_REPORTS: 'صفحة التقارير',
  PAGE_SETTINGS: 'صفحة الإعدادات',
  PAGE_STOCK_RECONCILIATION: 'صفحة الجرد',
  PAGE_ITEM_LEDGER: 'صفحة حركة المادة',
  PAGE_MANUFACTURING: 'صفحة التصنيع',
  PAGE_FIXED_ASSETS: 'صفحة الأصول الثابتة',
} as const;

/**
 * Taken from the object above, so a permission added there joins the type by itself. Right adds
 * 'ADMIN', which is no key here: where that is the only need, mayDo lets a user through by role
 * alone. An empty list of needs likewise leaves only administrators.
 */
export type PermissionKey = keyof typeof permissionNames;

/**
 * Object.keys gives plain strings, hence the cast. It returns names like these in the order they
 * are written, so a key put in the middle or taken out would shift the position of those after it.
 */
export const permissionKeys = Object.keys(permissionNames) as PermissionKey[];

/** A permission, or the role that holds them all. */
export type Right = PermissionKey | 'ADMIN';

/** Any one of the rights will do. */
export const mayDo = (
  user: { role: string; permissions: PermissionKey[] },
  needs: readonly Right[],
): boolean => user.role === 'ADMIN' || user.permissions.some((key) => needs.includes(key));
