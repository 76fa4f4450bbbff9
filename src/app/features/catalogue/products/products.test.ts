/*
 * Drives the whole products page against a fake API and a fake route. Requests are known by method
 * and address, and a test answers or refuses them by that name, then lets the page settle before
 * it looks. Because the query is part of the name, each answer also pins down the page, size,
 * filters and order that were asked for. The helpers share one API, page and address, which `open`
 * creates anew, so it has to come first in a test.
 */
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { BehaviorSubject } from 'rxjs';

import type { Product } from '../../../core/records/catalogue';
import type { FakeApi } from '../../../core/testing/fake-api';
import type { RouteData } from '../../../shell/routing/route-data';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { sampleProduct } from '../product-dialog/testing/sample-product';
import { ProductsComponent } from './products.component';

/**
 * Compared as plain text, so the order of the parameters and their encoding count.
 */
const list = (query: string) => `GET /products?${query}`;
const IMPORT = 'POST /products/import-excel';
/**
 * What a freshly opened page asks for: the starting values of the list, with unset filters left
 * out of the query.
 */
const FIRST = list('page=0&size=10&sortBy=id&sortOrder=desc');

describe('products page', () => {
  let api: FakeApi;
  let page: OpenScreen<ProductsComponent>;
  let address: BehaviorSubject<ReturnType<typeof convertToParamMap>>;

  afterEach(() => page.remove());

  async function open(data: RouteData = {}, query: Record<string, string> = {}): Promise<void> {
    // Hands its present value to the page on subscribing, as the router does. A later `next` plays
    // a navigation while the page is open.
    address = new BehaviorSubject(convertToParamMap(query));
    const route = { snapshot: { data }, queryParamMap: address };
    api = prepareShop({ providers: [{ provide: ActivatedRoute, useValue: route }] });
    page = new OpenScreen(ProductsComponent);
    await page.settle();
  }

  const tea = sampleProduct({ quantityInStock: 20 });
  const milk = sampleProduct({ id: 2, name: 'Milk' });

  // The total comes from the number of pages, not from the content: 3 pages claim 30 products even
  // when two rows are sent.
  async function answer(name = FIRST, content: Product[] = [tea, milk], pages = 3): Promise<void> {
    api.answer(name, {
      content,
      totalElements: pages * 10,
      totalPages: pages,
      page: 0,
      last: false,
    });
    await page.settle();
  }

  // Leaves out the other requests of the page, such as those for categories, so that list loads
  // can be counted.
  const lists = () => api.asked.filter((request) => request.startsWith('GET /products?'));

  it('searches for what an alert names, from the first page on', async () => {
    await open();
    await answer();
    // Leaves the first page, so that page=0 in the expected request proves the return to it.
    await page.press('2');
    address.next(convertToParamMap({ search: 'milk+powder' }));
    await page.settle();
    expect(lists().at(-1)).toBe(
      list('page=0&size=10&search=milk%20powder&sortBy=id&sortOrder=desc'),
    );
    expect(page.field('Search').value).toBe('milk powder');
  });

  it('lists only what its route is for', async () => {
    await open({ productKind: 'service' });
    await answer(list('page=0&size=10&kind=service&sortBy=id&sortOrder=desc'), [
      sampleProduct({ name: 'Haircut', trackStock: false }),
    ]);
    expect(page.text()).toContain('The services you sell');
    // One pattern for three words: finding a single one of them on a services page fails the test.
    expect(page.text()).not.toMatch(/Cost Price|Inventory Value|Stock/);
    expect(page.button('Add service')).toBeTruthy();
  });

  it('keeps what is ticked from page to page, until other products are asked for', async () => {
    await open();
    await answer();
    const tick = async (label: string) => {
      page.field(label).click();
      await page.settle();
    };
    // Ticks tea and milk, the two rows of the first page.
    await tick('Select all products on this page');
    await page.press('2');
    await answer(list('page=1&size=10&sortBy=id&sortOrder=desc'), [sampleProduct({ id: 3 })]);
    // Both ticks are still counted although neither row is on this page, and the box for the page
    // is off because product 3 is not ticked.
    expect(page.text()).toMatch(/2\s*selected/);
    expect(page.field('Select all products on this page').checked).toBe(false);
    // The count stands between invisible direction marks, which have to be part of the label to
    // find the button.
    await page.press('select all \u206830\u2069 matching');
    // The size equals the claimed total of 30. Two of the three products are ticked already, so
    // the count becomes 3 and not 5.
    await answer(list('page=0&size=30&sortBy=id&sortOrder=desc'), [
      tea,
      milk,
      sampleProduct({ id: 3 }),
    ]);
    expect(page.text()).toMatch(/3\s*selected/);
    // The ticks go as soon as the search text changes; the new list is not answered here.
    await page.fill('Search', 'x');
    expect(page.text()).not.toMatch(/selected/);
  });

  it('loads the list again after a correction, and shows the last page when the asked one has gone', async () => {
    await open();
    await answer();
    await page.press('3');
    const third = list('page=2&size=10&sortBy=id&sortOrder=desc');
    await answer(third, [milk]);
    // The first call picks the entry in the row's menu, the second presses the button of the same
    // name in the dialog.
    await page.choose('Remove from catalog');
    await page.press('Remove from catalog');
    api.answer('DELETE /products/2', null);
    await page.settle();
    // The third page is asked for again and comes back empty with 2 pages left, so the page goes
    // on to page=1, the last one counting from 0.
    await answer(third, [], 2);
    await answer(list('page=1&size=10&sortBy=id&sortOrder=desc'), [tea], 2);
    expect(page.rows()[0]).toContain('Tea');
  });

  it('tells what came of an import, also when it failed', async () => {
    await open();
    await answer();
    const choose = async () => {
      const chooser = document.querySelector<HTMLInputElement>('input[type=file]')!;
      const files = [new File([''], 'goods.xlsx')];
      // The browser does not take a plain array as the files of an input, so the property is
      // redefined. It must be configurable because `choose` runs twice.
      Object.defineProperty(chooser, 'files', { value: files, configurable: true });
      chooser.dispatchEvent(new Event('change'));
      await page.settle();
    };
    await choose();
    expect(page.text()).toContain('goods.xlsx');
    const errorMessages = ['Row 3: no name', 'Row 9: no price'];
    api.answer(IMPORT, { created: 0, skipped: 12, recipesLinked: 0, errors: 2, errorMessages });
    await page.settle();
    expect(page.text()).toContain('Skipped: 12');
    expect(page.text()).toContain('Row 9: no price');
    // The one list request is the first load: an import that created nothing has not led to
    // another.
    expect(lists()).toHaveLength(1);

    await choose();
    api.refuse(IMPORT, { status: 400, error: { message: 'No spreadsheet' } });
    await page.settle();
    await answer();
    expect(page.text()).toContain('No spreadsheet');
    // The second result replaces the first, so rows reported by the earlier import must be gone.
    expect(page.text()).not.toContain('Row 9');
  });
});
