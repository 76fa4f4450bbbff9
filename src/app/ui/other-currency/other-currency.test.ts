/*
 * Drives the field through a host page whose USD price is bound both ways, so a test can change
 * either side and read the other. The rate of 300 is set before the page is built, so a price of 2
 * shows as 600 and typed text comes back divided by 300.
 */
import { Component, signal } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { CurrencyService } from '../../core/money/currency.service';
import { OtherCurrencyComponent } from './other-currency.component';

@Component({
  imports: [OtherCurrencyComponent],
  template: `<app-other-currency currency="USD" [(amount)]="price" />`,
})
class Page {
  readonly price = signal<number | null>(2);
}

describe('price in the other currency', () => {
  let fixture: ComponentFixture<Page>;
  let field: HTMLInputElement;

  beforeEach(async () => {
    localStorage.clear();
    await TestBed.inject(CurrencyService).setRate(300);
    fixture = TestBed.createComponent(Page);
    field = fixture.nativeElement.querySelector('input');
    await fixture.whenStable();
  });

  // Stops short of the blur, so the field still counts as being edited when the price is read.
  async function type(text: string): Promise<number | null> {
    field.dispatchEvent(new Event('focus'));
    field.value = text;
    field.dispatchEvent(new Event('input'));
    await fixture.whenStable();
    return fixture.componentInstance.price();
  }

  it('converts both ways and leaves what is being typed alone', async () => {
    expect(field.value).toBe('600');
    expect(await type('1000')).toBe(3.333333);
    expect(field.value).toBe('1000');
    field.dispatchEvent(new Event('blur'));
    await fixture.whenStable();
    // 1000 / 300 is kept as 3.333333; times 300 that is 999.9999, which has to show as 1000 again
    // once the field is left.
    expect(field.value).toBe('1000');
  });

  it.each(['', '-5'])('changes nothing for %j', async (text) => {
    expect(await type(text)).toBe(2);
  });

  it('gives the price back when what was typed is taken out again, as after a scan', async () => {
    fixture.componentInstance.price.set(1.234567);
    await fixture.whenStable();
    field.dispatchEvent(new Event('focus'));
    for (const text of ['6', '62', '370.37']) {
      field.value = text;
      field.dispatchEvent(new Event('input'));
    }
    await fixture.whenStable();
    expect(fixture.componentInstance.price()).toBe(1.234567);
  });

  it('is empty unless there is a price', async () => {
    // Zero counts as no price, so the field stays empty instead of showing 0.
    fixture.componentInstance.price.set(0);
    await fixture.whenStable();
    expect(field.value).toBe('');
  });
});
