/*
 * Runs the checkout from the filled cart to the finished sale on a real sale screen, with a fake
 * API whose replies each test releases itself. That makes the time between sending and the reply
 * testable: goods scanned in it, a confirmation opened in it and a refusal arriving in it. A test
 * usually fills the cart, submits to open the confirmation, confirms to send, then answers or
 * refuses the request. Checks look at the request body, the cart on the screen, the held carts and
 * the result card.
 */
import { TestBed } from '@angular/core/testing';

import { NotificationService } from '../../../core/notifications/notification.service';
import type { SaleRequest } from '../../../core/records/sales';
import type { FakeApi } from '../../../core/testing/fake-api';
import type { SaleScreen } from './sale-screen';
import { addLine, answer, goods, openSale } from './testing/open-sale';

const box = { name: 'box', conversionFactor: 6, retailPrice: 10 };
/**
 * The tests rely on the packaging ids 10 for a loose piece and 11 for the box, and on a stock of
 * 10 pieces.
 */
const tea = goods({ id: 1, name: 'tea', price: 2, costPrice: 1.5, packagings: [box] });
const coffee = goods({ id: 2, name: 'coffee', price: 3 });
/**
 * Stands behind lines with a name of their own; the request still carries its product id 9.
 */
const free = goods({ id: 9, system: true, trackStock: false, price: 0 });
const products = [tea, coffee, free];

const SALES = 'POST /sales';
/**
 * The items key matters even with an empty entry: without it the checkout takes the sale for one
 * the server doesn't have yet and lowers the stock itself.
 */
const reply = { id: 41, totalAmount: 4, currencyMode: 'USD', currencyRate: 1, items: [{}] };

/**
 * Two teas at 2 make the total of 4 that later tests expect. The set-up runs before submitting, so
 * it can also make the confirmation stay closed.
 */
async function confirming(setUp: (sale: SaleScreen) => void = () => undefined) {
  const opened = await openSale({ products });
  addLine(opened.sale, 1, { quantity: 2 });
  setUp(opened.sale);
  opened.sale.checkout.onSubmit();
  return opened;
}

/**
 * The round trip through JSON drops undefined fields, so the tests see what would really be sent.
 */
const sent = (api: FakeApi) => JSON.parse(JSON.stringify(api.bodies.get(SALES))) as SaleRequest;

// Refusals are logged on purpose, as a warning for stock and as an error otherwise; this keeps
// them out of the test output.
beforeEach(() => {
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
});

// The first refusal that applies decides the text. Stock is checked before completeness, so 11 of
// 10 pieces gets the stock message, while an empty quantity and a future day share the general
// one.
it.each<[string, (sale: SaleScreen) => void, string]>([
  ['without goods', (sale) => sale.clearCart(), 'أضف مادة واحدة على الأقل'],
  ['with more than there is', (sale) => setFirst(sale, { quantity: 11 }), 'الكمية أكثر من المخزون'],
  ['with an emptied quantity', (sale) => setFirst(sale, { quantity: null }), 'املأ كل الحقول'],
  ['on a day to come', (sale) => sale.cart.set({ saleDateInput: '2999-01-01' }), 'املأ كل الحقول'],
])('opens no confirmation %s', async (_, setUp, expected) => {
  const { sale } = await confirming(setUp);
  expect(sale.checkout.error()).toContain(expected);
  expect(sale.checkout.showConfirmationModal()).toBe(false);
});

function setFirst(sale: SaleScreen, changes: object): void {
  sale.cart.changeLine(sale.cart.lines()[0]!.id, changes);
}

it('sells nothing more once the shift was closed on another device', async () => {
  const SHIFT = 'GET /shifts/my/open';
  const { sale, api } = await openSale({ products, features: ['shifts'] });
  await answer(api, SHIFT, { id: 7 });
  addLine(sale, 1);
  sale.checkout.onSubmit();
  // Submitting has asked for the shift again, and the reply comes with the confirmation already
  // open, so confirming must check once more.
  await answer(api, SHIFT, null);
  sale.checkout.confirmSale();
  expect(sale.checkout.error()).toContain('افتح وردية');
  expect(api.asked).not.toContain(SALES);

  // Out of reach, the till sells on in the shift that it knows.
  sale.checkout.closeConfirmationModal();
  // This submit is still refused, as no shift is known, but it asks the server again. Only the
  // next one, after shift 8 has arrived, opens the confirmation.
  sale.checkout.onSubmit();
  await answer(api, SHIFT, { id: 8 });
  sale.checkout.onSubmit();
  api.refuse(SHIFT, { status: 0 });
  sale.checkout.confirmSale();
  expect(sent(api).shiftId).toBe(8);
});

