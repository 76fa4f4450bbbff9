import { isPageSize } from '../paper';
import { buildSaleA4Html } from '../sale-invoice';
import { buildHtml } from '../sale-receipt';
import { sampleFrame, sampleItem, sampleSale } from './sample-shop';

export interface SamplePage {
  name: string;
  widthMm: number;
  page: string;
}

const LOGO =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkM/5fDwADJgGA5P4Z8wAAAABJRU5ErkJggg==';

/** What strains a layout: long names, long words, large amounts. */
const heavyItems = [
  sampleItem(),
  sampleItem({
    productName: 'جبنة عكاوي بلدية طازجة من مزارع الغوطة الشرقية، قليلة الملح، كيس عائلي',
    quantity: 1.25,
    packaging: { id: 5, name: 'kg', barcode: null, conversionFactor: 1 },
  }),
  sampleItem({
    productName: 'USB-C-Charger-GaN-65W-PD3.0-QC4.0-EU-Plug-White-2027-Edition',
    quantity: 120,
    priceAtSale: 1234.5,
    packaging: { id: 4, name: 'box', barcode: '6210001004128', conversionFactor: 24 },
  }),
];

const sales = {
  'heavy sale': sampleSale({
    items: heavyItems,
    currencyMode: 'SYP',
    currencyRate: 15000,
    totalAmount: 2_222_252_625,
    paidAmountDisplayTotal: 1_000_000,
    revisionCount: 2,
    lastRevisedAt: '2027-03-08T10:00:00',
    notes: 'يسلَّم إلى البيت قبل العشاء\nThird floor',
  }),
  'sale of 100 lines': sampleSale({
    items: Array.from({ length: 100 }, (_, index) => heavyItems[index % 2]),
  }),
  'return of goods': sampleSale({ type: 'RETURN', originalSaleId: 41, returnedAmount: 10 }),
};

/** Every document on every paper it knows, in both languages, as full as a shop makes them. */
export function samplePages(): SamplePage[] {
  return (['ar', 'en'] as const).flatMap((language) => {
    const frame = sampleFrame(language);
    const options = { tableNumber: '12' };
    return Object.entries(sales).flatMap(([name, sale]) =>
      [58, 72, 148, 210].map((widthMm) => ({
        widthMm,
        name: `${name}, ${widthMm} mm, ${language}`,
        page: isPageSize(widthMm)
          ? buildSaleA4Html(frame, sale, options, LOGO, 90, widthMm)
          : buildHtml(frame, sale, options, widthMm, LOGO),
      })),
    );
  });
}
