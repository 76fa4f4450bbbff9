/*
 * Plays one session of the dialog against a fake server: two services are left out, two of the
 * rest are chosen, and the one that fails is pressed through twice more. Each round checks the
 * text shown and the requests made, so the order of answers and presses matters.
 */
import type { Category } from '../../../core/records/catalogue';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { sampleProduct } from '../product-dialog/testing/sample-product';
import { SuggestedServicesComponent } from './suggested-services.component';

const EXISTING = 'GET /products?page=0&size=1000&kind=service&sortBy=id&sortOrder=asc';
const CREATE = 'POST /products';
const PRICE = 'PUT /price-lists/1/packagings';

describe('suggested services', () => {
  let api: FakeApi;
  let dialog: OpenScreen<SuggestedServicesComponent>;
  let created: number[];

  afterEach(() => dialog.remove());

  it('leaves out what the shop has, and repeats only what failed', async () => {
    api = prepareShop({ storeType: 'barber', rate: 100 });
    const categories = [{ id: 1, name: 'System / نظام' }] as Category[];
    dialog = new OpenScreen(SuggestedServicesComponent, { categories });
    await dialog.settle();
    created = [];
    dialog.instance.closed.subscribe((count) => created.push(count));
    api.answer('GET /price-lists', [{ id: 1, isDefault: true }]);
    api.answer(EXISTING, { content: [{ name: ' haircut' }, { name: 'حلاقة ذقن' }] });
    await dialog.settle();
    expect(dialog.text()).toMatch(/.2. suggested services are already/);
    expect(dialog.button('Add \u206817\u2069 services')).toBeTruthy();

    // Every row starts ticked, so this press clears them all; the two clicks below then choose the
    // first two.
    await dialog.press('Select / clear all');
    const ticks = dialog.element().querySelectorAll<HTMLInputElement>('[type="checkbox"]');
    ticks[0]!.click();
    ticks[1]!.click();
    await dialog.settle();
    await dialog.fill('Selling Price: Haircut & beard', '5');
    await dialog.press('Add \u20682\u2069 services');
    // The only category is a system one, so the first service has to create its own, and the
    // second uses the same id 8.
    api.answer('POST /categories', { id: 8 });
    // The first service gets no answer, while the second is created. It has no price, so no price
    // request follows.
    api.refuse(CREATE, { status: 0 });
    api.answer(CREATE, sampleProduct({ id: 2 }));
    await dialog.settle();
    expect(dialog.text()).toMatch(/press again to make sure.*Haircut & beard/);

    await dialog.press('Add \u20681\u2069 services');
    // Now the product succeeds and its price is refused: the row remains, but with a product.
    api.answer(CREATE, sampleProduct());
    api.refuse(PRICE);
    expect(api.bodies.get(CREATE)).toMatchObject({ categoryId: 8, trackStock: false });
    await dialog.settle();
    expect(dialog.text()).toContain('could not be added: Haircut & beard');
    expect(created).toEqual([]);

    // From here on only new requests count: the product must not be created a second time.
    const before = api.asked.length;
    await dialog.press('Add \u20681\u2069 services');
    expect(api.asked.slice(before)).toEqual([PRICE]);
    api.answer(PRICE, null);
    // One service from the first round and one from the second; the last round saved only a price.
    expect(created).toEqual([2]);
  });
});
