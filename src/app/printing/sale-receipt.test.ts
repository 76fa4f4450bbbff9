/*
 * Builds roll receipts from sample sales and checks the text that ends up on paper. The cases
 * follow the totals through credit, a second currency, a sale not yet on the server and a return,
 * then look at the calculation under each item and at the headings. The last ones feed in markup
 * and Arabic text, to see that names stay text and keep their reading order.
 */
import { DocumentMoney } from './document-money';
import type { PrintableSale, SaleReceiptOptions } from './sale-figures';
import { buildHtml, itemCalcText } from './sale-receipt';
import { printed } from './testing/printed';
import { sampleFrame, sampleItem, sampleSale } from './testing/sample-shop';

const frame = sampleFrame('en');
/**
 * Uses a roll 72 mm wide and no logo; the cases vary the sale and the options.
 */
const receipt = (sale: PrintableSale, options: SaleReceiptOptions = {}) =>
  buildHtml(frame, sale, options, 72, null);

// In pounds, the subtotal is 34.20 × 15,000 = 513,000 and the rounding 0.1 × 15,000 = 1,500. The
// debt is 495,000 - 200,000 - 3 × 15,000 = 250,000, since goods brought back took 3 off it. The
// sale on the device has no payment status, so it counts as paid and lists no debt.
it.each<[string, PrintableSale, string[]]>([
  [
    'on credit, partly paid',
    sampleSale(),
    [
      'Subtotal $34.20',
      'Discount -$1.00',
      'Rounding -$0.20',
      'Total $33.00',
      'Paid $20.00',
      'Remaining / Debt $13.00',
    ],
  ],
  [
    'in pounds, at the rate it was made at; the total as it was charged',
    sampleSale({
      currencyMode: 'SYP',
      currencyRate: 15000,
      totalAmount: 495000,
      paidAmountDisplayTotal: 200000,
      returnedDebtReduction: 3,
      roundingAmount: 0.1,
      discountAmount: 0,
    }),
    [
      'Subtotal SYP 513,000',
      'Rounding +SYP 1,500',
      'Total SYP 495,000',
      'Paid SYP 200,000',
      'Remaining / Debt SYP 250,000',
    ],
  ],
  [
    'waiting on the device for the server',
    { id: 5, type: 'SALE', status: 'ACTIVE', saleDate: '2027-03-07T21:05:09', totalAmount: 12.5 },
    ['Subtotal $12.50', 'Total $12.50'],
  ],
  [
    'returned, part of it in cash',
    sampleSale({ type: 'RETURN', totalAmount: 33, baseAmount: 33, paidAmount: 10 }),
    ['Total returned $33.00', 'Refunded in cash $10.00', 'Credited to account $23.00'],
  ],
])('totals of a sale %s', (_, sale, expected) => {
  const rows = printed(receipt(sale), '.r-totals-row, .r-total-row');
  // The heading of a return is drawn with the same kind of row as the total, so it has to be taken
  // out first.
  expect(rows.filter((row) => !row.startsWith('Return Receipt'))).toEqual(expected);
});

// Two boxes of 12 make 24 pieces, so the unit is named. A packaging of one adds nothing to a whole
// count and is left out, but a part such as 0.25 is printed with three decimals and its unit.
it.each([
  ['pieces', sampleItem(), '2 × $3.50'],
  ['part of a piece', sampleItem({ quantity: 1.5 }), '1.500 × $3.50'],
  ['weight', sampleItem({ quantity: 0.25, packaging: packaging('kg', 1) }), '0.250 kg × $3.50'],
  ['boxes', sampleItem({ packaging: packaging('box', 12) }), '2 box (24 piece) × $3.50'],
  ['a packaging of one', sampleItem({ packaging: packaging('pack', 1) }), '2 × $3.50'],
])('calculation of %s', (_, item, expected) => {
  const calculation = itemCalcText(frame, item, new DocumentMoney(frame.currencyService, {}));
  expect(printed(String(calculation), 'span')).toEqual([expected]);
});

/**
 * A function declaration, because the table of cases above calls it before this line is reached.
 */
function packaging(name: string, conversionFactor: number) {
  return { id: 1, name, barcode: null, conversionFactor };
}

it('names the document, the table and the sale that a return belongs to', () => {
  const facts = (sale: PrintableSale) =>
    printed(receipt(sale, { tableNumber: '7' }), '.r-meta-row, .r-total-row').slice(0, 2);
  expect(facts(sampleSale())[0]).toBe('Invoice #1041 Table: 7');
  // A return takes two rows here: its title with the number, then the invoice it goes against.
  expect(facts(sampleSale({ type: 'RETURN', originalSaleId: 41 }))).toEqual([
    'Return Receipt #1041',
    'Against invoice #41',
  ]);
});

it('prints what people typed as text', () => {
  const typed = '"><img src=x onerror=alert(1)>';
  const page = receipt(
    sampleSale({
      clientName: typed,
      notes: typed,
      items: [sampleItem({ customName: typed })],
    }),
    { tableNumber: typed },
  );
  expect(printed(page, 'img')).toEqual([]);
  // The four places are the client, the note, the item name and the table. The client is printed
  // because the sample sale still owes money.
  expect(printed(page, 'bdi, .r-note-text').filter((text) => text === typed)).toHaveLength(4);
});

// The number at the end of the name gets a bdi of its own, as do the piece count (2 × 24 = 48),
// the price and the barcode. Without that, right-to-left text next to them could change the order
// they are read in.
it('keeps apart what an Arabic name would draw to its other end', () => {
  const packaging = { id: 4, name: 'كرتونة 24', barcode: '123-ABC/45', conversionFactor: 24 };
  const page = receipt(sampleSale({ items: [sampleItem({ packaging })] }));
  expect(printed(page, '.r-item span bdi, .r-item .r-small bdi')).toEqual([
    'كرتونة',
    '24',
    '(48 piece)',
    '$3.50',
    '123-ABC/45',
  ]);
});
