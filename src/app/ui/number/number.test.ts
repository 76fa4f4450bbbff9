/*
 * Runs the number directive in a small host page that may cap or round what it is given, as real
 * hosts do. Text is put into the field and reported by an `input` event; the directive reads it,
 * emits a number, and after the next render compares the host's value with its own. Since that
 * takes a render, the helpers wait for the fixture to settle before they look at the field.
 */
import { Component, signal } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { roundTo } from '../../core/numbers/numbers';
import { NumberDirective } from './number.directive';

@Component({
  imports: [NumberDirective],
  template: `
    <input
      #field="appNumber"
      [appNumber]="value()"
      [otherwise]="otherwise()"
      [unit]="unit()"
      (appNumberChange)="take($event)"
      (committed)="committed.push($event)"
    />
    {{ field.touched() }}
  `,
})
class Page {
  readonly value = signal<number | null>(5);
  readonly most = signal(Infinity);
  readonly decimals = signal(6);
  readonly unit = signal('piece');
  readonly otherwise = signal<number | null>(null);
  readonly committed: (number | null)[] = [];

  /**
   * Caps first and rounds afterwards; null passes through, so an emptied field stays empty. With
   * `most` at 5, both 7 and 57 become 5.
   */
  take(typed: number | null): void {
    this.value.set(typed === null ? null : roundTo(Math.min(typed, this.most()), this.decimals()));
  }
}

describe('number field', () => {
  let fixture: ComponentFixture<Page>;
  let page: Page;
  let field: HTMLInputElement;

  // Sends `input` without `beforeinput`, so the filter for letters does not run here.
  async function type(text: string): Promise<string> {
    field.value = text;
    field.dispatchEvent(new Event('input'));
    await fixture.whenStable();
    return field.value;
  }

  /** Key by key, as a hand does; what stands in the field then, and once it is left. */
  async function typeKeys(text: string): Promise<[typing: string, left: string]> {
    // No event goes with this, so the directive first hears of the change with the first key.
    field.value = '';
    for (const key of text) await type(field.value + key);
    const typing = field.value;
    field.dispatchEvent(new Event('blur'));
    await fixture.whenStable();
    return [typing, field.value];
  }

  // False means that the directive has cancelled the key, so a form around it would not get this
  // Enter.
  function pressEnter(): boolean {
    const enter = new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true });
    return field.dispatchEvent(enter);
  }

  beforeEach(async () => {
    fixture = TestBed.createComponent(Page);
    // The field has to be in the document: outside it cannot take the focus, and the directive
    // ignores a blur.
    document.body.append(fixture.nativeElement);
    page = fixture.componentInstance;
    field = fixture.nativeElement.querySelector('input');
    await fixture.whenStable();
  });

  it('reads thousands key by key, where the host rounds to whole pounds', async () => {
    page.decimals.set(0);
    expect(await typeKeys('1,400')).toEqual(['1,400', '1400']);
    expect(await typeKeys('1,500,000')).toEqual(['1,500,000', '1500000']);
    // The host makes 1 of 1.4. That counts as rounding, so the text stays while somebody types,
    // and leaving the field writes the 1.
    expect(await typeKeys('1,4')).toEqual(['1,4', '1']);
  });

  it('takes a thousand pieces for a kilogram where it is for kilograms', async () => {
    expect(await typeKeys('1,250')).toEqual(['1,250', '1250']);
    page.unit.set('كغ');
    expect(await typeKeys('1,250')).toEqual(['1,250', '1.25']);
  });

  it.each(['-', '1.500.00'])(
    'shows the old amount behind %j before Enter takes it',
    async (text) => {
      for (let length = 1; length <= text.length; length++) await type(text.slice(0, length));
      // Once the text is no number, the directive gives back the one from before the typing. So 5
      // returns even after the host has taken the 1 of "1.500.00" on the way.
      expect(page.value()).toBe(5);
      expect(pressEnter()).toBe(false);
      expect([field.value, page.committed]).toEqual(['5', []]);
      expect(pressEnter()).toBe(true);
      expect(page.committed).toEqual([5]);
    },
  );

  it('stays selected when its value is replaced, so that the next digit replaces that', async () => {
    field.focus();
    // The focus has selected the whole text, and the directive selects again after writing, here
    // from 0 to 2.
    page.value.set(30);
    await fixture.whenStable();
    expect([field.value, field.selectionStart, field.selectionEnd]).toEqual(['30', 0, 2]);
  });

  it('leaves the number selected at the first click, and takes the next one between the digits', () => {
    const click = () => field.dispatchEvent(new MouseEvent('mouseup', { cancelable: true }));
    field.focus();
    // A browser ends the selection when the button is let go, unless it is told not to.
    expect([click(), click()]).toEqual([false, true]);
  });

  it('tells empty from 0', async () => {
    await type('');
    expect(page.value()).toBeNull();
    await type('0');
    expect(page.value()).toBe(0);
  });

  it('shows what the host makes of the typed number, also when that stays the same', async () => {
    page.most.set(5);
    expect(await type('7')).toBe('5');
    // The host's value was 5 and is 5 again, so its signal reports no change. The directive has to
    // compare by itself after the render: 5 against the 57 it read.
    expect(await type('57')).toBe('5');
  });

  it('keeps the text as typed while it stands for the value, and tidies it up on leaving', async () => {
    expect(await type('2.50')).toBe('2.50');
    expect(page.value()).toBe(2.5);
    field.dispatchEvent(new Event('blur'));
    await fixture.whenStable();
    expect(field.value).toBe('2.5');
    expect(page.committed).toEqual([2.5]);
    expect(fixture.nativeElement.textContent).toContain('true');
  });

  it('shows what applies otherwise, except while the user has emptied it', async () => {
    page.otherwise.set(75);
    // The host now holds null, for which 75 would show, but a field that the user has just emptied
    // stays empty until it is left.
    expect(await type('')).toBe('');
    expect(await type('8')).toBe('8');
    await type('');
    field.dispatchEvent(new Event('blur'));
    await fixture.whenStable();
    expect(field.value).toBe('75');
    page.otherwise.set(80);
    await fixture.whenStable();
    expect(field.value).toBe('80');
    expect(page.value()).toBeNull();
  });

  it('commits nothing when it is removed with the focus in it', async () => {
    field.dispatchEvent(new Event('blur'));
    // The directive puts off its work on blur to a microtask. By then the field is out of the
    // document, and nothing is committed.
    fixture.nativeElement.remove();
    await fixture.whenStable();
    expect(page.committed).toEqual([]);
  });
});
