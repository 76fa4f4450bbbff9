import { HttpErrorResponse } from '@angular/common/http';

import type { TranslationService } from '../../core/i18n/translation.service';

/** What `AuthService` says when the server gave no reason of its own. */
const REFUSED = 'Invalid username or password';

export function signInFailureText(failure: Error, texts: TranslationService): string {
  // Without an answer nothing is known about the password; typing it again would not help.
  if (failure.cause instanceof HttpErrorResponse && failure.cause.status === 0) {
    return texts.instant('signInServerUnreachable');
  }
  return failure.message && failure.message !== REFUSED
    ? failure.message
    : texts.instant('invalidUsernameOrPassword');
}
