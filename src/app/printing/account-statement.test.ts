/*
 * Checks the roll and the A4 page of an account statement against the same sample data, in
 * English. Each case overrides a few fields of a sample statement or movement, builds the paper
 * and compares the text found under a CSS selector. The cases cover the closing balance, signs and
 * currencies of movements, goods lists and an empty period.
 */
import type { AccountStatementPrint, AccountStatementPrintRow } from './account-statement';
import { buildAccountStatementA4Html } from './account-statement-page';
import { buildAccountStatementHtml } from './account-statement-roll';
import { printed } from './testing/printed';
import { sampleMovement, sampleStatement } from './testing/sample-papers';
import { sampleFrame } from './testing/sample-shop';

const frame = sampleFrame('en');
const roll = (change: Partial<AccountStatementPrint>) =>
  buildAccountStatementHtml(frame, sampleStatement(change), 72);
const page = (change: Partial<AccountStatementPrint>) =>
  buildAccountStatementA4Html(frame, sampleStatement(change), null);

it.each<[string, Partial<AccountStatementPrint>, string]>([
  ['a client’s debt', { closingBalance: 40 }, 'Remaining on the client $40.00'],
  ['a client’s credit', { closingBalance: -40 }, 'Owed to the client $40.00'],
  [
    'a debt to a supplier',
    { accountType: 'SUPPLIER', closingBalance: 40 },
    'Remaining for the supplier $40.00',
  ],
  ['less than a cent', { closingBalance: -0.001, closingSign: 0 }, 'Account settled $0.00'],
])('closes with %s', (_, change, expected) => {
  // Both papers share the wording, but the page also names the currency. One expected text
  // therefore serves both, with "$40.00" turned into "(USD) $40.00" for the page.
  expect(printed(roll(change), '.r-total-row')).toEqual([expected]);
  expect(printed(page(change), '.st-remaining')).toEqual([expected.replace('$', '(USD) $')]);
});

// With one currency part, that part becomes the main figure and the books' total goes below it.
// With two, the total of −80 leads and the parts follow. The sign is flipped for all of them
// together, so a part of +20 inside a negative balance prints as -$20.00.
it('closes with what is owed, and what that is in the books', () => {
  const pounds = { amount: -14_000, currencyMode: 'SYP' } as const;
  const dollars = { amount: 20, currencyMode: 'USD' } as const;
  const one = { closingBalance: -100, closingByCurrency: [pounds] };
  expect(printed(roll(one), '.r-total-row')).toEqual(['Owed to the client SYP 14,000']);
  const lines = '.st-remaining, .st-remaining + div';
  expect(printed(page(one), lines)).toEqual(['Owed to the client (SYP) SYP 14,000', '$100.00']);
  const both = { closingBalance: -80, closingByCurrency: [dollars, pounds] };
  expect(printed(page(both), lines)).toEqual([
    'Owed to the client (USD) $80.00',
    '-$20.00 · SYP 14,000',
  ]);
});

describe('a movement', () => {
  const pounds = { debit: 100, currencyMode: 'SYP', originalAmount: 1_500_000 } as const;

  it.each<[string, string, Partial<AccountStatementPrintRow>, string[]]>([
    ['a sale raises what a client owes', 'CLIENT', { debit: 150 }, ['+$150.00']],
    ['a payment lowers it', 'CLIENT', { credit: 150 }, ['−$150.00']],
    ['a purchase raises what the shop owes', 'SUPPLIER', { credit: 150 }, ['+$150.00']],
    ['a payment to a supplier lowers it', 'SUPPLIER', { debit: 150 }, ['−$150.00']],
    ['nothing has no sign', 'CLIENT', {}, ['$0.00']],
    ['other money is shown as paid', 'CLIENT', pounds, ['+SYP 1,500,000', '+$100.00']],
  ])('on a roll: %s', (_, accountType, change, expected) => {
    const html = roll({ accountType, rows: [sampleMovement(change)] });
    // The running balance matches the same selector as the movement's amounts, so it is filtered
    // out by its text. A sample with another running balance needs this value changed too.
    const amounts = printed(html, '.r-item bdi[dir=ltr]').filter((text) => text !== '$133.00');
    expect(amounts).toEqual(expected);
  });

  it('on a page stands in the money it was paid in, which the foot explains', () => {
    const html = page({ rows: [sampleMovement(pounds)] });
    // The cells are debit, credit and running balance. The debit cell holds the amount as paid
    // with its value in the statement's currency below.
    expect(printed(html, 'tbody .iv-num')).toEqual(['SYP 1,500,000 $100.00', '—', '$133.00']);
    expect(printed(html, '.st-currency')[0]).toMatch(/^Each movement is shown in the currency/);
    expect(printed(page({ rows: [] }), '.st-currency')[0]).toMatch(/^All figures are in/);
  });

  it('lists its goods on a page when asked to', () => {
    const rows = [sampleMovement({ itemsPreview: ['Tea — 2', 'Water — 12'] }), sampleMovement()];
    expect(printed(page({ rows, showItems: true }), '.st-items div')).toEqual([
      'Tea — 2',
      'Water — 12',
    ]);
    // The rows still carry their goods here; without `showItems` the page must leave them out.
    expect(printed(page({ rows }), '.st-items')).toEqual([]);
  });
});

it('says so when nothing happened in the period', () => {
  const nothing = 'No cash activity for this day.';
  // Other lines on the roll share this class, so the message just has to be among them, while on
  // the page it must be the first table cell.
  expect(printed(roll({ rows: [] }), '.r-small')).toContain(nothing);
  expect(printed(page({ rows: [] }), 'td')[0]).toBe(nothing);
});
