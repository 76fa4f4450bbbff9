import type { CurrencyService } from '../../../core/money/currency.service';
import type { CurrencyExchange } from '../../../core/records/cash';

/** Less than this is what rounding left. */
const LEAST_GAIN = 0.0001;

export function exchangeRate({ toRate, fromRate }: CurrencyExchange): string {
  return String(toRate || fromRate || '—');
}

/** What an exchange gained or lost, in the base currency. */
export function gainText(money: CurrencyService, amount: number | null): string {
  if (amount === null || !gainTone(amount)) return '—';
  return `${amount > 0 ? '+' : ''}${money.formatBase(amount)}`;
}

export function gainTone(amount: number | null): 'up' | 'down' | '' {
  if (!(Math.abs(amount ?? 0) > LEAST_GAIN)) return '';
  return amount! > 0 ? 'up' : 'down';
}
