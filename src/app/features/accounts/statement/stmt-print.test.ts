/*
 * Runs StmtPrint inside the test shop, with the print service replaced by a mock, and compares its
 * texts, amounts and print document with expected values. The movements and statements come from
 * the sample builders, so a case names only the fields that matter to it. Where direction marks
 * would get in the way, plain takes them off before the comparison.
 */
import { TestBed } from '@angular/core/testing';

import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import type { StatementItemPreview, StatementMovement } from '../../../core/records/accounts';
import type { AccountStatementPrint } from '../../../printing/account-statement';
import { ReceiptPrintService } from '../../../printing/receipt-print.service';
import { prepareShop } from '../../../shell/testing/open-screen';
import { StmtPrint } from './stmt-print';
import { sampleMovement, sampleStatement } from './testing/sample-statement';

// The expected words are looked up by key, so the accounts texts are registered before a test asks
// for them.
addTexts(accountsTexts);

describe('words and figures of a statement', () => {
  let words: StmtPrint;
  const printed = vi.fn<(statement: AccountStatementPrint) => Promise<boolean>>();

  beforeEach(() => {
    // The mock keeps the document that print hands over, so the test can read it back.
    const paper = { printAccountStatement: printed.mockResolvedValue(true) };
    prepareShop({ providers: [{ provide: ReceiptPrintService, useValue: paper }] });
    words = TestBed.inject(StmtPrint);
  });

  /** Without the marks that keep names and figures in order. */
  const plain = (text: string) => text.replace(/[\u2066-\u2069]/g, '');

  // The word for the number depends on the side, except for returns; a label without a number
  // comes back unchanged and null becomes empty.
  it.each([
    ['SALE #12', false, 'Invoice #12'],
    ['PURCHASE #7', true, 'Purchase #7'],
    ['RETURN #5', true, 'Return #5'],
    ['by hand', false, 'by hand'],
    [null, false, ''],
  ])('calls %s', (label, isSupplier, text) => {
    expect(plain(words.docRef(label, isSupplier))).toBe(text);
  });

  const piece = { label: 'SALE #1', amount: 20, originalAmount: null, receiptNumber: null };
  const onAccount = { label: null, amount: 5, originalAmount: null, receiptNumber: '77' };

  // Each case gives the changes to a plain sale with document 12, then the label and the detail
  // expected from it.
  it.each<[string, Partial<StatementMovement>, string, string]>([
    ['a sale', {}, 'Invoice #12', ''],
    ['an invoice paid at once', { kind: 'COUNTER_CASH' }, 'Paid at the counter · Invoice #12', ''],
    ['money back', { kind: 'REFUND', documentId: 5 }, 'Cash refunded · Return #5', ''],
    [
      'a payment for one invoice',
      { kind: 'PAYMENT', settledDocumentLabel: 'SALE #3', receiptNumber: '77', pieces: [piece] },
      'Payment #12',
      'Invoice #3 · Receipt 77',
    ],
    [
      'a payment for several',
      { kind: 'PAYMENT', receiptNumber: '77', pieces: [piece, piece, onAccount] },
      'Payment #12',
      '3 invoices · Receipt 77',
    ],
    [
      'what the server writes itself',
      { kind: 'ADJUSTMENT', description: ' Opening balance (advance) ' },
      'Adjustment #12',
      'Opening balance (advance)',
    ],
    [
      'an adjustment',
      { kind: 'ADJUSTMENT', documentId: null, description: 'Gift' },
      'Adjustment',
      'Gift',
    ],
  ])('names %s', (_, movement, label, detail) => {
    const row = sampleMovement(movement);
    expect(plain(words.printRowLabel(row))).toBe(label);
    expect(plain(words.rowDetail(row, false))).toBe(detail);
  });

  const rice: StatementItemPreview = { name: 'Rice', quantity: 2, unitPrice: 2, lineTotal: 4 };

  // The rate is 600 / 4 = 150, so the rice at 2 each reads as 300 and its total of 4 as 600. Two
  // of the 4 items are in the preview, which leaves 2 more.
  it('shows a movement in the currency it was made in, its goods too', () => {
    const row = sampleMovement({
      debit: 4,
      currencyMode: 'SYP',
      originalAmount: 600,
      itemsPreview: [rice, { name: 'Bag', quantity: null, unitPrice: null, lineTotal: null }],
      itemCount: 4,
    });
    const statement = sampleStatement({}, [row]);
    expect(words.rowAmount(statement, row, 4)).toBe('SYP 600.00');
    expect(words.rowAmountSub(statement, row, 4)).toBe('$4.00');
    expect(words.documentLines(statement, row).map(plain)).toEqual([
      'Rice — 2\u00a0×\u00a0SYP\u00a0300.00 =\u00a0SYP\u00a0600.00',
      'Bag',
      '+ 2 more items',
    ]);
    // The share has no original amount, so it stays in the statement's currency although the
    // movement was made in another.
    expect(plain(words.pieceLine(statement, onAccount, row))).toBe(
      'On account — $5.00 · Receipt 77',
    );
  });

  it.each([
    ['CLIENT', 1, [100, 60], [6, 0]],
    ['SUPPLIER', -1, [60, 100], [0, 6]],
  ] as const)('prints both sides of a %s', async (accountType, sign, totals, mixed) => {
    // Debit and credit are netted to 6 first, so only one side is filled; which one depends on the
    // kind of account.
    const both = sampleMovement({ debit: 10, credit: 4 });
    expect([
      words.onHimAmount(both, accountType === 'SUPPLIER'),
      words.forHimAmount(both, accountType === 'SUPPLIER'),
    ]).toEqual(mixed);

    await words.print(sampleStatement({ accountType, baseClosingBalance: sign * 70 }));
    const statement = printed.mock.lastCall![0];
    expect(statement).toMatchObject({
      totalDebits: totals[0],
      totalCredits: totals[1],
      openingBalance: 30,
      closingBalance: 70,
      closingSign: sign,
      showItems: false,
    });
    expect(plain(statement.rangeLabel!)).toBe('from 12/1/2026 to 12/31/2026');
    // Running balances are passed on unchanged for both kinds of account: 30 + 100 = 130, then 130
    // − 60 = 70.
    expect(statement.rows.map(({ runningBalance }) => runningBalance)).toEqual([130, 70]);
  });
});
