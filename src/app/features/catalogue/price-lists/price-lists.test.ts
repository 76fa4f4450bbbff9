/*
 * Drives the price lists page against a fake API: a test presses a button or fills a field, then
 * answers or refuses the request, and settles the page before reading it. Both tests start with
 * two loaded lists, one that is the system default and one that may go. The second test is a
 * single long walk through edit, conflict, retry and delete, where each step builds on the prices
 * that the step before left on the screen.
 */
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { packaging, sampleProduct } from '../product-dialog/testing/sample-product';
import { PriceListsComponent } from './price-lists.component';

const LISTS = 'GET /price-lists';
const PRICES = 'GET /price-lists/2/packagings';
const retail = { id: 1, nameEn: 'Retail', nameAr: 'مفرق', isDefault: true, system: true };
const wholesale = { id: 2, nameEn: 'Wholesale', nameAr: 'جملة', isDefault: false, system: false };

describe('price lists page', () => {
  let api: FakeApi;
  let page: OpenScreen<PriceListsComponent>;

  afterEach(() => page.remove());

  beforeEach(async () => {
    api = prepareShop();
    page = new OpenScreen(PriceListsComponent);
    api.answer(LISTS, [retail, wholesale]);
    await page.settle();
  });

  it('keeps the list that all prices follow', async () => {
    expect(page.button('This is a system-managed price list and cannot be deleted.').disabled).toBe(
      true,
    );
    await page.press('Delete');
    await page.press('Delete');
    // Deleting a list takes two presses before the request is refused; deleting a price further
    // down takes one.
    api.refuse('DELETE /price-lists/2');
    await page.settle();
    expect(page.text()).toContain('Cannot delete this price list.');
  });

  it('keeps the prices of a list, one for each packaging', async () => {
    await page.press('Manage Prices');
    const box = packaging({ id: 12, name: 'box', conversionFactor: 12, isDefault: false });
    api.answer('GET /products/lookup', [
      { ...sampleProduct({ packagings: [packaging(), box] }), categoryName: 'Drinks' },
    ]);
    const price = { productId: 1, productName: 'Tea', packagingId: 12, packagingName: 'box' };
    api.answer(PRICES, [{ ...price, price: 4200, currency: 'SYP' }]);
    await page.settle();
    expect(page.text()).toContain('SYP 4,200');
    const edit = () => page.press('Edit');
    await edit();
    expect(page.field('Price').value).toBe('4200');
    // Zero is a real price here: it must be sent as 0 and not be taken for an empty field.
    await page.fill('Price', '0');
    await page.press('Save');
    const sent = 'PUT /price-lists/2/packagings';
    const shown = (amount: number) => ({ price: amount, currency: 'SYP' });
    // `shown` is the stored price that the user had in view, so the request says what it means to
    // replace.
    expect(api.bodies.get(sent)).toEqual({ packagingId: 12, price: 0, shown: shown(4200) });

    // Another device was faster.
    const current = [{ ...price, price: 4500, currency: 'SYP' }];
    // The refusal itself carries the current prices, so the table turns to 4,500 without another
    // answer for PRICES.
    api.refuse(sent, {
      status: 409,
      error: { code: 'CHANGED_MEANWHILE', changedBy: 'sami', current },
    });
    await page.settle();
    expect(page.text()).toMatch(/sami.*Price.*4,500.* — yours: .*SYP.0/s);
    expect(page.text()).toMatch(/Tea *box *SYP.4,500/);
    // The conflict must not cost the user their input: the typed 0 stays, and only `shown` moves
    // from 4200 to 4500 for the second save.
    expect(page.field('Price').value).toBe('0');
    await page.press('Save');
    expect(api.bodies.get(sent)).toEqual({ packagingId: 12, price: 0, shown: shown(4500) });
    api.answer(sent, null);
    api.answer(PRICES, current);
    await page.settle();

    // Nor is a price deleted that nobody has seen here.
    await page.press('Delete');
    // The delete names 4500 as the price in view, the server holds 4600, and so the row stays and
    // shows the newer price.
    const changed = { code: 'CHANGED_MEANWHILE', current: [{ ...current[0]!, price: 4600 }] };
    api.refuse(`DELETE /price-lists/2/packagings/12?shown=4500&currency=SYP`, {
      status: 409,
      error: changed,
    });
    await page.settle();
    expect(page.text()).toMatch(/Tea *box *SYP.4,600/);
  });
});
