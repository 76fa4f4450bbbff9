/*
 * Runs the gym through the store's own requests, from the sale of a plan to the door, freezes,
 * renewals and debts. `openGym` builds a fresh store with one plan and one client on a fixed day,
 * and returns short helpers that all act through the same signed-in caller. Tests move the
 * calendar with `on` and then look at what the member's page, the lists or the door say. Numbers
 * such as subscription 1 and 2 follow the order of the sales within a test.
 */
import { afterEach, expect, it, vi } from 'vitest';

import type { PlanRequest, SubscriptionRequest } from '../../../src/app/core/records/gym';
import { openStore } from '../../support/caller.ts';

/**
 * A month sold on 1 March runs to 31 March. Tests change only the field that they are about, such
 * as the visit limit.
 */
const aPlan = (change: Partial<PlanRequest> = {}): PlanRequest => ({
  name: 'شهري',
  durationValue: 1,
  durationUnit: 'MONTH',
  price: 30,
  visitLimit: null,
  freezeDaysAllowed: 7,
  maxFreezes: 1,
  graceDays: 3,
  active: true,
  ...change,
});

// `openGym` replaces the clock, which would otherwise stay on the false date for the tests that
// follow.
afterEach(() => void vi.useRealTimers());

/** A gym on 1 March with one plan, and a member who has bought nothing yet. */
async function openGym(plan: Partial<PlanRequest> = {}) {
  // Only `Date` is replaced. Real timers go on, so that awaited work which depends on them can
  // still finish.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-01T18:00:00') });
  const admin = await openStore();
  await admin.post('/subscriptions/plans', aPlan(plan));
  const { id: clientId } = await admin.post('/clients', {
    name: 'أحمد',
    phoneNumber: '0944210318',
  });
  // Pays the plan's price of 30 in full, so a test without a `change` leaves no debt behind.
  const request = (change: Partial<SubscriptionRequest> = {}) => ({
    clientId,
    planId: 1,
    startDate: null,
    fromPreviousEnd: false,
    paidAmount: 30,
    currencyMode: 'USD',
    currencyRate: 1,
    shiftId: null,
    ...change,
  });
  // The helpers read this when they are called, not when they are made, so after `on` they use the
  // new session.
  let caller = admin;
  const member = () => caller.get(`/subscriptions/members/${clientId}`);
  return {
    admin,
    clientId,
    member,
    /** Nobody stays signed in for as long as a subscription. */
    on: async (day: string) => {
      // The clock goes first, so that the new session begins on the new day.
      vi.setSystemTime(new Date(`${day}T18:00:00`));
      caller = await admin.signIn('admin', 'admin1234');
    },
    clerk: () => caller.withRights('PAGE_SUBSCRIPTIONS'),
    // Uses `send`, which hands back status and body, because many tests expect a refusal here.
    sell: (change?: Partial<SubscriptionRequest>) =>
      caller.send('POST', '/subscriptions', request(change)),
    act: (id: number, action: string, body: object = {}) =>
      caller.send('POST', `/subscriptions/${id}/${action}`, body),
    // The client comes before the spread, so a test can add `override` without naming him.
    enter: async (body: object = {}) =>
      (await caller.send('POST', '/subscriptions/check-ins', { clientId, ...body })).body.result,
    current: async () => (await member()).member.current,
    found: async (query: string) => (await caller.get(`/subscriptions/members${query}`)).length,
  };
}

it('sells a period as a sale, whose open part is the debt', async () => {
  const { admin, clientId, sell, current, enter, found } = await openGym();
  expect(await enter()).toBe('DENIED_NONE');
  // At a rate of 140 the price of 30 is 4200 in SYP; the 2800 paid are worth 20, which leaves 10
  // open.
  expect((await sell({ currencyMode: 'SYP', currencyRate: 140, paidAmount: 2800 })).status).toBe(
    200,
  );
  // `totalDays` counts both the first and the last day, 31, while `daysLeft` is the distance
  // between them, 30.
  expect(await current()).toMatchObject({
    status: 'ACTIVE',
    startDate: '2027-03-01',
    endDate: '2027-03-31',
    daysLeft: 30,
    totalDays: 31,
    amountDue: 10,
    saleId: 1,
  });
  expect(await admin.get('/sales/1')).toMatchObject({
    clientId,
    totalAmount: 4200,
    items: [{ customName: 'شهري' }],
  });
  expect(await enter()).toBe('ALLOWED_DEBT');
  expect(await found('?status=DEBT')).toBe(1);
  // Two attempts are listed, but the refused one from before the sale counts neither as a check-in
  // today nor as somebody inside.
  expect(await admin.get('/subscriptions/dashboard')).toMatchObject({
    activeCount: 1,
    inGymNow: 1,
    checkInsToday: 1,
    totalDue: 10,
    withDebt: [{ clientName: 'أحمد', amountDue: 10 }],
    recentCheckIns: [{ result: 'ALLOWED_DEBT' }, { result: 'DENIED_NONE' }],
  });

  // The debt has no store of its own: paying off sale 1 is what brings the subscription's
  // `amountDue` to 0.
  await admin.post('/payments', {
    type: 'IN',
    clientId,
    saleId: 1,
    totalAmount: 10,
    currencyMode: 'USD',
    currencyRate: 1,
  });
  expect(await current()).toMatchObject({ amountDue: 0 });
  expect(await found('?status=DEBT')).toBe(0);
});

