import type { TranslationService } from '../i18n/translation.service';

const classes: Record<string, string> = {
  OPENING_STOCK: 'reason-opening',
  OPENING_STOCK_CORRECTION: 'reason-opening',
  PURCHASE: 'reason-in',
  SALE_RETURN: 'reason-in',
  SALE_CANCEL: 'reason-in',
  FOUND: 'reason-in',
  SALE: 'reason-out',
  PURCHASE_CANCEL: 'reason-out',
  PURCHASE_RETURN: 'reason-out',
  DAMAGED: 'reason-out',
  LOSS: 'reason-out',
  MANUAL_CORRECTION: 'reason-manual',
  OWNER_WITHDRAWAL: 'reason-owner',
  OTHER: 'reason-other',
};

/** How the reason of a stock movement is coloured. */
export const reasonClass = (code: string): string => classes[code] ?? 'reason-default';

/** Why stock moved, in words; a reason without any shows its code. */
export function reasonLabel(code: string, texts: TranslationService): string {
  const key = `stockReason_${code}`;
  const label = texts.translate(key);
  return label === key ? code : label;
}
