/*
 * Supplies a document frame and sales to print, with no Angular injector needed. `sampleFrame`
 * hands `DocumentFrame` small objects in place of the application's services, yet uses the real
 * dictionary, unit labels, conversion and amount formatting, so wording and figures come from the
 * same functions. `sampleSale` builds on `sampleItem` and sums its line totals into the sale's
 * amounts.
 */
import { mergeClientConfig } from '../../core/config/client-config';
import { type Language, translations } from '../../core/i18n/dictionary';
import { localizedUnitLabel } from '../../core/i18n/units';
import { amountText } from '../../core/money/amount-text';
import { convert } from '../../core/money/conversion';
import type { Sale, SaleItem } from '../../core/records/sales';
import type { InvoiceSettings } from '../../core/records/settings';
import type { CurrencyCode } from '../../core/records/values';
import { DocumentFrame } from '../document-frame';

/**
 * What a caller may vary about the shop; a field left out takes the default of `sampleFrame`.
 */
interface Shop {
  appName?: string;
  contact?: InvoiceSettings;
  baseCurrency?: CurrencyCode;
}

/** The letterhead of a small market in Damascus, without the application around it. */
export function sampleFrame(language: Language, shop: Shop = {}): DocumentFrame {
  const config = mergeClientConfig({
    appName: shop.appName ?? 'ماركت الياسمين',
    colors: { primary: '#0f766e' },
    brandFooter: { website: 'www.tavro.example', phone: '+963 11 000 0000' },
  });
  // A given contact replaces this one whole; its missing fields are not filled in from here.
  const contact = shop.contact ?? {
    address: 'دمشق، شارع بغداد',
    phone1: '011 221 4567',
    phone2: '0933 221 456',
    taxNumber: '10024578',
  };
  // A key without a translation comes back as itself, so it shows up in the printed text.
  const text = (key: string) => translations[language][key] ?? key;
  // The order matters: client configuration, invoice settings, translation, then currency.
  return new DocumentFrame(
    { get: () => config },
    { get: () => contact },
    {
      instant: text,
      translate: text,
      unitLabel: (unit) => localizedUnitLabel(unit, language),
      getCurrentLanguageValue: () => language,
    },
    {
      getBaseCurrency: () => shop.baseCurrency ?? 'USD',
      // A document without a currency is taken to be in the shop's base currency at a rate of 1.
      toDocument: (base, { currencyMode, currencyRate }) => {
        const own = shop.baseCurrency ?? 'USD';
        return convert(base, own, currencyMode ?? own, currencyRate ?? 1);
      },
      documentSign: Math.sign,
      // Pounds get no decimals, other currencies two. `Number` is there because the amount may not
      // arrive as a number.
      formatInCurrency: (amount, code, fixed = false) =>
        amountText(Number(amount), code, code === 'SYP' ? 0 : 2, fixed),
    },
  );
}

export function sampleItem(change: Partial<SaleItem> = {}): SaleItem {
  const item = {
    id: 1,
    productId: 1,
    productName: 'شاي سيلاني فاخر 500 غ',
    customName: null,
    packaging: null,
    baseUnit: 'piece',
    quantity: 2,
    priceAtSale: 3.5,
    editLocked: false,
    ...change,
  };
  // The line total follows the merged quantity and price, 2 × 3.5 = 7, unless `change` brings its
  // own `totalPrice`.
  return { totalPrice: item.quantity * item.priceAtSale, ...item };
}

/** A sale on credit to a client, in dollars, unless told otherwise. */
export function sampleSale(change: Partial<Sale> = {}): Sale {
  // The defaults cover a plain piece, a box of 12 and a weighed item whose long name has to wrap
  // on narrow paper.
  const items = change.items ?? [
    sampleItem(),
    sampleItem({
      id: 2,
      productName: 'Sparkling water 330 ml',
      packaging: { id: 4, name: 'box', barcode: '6210001004128', conversionFactor: 12 },
      quantity: 2,
      priceAtSale: 9.6,
    }),
    sampleItem({
      id: 3,
      productName: 'جبنة عكاوي بلدية طازجة من مزارع الغوطة الشرقية، قليلة الملح',
      packaging: { id: 5, name: 'kg', barcode: null, conversionFactor: 1 },
      baseUnit: 'kg',
      quantity: 1.25,
      priceAtSale: 6.4,
    }),
  ];
  // 7 + 19.2 + 8 = 34.2 for the default items.
  const subtotalBase = items.reduce((sum, item) => sum + item.totalPrice, 0);
  // 1.2 is the discount of 1 plus the rounding of 0.2, which leaves 33. The client's balance
  // agrees: 120 + 33 - 20 = 133. Neither the 1.2 nor the balances follow a `change`.
  const total = subtotalBase - 1.2;
  return {
    id: 1041,
    type: 'SALE',
    status: 'ACTIVE',
    saleDate: '2027-03-07T21:05:09',
    createdAt: '2027-03-07T21:05:09',
    username: 'cashier',
    clientId: 12,
    clientName: 'أبو سامر الحلبي',
    clientPhone: null,
    originalSaleId: null,
    originalSaleStatus: null,
    returnIds: [],
    currencyMode: 'USD',
    currencyRate: 1,
    totalAmount: total,
    paidAmountDisplay: 20,
    paidAmountDisplayTotal: 20,
    baseAmount: total,
    subtotalBase,
    discountType: 'FIXED',
    discountValue: 1,
    discountAmount: 1,
    settlementDiscountAmount: 0,
    roundingAmount: -0.2,
    totalCost: 0,
    totalProfit: 0,
    paidAmount: 20,
    creditApplied: 0,
    writtenOffAmount: 0,
    returnedAmount: 0,
    returnedDebtReduction: 0,
    paymentStatus: 'PARTIAL',
    clientBalanceBefore: 120,
    clientBalanceAfter: 133,
    notes: null,
    editable: true,
    editableBlockedReason: null,
    revisionCount: 0,
    lastRevisedAt: null,
    ...change,
    items,
  };
}
