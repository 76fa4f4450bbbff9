/*
 * Checks the roster in two ways: through requests, for rights, refusals and revisions, and by
 * calling addPartner and saveRoster directly where the day has to be chosen. The cases follow
 * partners who join, leave and change their shares, and look at who is kept, who is removed and
 * which share held on which day. New partners get the next number even after an earlier one was
 * removed.
 */
import { expect, it } from 'vitest';

import { nobody } from '../../shop.ts';
import { openStore } from '../../support/caller.ts';
import { blankData } from '../index.ts';
import { addPartner, saveRoster, sharesOn } from './partners.ts';

const row = (name: string, ownershipPercentage: number, id: number | null = null) => ({
  id,
  name,
  ownershipPercentage,
  active: true,
});

it('keeps partners who left while the others share anew', async () => {
  const admin = await openStore();
  const save = (...rows: object[]) => admin.put('/accounting/shareholders', rows);
  expect(await save(row(' سمير ', 60), row('ليلى', 40))).toMatchObject([
    { id: 1, name: ' سمير ', ownershipPercentage: 60, capitalBalance: 0 },
    { id: 2, name: 'ليلى', ownershipPercentage: 40 },
  ]);
  // Layla's row switches her off, so her 40 no longer counts and the next save can give away the
  // full 100.
  await save(row('سمير', 60, 1), { ...row('ليلى', 40, 2), active: false });
  // Layla is inactive and stays without being named; Samir never moved money and goes.
  expect(await save(row('نور', 33.33), row('هدى', 66.67))).toMatchObject([
    { id: 2, active: false },
    { id: 3, name: 'نور' },
    { id: 4, name: 'هدى' },
  ]);
  // These make 100.01 and are refused, while the 33.33 and 66.67 saved above make exactly 100.
  const tooMuch = [row('نور', 33.34, 3), row('هدى', 66.67, 4)];
  expect((await admin.send('PUT', '/accounting/shareholders', tooMuch)).status).toBe(400);
  const [period] = await admin.get('/accounting/shareholders/4/ownership-history');
  expect(period).toMatchObject({ ownershipPercentage: 66.67, validTo: null });
});

it('lets nobody who has seen no partners put his own in place of theirs', async () => {
  const admin = await openStore();
  const save = (name: string) =>
    admin.send('PUT', '/accounting/shareholders?revision=0', [row(name, 100)]);
  expect((await save('سمير')).status).toBe(200);
  // The second save still names revision 0 although a partner has been added since. It is refused,
  // and the reply carries the present roster.
  expect(await save('ليلى')).toMatchObject({
    status: 409,
    body: { code: 'CHANGED_MEANWHILE', current: [{ name: 'سمير', revision: 2 }] },
  });
  // All of them can go, and the next one is the first again.
  await admin.put('/accounting/shareholders', []);
  expect((await save('ليلى')).status).toBe(200);
});

it('names an owner for shops that never thought of one, and hides the capital from cashiers', async () => {
  const admin = await openStore();
  const owner = await admin.post('/accounting/shareholders/default-owner');
  expect(owner).toMatchObject({ id: 1, name: 'Owner', ownershipPercentage: 100, active: true });
  // Asking again finds the active owner and adds nobody.
  expect(await admin.post('/accounting/shareholders/default-owner')).toEqual(owner);
  // Without the right to the accounting page the roster can still be read, but its capital comes
  // as null.
  const cashier = await admin.withRights('ADD_SALE');
  expect(await cashier.get('/accounting/shareholders')).toMatchObject([{ capitalBalance: null }]);
});

it('remembers who held which share on any day', () => {
  const data = blankData();
  // Each call gets a shop whose clock stands on the evening of the given day, over the same data,
  // so the test can pass through a year.
  const on = (day: string) => ({ data, user: nobody, now: `${day}T18:00:00` });
  addPartner(on('2025-03-01'), 'سمير', 100);
  saveRoster(on('2025-12-31'), [row('سمير', 60, 1), row('ليلى', 40)]);
  // Samir's row still says 60, but he is inactive and counts 0, so Layla's 100 fits.
  saveRoster(on('2026-02-01'), [{ ...row('سمير', 60, 1), active: false }, row('ليلى', 100, 2)]);
  const held = (day: string) =>
    sharesOn(data, day).map(({ partner, ownershipPercentage }) => [
      partner.id,
      ownershipPercentage,
    ]);

  // Nobody holds a share before the first period begins.
  expect(held('2025-02-28')).toEqual([]);
  expect(held('2025-12-30')).toEqual([[1, 100]]);
  // What was agreed on a day holds when it ends.
  expect(held('2025-12-31')).toEqual([
    [1, 60],
    [2, 40],
  ]);
  expect(held('2026-02-01')).toEqual([[2, 100]]);
});
