/*
 * Drives the dialog for an item outside the catalogue as a cashier would, through labelled fields,
 * the primary button and Enter. Each case calls `open` first, which renders the dialog for a given
 * user and gathers what it emits in `results`. `fill` then types into the fields, and the case
 * compares `results` or the state of the fields.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { provideShop, type TestShop } from '../../../shell/testing/shop';
import { MiscItemDialogComponent, type MiscItemResult } from './misc-item-dialog.component';

describe('item without a catalogue entry', () => {
  let fixture: ComponentFixture<MiscItemDialogComponent>;
  let results: (MiscItemResult | null)[];

  // The helpers search the whole document, so a dialog left standing could be found in place of
  // the next one.
  afterEach(() => fixture.destroy());

  async function open(user: TestShop['user'] = 'ADMIN'): Promise<void> {
    TestBed.configureTestingModule({ providers: provideShop({ user }) });
    fixture = TestBed.createComponent(MiscItemDialogComponent);
    results = [];
    fixture.componentInstance.result.subscribe((result) => results.push(result));
    await fixture.whenStable();
  }

  // The dialog is drawn over the page, outside its component.
  const field = (label: string) => {
    // A label's `control` is the element it belongs to. Without a matching label this yields
    // undefined despite the cast, which the case about hidden costs relies on.
    const labels = [...document.querySelectorAll<HTMLLabelElement>('.dialog label')];
    return labels.find(({ textContent }) => textContent === label)?.control as HTMLInputElement;
  };
  const add = () => document.querySelector<HTMLButtonElement>('.dialog .btn--primary')!;

  async function fill(fields: Record<string, string>): Promise<void> {
    for (const [label, text] of Object.entries(fields)) {
      // Setting `value` from code fires no event, so the dialog would not notice the text without
      // the one sent here.
      field(label).value = text;
      field(label).dispatchEvent(new Event('input'));
    }
    await fixture.whenStable();
  }

  const price = 'السعر';
  const quantity = 'الكمية';
  const cost = 'التكلفة';
  const note = 'الاسم / ملاحظة على الإيصال';

  it.each<[string, Record<string, string>, MiscItemResult]>([
    ['a price alone', { [price]: '3' }, { price: 3, quantity: 1, note: '' }],
    [
      'everything',
      { [price]: '3', [quantity]: '0.5', [cost]: '2', [note]: ' Bag ' },
      { price: 3, quantity: 0.5, note: 'Bag', cost: 2 },
    ],
    ['no cost', { [price]: '3', [cost]: '0', [note]: '  ' }, { price: 3, quantity: 1, note: '' }],
  ])('sells %s', async (_, fields, expected) => {
    await open();
    await fill(fields);
    add().click();
    expect(results).toEqual([expected]);
  });

  // The flag says whether the price is marked as wrong: a typed 0 is, an empty price is not, and
  // neither is a good price of 3 whose quantity is missing. Enter in the note must not get round
  // the disabled button.
  it.each([
    ['no price', { [price]: '' }, false],
    ['a price of nothing', { [price]: '0' }, true],
    ['no quantity', { [price]: '3', [quantity]: '' }, false],
  ])('refuses %s', async (_, fields, isMarked) => {
    await open();
    await fill(fields);
    expect(add().disabled).toBe(true);
    expect(field(price).getAttribute('aria-invalid')).toBe(String(isMarked));
    field(note).dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    expect(results).toEqual([]);
  });

  it('goes from the price to the name, and from there into the cart', async () => {
    await open();
    await fill({ [price]: '3' });
    field(price).dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    expect(document.activeElement).toBe(field(note));
    // Still held from the price.
    field(note).dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', repeat: true }));
    expect(results).toEqual([]);
    field(note).dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    expect(results).toHaveLength(1);
  });

  it('keeps the cost from those who may not see costs', async () => {
    await open(['ADD_SALE']);
    expect(field(cost)).toBeUndefined();
  });
});
