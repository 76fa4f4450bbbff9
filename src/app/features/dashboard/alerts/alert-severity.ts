import type { TextKey } from '../../../core/i18n/dictionary';

/** How far ahead expiring goods are listed. */
export const EXPIRY_ALERT_WITHIN_DAYS = 30;
/** Stock at or under this is low. */
export const LOW_STOCK_THRESHOLD = 10;

export interface Severity {
  tone: 'bad' | 'warn' | 'muted';
  /** Cannot wait. */
  isUrgent: boolean;
}

const severities: Record<string, Severity & { label: TextKey }> = {
  EXPIRED: { label: 'expirySeverityExpired', tone: 'bad', isUrgent: true },
  CRITICAL: { label: 'expirySeverityCritical', tone: 'bad', isUrgent: true },
  WARNING: { label: 'expirySeverityWarning', tone: 'warn', isUrgent: false },
};
const soon = { label: 'expirySeveritySoon', tone: 'muted', isUrgent: false } as const;

export const getExpirySeverity = (severity: string): Severity & { label: TextKey } =>
  severities[severity] ?? soon;

/** Percent; fuller as the day comes nearer, and never so short that it is overlooked. */
export function getExpiryBarWidth(daysUntilExpiry: number): number {
  const passed = (EXPIRY_ALERT_WITHIN_DAYS - daysUntilExpiry) / EXPIRY_ALERT_WITHIN_DAYS;
  return Math.min(Math.max(passed * 100, 8), 100);
}

/** The words for the days until goods expire; `days` stands before them where there is one. */
export function formatExpiryLabel(daysUntilExpiry: number): { days?: number; label: TextKey } {
  if (daysUntilExpiry < 0) return { days: -daysUntilExpiry, label: 'daysAgo' };
  if (daysUntilExpiry === 0) return { label: 'expiresToday' };
  if (daysUntilExpiry === 1) return { label: 'expiresTomorrow' };
  return { days: daysUntilExpiry, label: 'daysLeft' };
}

/** More was sold than was there when the quantity is below 0. */
export function getStockSeverity(quantity: number): Severity {
  if (quantity === 0) return { tone: 'bad', isUrgent: true };
  return quantity <= 3 ? { tone: 'warn', isUrgent: true } : { tone: 'muted', isUrgent: false };
}

/** Percent. */
export const getStockBarWidth = (quantity: number): number =>
  Math.min(Math.max((quantity / LOW_STOCK_THRESHOLD) * 100, 0), 100);
