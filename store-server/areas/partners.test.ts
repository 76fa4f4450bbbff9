/*
 * Checks through the API how the list of partners is replaced, and how a default owner is named.
 * Each test opens its own store, which is why the ids start from 1.
 */
import { expect, it } from 'vitest';

import { openStore } from '../support/caller.ts';

/**
 * Without an id the row stands for a new partner; with one it changes the partner who has it.
 */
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
  await save(row('سمير', 60, 1), { ...row('ليلى', 40, 2), active: false });
  // Layla is inactive and stays without being named; Samir never moved money and goes.
  expect(await save(row('نور', 33.33), row('هدى', 66.67))).toMatchObject([
    { id: 2, active: false },
    { id: 3, name: 'نور' },
    { id: 4, name: 'هدى' },
  ]);
  // These shares add up to 100.01, while 33.33 and 66.67 above made exactly 100.
  const tooMuch = [row('نور', 33.34, 3), row('هدى', 66.67, 4)];
  expect((await admin.send('PUT', '/accounting/shareholders', tooMuch)).status).toBe(400);
  // The refused save has left the share of partner 4 as it was, with its period still open.
  const [period] = await admin.get('/accounting/shareholders/4/ownership-history');
  expect(period).toMatchObject({ ownershipPercentage: 66.67, validTo: null });
});

it('names an owner for shops that never thought of one, and hides the capital from cashiers', async () => {
  const admin = await openStore();
  const owner = await admin.post('/accounting/shareholders/default-owner');
  expect(owner).toMatchObject({ id: 1, name: 'Owner', ownershipPercentage: 100, active: true });
  // Asking again gives back the same owner and adds no second one.
  expect(await admin.post('/accounting/shareholders/default-owner')).toEqual(owner);
  const cashier = await admin.withRights('ADD_SALE');
  expect(await cashier.get('/accounting/shareholders')).toMatchObject([{ capitalBalance: null }]);
});
