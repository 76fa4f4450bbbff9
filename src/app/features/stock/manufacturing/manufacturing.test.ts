/*
 * Checks the sums of production on their own and then the whole way of an order through the
 * screen. The screen test opens the empty list, fills in the dialog, has the order refused once
 * and accepted the second time, and reads the new row. Its steps build on each other, as the
 * dialog stays open with its values after the refusal.
 */
import { TestBed } from '@angular/core/testing';

import { NotificationService } from '../../../core/notifications/notification.service';
import type { ManufacturableProduct } from '../../../core/records/manufacturing';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { ManufacturingComponent } from './manufacturing.component';
import { consumption, recipeYield, totalProduced } from './production';

/**
 * One batch makes 12 pieces and takes 0.3333 kg of flour. Three batches need 0.9999 kg, rounded to
 * 1, with only 0.9 in stock.
 */
const bread: ManufacturableProduct = {
  id: 3,
  name: 'Bread',
  baseUnit: 'piece',
  recipeYield: 12,
  ingredients: [
    { ingredientName: 'Flour', quantity: 0.3333, ingredientStock: 0.9, ingredientBaseUnit: 'kg' },
  ],
};

// A yield that is missing or negative counts as 1, so 2.5 batches make 2.5. In the last case
// 0.0004 is lost in rounding to three places.
it.each([
  [12, 1.5, 18],
  [null, 2.5, 2.5],
  [-1, 2.5, 2.5],
  [1, 0.0004, 0],
])('a yield of %s makes %s batches into %s', (yields, batches, total) => {
  const product = { ...bread, recipeYield: yields };
  expect(recipeYield(product)).toBe(yields === 12 ? 12 : 1);
  expect(totalProduced(product, batches)).toBe(total);
});

it('rounds what the batches need before it is compared with the stock', () => {
  expect(consumption(bread, 3)).toEqual([
    { name: 'Flour', needed: 1, stock: 0.9, unit: 'kg', short: true },
  ]);
  // Without batches, or without a list of ingredients, there are no lines at all rather than lines
  // with zeros.
  expect(consumption(bread, 0)).toEqual([]);
  expect(consumption({ ...bread, ingredients: null }, 1)).toEqual([]);
});

describe('manufacturing', () => {
  let api: FakeApi;
  let page: OpenScreen<ManufacturingComponent>;

  afterEach(() => page.remove());

  it('makes batches though an ingredient is short, when the server agrees', async () => {
    api = prepareShop();
    page = new OpenScreen(ManufacturingComponent);
    api.answer('GET /manufacturing', []);
    await page.settle();
    expect(page.text()).toContain('No manufacturing orders yet');
    await page.press('New Manufacturing Order');
    api.answer('GET /manufacturing/products', [bread]);
    await page.settle();
    await page.fill('Product', '3');
    await page.fill('Number of batches', '0');
    expect(page.button('Produce').disabled).toBe(true);
    await page.fill('Number of batches', '3');
    // The shortage is announced, yet the next press still sends the order.
    expect(page.text()).toContain('Some ingredients are below the required amount');
    await page.press('Produce');
    // Three batches of 12 pieces go out as 36 pieces.
    expect(api.bodies.get('POST /manufacturing')).toEqual({ productId: 3, quantityProduced: 36 });
    api.refuse('POST /manufacturing', { error: { message: 'Flour is short.' } });
    api.answer('GET /manufacturing', []);
    await page.settle();
    expect(page.text()).toContain('Flour is short.');

    await page.press('Produce');
    api.answer('POST /manufacturing', {});
    // Has no user name, so the row ends in a dash; its total is 4 × 2.50 = 10.00.
    const order = { id: 1, productName: 'Bread', baseUnit: 'piece' };
    api.answer('GET /manufacturing', [{ ...order, quantityProduced: 4, unitCost: 2.5 }]);
    await page.settle();
    expect(page.rows()[0]).toContain('4 piece $2.50$10.00—');
    expect(TestBed.inject(NotificationService).toast()?.message).toContain('stock updated');
  });
});
