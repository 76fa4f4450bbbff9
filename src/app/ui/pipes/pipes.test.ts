/*
 * Renders the pipes in one template and compares the text before and after the language, the rate
 * and the display currency change. The piped values stay the same throughout, so new text can only
 * appear if the pipes run again without a changed input.
 */
import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { TranslationService } from '../../core/i18n/translation.service';
import { CurrencyService } from '../../core/money/currency.service';
import { BaseEquivalentPipe } from './base-equivalent.pipe';
import { BaseMoneyPipe, MoneyInPipe, MoneyOfPipe, MoneyPipe } from './money.pipes';
import { UnitLabelPipe } from './unit-label.pipe';

@Component({
  imports: [BaseEquivalentPipe, BaseMoneyPipe, MoneyInPipe, MoneyOfPipe, MoneyPipe, UnitLabelPipe],
  template: `
    <p>{{ 'box' | unitLabel }}{{ line | baseEquivalent }}</p>
    <p>{{ 0.125 | money }} {{ 0.125 | baseMoney: true }} {{ 5 | moneyIn: 'SYP' }}</p>
    <p>{{ missing | money }} {{ 5 | moneyOf: sale }}</p>
  `,
})
class Shelf {
  readonly texts = inject(TranslationService);
  readonly money = inject(CurrencyService);
  /**
   * 2 boxes of 12 give the 24 pieces in brackets.
   */
  readonly line = { quantity: 2, baseUnit: 'piece', packaging: { conversionFactor: 12 } };
  readonly missing: number | null = null;
  /**
   * Has a rate of its own: 5 * 140 gives SYP 700.00 both times, whatever rate is set later.
   */
  readonly sale = { currencyMode: 'SYP', currencyRate: 140 } as const;
}

it('pipes follow the language and the display currency', async () => {
  localStorage.clear();
  const shelf = TestBed.createComponent(Shelf);
  const { texts, money } = shelf.componentInstance;
  const shown = async () => {
    await shelf.whenStable();
    const lines: HTMLElement[] = [...shelf.nativeElement.children];
    return lines.map((line) => line.textContent);
  };
  expect(await shown()).toEqual(['صندوق (24 قطعة)', '$0.125 $0.13 SYP 5.00', '— SYP 700.00']);
  texts.setLanguage('en');
  await money.setRate(10000);
  money.setMode('SYP');
  // 0.125 * 10000 gives SYP 1,250.00, while the base amount stays at $0.13.
  expect(await shown()).toEqual(['box (24 piece)', 'SYP 1,250.00 $0.13 SYP 5.00', '— SYP 700.00']);
});