it('renews after the present period, once, and only when somebody has confirmed it', async () => {
  const { sell, on, current, member, enter } = await openGym();
  await sell();
  const refused = async (change?: object) => (await sell(change)).body.message;
  expect(await refused()).toBe('SUB_ACTIVE_CONFIRM');
  // 31 March is still a day of the present period, so even a confirmed sale may not begin on it.
  expect(await refused({ confirmActive: true, startDate: '2027-03-31' })).toBe('SUB_OVERLAP');
  expect((await sell({ confirmActive: true })).status).toBe(200);
  // One renewal may wait at a time; confirming again does not get a second one in.
  expect(await refused({ confirmActive: true })).toBe('SUB_ALREADY_QUEUED');
  expect((await member()).subscriptions).toMatchObject([
    { status: 'UPCOMING', startDate: '2027-04-01', endDate: '2027-04-30' },
    { status: 'ACTIVE' },
  ]);

  await on('2027-05-02');
  // The renewal ended on 30 April, 2 days ago. Three days of grace reach to 3 May, so the door
  // refuses on 4 May.
  expect(await current()).toMatchObject({ status: 'GRACE', number: 2, daysLeft: -2 });
  expect(await enter()).toBe('GRACE');
  await on('2027-05-04');
  expect(await enter()).toBe('DENIED_EXPIRED');
  expect((await sell({ fromPreviousEnd: true })).status).toBe(200);
  // Sold on 4 May, but counted from the day after the old end: the days of grace are part of the
  // new period.
  expect(await current()).toMatchObject({ startDate: '2027-05-01', status: 'ACTIVE' });
});

it('gives frozen days back, and lets a renewal wait for them', async () => {
  const { clerk, sell, act, on, member, current, enter } = await openGym();
  await sell();
  await sell({ confirmActive: true });
  await on('2027-03-29');
  await act(1, 'freeze', { reason: 'سفر', override: false });
  expect((await act(1, 'freeze')).status).toBe(409);
  await on('2027-04-03');
  // While frozen, the days left are counted from the first frozen day, 29 March to 31 March, and
  // not from today. The renewal dated 1 April does not take over yet.
  expect(await current()).toMatchObject({ number: 1, status: 'FROZEN', daysLeft: 2 });
  expect(await enter()).toBe('DENIED_FROZEN');
  expect((await sell()).body.message).toBe('SUB_ALREADY_QUEUED');
  await act(1, 'unfreeze');
  // From 29 March to 3 April makes 5 days. The end moves from 31 March to 5 April, and the waiting
  // renewal moves with it, from 1 to 6 April.
  expect(await member()).toMatchObject({
    subscriptions: [
      { startDate: '2027-04-06', endDate: '2027-05-05', status: 'UPCOMING' },
      { endDate: '2027-04-05', freezeDaysUsed: 5, freezesUsed: 1, status: 'ACTIVE' },
    ],
    freezes: [{ fromDate: '2027-03-29', toDate: '2027-04-03', days: 5, reason: 'سفر' }],
  });

  // One freeze is all that the plan allows; an administrator may go beyond it.
  expect((await act(1, 'freeze', { reason: '', override: false })).status).toBe(409);
  const person = await clerk();
  const beyond = { reason: '', override: true };
  // The right to the page is enough for an ordinary freeze, but not for an override.
  expect((await person.send('POST', '/subscriptions/1/freeze', beyond)).status).toBe(403);
  expect((await act(1, 'freeze', beyond)).status).toBe(200);
  await on('2027-04-20');
  await act(1, 'cancel', { reason: '' });
  // Cancelling the period in front brings the waiting renewal forward to the same day.
  expect(await current()).toMatchObject({ number: 2, status: 'ACTIVE', startDate: '2027-04-20' });
});

