/*
 * Drives the whole grid through its page: it clicks buttons, types into fields and compares the
 * events and the drawn names. A test first calls open, which sets up the shop, the fake server and
 * the inputs and begins a fresh list of events. Server answers are given by hand, so a test can
 * look at the page before and after one arrives. After clicks and typing through the helpers the
 * fixture settles before the next check.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { CurrencyService } from '../../../core/money/currency.service';
import { FakeApi } from '../../../core/testing/fake-api';
import { provideShop, type TestShop } from '../../../shell/testing/shop';
import { goods } from '../../pos/add-sale/testing/open-sale';
import { QuickPickGridComponent } from './quick-pick-grid.component';

const box = { name: 'box', conversionFactor: 12, retailPrice: 11 };
/**
 * Milk powder has two units and so two cards, while the others have one. The system product should
 * not turn up among the names.
 */
const products = [
  goods({ id: 1, name: 'Milk powder', categoryName: 'Dairy', price: 2.5, packagings: [box] }),
  goods({ id: 2, name: 'Cheese', categoryName: 'Dairy', weighed: true, baseUnit: 'kg' }),
  goods({ id: 3, name: 'Bread', categoryName: 'Bakery', quantityInStock: 1 }),
  goods({ id: 4, name: 'Haircut', categoryName: 'Cuts', trackStock: false }),
  goods({ id: 5, name: 'General sale', system: true }),
];

