/*
 * Checks that a missing answer is told apart from a refused password.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';

import { TranslationService } from '../../core/i18n/translation.service';
import { signInFailureText } from './sign-in-failure';

it.each([
  ['a server out of reach', { status: 0 }, 'signInServerUnreachable'],
  ['the page of a gateway', { status: 502, error: '<html>' }, 'signInServerUnreachable'],
  ['a wrong password', { status: 401 }, 'invalidUsernameOrPassword'],
] as const)('says so after %s', (_, answer, key) => {
  const texts = TestBed.inject(TranslationService);
  // The message is the same in each row, so only the cause can make the difference. A gateway's
  // 502 page counts as no answer, just like status 0.
  const failure = new Error('Invalid username or password', {
    cause: new HttpErrorResponse(answer),
  });
  expect(signInFailureText(failure, texts)).toBe(texts.instant(key));
});