it('adds no more frozen days than the plan allows', async () => {
  const { sell, act, on, current } = await openGym();
  await sell();
  await act(1, 'freeze');
  // Twenty days have passed since 1 March, but the plan gives back 7 at most: 31 March becomes 7
  // April.
  await on('2027-03-21');
  await act(1, 'unfreeze');
  // Frozen from its first day on, it has begun all the same.
  expect(await current()).toMatchObject({
    startDate: '2027-03-01',
    endDate: '2027-04-07',
    freezeDaysUsed: 7,
  });
});

it('counts visits, lets nobody in twice, and knows who is inside', async () => {
  const gym = await openGym({ visitLimit: 2 });
  const { admin, clerk, clientId, sell, on, enter, current, found } = gym;
  await sell();
  expect(await enter()).toBe('ALLOWED');
  // Being inside already comes before the override, so no second visit is used up.
  expect(await enter({ override: true })).toBe('ALREADY_CHECKED_IN');
  await admin.post('/subscriptions/check-ins/1/check-out');
  expect(await admin.get('/subscriptions/check-ins')).toMatchObject([
    { clientName: 'أحمد', checkedOutAt: '2027-03-01T18:00:00' },
  ]);
  await on('2027-03-02');
  expect(await enter()).toBe('ALLOWED');
  await on('2027-03-03');
  // The second visit was used the day before. The status is EXPIRED although the period runs to 31
  // March.
  expect(await enter()).toBe('DENIED_EXPIRED');
  expect(await found('?status=EXPIRED')).toBe(1);
  const person = await clerk();
  const asClerk = { clientId, override: true };
  expect((await person.send('POST', '/subscriptions/check-ins', asClerk)).status).toBe(403);
  expect(await enter({ override: true })).toBe('OVERRIDE');
  // The days that are left are no hindrance when the visits are gone.
  expect((await sell()).status).toBe(200);
  // The visit by override went to the first subscription; the new one starts with none used.
  expect(await current()).toMatchObject({ number: 2, visitsUsed: 0, startDate: '2027-03-03' });
});

it('begins a renewal early for whoever comes with all visits used', async () => {
  const { sell, on, enter, current } = await openGym({ visitLimit: 1 });
  await sell();
  await sell({ confirmActive: true });
  expect(await enter()).toBe('ALLOWED');
  expect(await enter()).toBe('ALREADY_CHECKED_IN');
  // The only visit is gone, so the member's next period is shown, yet coming in again on the same
  // day has not started it.
  expect(await current()).toMatchObject({ status: 'UPCOMING', startDate: '2027-04-01' });
  await on('2027-03-10');
  expect(await enter()).toBe('ALLOWED');
  // Moved 22 days forward at both ends, so it keeps its 30 days, and today's visit is already
  // counted on it.
  expect(await current()).toMatchObject({
    startDate: '2027-03-10',
    endDate: '2027-04-08',
    visitsUsed: 1,
  });
});

it('finds members as people write them, and keeps their names in one place', async () => {
  const { admin, clientId, member, found } = await openGym();
  // A client becomes a member in the lists only with a subscription or a profile; his own page
  // answers before that.
  expect(await found('')).toBe(0);
  expect(await member()).toMatchObject({ profile: { name: 'أحمد', age: null }, subscriptions: [] });
  const profile = { name: 'أحمد درويش', phone: '0944210318', birthDate: '1995-03-02' };
  await admin.put(`/subscriptions/members/${clientId}/profile`, profile);
  // Born on 2 March 1995, he is still 31 on 1 March 2027 and turns 32 a day later.
  expect((await member()).profile).toMatchObject({ ...profile, age: 31 });
  expect(await admin.get(`/clients/${clientId}`)).toMatchObject({ name: 'أحمد درويش' });
  // The name without its hamza, the number with a space, and the number's start in Arabic digits
  // have to find the same person.
  for (const search of ['احمد', '0944 210', '٠٩٤٤']) {
    expect(await found(`?search=${encodeURIComponent(search)}`), search).toBe(1);
  }
  expect(await found('?search=0999')).toBe(0);
  expect(await found('?status=ACTIVE')).toBe(0);
});

it('keeps a client while days are still to come that he has paid for', async () => {
  const { admin, clientId, sell, act } = await openGym();
  await sell();
  const remove = () => admin.send('DELETE', `/clients/${clientId}`);
  expect(await remove()).toMatchObject({
    status: 409,
    body: { message: 'The subscription of "أحمد" is still running.' },
  });
  // Cancelling leaves no days to come, and with them goes the reason to keep the client.
  await act(1, 'cancel');
  expect((await remove()).status).toBe(200);
});
