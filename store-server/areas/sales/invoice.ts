/*
 * Draws one stored sale as a PDF invoice and wraps it as a download. The request chooses the
 * language and brings the shop's address, phones and tax number, while the title, the client and
 * the amounts come from the store's own data. Prices kept in the base currency are converted on
 * their way into the table.
 */
import { coreTexts } from '../../../src/app/core/i18n/core-texts.ts';
import { inLanguage } from '../../general-sale.ts';
import { fromBase } from '../../money.ts';
import { Download, type Query } from '../../routes.ts';
import type { StoreData } from '../../state.ts';
import { lineTotal } from '../accounts/invoices.ts';
import type { StoredSale } from './data.ts';

/** A plain page for the client to keep. What the till knows of the shop comes with the request. */
export async function invoiceFile(
  data: StoreData,
  sale: StoredSale,
  query: Query,
): Promise<Download> {
  // Arabic is the fallback, and it also turns the page right to left below.
  const language = query.choice('language', ['en'], 'ar');
  const say = (key: keyof typeof coreTexts) => coreTexts[key][language];
  // Digits and separators stay English in both languages: 1234.5 prints as 1,234.50.
  const amount = (value: number) =>
    value.toLocaleString('en', { minimumFractionDigits: 2, maximumFractionDigits: 2 });
  // For figures kept in the base currency. The grand total is already in the currency of the sale,
  // so it skips this step.
  const inItsCurrency = (base: number) => amount(fromBase(data, base, sale));
  // Both discounts share one row, which is left out when they add up to zero.
  const discount = sale.discountAmount + sale.settlementDiscountAmount;
  // A sale without a client has a null partyId, so nobody is found and the client line is dropped.
  const client = data.clients.find(({ id }) => id === sale.partyId);
  const taxNumber = query.text('taxNumber');
  const shop = [query.text('address'), query.text('phone1'), query.text('phone2')];

  // The fonts take a moment to load, and most stores never draw a page.
  const { writePdf } = await import('../../files/pdf.ts');
  const file = writePdf({
    title: data.setup.appName ?? say('invoice'),
    lines: [
      shop.filter((each) => each).join(' · '),
      taxNumber ? `${say('taxNumber')} ${taxNumber}` : '',
      `${say('invoice')} #${sale.id} · ${sale.date.slice(0, 16).replace('T', ' ')}`,
      client ? `${say('client')}: ${client.name}` : '',
    ].filter((line) => line),
    columns: [say('product'), say('quantity'), say('unitPrice'), say('total')],
    rows: [
      ...sale.items.map((item) => [
        inLanguage(item.customName ?? item.productName, language),
        `${item.quantity} ${item.packaging?.name ?? ''}`.trim(),
        inItsCurrency(item.unitPrice),
        inItsCurrency(lineTotal(item)),
      ]),
      ...(discount > 0 ? [[say('discount'), '', '', `-${inItsCurrency(discount)}`]] : []),
      [say('grandTotal'), '', sale.currencyMode, amount(sale.totalAmount)],
    ],
    isRightToLeft: language === 'ar',
  });
  return new Download(`sale-${sale.id}.pdf`, 'application/pdf', file);
}
