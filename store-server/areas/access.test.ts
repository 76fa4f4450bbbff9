/*
 * Runs sign-in, rights and passwords against an opened store, with several callers who each carry
 * a token of their own. Most tests let the administrator change a user and then look at what that
 * user's token or password still opens.
 */
import { expect, it } from 'vitest';

import { Caller, openStore } from '../support/caller.ts';

it('signs in whatever the letter case of the name, and refuses in the words the page knows', async () => {
  const admin = await openStore();
  const login = (username: string, password: string) =>
    admin.send('POST', '/auth/login', { username, password });
  expect(await login('ADMIN', 'admin1234')).toEqual({
    status: 200,
    body: {
      token: expect.stringMatching(/^.{20,}$/),
      id: 1,
      username: 'admin',
      role: 'ADMIN',
      permissions: expect.arrayContaining(['ADD_SALE', 'PAGE_FIXED_ASSETS']),
    },
  });
  // A wrong password and an unknown name get the very same answer, so it does not tell which names
  // exist. The letter case counts in the password, though not in the name.
  const refusal = { status: 401, body: { message: 'Invalid username or password' } };
  expect(await login('admin', 'Admin1234')).toEqual(refusal);
  expect(await login('nobody', 'admin1234')).toEqual(refusal);
});

it('gives new rights at the next refresh and keeps the old token valid', async () => {
  const admin = await openStore();
  // The name loses the blanks around it. The password is typed with the same blanks at sign-in.
  const sami = await admin.post('/admin/users', { username: ' Sami ', password: ' 12 ' });
  expect(sami).toMatchObject({ id: 2, username: 'Sami', role: 'USER', permissions: [] });
  const cashier = await admin.signIn('sami', ' 12 ');

  const catalogue = await admin.get('/admin/users/permissions');
  // Rights are granted by id, and the ids come from the catalogue: the test looks up the key
  // instead of relying on a number.
  const granted = catalogue.filter(({ key }: { key: string }) => key === 'ADD_SALE');
  expect(granted).toEqual([
    { id: expect.any(Number), key: 'ADD_SALE', arTranslation: 'إضافة بيع' },
  ]);
  const permissionIds = granted.map(({ id }: { id: number }) => id);
  expect(await admin.put('/admin/users/2/permissions', { permissionIds })).toMatchObject({
    username: 'Sami',
    permissions: granted,
  });
  const renewed = await cashier.post('/auth/refresh');
  // The refresh gives the rights as plain keys, while the administrator's answer above lists them
  // as whole records.
  expect(renewed).toMatchObject({ username: 'Sami', role: 'USER', permissions: ['ADD_SALE'] });
  expect(renewed.token).not.toBe(cashier.token);
  // Still goes out with the old token: the refresh handed out a new one without replacing it in
  // `cashier`.
  await cashier.get('/exchange-rate-settings');
});

it('tells "who are you" from "you may not"', async () => {
  const admin = await openStore();
  await admin.post('/admin/users', { username: 'sami', password: '1234' });
  const cashier = await admin.signIn('sami', '1234');
  // Carries a token that no sign-in has given out, so the store does not know who is asking: 401.
  // The cashier is known but lacks the right: 403.
  const stranger = new Caller(admin.store, 'made-up');
  expect((await stranger.send('GET', '/admin/users')).status).toBe(401);
  expect(await cashier.send('GET', '/admin/users')).toEqual({
    status: 403,
    body: { message: expect.stringMatching(/./) },
  });
  expect((await cashier.send('PUT', '/rounding-settings', { capUsd: 1, capSyp: 1 })).status).toBe(
    403,
  );
  // Here even a caller who is not signed in gets 404, not 401.
  expect((await stranger.send('GET', '/admin/clients/dev/client-config')).status).toBe(404);
});

it('changes passwords only for those who may', async () => {
  const admin = await openStore();
  await admin.post('/admin/users', { username: 'sami', password: '1234' });
  // Names that differ only in letter case count as the same name, so the second user is a
  // conflict.
  const taken = await admin.send('POST', '/admin/users', { username: 'SAMI', password: '1234' });
  expect(taken.status).toBe(409);

  const cashier = await admin.signIn('sami', '1234');
  const change = (currentPassword: string, newPassword: string) =>
    cashier.send('POST', '/auth/change-password', { currentPassword, newPassword });
  const wrong = await change('4321', 'better');
  expect(wrong).toMatchObject({ status: 400, body: { message: /current password/ } });
  // The current password is right this time, so the refusal must not blame it; the status is 400
  // in both cases, and only the message tells them apart.
  const short = await change('1234', '123');
  expect(short.status).toBe(400);
  expect(short.body.message).not.toContain('current password');
  // The two refused attempts changed nothing: `1234` is still the current password.
  expect((await change('1234', 'better')).status).toBe(200);
  await cashier.signIn('sami', 'better');

  // An administrator sets a password without giving the current one.
  await admin.put('/admin/users/2/password', { newPassword: 'reset' });
  await admin.signIn('sami', 'reset');
});

it('signs out whoever has the old password when an administrator sets a new one', async () => {
  const admin = await openStore();
  // A second session of the administrator's own account, with a token apart from that of `admin`.
  const elsewhere = await admin.signIn('admin', 'admin1234');
  const cashier = await admin.withRights('ADD_SALE');
  // An address that both callers may read, so anything but 200 means that the token no longer
  // counts.
  const isIn = async (caller: Caller) => (await caller.send('GET', '/price-lists')).status === 200;
  await admin.put('/admin/users/2/password', { newPassword: 'other' });
  // A new password for user 2 ends that user's session and leaves those of other accounts alone.
  expect([await isIn(cashier), await isIn(elsewhere)]).toEqual([false, true]);
  await admin.put('/admin/users/1/password', { newPassword: 'better' });
  // For the administrator's own account the other session ends, while the one that made the change
  // stays signed in.
  expect([await isIn(elsewhere), await isIn(admin)]).toEqual([false, true]);
});
