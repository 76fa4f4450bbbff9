/*
 * Runs a whole sale screen against a fake server and checks what the client is charged, pays now
 * and owes. A case fills the cart, opens the confirmation, changes amounts through the payment
 * part and reads the figures back. These are computed from the cart, so a later change to it shows
 * in the next read. Server answers are given by hand, which lets a case look at the state before
 * and after one arrives.
 */
import type { Client } from '../../../core/records/accounts';
import type { SaleScreen } from './sale-screen';
import { addLine, goods, openSale } from './testing/open-sale';

const products = [goods({ id: 1, price: 12.5 }), goods({ id: 2, price: 7.8 })];

/** A cart of 20.30 whose confirmation is open. */
async function confirming(credit = 0, features?: Parameters<typeof openSale>[0]['features']) {
  const opened = await openSale({ products, features });
  addLine(opened.sale, 1);
  addLine(opened.sale, 2);
  if (credit) {
    opened.sale.cart.set({ selectedClient: { id: 7 } as Client, availableClientCredit: credit });
  }
  opened.sale.checkout.onSubmit();
  return opened;
}

/**
 * In this order: the total to pay, how far it was rounded from the computed total, and the cash
 * paid now.
 */
const figures = ({ payment }: SaleScreen) => [
  payment.saleTotalForPaymentDisplay(),
  payment.roundingDeltaDisplay(),
  payment.paidAmount(),
];

it('follows discount and rounding, and pays all of it unless something else is typed', async () => {
  const { sale } = await confirming();
  expect(figures(sale)).toEqual([20.3, 0, 20.3]);
  sale.payment.setDiscountType('PERCENTAGE');
  sale.payment.setDiscountValue(10);
  expect(figures(sale)).toEqual([18.27, 0, 18.27]);
  sale.payment.onAmountToChargeChange(18);
  expect(figures(sale)).toEqual([18, -0.27, 18]);

  // Goods scanned in the middle of it are not given away as rounding.
  addLine(sale, 1);
  // Three lines come to 32.80, less 10 percent is 29.52. Had the typed 18 stayed, the rounding
  // would be -11.52.
  expect(figures(sale)).toEqual([29.52, 0, 29.52]);

  sale.payment.onPaidAmountChange(10);
  sale.payment.setDiscountValue(90);
  // 90 percent off 32.80 leaves 3.28, so the 10 typed as paid is lowered to that.
  expect(figures(sale)).toEqual([3.28, 0, 3.28]);
});

// After the credit 15.30 is left. Null means all of it, while a typed 0 is kept and leaves it all
// owed.
it.each([
  ['nothing typed', null, 15.3, 0],
  ['part of the rest', 10, 10, 5.3],
  ['nothing now', 0, 0, 15.3],
  ['a large note', 20, 15.3, 0],
])('a credit of 5 pays first: %s', async (_, typed, paid, owed) => {
  const { sale } = await confirming(5);
  sale.payment.onPaidAmountChange(typed);
  expect(sale.payment.paidAmount()).toBe(paid);
  // The remainder is a plain subtraction that is not rounded to coins, hence the tolerance.
  expect(sale.payment.debtRemainderDisplay()).toBeCloseTo(owed, 9);
  expect(sale.payment.saleDebtValidationError()).toBeNull();
});

it.each([
  ['on account needs a client', undefined, 'اختر عميلاً'],
  ['without accounts has to be paid', ['fractionalQuantity'] as const, 'المبلغ المدفوع أقل'],
])('a sale %s', async (_, features, expected) => {
  const { sale } = await confirming(0, features && [...features]);
  sale.payment.onPaidAmountChange(10);
  expect(sale.payment.saleDebtValidationError()).toContain(expected);
});

// 25 more makes 45.30, or 40.30 after the credit. The 30 covered the old rest of 15.30, so it must
// not turn into a debt of 10.30.
it.each([
  ['pays all after a large note', 30, 40.3],
  ['stays a debt', 0, 0],
])('a cart that was changed after the server refused it %s', async (_, typed, paid) => {
  const { sale, api } = await confirming(5);
  sale.payment.onPaidAmountChange(typed);
  sale.checkout.confirmSale();
  api.refuse('POST /sales', { status: 409, error: { code: 'OPTIMISTIC_LOCK_CONFLICT' } });
  addLine(sale, 1, { quantity: 2 });
  sale.checkout.onSubmit();
  expect(figures(sale)).toEqual([45.3, 0, paid]);
});

it('holds the cashier to the limit of the currency, once it is known', async () => {
  const { sale, api } = await confirming();
  sale.payment.onAmountToChargeChange(19);
  expect(sale.payment.roundingWithinCap()).toBe(true);
  api.answer('GET /rounding-settings', { capUsd: 0.5, capSyp: 5000 });
  expect(sale.payment.roundingWithinCap()).toBe(false);
  // Exactly 0.50 below 20.30: the limit itself is still allowed.
  sale.payment.onAmountToChargeChange(19.8);
  expect(sale.payment.roundingWithinCap()).toBe(true);
});

it.each([
  ['typed', goods({ id: 3, price: 1, quantityInStock: 5000 }), 8000],
  ['of the catalogue', poundGoods(8000), null],
])('charges a thousand times a price %s as it stands on the screen', async (_, product, typed) => {
  const { sale, api } = await openSale({ products: [product], display: 'SYP', rate: 14_000 });
  addLine(sale, 3, { quantity: 1000, sellingPriceOverride: typed });
  sale.checkout.onSubmit();
  api.answer('GET /rounding-settings', { capUsd: 0.1, capSyp: 1 });
  expect(figures(sale)).toEqual([8_000_000, 0, 8_000_000]);
  sale.checkout.confirmSale();
  // The store keeps 0.571429 dollars, which would come to 8,000,006 pounds.
  expect(api.bodies.get('POST /sales')).toMatchObject({
    items: [{ unitPrice: 0.571429 }],
    amountToCharge: 8_000_000,
    paidAmount: 8_000_000,
  });
});

function poundGoods(retailPrice: number) {
  const product = goods({ id: 3, quantityInStock: 5000 });
  const packagings = product.packagings.map((piece) => ({
    ...piece,
    retailPrice,
    priceCurrency: 'SYP' as const,
  }));
  return { ...product, packagings };
}
