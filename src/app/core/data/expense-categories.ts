/** Expense types that every shop has. The dictionary names each under `expenseCat` and the key. */
export const BUILT_IN_EXPENSE_CATEGORIES = [
  'Rent',
  'Salaries',
  'Transportation',
  'Marketing',
  'Taxes',
  'Hospitality',
  'Utilities',
  'Maintenance',
  'Other',
  'Personal',
  'PersonalLoan',
  'PersonalDebit',
  'FamilySupport',
  'PersonalMedical',
  'OwnerWithdrawal',
] as const;

/** Money that the owner takes for private ends: no cost of the business. */
export const PERSONAL_EXPENSE_CATEGORIES: readonly string[] = [
  'Personal',
  'PersonalLoan',
  'PersonalDebit',
  'FamilySupport',
  'PersonalMedical',
  'OwnerWithdrawal',
];

export function isPersonalExpenseCategory(category: string): boolean {
  return PERSONAL_EXPENSE_CATEGORIES.includes(category);
}

/** Offered for the shop's own types; the first one stands for a type without an icon. */
export const EXPENSE_TYPE_ICONS = [
  '🏷️',
  '⛽',
  '🍽️',
  '📦',
  '🛢️',
  '🔩',
  '🧴',
  '🧹',
  '📱',
  '🚿',
  '🔥',
  '🧾',
] as const;

/** With the two categories that only the server writes. */
export const EXPENSE_CATEGORY_ICONS: Readonly<Partial<Record<string, string>>> = {
  Rent: '🏠',
  Salaries: '👥',
  Transportation: '🚚',
  Marketing: '📣',
  Taxes: '🧾',
  Hospitality: '☕',
  Utilities: '💡',
  Maintenance: '🔧',
  Other: '📦',
  Personal: '👤',
  PersonalLoan: '💳',
  PersonalDebit: '📝',
  FamilySupport: '👨‍👩‍👧‍👦',
  PersonalMedical: '🏥',
  OwnerWithdrawal: '💼',
  PurchaseCost: '🚚',
  WorkerPay: '💈',
};

const SHORT_EXPENSE_ICONS: Readonly<Partial<Record<string, string>>> = {
  Hospitality: '☕',
  Utilities: '💡',
  Maintenance: '🔧',
  Other: '📦',
  Personal: '👤',
  OwnerWithdrawal: '💼',
  PurchaseCost: '🚚',
  WorkerPay: '💈',
};

/** Where expenses stand among other cash, only these few have a picture of their own. */
export function shortExpenseIcon(category: string): string {
  return SHORT_EXPENSE_ICONS[category] ?? '💸';
}

/** The categories offered for a new expense of the business: built-in ones, the shop's own, "Other" last. */
export function operatingCategories(customNames: readonly string[]): string[] {
  const builtIn = BUILT_IN_EXPENSE_CATEGORIES.filter(
    (category) => category !== 'Other' && !isPersonalExpenseCategory(category),
  );
  return [...builtIn, ...customNames, 'Other'];
}
