/*
 * Checks that the server's English alert lines come out in Arabic, and that lines of another shape
 * come out untouched.
 */
import { TestBed } from '@angular/core/testing';

import { TranslationService } from '../../../core/i18n/translation.service';
import type { NotificationAlert } from '../../../core/records/dashboard';
import { formatAlertSubtitle } from './alert-texts';

const payload = '{"expiryDate":"2026-12-22"}';

// A payload without an expiry date leaves the date as the subtitle wrote it. A unit without a
// label, such as "sack", stays as it is while the rest is translated.
it.each([
  ['12 kg · 3 days left (2026-12-22)', payload, '12 كغ · باقٍ 3 يوم (22/12/2026)'],
  ['5 piece · expired 1 day ago (2026-12-01)', '', '5 قطعة · انتهت منذ 1 يوم (2026-12-01)'],
  ['5 piece · expired 2 days ago (2026-12-01)', '{}', '5 قطعة · انتهت منذ 2 يوم (2026-12-01)'],
  ['0.5 sack · expires tomorrow (2026-12-22)', payload, '0.5 sack · تنتهي غداً (22/12/2026)'],
  ['5 piece · in a while (2026-12-01)', payload, '5 piece · in a while (2026-12-01)'],
  ['Ask the supplier', payload, 'Ask the supplier'],
])('tells "%s" in the language of the page', (subtitle, actionPayload, expected) => {
  // A language saved by an earlier test would change the expected texts.
  localStorage.clear();
  const alert = { type: 'WARNING', subtitle, actionPayload } as NotificationAlert;
  const text = formatAlertSubtitle(alert, TestBed.inject(TranslationService));
  // Strips the invisible direction isolates, which would break the comparison.
  expect(text.replace(/[\u2068\u2069]/g, '')).toBe(expected);
});
