import type { TextKey } from '../../../core/i18n/dictionary';
import { BUILT_IN_EXPENSE_CATEGORIES } from '../../../core/data/expense-categories';

export const LONGEST_TYPE_NAME = 50;

/** The name of an expense type as it is saved. */
export function normalizedTypeName(name: string): string {
  return name.trim().replace(/\s+/g, ' ');
}

/**
 * Why an expense type cannot have this name, as a key of the dictionary. `others` are the names that
 * are taken besides the built-in ones: what those are called in the shop, and the shop's own.
 */
export function typeNameProblem(name: string, others: readonly string[]): TextKey | null {
  const normalized = normalizedTypeName(name);
  if (!normalized) return 'expenseTypeNameRequired';
  if (normalized.length > LONGEST_TYPE_NAME) return 'expenseTypeNameTooLong';
  const lower = normalized.toLowerCase();
  const key = lower.replaceAll(' ', '');
  const isTaken =
    BUILT_IN_EXPENSE_CATEGORIES.some((category) => category.toLowerCase() === key) ||
    others.some((other) => other.toLowerCase() === lower);
  return isTaken ? 'expenseTypeNameTaken' : null;
}
