/*
 * Pins down the limits in the rules for expiring goods and low stock: wording, tone, urgency and
 * the length of the bar.
 */
import {
  formatExpiryLabel,
  getExpiryBarWidth,
  getExpirySeverity,
  getStockBarWidth,
  getStockSeverity,
} from './alert-severity';

// One day left gives 29 / 30, rounded to 97. Thirty days would give 0 and are raised to 8, while
// three days past would give 110 and are cut to 100.
it.each([
  [-3, { days: 3, label: 'daysAgo' }, 100],
  [0, { label: 'expiresToday' }, 100],
  [1, { label: 'expiresTomorrow' }, 97],
  [15, { days: 15, label: 'daysLeft' }, 50],
  [30, { days: 30, label: 'daysLeft' }, 8],
])('goods that expire in %i days', (days, label, width) => {
  expect(formatExpiryLabel(days)).toEqual(label);
  expect(Math.round(getExpiryBarWidth(days))).toBe(width);
});

it('calls a severity that it does not know "soon"', () => {
  expect(getExpirySeverity('LATER').label).toBe('expirySeveritySoon');
});

// Below 0 the tone is "warn" and not "bad", which is kept for exactly 0; the bar cannot be shorter
// than 0.
it.each([
  [0, 'bad', true, 0],
  [3, 'warn', true, 30],
  [7, 'muted', false, 70],
  [12, 'muted', false, 100],
  [-2, 'warn', true, 0],
])('%i in stock', (quantity, tone, isUrgent, width) => {
  expect(getStockSeverity(quantity)).toEqual({ tone, isUrgent });
  expect(getStockBarWidth(quantity)).toBe(width);
});