it('sends a plain sale without anything that was not entered', async () => {
  const { sale, api } = await confirming();
  sale.checkout.confirmSale();
  // The first call closes the confirmation before any reply, so a double click ends at the guard
  // and sends nothing.
  sale.checkout.confirmSale();
  expect(api.asked.filter((name) => name === SALES)).toHaveLength(1);
  expect(sent(api)).toEqual({
    items: [{ productId: 1, quantity: 2, packagingId: 10, unitPrice: 2 }],
    currencyMode: 'USD',
    currencyRate: 1,
    language: 'ar',
    paidAmount: 4,
    discountType: 'NONE',
  });
});

it('sends all that was entered', async () => {
  const { sale, api } = await confirming(({ cart, lines }) => {
    const line = lines.addMiscItem()!;
    cart.changeLine(line.id, { customName: ' bag ', costOverride: 0.5, sellingPriceOverride: 1 });
    cart.set({ saleNote: ' call first ', saleDateInput: '2026-03-07', activePriceListId: 3 });
  });
  sale.payment.setDiscountType('FIXED');
  sale.payment.setDiscountValue(1);
  sale.payment.onAmountToChargeChange(3.5);
  // A new price changes the lines, which clears the 3.5 rounded for the old ones; the amount
  // therefore has to be entered again.
  sale.checkout.onModalUnitPriceCommit(sale.cart.lines()[0]!.id, 2.5);
  sale.payment.onAmountToChargeChange(4.5);
  sale.checkout.confirmSale();
  expect(sent(api)).toMatchObject({
    items: [
      { productId: 1, unitPrice: 2.5 },
      { productId: 9, customName: 'bag', costOverride: 0.5, unitPrice: 1 },
    ],
    saleDate: expect.stringMatching(/^2026-03-07T\d\d:\d\d:\d\d$/),
    discountType: 'FIXED',
    discountValue: 1,
    amountToCharge: 4.5,
    paidAmount: 4.5,
    notes: 'call first',
    priceListId: 3,
  });
});

it('keeps a price from the confirmation while goods are added, and drops it on cancelling', async () => {
  const { sale } = await confirming();
  const { id } = sale.cart.lines()[0]!;
  sale.checkout.onModalUnitPriceCommit(id, 5);
  await sale.lines.addProduct(coffee);
  // Two teas at the confirmed 5 and one coffee at 3 make 13; back at the catalogue price of 2 they
  // make 7.
  expect(sale.checkout.saleSummary().total).toBe(13);
  sale.checkout.onModalUnitPriceCommit(id, null);
  expect(sale.checkout.saleSummary().total).toBe(7);

  sale.checkout.onModalUnitPriceCommit(id, 5);
  sale.checkout.closeConfirmationModal();
  expect(sale.prices.calculateTotal()).toBe(7);
});

it('asks before it sells below cost', async () => {
  const { sale, api } = await confirming();
  // One cent below the cost of 1.5. The first confirmation only lists the line, and accepting the
  // warning confirms again without this check.
  sale.checkout.onModalUnitPriceCommit(sale.cart.lines()[0]!.id, 1.49);
  sale.checkout.confirmSale();
  expect(sale.checkout.salePriceOutliers()).toMatchObject([{ productName: 'tea', cost: 1.5 }]);
  expect(api.asked).not.toContain(SALES);
  sale.checkout.confirmSalePriceWarning();
  expect(api.asked).toContain(SALES);
});

// Converted to the base currency, a typed price is rounded and a catalogue price is not. Both
// sides are rounded before comparing, or equal amounts could look like a loss; one pound less must
// still be found.
it.each([5000, 10_000])('sells at a cost of %d pounds without asking', async (pounds) => {
  const salt = goods({ id: 3, price: pounds, costPrice: pounds, pricingCurrency: 'SYP' });
  salt.packagings[0]!.priceCurrency = 'SYP';
  const { sale } = await openSale({ products: [salt], display: 'SYP' });
  addLine(sale, 3);
  addLine(sale, 3, { sellingPriceOverride: pounds });
  expect(sale.checkout.detectSalePriceOutliers()).toEqual([]);
  addLine(sale, 3, { sellingPriceOverride: pounds - 1 });
  expect(sale.checkout.detectSalePriceOutliers()).toHaveLength(1);
});

it('leaves what is scanned meanwhile to the next customer', async () => {
  const { sale, api } = await confirming();
  sale.checkout.confirmSale();
  await sale.lines.addProduct(coffee);
  // The card of the last sale must not come between the cashier and the next amount.
  sale.checkout.onSubmit();
  // The sale succeeds while the next confirmation is open, so its card waits until that is closed.
  await answer(api, SALES, reply);
  expect(sale.cart.lines()).toMatchObject([{ productId: 2, quantity: 1 }]);
  expect(sale.result.successSale()).toBeNull();
  sale.checkout.closeConfirmationModal();
  // Lets pending effects run.
  TestBed.tick();
  expect(sale.result.successSale()).toMatchObject({
    id: 41,
    total: '$4.00',
    items: [{ name: 'tea', qty: 2, unit: 'piece', lineTotal: '$4.00' }],
  });
});

