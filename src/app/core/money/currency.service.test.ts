/*
 * Drives the service from stored values and a configuration, and reads back what a screen would
 * show. Most cases open a till, hand it the base currency and then compare conversions, signs or
 * formatted text. The last one goes through a component, to prove that formatting alone follows
 * the signals.
 */
import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import type { CurrencyCode } from '../records/values';
import { CurrencyService } from './currency.service';

/** A till with this in its storage; the rate is 10,000 pounds per dollar unless told otherwise. */
function openTill(stored: Record<string, string> = {}): CurrencyService {
  // Storage is prepared before the service is injected, since its fields take their first mode and
  // rate while it is constructed.
  localStorage.clear();
  for (const [key, text] of Object.entries({ currency_rate: '10000', ...stored })) {
    localStorage.setItem(key, text);
  }
  return TestBed.inject(CurrencyService);
}

describe('CurrencyService', () => {
  // A stored choice counts only when it is a known currency and the shop uses more than one;
  // otherwise the base is displayed, and without a configured base that is USD.
  it.each([
    ['nothing chosen yet', '', 'SYP', true, 'SYP'],
    ['another choice than the base', 'USD', 'SYP', true, 'USD'],
    ['a choice that is none', 'EUR', 'SYP', true, 'SYP'],
    ['one currency only', 'SYP', 'USD', false, 'USD'],
    ['no configuration', '', undefined, true, 'USD'],
  ])('starts to display with %s', (_, stored, base, multiCurrency, expected) => {
    const till = openTill({ currency_mode: stored });
    till.initFromConfig(base, multiCurrency);
    expect(till.getModeValue()).toBe(expected);
  });

  it('shows amounts unconverted on a first start, when no rate is known', () => {
    // A rate that is no number counts as unknown: the value stands at 1, and the display stays in
    // the base currency.
    const till = openTill({ currency_rate: 'NaN' });
    till.initFromConfig('SYP');
    expect([till.isRateKnown(), till.getRateValue(), till.format(100)]).toEqual([
      false,
      1,
      'SYP 100.00',
    ]);
  });

  // At today's 10,000, 6 dollars show as 60,000 pounds, but the document keeps its own rate: 6 ×
  // 12,000 = 72,000. With pounds as base, a document in pounds needs no conversion.
  it.each([
    // base, display, 6 dollars or 60,000 pounds of base shown; what a document of 12,000 per dollar makes of it
    ['USD', 'USD', 6, 6, 72_000],
    ['USD', 'SYP', 6, 60_000, 72_000],
    ['SYP', 'USD', 60_000, 6, 60_000],
  ] as const)('converts from %s to %s and back', (base, display, amount, shown, own) => {
    const till = openTill({ currency_mode: display });
    till.initFromConfig(base);
    const document = { currencyMode: 'SYP', currencyRate: 12_000 } as const;
    expect([till.toDisplay(amount), till.toBase(shown)]).toEqual([shown, amount]);
    expect([till.toDocument(amount, document), till.fromDocument(own, document)]).toEqual([
      own,
      amount,
    ]);
    // A document without a currency is taken to be in the base currency.
    expect(till.toDocument(amount, {})).toBe(amount);
  });

  it('takes only sensible decimals from the configuration, and afresh each time', () => {
    const till = openTill();
    // Seven decimals exceed the six that are stored, so USD falls back to 2; EUR is not one of the
    // two currencies.
    till.initFromConfig('USD', true, { USD: 7, SYP: 0, EUR: 1 });
    expect([till.decimalPlaces('USD'), till.decimalPlaces('SYP')]).toEqual([2, 0]);
    // SYP is absent this time and returns to 2 instead of keeping the earlier 0.
    till.initFromConfig('USD', true, { USD: 2.5 });
    expect([till.decimalPlaces('USD'), till.decimalPlaces('SYP')]).toEqual([2, 2]);
  });

  it.each([
    // base, display, 3 in the base currency shown; a price of 20000 pounds shown, and back
    ['USD', 'USD', '$3.00', 2],
    ['USD', 'SYP', 'SYP 30,000.00', 20000],
    ['SYP', 'SYP', 'SYP 3.00', 20000],
    ['SYP', 'USD', '$0.0003', 2],
  ] as [CurrencyCode, CurrencyCode, string, number][])(
    'converts with the base %s to the display currency %s',
    (base, display, text, shownPrice) => {
      const till = openTill();
      till.initFromConfig(base);
      till.setMode(display);
      expect(till.format(3)).toBe(text);
      // The product's currency is trimmed and put in capitals before it is compared, so " syp "
      // counts as SYP.
      expect(till.productPriceToDisplay(20000, ' syp ')).toBe(shownPrice);
      expect(till.displayToProductPrice(shownPrice, 'SYP')).toBe(20000);
      expect(till.getEffectiveRate()).toBe(base === display ? 1 : 10000);
    },
  );

  it('leaves an amount as it is when there is no rate to divide by', () => {
    // The target currency comes before the source here: 500 pounds to dollars at a rate of 0.
    expect(openTill().displayToBaseValue(500, 'USD', 'SYP', 0)).toBe(500);
  });

  // A native amount of 0 still counts as kept and shows as "SYP 0.00"; only null leads on to the
  // preferred currency, and without that to the base.
  it.each([
    ['kept in its own currency', 1.23, 12345, 'SYP', 'USD', 'SYP 12,345.00'],
    ['settled in its own currency', 0.4, 0, 'SYP', 'USD', 'SYP 0.00'],
    ['preferred in pounds', 1.5, null, null, 'SYP', 'SYP 15,000.00'],
    ['without a preference', 0.125, null, 'SYP', null, '$0.13'],
  ])('shows a balance %s', (_, amount, native, nativeCurrency, preferred, expected) => {
    expect(openTill().formatBalanceExact(amount, native, nativeCurrency, preferred)).toBe(expected);
  });

  // With two decimals, −0.005 rounds upwards to 0 while 0.005 becomes 0.01, so the two halves
  // differ in more than their sign.
  it.each([
    [0.004, 0],
    [0.005, 1],
    [-0.005, 0],
    [-0.006, -1],
    [NaN, 0],
  ])('judges a balance of %s by what is shown', (amount, sign) => {
    expect(openTill().baseAmountSign(amount)).toBe(sign);
  });

  it('redraws a template that only formats amounts', async () => {
    @Component({ template: `{{ money.format(2) }}` })
    class Price {
      readonly money = inject(CurrencyService);
    }
    const till = openTill();
    const price = TestBed.createComponent(Price);
    // Waiting until the fixture is stable lets the redraw that a signal has scheduled finish
    // before the text is read.
    const shown = async () => {
      await price.whenStable();
      return price.nativeElement.textContent;
    };
    expect(await shown()).toBe('$2.00');
    till.setMode('SYP');
    expect(await shown()).toBe('SYP 20,000.00');
    await till.setRate(11000);
    expect(await shown()).toBe('SYP 22,000.00');
    // The 2 now means pounds instead of dollars, so it is shown unconverted, and without decimals
    // as configured.
    till.initFromConfig('SYP', true, { SYP: 0 });
    expect(await shown()).toBe('SYP 2');
  });
});
