/*
 * Opens the dashboard against a fake server and checks its reminder links, its refreshing and its
 * reload after an action. `open` sets up the clock, the api and the page and answers the first
 * request; later requests are answered or refused by the test itself. `api` and `page` are shared
 * and made anew by `open`, so a test has to call it first, and `afterEach` relies on that too.
 */
import { provideRouter } from '@angular/router';

import type { GymDashboard, GymDashboardRow } from '../../../core/records/gym';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { sampleSubscription } from '../testing/sample-gym';
import { GymDashboardComponent } from './gym-dashboard.component';

const DASHBOARD = 'GET /subscriptions/dashboard';

const row = (change: Partial<GymDashboardRow> = {}): GymDashboardRow => ({
  ...sampleSubscription(),
  clientId: 7,
  clientName: 'Rana',
  clientPhone: '0944210318',
  ...change,
});

const gym = (change: Partial<GymDashboard> = {}): GymDashboard => ({
  activeCount: 148,
  inGymNow: 9,
  checkInsToday: 23,
  expiringSoonCount: 0,
  totalDue: 10,
  expiringSoon: [],
  expiredNotRenewed: [],
  withDebt: [],
  frozen: [],
  recentCheckIns: [],
  ...change,
});

let api: FakeApi;
let page: OpenScreen<GymDashboardComponent>;

afterEach(() => {
  page.remove();
  vi.useRealTimers();
});

async function open(data: Partial<GymDashboard> = {}): Promise<void> {
  // The clock is faked before the page exists, so that the page's `timer` runs on it; advancing by
  // 0 then lets the first request go out before it is answered.
  vi.useFakeTimers({ shouldAdvanceTime: true });
  api = prepareShop({ providers: [provideRouter([])] });
  page = new OpenScreen(GymDashboardComponent);
  await vi.advanceTimersByTimeAsync(0);
  api.answer(DASHBOARD, gym(data));
  await page.settle();
}

/**
 * Decoded, because `whatsappLink` encodes the message and the test compares plain words.
 */
const links = () =>
  [...page.element().querySelectorAll<HTMLAnchorElement>('a[title="WhatsApp"]')].map(({ href }) =>
    decodeURIComponent(href),
  );

it('reminds members by name, with what they owe or when it ends', async () => {
  await open({
    expiringSoon: [row()],
    withDebt: [row({ amountDue: 10 }), row({ id: 2, clientPhone: null })],
  });
  // Three rows but two links: the row without a phone gets none.
  expect(links()).toEqual([
    expect.stringMatching(/963944210318\?text=Hi Rana, .* ends on 2027-03-31\./),
    expect.stringContaining('that $10.00 is still due'),
  ]);
});

it('refreshes itself, keeps its figures through a failure, and stops with the page', async () => {
  await open();
  await vi.advanceTimersByTimeAsync(60_000);
  api.refuse(DASHBOARD);
  await page.settle();
  expect(page.text()).toMatch(/Could not load the data.*148/s);
  await vi.advanceTimersByTimeAsync(60_000);
  api.answer(DASHBOARD, gym({ activeCount: 149 }));
  await page.settle();
  expect(page.text()).toContain('149');
  expect(page.text()).not.toContain('Could not load');
  page.remove();
  await vi.advanceTimersByTimeAsync(60_000);
  // Asked at 0, 60 and 120 seconds; the minute after `remove` adds nothing.
  expect(api.asked).toHaveLength(3);
});

it('asks anew after a member was unfrozen', async () => {
  await open({ frozen: [row({ frozenSince: '2027-03-10' })] });
  await page.press('Unfreeze');
  api.answer('POST /subscriptions/11/unfreeze', undefined);
  // No minute is advanced here: this second request follows from the unfreezing.
  api.answer(DASHBOARD, gym());
  await page.settle();
  expect(page.text()).not.toContain('2027-03-10');
});
