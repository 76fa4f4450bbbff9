/*
 * Builds repair receipts for a roll and for a page from one small ticket and reads the printed
 * text back. The cost rows must agree on both papers, and what the customer is called must appear
 * as text, not as markup.
 */
import type { RepairTicket } from '../core/records/repairs';
import { buildReceiptHtml } from './repair-receipt';
import { printed } from './testing/printed';
import { sampleFrame } from './testing/sample-shop';

const frame = sampleFrame('en');
const ticket = {
  ticketNumber: 7,
  receivedAt: '2027-03-07T21:05:09',
  customerName: '<b>Omar</b> & "sons"',
  currencyMode: 'SYP',
  accessories: 'sim , charger',
} as RepairTicket;

const receipt = (change: Partial<RepairTicket> = {}, widthMm = 80, logo = '') =>
  buildReceiptHtml(frame, { ...ticket, ...change }, widthMm, logo);

it.each<[string, Partial<RepairTicket>, string[]]>([
  ['an estimate', { estimatedCost: 4000 }, ['Estimated cost 4,000 SYP']],
  ['a deposit', { depositAmount: 1000 }, ['Deposit 1,000 SYP']],
  [
    'no deposit yet',
    { estimatedCost: 0.3, depositAmount: 0 },
    ['Estimated cost 0.3 SYP', 'Deposit 0 SYP', 'Balance due 0.3 SYP'],
  ],
  [
    'more than the estimate',
    { estimatedCost: 0.1, depositAmount: 0.3 },
    ['Estimated cost 0.1 SYP', 'Deposit 0.3 SYP', 'Balance due -0.2 SYP'],
  ],
  ['nothing', {}, []],
])('with %s, both papers say what is still to pay', (_, change, expected) => {
  // Other rows are dropped, so the order and number of the cost rows are compared too; 0.1 less
  // 0.3 must read -0.2.
  const costs = /^(Estimated cost|Deposit|Balance due)/;
  expect(printed(receipt(change), 'tr').filter((row) => costs.test(row))).toEqual(expected);
  expect(printed(receipt(change, 148), '.costs > *')).toEqual(expected);
});

it.each([80, 210])('prints texts as text, on paper of %i mm', (widthMm) => {
  // A link is no embedded picture, so the logo must be left out.
  const page = receipt({}, widthMm, 'https://elsewhere.example/logo.png');
  expect(page).not.toContain('elsewhere');
  const all = printed(page, 'tr, section').join();
  expect(all).toContain('<b>Omar</b> & "sons"');
  // The key `sim` is followed by a blank in the ticket and must still get its full name.
  expect(all).toMatch(/SIM card.+Charger/);
  expect(printed(page, 'h1, .number')[0]).toContain('#0007');
});
