/*
 * Takes a difference of 50 through three states: limits unknown, limits learned, and limits asked
 * for again after a rate change.
 */
import { TestBed } from '@angular/core/testing';

import { CurrencyService } from '../money/currency.service';
import { FakeApi } from '../testing/fake-api';
import { RoundingSettingsService } from './rounding-settings.service';

it('knows the limit of each currency, and asks again at another rate', async () => {
  const api = new FakeApi();
  TestBed.configureTestingModule({ providers: [api.provider] });
  const settings = TestBed.inject(RoundingSettingsService);
  const allowed = () => [settings.allows(50, 'USD'), settings.allows(50, 'SYP')];
  settings.learn();
  expect(allowed()).toEqual([true, true]);
  api.answer('GET /rounding-settings', { capUsd: 0.5, capSyp: 0 });
  // 50 exceeds the 0.5 for USD, while a cap of 0 does not stop 50 in SYP.
  expect(allowed()).toEqual([false, true]);
  await TestBed.inject(CurrencyService).setRate(80);
  // The new rate dropped the kept answer and sent this second request.
  api.answer('GET /rounding-settings', { capUsd: 0.5, capSyp: 40 });
  expect(allowed()).toEqual([false, false]);
  localStorage.clear();
});
