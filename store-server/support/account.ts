/*
 * Sets up one client or supplier account in a fresh store and works it over HTTP, so that a test
 * can hold the store's figures against what the application computes. The side and base currency
 * choose paths, keys and currencies once, and the returned functions share them along with the
 * signed-in administrator. Some post invoices, payments and corrections, others read balances and
 * open amounts back. `foretell` feeds the store's replies to the application's own ledger
 * functions and sends no payment.
 */
import type { Account, DetailedStatement, Payment } from '../../src/app/core/records/accounts';
import type { Purchase } from '../../src/app/core/records/purchases';
import type { Sale } from '../../src/app/core/records/sales';
import type { CurrencyCode } from '../../src/app/core/records/values';
import {
  linkedInvoiceOf,
  PAID,
  signedBalance,
} from '../../src/app/features/accounts/ledger-dialog/ledger-money.ts';
import { simulateAllocation } from '../../src/app/features/accounts/ledger-dialog/payment-plan.ts';
import type { Side } from '../areas/accounts/data.ts';
import { cents } from '../money.ts';
import { openStore } from './caller.ts';
import { aProduct } from './catalogue.ts';

/** One account, mostly kept in the currency which is not that of the books. Without a rate it is in theirs. */
export async function openAccount(base: CurrencyCode, side: Side) {
  // The store starts empty, so the one client or supplier created below gets the id 1 that the
  // paths and requests count on.
  const admin = await openStore();
  const setup = { baseCurrency: base, appName: 'دكان', phone: '', address: '' };
  await admin.post('/installation-setup/complete', setup);
  const { id: productId } = await admin.post('/products', aProduct({ trackStock: false }));
  const isClient = side === 'client';
  const path = isClient ? '/clients/1' : '/suppliers/1';
  const invoices = isClient ? '/sales' : '/purchases';
  const invoiceKey = isClient ? 'saleId' : 'purchaseId';
  await admin.post(isClient ? '/clients' : '/suppliers', { name: 'ليلى' });

  const own: CurrencyCode = base === 'USD' ? 'SYP' : 'USD';
  const money = (rate: number | null) =>
    rate === null
      ? { currencyMode: base, currencyRate: 1 }
      : { currencyMode: own, currencyRate: rate };
  // Rates are pounds to the dollar, so the books decide the way of the conversion: 1400 pounds at
  // 140 are 10 in dollar books, and 10 dollars at 140 are 1400 in pound books.
  const worth = (amount: number, rate: number | null) =>
    rate === null ? amount : base === 'USD' ? amount / rate : amount * rate;
  // Raising is DEBIT for a client and CREDIT for a supplier, and lowering is the reverse;
  // comparing the two flags covers all four cases.
  const adjust = (raises: boolean, type: string, amount: number, rate: number) =>
    admin.post(`${path}/adjustments`, {
      direction: raises === isClient ? 'DEBIT' : 'CREDIT',
      ...{ type, amount, ...money(rate) },
    });

  return {
    /** An invoice over five pieces, on account. */
    invoice: (amount: number, rate: number | null) => {
      const line = { productId, quantity: 5 };
      // The price of a piece goes out in the currency of the books, though the invoice names its
      // own: 1400 pounds at 140 in dollar books become five pieces at 2.
      const each = worth(amount, rate) / 5;
      return admin.post(invoices, {
        ...{ ...money(rate), [`${side}Id`]: 1, paidAmount: 0, discountType: 'NONE' },
        items: [{ ...line, ...(isClient ? { unitPrice: each } : { costPerItem: each }) }],
      });
    },
    /** For an invoice or the account as a whole. */
    pay: (amount: number, rate: number | null, invoiceId?: number) =>
      admin.post('/payments', {
        ...{ type: isClient ? 'IN' : 'OUT', [`${side}Id`]: 1, totalAmount: amount },
        ...{ ...money(rate), ...(invoiceId && { [invoiceKey]: invoiceId }) },
      }),
    payments: (): Promise<Payment[]> => admin.get(`/payments/${side}/1`),
    paymentsOf: (id: number): Promise<Payment[]> =>
      admin.get(`/payments/${isClient ? 'sale' : 'purchase'}/${id}`),
    cancelPayment: (id: number) => admin.post(`/payments/${id}/cancel`, { reason: 'خطأ' }),
    unlink: (id: number) => admin.post(`/payments/${id}/unlink`),
    cancelInvoice: (id: number) => admin.post(`${invoices}/${id}/cancel`, { itemIds: [] }),
    writeOff: (id: number) => admin.post(`${path}/adjustments`, { [invoiceKey]: id }),
    memo: (amount: number, rate: number) => adjust(true, 'DEBIT_MEMO', amount, rate),
    correct: (amount: number, rate: number) => adjust(false, 'CORRECTION', amount, rate),
    /** What the goods are worth that come back. */
    async giveBack(id: number, quantity: number): Promise<number> {
      // Read before the return is posted, for the id of the first line and the total. Two of five
      // pieces on an invoice of 100 give 100 * 2 / 5 = 40.
      const { items, totalAmount } = await admin.get(`${invoices}/${id}`);
      const line = { [isClient ? 'saleItemId' : 'purchaseItemId']: items[0].id, quantity };
      await admin.post(`${invoices}/${id}/return`, { items: [line] });
      return cents((totalAmount * quantity) / items[0].quantity);
    },
    revalue: (rate: number) =>
      admin.post(
        `/accounting/reports/revalue?currency=${own}&newRate=${rate}&asOf=${admin.today()}`,
      ),

    /** As the screens read them. */
    async figures() {
      const { nativeBalanceAmount, nativeBalanceCurrency, balance } = await admin.get(path);
      const { content }: { content: Invoice[] } = await admin.get(`${invoices}?size=500`);
      // Sorting by id puts `rests` in the order the invoices were made. A cancelled one keeps its
      // place, with 0.
      const made = content.filter(({ type }) => type !== 'RETURN').sort((a, b) => a.id - b.id);
      const result = admin.store.books().account('5350');
      const told = { own: nativeBalanceAmount, ownCurrency: nativeBalanceCurrency, base: balance };
      return { ...told, rests: made.map(restOf), result };
    },
    /** What the account dialog says before it sends the same payment. */
    async foretell(amount: number, rate: number | null, today: number, invoiceId?: number) {
      const account: Account = await admin.get(path);
      const { content }: { content: Invoice[] } = await admin.get(`${invoices}?size=500`);
      const open = content
        .filter(({ type, status }) => type !== 'RETURN' && status !== 'CANCELLED')
        .map((each) => ({ ...linkedInvoiceOf(each), date: each.saleDate ?? each.purchaseDate }))
        .filter(({ remaining }) => remaining > PAID);
      // `rate` only picks the currency here; the conversion itself goes by `today`.
      const display = rate === null ? base : own;
      const exchange = { base, display, rate: today, baseDecimals: 2, displayDecimals: 2 };
      const draft = { amount, lockedRate: null };
      const plan = simulateAllocation(draft, account, open, exchange, invoiceId);
      // Amounts in dollars are rounded to the cent, also what they come to in pounds.
      const coin = 0.02 * (display === 'SYP' ? today : 1);
      // `coin` is the tolerance for comparing: 0.02 in dollars, but 0.02 * 140 = 2.8 when pounds
      // are shown and today's rate is 140.
      return { ...plan, shown: signedBalance(account, exchange), coin };
    },
    restOf: async (id: number) => restOf(await admin.get(`${invoices}/${id}`)),
    async statement(): Promise<DetailedStatement> {
      const period = 'startDate=2000-01-01&endDate=2999-12-31';
      return admin.get(`/reports/${side}-statement/detailed?${side}Id=1&${period}`);
    },
  };
}

/**
 * Lets the same code read both sides. A reply carries the fields of its own kind, which is why the
 * date falls back from one to the other.
 */
type Invoice = Sale & Purchase;

/** What is open on an invoice, in its own currency at its own rate. */
function restOf(invoice: Invoice): number {
  // The rest is reckoned in the currency of the books, then scaled by total over base amount. With
  // a base amount of 10, 4 paid, 1 returned and a total of 1400, that is 5 * 1400 / 10 = 700.
  const { baseAmount, paidAmount, returnedDebtReduction, writtenOffAmount = 0 } = invoice;
  const rest = baseAmount - paidAmount - returnedDebtReduction - writtenOffAmount;
  return invoice.status === 'CANCELLED' ? 0 : (rest * invoice.totalAmount) / baseAmount;
}

export type OpenAccount = Awaited<ReturnType<typeof openAccount>>;
