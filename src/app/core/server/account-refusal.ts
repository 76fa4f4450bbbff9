import type { TextKey } from '../i18n/dictionary';
import type { TranslationService } from '../i18n/translation.service';
import { errorText } from './error-text';

const words = {
  CLIENT: {
    failed: 'errorSavingClient',
    nameTaken: 'clientNameAlreadyExists',
    phoneTaken: 'phoneAlreadyExists',
  },
  SUPPLIER: {
    failed: 'errorSavingSupplier',
    nameTaken: 'supplierNameAlreadyExists',
    phoneTaken: 'supplierPhoneAlreadyExists',
  },
} as const;

/** What another account has already; the store server says this in English on every screen. */
export function takenByAccount(message: string, kind: keyof typeof words): TextKey | null {
  if (message.includes('phone number already exists')) return words[kind].phoneTaken;
  return message.includes('name already exists') ? words[kind].nameTaken : null;
}

/** Why a client or a supplier was not saved. */
export function accountRefusal(
  error: unknown,
  kind: keyof typeof words,
  texts: Pick<TranslationService, 'instant'>,
): string {
  const text = errorText(error, texts.instant(words[kind].failed));
  const taken = takenByAccount(text, kind);
  return taken ? texts.instant(taken) : text;
}