describe('quick pick grid', () => {
  let fixture: ComponentFixture<QuickPickGridComponent>;
  let api: FakeApi;
  // Events in the order in which they came, with a word for their kind in front, so one comparison
  // also proves that nothing else was told.
  let told: unknown[];

  // Runs the clean-up of the grid too, which takes its scroll listener off the document; it would
  // otherwise outlive the test.
  afterEach(() => fixture.destroy());

  async function open(inputs: object = {}, shop: TestShop = {}): Promise<void> {
    api = new FakeApi();
    TestBed.configureTestingModule({ providers: [provideShop(shop), api.provider] });
    // The rate and language are stored before the component is created. The price tests reckon
    // with this rate: 2.5 × 13000 = 32500.
    localStorage.setItem('currency_rate', '13000');
    localStorage.setItem('language', 'en');
    fixture = TestBed.createComponent(QuickPickGridComponent);
    for (const [name, value] of Object.entries({ products, isAdmin: true, ...inputs })) {
      fixture.componentRef.setInput(name, value);
    }
    told = [];
    const { itemPicked, weighedItemRequested, maxReached, priceEdited } = fixture.componentInstance;
    itemPicked.subscribe((item) => told.push(['picked', item]));
    weighedItemRequested.subscribe((item) => told.push(['weigh', item]));
    maxReached.subscribe(({ name }) => told.push(['full', name]));
    priceEdited.subscribe((edit) => told.push(['price', edit]));
    await fixture.whenStable();
  }

  const page = (): HTMLElement => fixture.nativeElement;
  // Looks for tap cards alone, so the tile for a custom item is not counted.
  const cards = () => [...page().querySelectorAll<HTMLElement>('app-tap-card')];
  const names = () => cards().map((card) => card.querySelector('.name')!.textContent.trim());
  // Several cards can bear one name; the second argument picks among them, as with 1 for the box
  // of milk powder.
  const card = (name: string, at = 0) =>
    cards().filter((each) => each.textContent.includes(name))[at]!;

  // The title is searched along with the text, so buttons that show just an icon can be found.
  // Line breaks from the template are folded into single spaces. The first button that contains
  // the label wins, so a short label needs a narrow place to search in.
  async function press(label: string, within: ParentNode = document): Promise<void> {
    const buttons = [...within.querySelectorAll<HTMLButtonElement>('button')];
    const wordsOf = (each: HTMLElement) => `${each.title} ${each.textContent}`.replace(/\s+/g, ' ');
    buttons.find((each) => wordsOf(each).includes(label))!.click();
    await fixture.whenStable();
  }

  async function type(text: string, field: HTMLInputElement): Promise<void> {
    field.value = text;
    // Setting the value from code fires no event, so the grid would not notice the text without
    // this.
    field.dispatchEvent(new Event('input'));
    await fixture.whenStable();
  }

  it('tells what was tapped, and when there is no more of it', async () => {
    await open({
      weighingEnabled: true,
      // Bread has one in stock and one in the cart, which leaves 0 and makes its card full.
      quantityInCart: (id: number) => (id === 3 ? 1 : 0),
    });
    // Three ways for a tap to go: milk is picked at once, cheese goes to the scale, and bread is
    // refused.
    card('Milk').querySelector('button')!.click();
    card('Cheese').querySelector('button')!.click();
    card('Bread').querySelector('button')!.click();
    expect(told).toEqual([
      ['picked', { productId: 1, packagingId: 10 }],
      ['weigh', { productId: 2, packagingId: 20 }],
      ['full', 'Bread'],
    ]);
    expect(card('Bread').textContent).toContain('×1');
  });

  it('finds goods by kind, category and text', async () => {
    // The barber's shop has tabs for services and goods, which the steps below press.
    await open({}, { storeType: 'barber' });
    expect(names()).toEqual(['Milk powder', 'Milk powder', 'Cheese', 'Bread', 'Haircut']);
    await press('Bakery', page());
    expect(names()).toEqual(['Bread']);
    await press('Services', page());
    expect(names()).toEqual(['Haircut']);
    // "Bakery" was given up on the way through the services. If it came back here, the search for
    // dairy goods would find nothing.
    await press('All', page());
    await type('  DAIRY ', page().querySelector('input[type=search]')!);
    expect(names()).toEqual(['Milk powder', 'Milk powder', 'Cheese']);
    await type('nothing', page().querySelector('input[type=search]')!);
    expect(page().textContent).toContain('No products found');
  });

  it('remembers on this device how the cards are shown', async () => {
    await open();
    // Packaging cards are on at first, so one press turns them off and the two milk cards become
    // one: five names become four.
    await press('Packaging levels', page());
    await press('8', page());
    expect(names()).toHaveLength(4);
    expect(localStorage.getItem('tavro.quickPick.packagingCards')).toBe('false');
    expect(localStorage.getItem('tavro.quickPick.cardsPerRow')).toBe('8');
  });

  // The typed price is divided by the rate and kept to six decimals: 33000 / 13000 = 2.538462. The
  // same price again, an empty field and a negative one tell the host nothing.
  it.each([
    ['33000', [['price', { productId: 1, packagingId: 10, price: 2.538462 }]]],
    ['32500', []],
    ['', []],
    ['-1', []],
  ])('changes a price to %j', async (typed, expected) => {
    await open();
    TestBed.inject(CurrencyService).setMode('SYP');
    // The first press opens the card's menu and the second chooses the entry of the same name in
    // it.
    await press('Edit price', card('Milk'));
    await press('Edit price', document.querySelector('.menu')!);
    const field = document.querySelector<HTMLInputElement>('.price input')!;
    expect(field.value).toBe('32500');
    await type(typed, field);
    await press('Save', document.querySelector('.pop.price')!);
    expect(told).toEqual(expected);
    // The price window closes after saving even where nothing was told.
    expect(document.querySelector('.pop.price')).toBeNull();
  });

  it('shows the picture of a unit before that of the product', async () => {
    await open();
    // Picture indexes come for products and for units. The box has its own picture; the piece has
    // none and falls back to the product's.
    api.answer('GET /product-images/index', [{ productId: 1, version: 3 }]);
    api.answer('GET /product-images/packaging-index', [{ packagingId: 11, version: 4 }]);
    await fixture.whenStable();
    const picture = (at: number) => card('Milk', at).querySelector('img')?.src ?? '';
    expect(picture(0)).toContain('/product-images/1/raw?v=3');
    expect(picture(1)).toContain('/product-images/packaging/11/raw?v=4');

    await press('Edit price', card('Milk', 1));
    await press('Remove picture — box (12)', document.querySelector('.menu')!);
    // The picture stays until the server has confirmed its removal, and the box then falls back to
    // the product's picture.
    expect(picture(1)).toContain('packaging/11');
    api.answer('DELETE /product-images/packaging/11', null);
    await fixture.whenStable();
    expect(picture(1)).toContain('/product-images/1/raw?v=3');
  });
});
