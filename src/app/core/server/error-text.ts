import type { TextKey } from '../i18n/dictionary';
import type { TranslationService } from '../i18n/translation.service';
import { type MonoTypeOperatorFunction, tap } from 'rxjs';

import type { ApiError } from '../records/server';
import { isUnanswered } from './patience';

/** Refused because the record, or a sum, is no longer what the screen showed. */
export const hasChangedMeanwhile = (failure: unknown): failure is { error: ApiError } =>
  (failure as { error?: Partial<ApiError> | null } | null)?.error?.code === 'CHANGED_MEANWHILE';

/** For a sum that is no longer as it was shown: the screen takes over what is true by now. */
export const takePresent = <Reply, Present>(
  take: (present: Present) => void,
): MonoTypeOperatorFunction<Reply> =>
  tap({
    error: (failure: unknown) => {
      if (hasChangedMeanwhile(failure)) take(failure.error.current as Present);
    },
  });

/** In front of a message for the product dialog, which tells it at the barcode; nobody reads it. */
export const DUPLICATE_BARCODE = /^BARCODE_DUPLICATE:\s*/;

/** What a failed request says to the user: the server's own message, else the screen's text. */
export function errorText(error: unknown, fallback: string): string {
  const body = (error as { error?: unknown } | null)?.error;
  const message = (body as { message?: unknown } | null | undefined)?.message;
  return typeof message === 'string' && message.trim() !== ''
    ? message.replace(DUPLICATE_BARCODE, '')
    : fallback;
}

/** Nobody may miss these words, whatever a screen says of other failures. */
const OWN_WORDS = ['CHANGED_MEANWHILE', 'RECORDED_BEFORE', 'ENTRY_GIVEN_UP'];

/** `failure` is what a refusal without a text of the server's says, or makes that text. */
export function refusalText(
  error: unknown,
  failure: string | ((error: unknown) => string),
): string {
  const code = (error as { error?: Partial<ApiError> | null } | null)?.error?.code ?? '';
  if (typeof failure === 'string') return errorText(error, failure);
  return OWN_WORDS.includes(code) ? errorText(error, failure(error)) : failure(error);
}

/** The same for a change that can be sent once more: without an answer nobody knows whether it is made. */
export function changeFailure(
  error: unknown,
  texts: Pick<TranslationService, 'instant'>,
  otherwise: TextKey,
): string {
  return isUnanswered(error)
    ? texts.instant('sendAgain')
    : errorText(error, texts.instant(otherwise));
}
