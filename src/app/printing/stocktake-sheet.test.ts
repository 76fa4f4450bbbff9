/*
 * Builds the same sample count sheet for a roll and for A4 and checks that both say the same. One
 * case hides the expected quantities, the others change which session the sheet belongs to.
 */
import {
  buildStocktakeSheetA4Html,
  buildStocktakeSheetHtml,
  type StocktakeSheetPrint,
} from './stocktake-sheet';
import { printed } from './testing/printed';
import { sampleCountSheet } from './testing/sample-papers';
import { sampleFrame } from './testing/sample-shop';

const frame = sampleFrame('en');
const roll = (change: Partial<StocktakeSheetPrint> = {}) =>
  buildStocktakeSheetHtml(frame, sampleCountSheet(change), 72);
const page = (change: Partial<StocktakeSheetPrint> = {}) =>
  buildStocktakeSheetA4Html(frame, sampleCountSheet(change), null);

it('tells what should be there only when asked to', () => {
  expect(printed(roll(), '.ss-facts')).toEqual([
    '6210001004128 · piece · System Qty: 12',
    'kg · System Qty: 0.333',
  ]);
  // Six columns with the expected quantity, five without it.
  expect(printed(page(), 'th')).toHaveLength(6);

  const blind = { includeSystemQty: false };
  expect(printed(roll(blind), '.ss-facts')).toEqual(['6210001004128 · piece', 'kg']);
  expect(printed(page(blind), 'th')).toHaveLength(5);
});

// Session 0 has to be printed like any other number; only null means that there is none.
it.each<[string, Partial<StocktakeSheetPrint>, string[]]>([
  ['an open count', {}, ['Session: #7', 'Count opened: 2027-03-07']],
  ['the first of all counts', { sessionId: 0, openedAt: null }, ['Session: #0']],
  ['no count yet', { sessionId: null, openedAt: null }, []],
])('is headed for %s', (_, change, expected) => {
  // Drops the title and the print date, so that what remains are the facts about the session.
  const facts = (html: string, selector: string) =>
    printed(html, selector).filter((text) => !/^(Printed on|Stocktake)/.test(text));
  expect(facts(roll(change), '.ss-head div')).toEqual(expected);
  expect(facts(page(change), '.sp-title div')).toEqual(expected);
});
