/*
 * Builds failures from a status and a body and checks which count as unanswered. At status 500 the
 * body decides: an object is the store's own answer, a text is not.
 */
import { HttpErrorResponse } from '@angular/common/http';

import { isUnanswered } from './patience';

it.each([
  ['a dead line', 0, null, true],
  ['a gateway', 502, { message: 'Bad gateway' }, true],
  ['a proxy with a page of its own', 500, '<html>', true],
  ['the sign-in of a Wi-Fi', 200, { text: '<html>' }, true],
  ['the store, which failed', 500, { message: 'Nothing was changed.' }, false],
  ['a refusal', 409, null, false],
])('without an answer of the store or not: %s', (_, status, error, expected) => {
  expect(isUnanswered(new HttpErrorResponse({ status, error }))).toBe(expected);
});
