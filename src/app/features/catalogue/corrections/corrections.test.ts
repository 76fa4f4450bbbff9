/*
 * Drives the correction dialogs for a product through a rendered screen and a fake API, from
 * filling the fields to the body sent and the text shown after a refusal. open() builds the shop
 * with a rate of 15,000 and then the dialog, each test changing only the product details it
 * depends on. `api` and `dialog` are shared, so open() must come first in a test. The figures
 * expected below follow from that rate and those details.
 */
import type { Type } from '@angular/core';

import type { Product } from '../../../core/records/catalogue';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { packaging, sampleProduct } from '../product-dialog/testing/sample-product';
import { AdjustCostComponent } from './adjust-cost.component';
import { AdjustStockComponent } from './adjust-stock.component';
import { CorrectOpeningComponent } from './correct-opening.component';
import { DeleteProductComponent } from './delete-product.component';
import { WastageModalComponent } from './wastage-modal.component';

/**
 * Used for hand adjustments and for spoilage, which both post to the same path.
 */
const ADJUST = 'POST /stock-adjustments';
const COUNT = 'POST /stock-adjustments/opening-stock-correction';
const HISTORY = 'GET /stock-adjustments?productId=1';

describe('corrections of a product', () => {
  let api: FakeApi;
  let dialog: OpenScreen<unknown>;

  // The shop comes before the dialog, because the components read the exchange rate while they are
  // being constructed. Requests made on opening stay pending until a test answers them.
  async function open(type: Type<unknown>, change: Partial<Product>): Promise<void> {
    api = prepareShop({ rate: 15_000 });
    dialog = new OpenScreen(type, { product: sampleProduct(change) });
    await dialog.settle();
  }

  afterEach(() => dialog.remove());

  it('says what lost goods cost, and wants to know where they went', async () => {
    await open(AdjustStockComponent, { quantityInStock: 0.3, costPrice: 5 });
    await dialog.fill('Reason', 'DAMAGED');
    await dialog.fill('Quantity Change', '-0.1');
    // 0.3 - 0.1 must read 0.2, so this fails if the binary remainder is not rounded away.
    expect(dialog.text()).toMatch(/after adjustment:\s*0\.2 piece/);
    // 0.1 pieces at a cost of 5 each.
    expect(dialog.text()).toContain('−$0.50');
    // A decrease without a note must not be sent; filling the note is what frees the button.
    expect(dialog.button('Apply Adjustment').disabled).toBe(true);
    await dialog.fill('Note', 'fell down');
    await dialog.press('Apply Adjustment');
    expect(api.bodies.get(ADJUST)).toEqual({
      productId: 1,
      quantityChange: -0.1,
      reason: 'DAMAGED',
      note: 'fell down',
      currencyRate: 15_000,
    });
    api.refuse(ADJUST, { status: 400, error: { message: 'Not today' } });
    await dialog.settle();
    expect(dialog.text()).toContain('Not today');
    // A refusal leaves the dialog open with its values, so the user can try again without typing
    // them anew.
    expect(dialog.field('Note').value).toBe('fell down');

    // The note is still filled, so only the resulting stock of -0.7 can be what disables the
    // button.
    await dialog.fill('Quantity Change', '-1');
    expect(dialog.text()).toContain('negative stock');
    expect(dialog.button('Apply Adjustment').disabled).toBe(true);
  });

  it('takes a new cost in either currency', async () => {
    await open(AdjustCostComponent, {
      costPrice: 30_000,
      pricingCurrency: 'SYP',
      quantityInStock: 4,
    });
    // 30,000 at a rate of 15,000 is 2. Typing 3 goes the other way: 3 × 15,000 gives the 45,000
    // expected in the main field.
    expect(dialog.field('≈ USD').value).toBe('2');
    await dialog.fill('≈ USD', '3');
    expect(dialog.field('New Cost Price').value).toBe('45000');
    // Clearing the rate must leave the price already worked out alone and be sent as null, not as
    // 0.
    await dialog.fill('Rate', '');
    await dialog.press('Apply Adjustment');
    expect(api.bodies.get('POST /products/1/adjust-cost')).toEqual({
      newCostPrice: 45_000,
      currencyRate: null,
    });
  });

  it('rewrites an opening quantity that nothing has followed, with its expiry date', async () => {
    await open(CorrectOpeningComponent, {
      quantityInStock: 10,
      openingStockCorrectable: true,
      nearestExpiryDate: '2027-03-01',
    });
    // The history is left unanswered in this test: the dialog does not wait for it before letting
    // a correction through.
    await dialog.fill('What did you count?', '8');
    await dialog.press('Correct Quantity');
    // The counted 8 replaces the 10, while cost and expiry date are carried over, since the
    // rewrite sends the opening as a whole.
    expect(api.bodies.get('POST /products/1/correct-opening-stock')).toEqual({
      costPrice: 2,
      openingQuantity: 8,
      openingPackagingIndex: 0,
      openingStockExpiryDate: '2027-03-01',
      currencyRate: 15_000,
    });
    // Refused with a bare status, so the explanation has to come from the 409 alone.
    api.refuse('POST /products/1/correct-opening-stock', { status: 409 });
    await dialog.settle();
    expect(dialog.text()).toContain('has had stock activity');
  });

  it('shows what a count says about the beginning', async () => {
    await open(CorrectOpeningComponent, { quantityInStock: 5 });
    api.answer(HISTORY, [
      { id: 1, reason: 'OPENING_STOCK', quantityChange: 10 },
      { id: 2, reason: 'SALE', quantityChange: -3 },
      { id: 3, reason: 'OPENING_STOCK_CORRECTION', quantityChange: -2 },
    ]);
    // The opening of 10 was already corrected by -2 to 8. Counting 3 with 5 on hand is 2 too few,
    // so the beginning should have been 8 - 2 = 6; the sale of 3 does not enter into it.
    await dialog.fill('What did you count?', '3');
    expect(dialog.text()).toMatch(/should have been\s*\u20666\u2069/);
    await dialog.press('Correct Quantity');
    expect(api.bodies.get(COUNT)).toMatchObject({ productId: 1, countedQuantity: 3 });
    // onHand differs from both the typed 3 and the 5 on the screen, so the 12 in the message can
    // only come from the server's answer.
    api.refuse(COUNT, {
      status: 400,
      error: { code: 'OPENING_STOCK_CORRECTION_REJECTED', reason: 'NO_CHANGE', onHand: 12 },
    });
    await dialog.settle();
    expect(dialog.text()).toMatch(/you counted \(.12.\) already matches/);
  });

  it('has nothing to correct where the stock came by purchases', async () => {
    await open(CorrectOpeningComponent, {
      quantityInStock: 5,
      packagings: [packaging({ conversionFactor: 12 })],
    });
    // The history was read but holds no opening entry, which is what lets the dialog name the
    // reason and not merely block.
    api.answer(HISTORY, [{ id: 1, reason: 'PURCHASE', quantityChange: 5 }]);
    await dialog.settle();
    expect(dialog.text()).toContain('has no opening quantity to correct');
    // The button must be absent, not just disabled: looking it up throws.
    expect(() => dialog.button('Correct Quantity')).toThrow('No button');
  });

  it('writes spoiled goods off after a question, never more than there are', async () => {
    await open(WastageModalComponent, {
      quantityInStock: 3,
      costPrice: 10_000,
      pricingCurrency: 'SYP',
    });
    // One more than the 3 in stock, to bring up the limit; exactly 3 is accepted afterwards.
    await dialog.fill('Damaged Quantity', '4');
    expect(dialog.text()).toContain('Exceeds available stock (3 piece)');
    await dialog.fill('Damaged Quantity', '3');
    await dialog.fill('Reason / Notes', '  ');
    await dialog.press('Record Spoilage');
    // 3 pieces at 10,000 make 30,000, which at a rate of 15,000 is $2.00. The amount is shown
    // before the confirming press that sends the request.
    expect(dialog.text()).toContain('− $2.00');
    await dialog.press('Confirm');
    // Spoilage is entered as a positive 3 and sent as -3. A note of blanks must not be sent as
    // text; toEqual accepts the key being absent or undefined.
    expect(api.bodies.get(ADJUST)).toEqual({
      productId: 1,
      quantityChange: -3,
      reason: 'DAMAGED',
      currencyRate: 15_000,
    });
  });

  // Both cases get the same refusal, so the differing texts must come from the product's
  // trackStock. The dots around 12 and kg leave room for invisible direction marks.
  it.each([
    ['is still on the shelf', true, /still has .12. .kg. in stock/],
    ['was there when it stopped being counted', false, /on again/],
  ])('keeps a product that %s', async (_, trackStock, text) => {
    await open(DeleteProductComponent, { baseUnit: 'kg', trackStock });
    await dialog.press('Remove from catalog');
    api.refuse('DELETE /products/1', {
      status: 409,
      error: { code: 'PRODUCT_HAS_STOCK', quantity: 12, message: 'no' },
    });
    await dialog.settle();
    expect(dialog.text()).toMatch(text);
  });
});
