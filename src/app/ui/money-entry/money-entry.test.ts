/*
 * Puts the money entry into a page that owns amount and currency, and changes the currency by its
 * button. The number must stay as it is, while the text about the base currency comes and goes.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { CurrencyService } from '../../core/money/currency.service';
import type { CurrencyCode } from '../../core/records/values';
import { MoneyEntryComponent } from './money-entry.component';

@Component({
  imports: [MoneyEntryComponent],
  template: `
    <app-money-entry
      label="Amount"
      hint="in base currency"
      [(amount)]="amount"
      [(currency)]="currency"
    />
  `,
})
class Page {
  readonly amount = signal<number | null>(15000);
  readonly currency = signal<CurrencyCode>('USD');
}

it('keeps the typed amount in another currency and says what it is in the base one', async () => {
  localStorage.clear();
  const money = TestBed.inject(CurrencyService);
  // At 15000 pounds to the dollar, the same 15000 reads as $1.00 once it is in pounds.
  await money.setRate(15000);
  const fixture = TestBed.createComponent(Page);
  const host: HTMLElement = fixture.nativeElement;
  await fixture.whenStable();
  expect(host.textContent).not.toContain('≈');

  const pounds = [...host.querySelectorAll('button')].find((b) => b.textContent!.includes('SYP'))!;
  pounds.click();
  await fixture.whenStable();
  expect(fixture.componentInstance.amount()).toBe(15000);
  expect(host.textContent).toContain('≈ $1.00');

  // `bothAlways` is not set here, so the currency buttons go when the shop works with one
  // currency.
  money.initFromConfig('USD', false);
  await fixture.whenStable();
  expect(host.querySelector('button')).toBeNull();
});
