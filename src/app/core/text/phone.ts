import type { TranslationService } from '../i18n/translation.service';
import { latinDigits } from '../numbers/latin-digits.ts';

/** An optional "+" and 7 to 15 digits, nothing between them. */
export const PHONE_PATTERN = /^\+?[0-9]{7,15}$/;

/** Accounts need no phone number; one that is given must be one. */
export function isPhoneInvalid(typed: string): boolean {
  const phone = typed.trim();
  return phone !== '' && !PHONE_PATTERN.test(phone);
}

/** What a form says of it; nothing of one that can be saved. People who typed all digits read how to write them. */
export function phoneFault(typed: string, texts: Pick<TranslationService, 'instant'>): string {
  if (!isPhoneInvalid(typed)) return '';
  const inOnePiece = latinDigits(typed).replace(/[^\p{L}\d+]/gu, '');
  const invalid = texts.instant('invalidPhoneNumber');
  return isPhoneInvalid(inOnePiece) || !inOnePiece
    ? invalid
    : `${invalid}. ${texts.instant('phoneInOnePiece')}: ${inOnePiece}`;
}
