import type { TranslationService } from '../../core/i18n/translation.service';
import type { CurrencyService } from '../../core/money/currency.service';
import type { CurrencyCode } from '../../core/records/values';

interface Rounding {
  difference: number;
  /** Before it was rounded. */
  total: number;
  currency: CurrencyCode;
}

/**
 * What somebody has made of a total, in words and as an amount; null where nothing. The sign stays with the
 * amount, which keeps its own direction.
 */
export function roundingHint(
  { difference, total, currency }: Rounding,
  texts: Pick<TranslationService, 'instant'>,
  money: CurrencyService,
): { label: string; amount: string; isLarge: boolean } | null {
  if (difference === 0) return null;
  const key = difference > 0 ? 'roundingHintExtra' : 'roundingHintDeficit';
  const [label = ''] = texts.instant(key).split(/[+-]/);
  const amount = money.formatInCurrency(Math.abs(difference), currency);
  return {
    label,
    amount: (difference > 0 ? '+' : '−') + amount,
    isLarge: Math.abs(difference) > total / 10,
  };
}