it('brings a refused cart back as it was sent, and puts the next one aside', async () => {
  const { sale, api } = await confirming(({ cart }) => cart.set({ saleNote: 'hello' }));
  sale.payment.onPaidAmountChange(4);
  const before = sale.cart.snapshot();
  sale.checkout.confirmSale();
  await sale.lines.addProduct(coffee);
  api.refuse(SALES, { status: 400, error: { message: 'The till is closed.' } });
  // Compares identity, not just content: a cart state is never changed in place, so the snapshot
  // itself can come back.
  expect(sale.cart.snapshot()).toBe(before);
  expect(sale.checkout.error()).toBe('The till is closed.');
  expect(sale.checkout.showConfirmationModal()).toBe(true);
  const held = sale.heldCarts.parkedCarts();
  expect(held).toMatchObject([{ slot: 2, lines: [{ productId: '2', productName: 'coffee' }] }]);
});

it('holds a refused cart, with its reason, while the next one is being paid', async () => {
  const { sale, api } = await confirming();
  sale.checkout.confirmSale();
  await sale.lines.addProduct(coffee);
  sale.checkout.onSubmit();
  // With a confirmation open the refused cart must not take over the screen. It is held with its
  // reason, and the current customer sees no error in the checkout.
  api.refuse(SALES, { status: 400, error: { message: 'The till is closed.' } });
  expect(sale.cart.lines()).toMatchObject([{ productId: 2 }]);
  expect(sale.checkout.error()).toBeNull();

  sale.checkout.confirmSale();
  api.answer(SALES, reply);
  sale.heldCarts.cycleToNextCart();
  await vi.waitFor(() => expect(sale.cart.lines()).toMatchObject([{ productId: 1, quantity: 2 }]));
  expect(sale.heldCarts.parkedCartNotice()).toBe('The till is closed.');
});

it('names the goods that ran short, and goes by the new stock at once', async () => {
  const { sale, api } = await confirming();
  sale.checkout.confirmSale();
  const error = { code: 'INSUFFICIENT_STOCK', productId: 1, productName: 'tea', available: 1 };
  api.refuse(SALES, { status: 409, error: { ...error, baseUnit: 'piece' } });
  // Strips the invisible Unicode isolates that keep mixed text directions apart, so the plain text
  // can be matched.
  expect(sale.checkout.error()?.replace(/[\u2068\u2069]/g, '')).toContain('«tea»: 1 قطعة');
  expect(sale.checkout.showConfirmationModal()).toBe(false);
  // The refusal itself reports 1 piece left, which applies before the stock is polled.
  expect(sale.stock.getQtyCap(sale.cart.lines()[0]!)).toBe(1);
});

it('shows what a sale without a server has charged, and has less to sell', async () => {
  // Each espresso uses 2 of the 10 coffees.
  const beans = { ingredientProductId: 2, quantityPerBase: 2, quantityInStock: 10 };
  const espresso = goods({ id: 4, price: 1, recipe: true, recipeIngredients: [beans] });
  const { sale, api } = await openSale({ products: [tea, coffee, espresso], display: 'SYP' });
  addLine(sale, 1, { quantity: 10 });
  addLine(sale, 4, { quantity: 3 });
  addLine(sale, 2, { quantity: 1 });
  sale.checkout.onSubmit();
  sale.payment.setDiscountType('PERCENTAGE');
  sale.payment.setDiscountValue(10);
  sale.checkout.confirmSale();
  api.refuse(SALES, { status: 0 });
  // 20 for tea, 3 for espresso and 3 for coffee make 26, less 10 percent 23.4; at 15,000 pounds
  // per dollar that is 351,000.
  await vi.waitFor(() => expect(sale.result.successSale()?.total).toMatch(/351,000/));
  const left = [1, 2, 4].map((id) =>
    sale.stock.getAvailableStockForItem(sale.cart.lines()[0]!, sale.catalogue.product(id)),
  );
  // Coffee loses 1 sold directly and 6 in the espressos, leaving 3, which is enough for one more
  // espresso.
  expect(left).toEqual([0, 3, 1]);
});

it('tells which goods the sale has used up', async () => {
  const { sale, api } = await confirming((opened) => {
    // One box of 6 and 4 loose pieces use up all 10, which shows only when both lines are added
    // together.
    opened.lines.onPackagingChange(opened.cart.lines()[0]!.id, 11);
    addLine(opened, 1, { quantity: 4 });
  });
  const toast = vi.spyOn(TestBed.inject(NotificationService), 'showToast');
  sale.checkout.confirmSale();
  await answer(api, SALES, reply);
  expect(toast).toHaveBeenCalledWith('tea نفد مخزونها الآن', 'critical');
});
