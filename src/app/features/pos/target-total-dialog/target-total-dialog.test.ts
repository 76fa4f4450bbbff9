/*
 * Tests how an amount for a whole line becomes a quantity or a unit price, and when a price below
 * cost has to be confirmed. `open` sets the inputs, renders the dialog and starts collecting its
 * results; `type`, `press` and `enter` then act on the drawn dialog and wait until it has settled.
 * Expectations compare the full list of results, so an answer too many fails as well as a missing
 * one.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { CurrencyService } from '../../../core/money/currency.service';
import {
  TargetTotalDialogComponent,
  type TargetTotalResult,
} from './target-total-dialog.component';

/** Inputs of the dialog; two at 7.50 unless told otherwise. */
interface Line {
  unitPrice?: number;
  quantity?: number;
  unitCostPrice?: number;
  allowFractional?: boolean;
  allowDiscount?: boolean;
}

describe('target total', () => {
  let fixture: ComponentFixture<TargetTotalDialogComponent>;
  let results: (TargetTotalResult | null)[];

  // What one case leaves in the browser's storage must not reach the next.
  beforeEach(() => localStorage.clear());
  afterEach(() => fixture.destroy());

  async function open(line: Line): Promise<void> {
    fixture = TestBed.createComponent(TargetTotalDialogComponent);
    // The line is spread last, so it overrides 7.5 and 2. Inputs it does not name keep the
    // dialog's own defaults, such as a cost of 0, which never asks about a loss.
    for (const [name, value] of Object.entries({ unitPrice: 7.5, quantity: 2, ...line })) {
      fixture.componentRef.setInput(name, value);
    }
    results = [];
    fixture.componentInstance.result.subscribe((result) => results.push(result));
    await fixture.whenStable();
  }

  // The dialog is drawn over the page, outside its component.
  const field = () => document.querySelector<HTMLInputElement>('.dialog input')!;
  const ways = () => [...document.querySelectorAll<HTMLButtonElement>('.ways button')];

  async function type(text: string): Promise<void> {
    field().value = text;
    field().dispatchEvent(new Event('input'));
    await fixture.whenStable();
  }

  async function press(label: string): Promise<void> {
    // Part of the label is enough to match. A button that is not there makes the case fail, while
    // a click on a disabled one does nothing.
    ways()
      .find((button) => button.textContent.includes(label))!
      .click();
    await fixture.whenStable();
  }

  async function enter(repeat = false): Promise<void> {
    field().dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', repeat }));
    await fixture.whenStable();
  }

  const quantity = 'تحديد الكمية';
  const price = 'تحديد سعر الوحدة';
  const atLoss = 'تأكيد البيع بخسارة';

  // For 10, a unit price of 7.5 gives 10 / 7.5 = 1.333 at three decimals, and a quantity of 2
  // gives a price of 10 / 2 = 5. A price equal to the cost is no loss and goes out at once. A
  // divisor of 0 gives no result.
  it.each<[string, Line, string, string, TargetTotalResult[]]>([
    ['a quantity', {}, '10', quantity, [{ type: 'quantity', value: 1.333, total: 10 }]],
    ['a price', {}, '10', price, [{ type: 'price', value: 5 }]],
    ['a price at cost', { unitCostPrice: 5 }, '10', price, [{ type: 'price', value: 5 }]],
    ['no quantity without a price', { unitPrice: 0 }, '10', quantity, []],
    ['no price without a quantity', { quantity: 0 }, '10', price, []],
  ])('gives %s', async (_, line, total, way, expected) => {
    await open(line);
    await type(total);
    await press(way);
    expect(results).toEqual(expected);
  });

  it('starts with what the line comes to, and takes nothing but an amount', async () => {
    await open({});
    expect(field().value).toBe('15');
    // Empty, zero and negative amounts must fail both ways: the buttons are disabled, and Enter,
    // which does not pass through them, emits nothing.
    for (const text of ['', '0', '-3']) {
      await type(text);
      await enter();
      expect(ways().map((button) => button.disabled)).toEqual([true, true]);
    }
    expect(results).toEqual([]);
  });

  it('rounds to the decimals of the currency', async () => {
    const money = TestBed.inject(CurrencyService);
    // With no decimals for the currency, 10000 / 3 = 3333.33 becomes 3333.
    money.initFromConfig('SYP', true, { SYP: 0 });
    money.setMode('SYP');
    await open({ unitPrice: 4000, quantity: 3 });
    await type('10000');
    await press(price);
    expect(results).toEqual([{ type: 'price', value: 3333 }]);
  });

  it('asks again before a price below cost, also after another amount', async () => {
    await open({ unitCostPrice: 6 });
    await type('10');
    await press(price);
    expect(document.querySelector('[role=alert]')).not.toBeNull();
    // 10 / 2 = 5 is below the cost of 6, so the first press merely asks. A new amount withdraws
    // that question, and 11 / 2 = 5.5 has to be asked about afresh before it can be confirmed.
    await type('11');
    await press(price);
    expect(results).toEqual([]);
    await press(atLoss);
    expect(results).toEqual([{ type: 'price', value: 5.5 }]);
  });

  it('takes no held Enter for the answer to its question', async () => {
    // Without fractions Enter goes to the price. The first one raises the question, the repeated
    // one is ignored, and a fresh one confirms.
    await open({ unitCostPrice: 6, allowFractional: false });
    await type('10');
    await enter();
    await enter(true);
    expect(results).toEqual([]);
    await enter();
    expect(results).toHaveLength(1);
  });

  it.each<[string, Line, string[], TargetTotalResult[]]>([
    ['whole units only', { allowFractional: false }, [price], [{ type: 'price', value: 7.5 }]],
    [
      'an amount card',
      { allowDiscount: false },
      [quantity],
      [{ type: 'quantity', value: 2, total: 15 }],
    ],
    ['neither', { allowFractional: false, allowDiscount: false }, [], []],
  ])('offers what fits: %s', async (_, line, labels, entered) => {
    await open(line);
    expect(ways().map((button) => button.querySelector('b')!.textContent)).toEqual(labels);
    // Nothing was typed, so Enter works on the starting total of 15: 15 / 2 = 7.5 as a price, or
    // 15 / 7.5 = 2 as a quantity. With neither way allowed it does nothing.
    await enter();
    expect(results).toEqual(entered);
  });
});
