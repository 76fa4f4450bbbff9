/*
 * Tests the equity statement in two ways. The first test builds a small history for two partners
 * on fixed days and checks the amounts, with half a cent in the earnings to try the rounding. The
 * second only looks at the first bytes of the exported files.
 */
import { expect, it } from 'vitest';

import { addEntry } from '../../journals.ts';
import { credit, debit } from '../../ledger-lines.ts';
import { nobody } from '../../shop.ts';
import { openStore } from '../../support/caller.ts';
import { moveOwnersCash } from '../cash/owners-cash.ts';
import { newStore } from '../index.ts';
import { allocateEarnings, unallocatedEarnings } from './earnings.ts';
import { equityStatement } from './equity-statement.ts';
import { addPartner, capitalMovements } from './partners.ts';

const dollars = { currencyMode: 'USD', currencyRate: 1 } as const;

it('explains what became of the capital, earnings given away later included', () => {
  newStore().change((data) => {
    // A shop whose clock stands at noon of the given day, so each step gets its own date.
    const on = (day: string) => ({ data, user: nobody, now: `${day}T12:00:00` });
    const [samir, layla] = ['سمير', 'ليلى'].map((name) => addPartner(on('2025-02-01'), name, 50));
    const move = (day: string, type: 'CONTRIBUTION' | 'WITHDRAWAL', amount: number) =>
      moveOwnersCash(on(day), type, samir!.id, { ...dollars, amount });
    move('2025-02-01', 'CONTRIBUTION', 500);
    // Posted by hand instead of by closing the year, to get a fraction of a cent: 100.005 is split
    // into 60 for the first partner and 40.005 for nobody.
    addEntry(on('2025-12-31'), 'close:2025', {
      referenceType: 'PERIOD_CLOSE',
      lines: [
        debit('4100', 100.005),
        credit('3200', 60, undefined, { shareholderId: samir!.id }),
        credit('3200', 40.005),
      ],
    });
    move('2026-03-01', 'CONTRIBUTION', 20);
    move('2026-03-02', 'WITHDRAWAL', 70);

    const give = (amount: number) =>
      allocateEarnings(on('2026-04-01'), layla!.id, { ...dollars, amount });
    // 40.005 rounds to 40.01, so 40.02 is the first amount in cents that is too much.
    expect(() => give(40.02)).toThrow('Only 40.01');
    // As much as the screen shows is all there is.
    give(40.01);
    expect(unallocatedEarnings(data)).toBe(0);

    // Starts on the very day of the closing entry, so its 60 are a profit share within the period,
    // while the 500 from February are the opening balance.
    const { rows, total } = equityStatement(data, '2025-12-31', '2026-12-31');
    expect(rows).toMatchObject([
      { openingBalance: 500, contributions: 20, profitShare: 60, withdrawals: 70 },
      { openingBalance: 0, retainedEarningsAllocation: 40.005, closingBalance: 40.005 },
    ]);
    const capital = data.partners.flatMap(({ id }) => capitalMovements(data, id));
    // 500 + 20 + 60 − 70 is 510 for the first partner, and 40.005 for the second is added to that.
    expect(total.closingBalance).toBe(capital.reduce((sum, { base }) => sum + base, 0));
  });
});

it('hands the statement out as a spreadsheet and as a page, in both languages', async () => {
  const admin = await openStore({ start: 'sample' });
  const period = `from=2020-01-01&to=${admin.today()}`;
  const file = (path: string) =>
    admin.download(`/accounting/shareholders/equity-statement/${path}?${period}`);
  // An xlsx file is a zip archive and starts with PK. Reading it as latin1 turns each byte into
  // one character.
  expect(Buffer.from(await file('export-excel')).toString('latin1')).toMatch(/^PK/);
  for (const lang of ['ar', 'en']) {
    const page = await admin.download(
      `/accounting/shareholders/equity-statement/export-pdf?${period}&lang=${lang}&currency=USD&rate=1`,
    );
    expect(Buffer.from(page).toString('latin1')).toMatch(/^%PDF/);
  }
});
