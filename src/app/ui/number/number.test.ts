import { Component, signal } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { NumberDirective } from './number.directive';

@Component({
  imports: [NumberDirective],
  template: `
    <input
      #field="appNumber"
      [appNumber]="value()"
      [otherwise]="otherwise()"
      (appNumberChange)="take($event)"
      (committed)="committed.push($event)"
    />
    {{ field.touched() }}
  `,
})
class Page {
  readonly value = signal<number | null>(5);
  readonly most = signal(Infinity);
  readonly otherwise = signal<number | null>(null);
  readonly committed: (number | null)[] = [];

  take(typed: number | null): void {
    this.value.set(typed === null ? null : Math.min(typed, this.most()));
  }
}

describe('number field', () => {
  let fixture: ComponentFixture<Page>;
  let page: Page;
  let field: HTMLInputElement;

  async function type(text: string): Promise<string> {
    field.value = text;
    field.dispatchEvent(new Event('input'));
    await fixture.whenStable();
    return field.value;
  }

  beforeEach(async () => {
    fixture = TestBed.createComponent(Page);
    document.body.append(fixture.nativeElement);
    page = fixture.componentInstance;
    field = fixture.nativeElement.querySelector('input');
    await fixture.whenStable();
  });

  it('does not count with the arrow keys', () => {
    const press = (key: string) => {
      const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true });
      return field.dispatchEvent(event);
    };
    expect(['ArrowUp', 'ArrowDown', 'ArrowLeft', '1'].map(press)).toEqual([
      false,
      false,
      true,
      true,
    ]);
  });

  it.each([
    ['1,234.5 as on paper', ',', '1.234', '.', '1234'],
    ['a weight whose point is pressed again', '.', '1.250', '.', '1.250'],
  ])('reads %s', (_, first, standing, second, expected) => {
    document.execCommand = () => true;
    const press = (data: string) =>
      field.dispatchEvent(new InputEvent('beforeinput', { data, cancelable: true }));
    press(first);
    field.value = standing;
    press(second);
    expect(field.value).toBe(expected);
  });

  it('shows the amount that a lone sign hides, before Enter takes it', () => {
    Object.defineProperty(field, 'validity', { value: { badInput: true } });
    field.value = '';
    const enter = new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true });
    expect(field.dispatchEvent(enter)).toBe(false);
    expect(field.value).toBe('5');
    expect(page.committed).toEqual([]);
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
    fixture.nativeElement.remove();
    await fixture.whenStable();
    expect(page.committed).toEqual([]);
  });
});
