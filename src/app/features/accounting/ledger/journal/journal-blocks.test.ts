/*
 * Checks how neighbouring journal entries fold into blocks and what a block then says of its
 * totals and invoices. Expected blocks are written as entry ids joined by spaces, so a space in
 * such a string also means that the block must be merged. The cases keep entries apart by a
 * missing or empty payment, by a differing status and by a stranger in between.
 */
import type { JournalEntry } from '../../../../core/records/accounting';
import { buildJournalBlocks, invoicesCovered, receiptInvoiceLabel } from './journal-blocks';

/**
 * The second line leaves out debitAmount, so a missing amount has to count as zero in the totals.
 */
const entry = (id: number, paymentGroupId: string | null, more: Partial<JournalEntry> = {}) =>
  ({
    id,
    paymentGroupId,
    status: 'POSTED',
    lines: [
      { accountCode: '1100', debitAmount: 0.1, creditAmount: 0 },
      { accountCode: '1200', creditAmount: 0.1 },
    ],
    ...more,
  }) as JournalEntry;

it.each([
  ['a payment of three invoices', [entry(3, 'g'), entry(2, 'g'), entry(1, 'g')], ['3 2 1']],
  ['one without a neighbour', [entry(3, 'g'), entry(2, null)], ['3', '2']],
  [
    'one that was cancelled in part',
    [entry(2, 'g', { status: 'REVERSED' }), entry(1, 'g')],
    ['2', '1'],
  ],
  ['another entry between', [entry(3, 'g'), entry(2, null), entry(1, 'g')], ['3', '2', '1']],
  ['entries without a payment', [entry(2, ''), entry(1, '')], ['2', '1']],
])('folds receipts: %s', (_, entries, expected) => {
  const blocks = buildJournalBlocks(entries);
  expect(blocks.map((block) => block.entries.map(({ id }) => id).join(' '))).toEqual(expected);
  expect(blocks.map(({ merged }) => merged)).toEqual(expected.map((ids) => ids.includes(' ')));
});

it('sums up a receipt and names its invoices', () => {
  const [block] = buildJournalBlocks([
    entry(3, 'g', { settledSaleId: 12 }),
    entry(2, 'g', { settledPurchaseId: 15 }),
    entry(1, 'g'),
  ]);
  // Adding 0.1 three times in floating point gives 0.30000000000000004; rounding to six decimals
  // after each line makes it exactly 0.3.
  expect([block!.totalDebit, block!.totalCredit]).toEqual([0.3, 0.3]);
  expect(receiptInvoiceLabel(block!)).toBe('#12، #15');
  // The third was paid beyond them.
  expect(invoicesCovered(block!)).toBe(2);
});
