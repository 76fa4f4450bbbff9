import type { TranslationService } from '../../core/i18n/translation.service';
import { isUnanswered } from '../../core/server/patience';

/** What `AuthService` says when the server gave no reason of its own. */
const REFUSED = 'Invalid username or password';

export function signInFailureText(failure: Error, texts: TranslationService): string {
  // Without an answer nothing is known about the password; typing it again would not help.
  if (isUnanswered(failure.cause)) return texts.instant('signInServerUnreachable');
  return failure.message && failure.message !== REFUSED
    ? failure.message
    : texts.instant('invalidUsernameOrPassword');
}
