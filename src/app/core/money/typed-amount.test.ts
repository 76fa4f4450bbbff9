/*
 * Checks the rate and the wording of a typed amount: at 15000 to the dollar, 15000 SYP reads as
 * $1.00, while dollars keep rate 1 and stand alone.
 */
import { TestBed } from '@angular/core/testing';

import { CurrencyService } from './currency.service';
import { entryRate, typedAmount } from './typed-amount';

it('repeats a typed amount with what it is in the base currency', async () => {
  localStorage.clear();
  const money = TestBed.inject(CurrencyService);
  await money.setRate(15000);
  expect(typedAmount(money, 15000, 'SYP')).toBe('15000 SYP ≈ $1.00');
  expect(typedAmount(money, 1234.5, 'USD')).toBe('$1,234.50');
  expect(entryRate(money, 'SYP')).toBe(15000);
  expect(entryRate(money, 'USD')).toBe(1);
});
