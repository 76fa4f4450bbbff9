/*
 * Plays the card of member 7 against a FakeApi, through the buttons, fields and texts that a user
 * would meet. Each test calls open first: it puts the address and the router spy in place, creates
 * the component and only then answers its request for the member. Later requests are answered or
 * refused by hand, so a test decides what comes late, twice or not at all. The variables at the
 * top are filled anew by open, and afterEach needs the page it made.
 */
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, provideRouter, Router } from '@angular/router';
import { BehaviorSubject } from 'rxjs';

import { CurrencyService } from '../../../core/money/currency.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { Subscription } from '../../../core/records/gym';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { sampleMember, samplePlan, sampleSubscription } from '../testing/sample-gym';
import { GymMemberComponent } from './gym-member.component';

/**
 * Method and path together name a request for FakeApi; the 7 here has to match the id that open
 * puts into the address.
 */
const MEMBER = 'GET /subscriptions/members/7';
const PLANS = 'GET /subscriptions/plans';
const SELL = 'POST /subscriptions';
const CONFIRM = 'Confirm and record the sale';

describe('card of a gym member', () => {
  let api: FakeApi;
  let page: OpenScreen<GymMemberComponent>;
  let address: BehaviorSubject<ReturnType<typeof convertToParamMap>>;
  let navigate: ReturnType<typeof vi.spyOn>;

  beforeEach(() => {
    // Only Date is faked, so real timers keep running while the page settles. Every expected day
    // below is counted from 2027-03-21.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-21T12:00:00') });
  });

  afterEach(() => {
    page.remove();
    vi.useRealTimers();
  });

  async function open(subscriptions: Subscription[], query = {}): Promise<void> {
    // A subject rather than a fixed value, so that a test can move the same open card on to
    // another member.
    address = new BehaviorSubject(convertToParamMap({ id: 7 }));
    const route = { paramMap: address, snapshot: { queryParamMap: convertToParamMap(query) } };
    api = prepareShop({
      providers: [provideRouter([]), { provide: ActivatedRoute, useValue: route }],
    });
    // The spy must stand before the component is made, since opening with a query already
    // navigates once. It also keeps the empty route table from being asked for a real address.
    navigate = vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(true);
    page = new OpenScreen(GymMemberComponent);
    api.answer(MEMBER, sampleMember(subscriptions));
    await page.settle();
  }

  // Looked up at each call, because the injector belongs to the running test.
  const toast = () => TestBed.inject(NotificationService).toast();

  it('renews early only when somebody says so, in the currency and at the rate of the opening', async () => {
    await open([sampleSubscription()], { renew: '1', pay: '1' });
    expect(navigate).toHaveBeenCalledOnce();
    const money = TestBed.inject(CurrencyService);
    await page.press('Cancel');
    expect(document.activeElement).toBe(page.button('Renew'));
    money.setMode('SYP');
    await page.press('Renew');
    // The plans were asked for by the dialog that was cancelled and again by the one opened after
    // it, hence two answers. The inactive plan 2 stands first in the second one, and yet planId 1
    // must be sold.
    api.answer(PLANS, [samplePlan()]);
    api.answer(PLANS, [samplePlan({ id: 2, active: false }), samplePlan()]);
    await page.settle();
    expect(page.text()).toContain('2027-04-01');
    expect(page.button(CONFIRM).disabled).toBe(true);
    // The rate changes while the dialog is open, but the sale keeps the one it opened with: 30 at
    // 140 is 4200, less 4000 paid leaves 200. At 150 the debt would be 500.
    page.field('I confirm renewing').click();
    void money.setRate(150);
    api.answer('PUT /exchange-rate-settings', undefined);
    await page.settle();
    expect(money.getRateValue()).toBe(150);
    await page.fill('Paid now', '4000');
    expect(page.text()).toMatch(/recorded as a debt on the member:\D*200/);
    await page.press(CONFIRM);
    expect(api.bodies.get(SELL)).toEqual({
      clientId: 7,
      planId: 1,
      startDate: null,
      fromPreviousEnd: false,
      paidAmount: 4000,
      currencyMode: 'SYP',
      currencyRate: 140,
      shiftId: null,
      confirmActive: true,
      shown: 30,
    });
    // A refusal leaves the dialog open with its reason, so the same entry can be sent once more.
    api.refuse(SELL, { error: { message: 'SUB_OVERLAP' } });
    await page.settle();
    expect(page.text()).toContain('falls within an existing subscription period');
    await page.press(CONFIRM);
    api.answer(SELL, undefined);
    api.answer(MEMBER, sampleMember([sampleSubscription()]));
    await page.settle();
    expect([toast()?.message, page.element().className]).toEqual(['Subscription saved', '']);
  });

  it('keeps the amount that was typed before the plans came', async () => {
    await open([]);
    await page.press('New subscription');
    await page.fill('Paid now', '5');
    // The plan's price would otherwise be filled in as the amount paid; the 5 typed earlier has to
    // win.
    api.answer(PLANS, [samplePlan()]);
    await page.settle();
    expect(page.field('Paid now').value).toBe('5');
    await page.press('Pick a date');
    // An emptied start day has to hold the sale back before any request is made.
    await page.fill('Starts', '');
    await page.press(CONFIRM);
    expect(api.bodies.has(SELL)).toBe(false);
  });

  it('sells once what is sent again because no answer came', async () => {
    await open([], { renew: '1' });
    api.answer(PLANS, [samplePlan()]);
    await page.settle();
    await page.press(CONFIRM);
    // Status 0 stands for no answer: the sale may or may not have been booked. The reloaded member
    // then shows a running subscription, which must neither ask for a confirmation nor change the
    // key of the second sending.
    api.refuse(SELL, { status: 0 });
    api.comeBack();
    api.answer(MEMBER, sampleMember([sampleSubscription()]));
    await page.settle();
    await page.press(CONFIRM);
    const [first, second] = api.keys.get(SELL)!;
    expect(second).toBe(first);
  });

  it('ends no second subscription when no answer came', async () => {
    // After the first cancel the renewal 12 is all that the member has left. The second press must
    // still name 11, or the renewal would be ended too.
    const renewal = sampleSubscription({ id: 12, status: 'UPCOMING' });
    await open([sampleSubscription(), renewal]);
    await page.press('Cancel subscription');
    const confirm = () => page.element().querySelector<HTMLElement>('.btn--danger-solid')!.click();
    confirm();
    api.refuse('POST /subscriptions/11/cancel', { status: 0 });
    api.comeBack();
    api.answer(MEMBER, sampleMember([renewal]));
    await page.settle();
    confirm();
    await page.settle();
    expect(api.asked.filter((name) => name.endsWith('/cancel'))).toEqual([
      'POST /subscriptions/11/cancel',
      'POST /subscriptions/11/cancel',
    ]);
  });

  it('says which days are sold, also when they are over by now', async () => {
    // From 31 January to 21 March are 28 + 21 = 49 days, hence -49.
    const ended = { startDate: '2027-01-01', endDate: '2027-01-31', daysLeft: -49 };
    await open([sampleSubscription({ ...ended, status: 'EXPIRED' })], { renew: '1' });
    api.answer(PLANS, [samplePlan()]);
    await page.settle();
    // A month is counted by the calendar and not as 30 days: from 21 March it runs to 20 April,
    // and from 1 February to the 28th, which is over before today.
    expect(page.text()).toContain('2027-03-21 → 2027-04-20');
    await page.press('From the old end date');
    expect(page.text()).toContain('2027-02-01 → 2027-02-28');
  });

  it.each([
    [
      'queued',
      [sampleSubscription(), sampleSubscription({ id: 12, status: 'UPCOMING' })],
      'already scheduled',
    ],
    ['frozen', [sampleSubscription({ status: 'FROZEN' })], 'is frozen'],
  ] as const)('sells nothing while one is %s', async (_, subscriptions, text) => {
    await open([...subscriptions], { renew: '1' });
    // With a plan at hand, the button cannot be disabled merely for want of one.
    api.answer(PLANS, [samplePlan()]);
    await page.settle();
    expect(page.text()).toContain(text);
    expect(page.button(CONFIRM).disabled).toBe(true);
  });

  it('holds nothing of the member before, whatever still comes for them', async () => {
    await open([sampleSubscription({ amountDue: 5 })]);
    await page.press('Pay');
    await page.press('Freeze');
    // Both requests of member 7 are still open when the address changes. Their late answers must
    // not show anything on the card of member 8, which goes on loading.
    address.next(convertToParamMap({ id: 8 }));
    await page.settle();
    api.answer('GET /clients/7', { id: 7, name: 'Rana', balance: 5 });
    api.answer('GET /sales/70', { id: 70, baseAmount: 30, paidAmount: 25 });
    await page.settle();
    expect(page.text()).toContain('Loading');
    api.answer('GET /subscriptions/members/8', sampleMember([], 'Omar'));
    await page.settle();
    expect(page.text()).toMatch(/Omar.*no subscription yet/s);
  });

  it('pays the only debt on its sale', async () => {
    await open([sampleSubscription({ amountDue: 5 })], { pay: '1' });
    api.answer('GET /clients/7', { id: 7, name: 'Rana', balance: 5, balanceByCurrency: [] });
    api.answer('GET /sales/70', {
      id: 70,
      baseAmount: 30,
      totalAmount: 30,
      paidAmount: 25,
      currencyMode: 'USD',
    });
    await page.settle();
    expect(page.text()).toMatch(/#70/);
    await page.press('Close');
    // The dialog was opened by the query and not by a press, yet the focus has to land on the
    // button that belongs to it.
    expect(document.activeElement).toBe(page.button('Pay'));
  });

  it('lets in by hand once, however often the button is pressed', async () => {
    await open([sampleSubscription()]);
    // This click is not waited for, so the second one comes while the first request is still open.
    page.button('Check in').click();
    await page.press('Check in');
    expect(api.asked.filter((name) => name.endsWith('check-ins'))).toHaveLength(1);
    // The request itself succeeds; the denial is in its body and must still be shown as critical.
    api.answer('POST /subscriptions/check-ins', { admitted: false, result: 'DENIED_EXPIRED' });
    expect(toast()).toEqual({ message: 'Subscription expired', variant: 'critical' });
  });
});
