import type { TranslationService } from '../../core/i18n/translation.service';
import type { CurrencyService } from '../../core/money/currency.service';

/**
 * What the cashier has made of a total, in words and as an amount of the display currency; null where
 * nothing. The sign stays with the amount, which keeps its own direction.
 */
export function roundingHint(
  deltaDisplay: number,
  texts: Pick<TranslationService, 'instant'>,
  currency: CurrencyService,
): { label: string; amount: string } | null {
  if (deltaDisplay === 0) return null;
  const key = deltaDisplay > 0 ? 'roundingHintExtra' : 'roundingHintDeficit';
  const [label = ''] = texts.instant(key).split(/[+-]/);
  const amount = currency.formatInMode(Math.abs(deltaDisplay));
  return { label, amount: (deltaDisplay > 0 ? '+' : '−') + amount };
}
