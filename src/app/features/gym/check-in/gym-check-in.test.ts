/*
 * Tests the reception through its rendered page against a fake server. Requests are answered by
 * hand, so each test decides what is typed or pressed before a reply arrives. `open` has to come
 * first, as it sets the `api` and `page` that the helpers use. After it `find` brings up a member,
 * `pressEnter` asks to let them in, and `enter` gives the server's answer.
 */
import { provideRouter } from '@angular/router';

import type { CheckInResult, Subscription } from '../../../core/records/gym';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { sampleEntry, sampleMember, sampleSubscription } from '../testing/sample-gym';
import { GymCheckInComponent } from './gym-check-in.component';

const TODAY = 'GET /subscriptions/check-ins';
const ENTER = 'POST /subscriptions/check-ins';
const found = (name: string) => `GET /subscriptions/members?search=${name}`;
const rana = sampleMember([sampleSubscription()]).member;

describe('reception of a gym', () => {
  let api: FakeApi;
  let page: OpenScreen<GymCheckInComponent>;

  afterEach(() => {
    page.remove();
    // Fake timers are global to the test file; left on, they would outlast the test.
    vi.useRealTimers();
  });

  async function open(user: 'ADMIN' | string[] = 'ADMIN'): Promise<void> {
    // Set before the page exists, so that its timers are fake ones. With `shouldAdvanceTime` the
    // clock also moves along with real time, so waiting code does not hang.
    vi.useFakeTimers({ shouldAdvanceTime: true });
    api = prepareShop({ user, providers: [provideRouter([])] });
    page = new OpenScreen(GymCheckInComponent);
    api.answer(TODAY, [
      sampleEntry(),
      sampleEntry({ id: 2, clientName: 'Omar', checkedOutAt: '2027-03-21T19:00:00' }),
      sampleEntry({ id: 3, clientName: 'Khaled', admitted: false, result: 'DENIED_EXPIRED' }),
    ]);
    await page.settle();
  }

  const field = () => page.field('Member name or phone…');
  const type = (text: string) => page.fill('Member name or phone…', text);
  const pressEnter = async () => {
    // `repeat` is false unless given, so this counts as a fresh press. The event does not bubble:
    // it reaches a listener on the field itself.
    field().dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', cancelable: true }));
    await page.settle();
  };
  const asked = (name: string) => api.asked.filter((each) => each === name).length;

  async function find(name: string): Promise<void> {
    await type(name);
    // The typing pause of `DoorSearch`. Until it is over there is no request to answer.
    await vi.advanceTimersByTimeAsync(250);
    api.answer(found(name), [rana]);
    await page.settle();
  }

  async function enter(result: Partial<CheckInResult>, subscription?: Subscription): Promise<void> {
    const checkIn = sampleEntry();
    // `result` is spread last, so a test can turn the admission into a refusal.
    api.answer(ENTER, { admitted: true, result: 'ALLOWED', checkIn, subscription, ...result });
    await page.settle();
  }

  it('lets nobody in whom the field no longer names', async () => {
    await open();
    await find('rana');
    await type('rania');
    // This Enter falls into the typing pause, the next one into the wait for the server. Both
    // times `results` still holds the member found for "rana", but `first` is undefined.
    await pressEnter();
    await vi.advanceTimersByTimeAsync(250);
    await pressEnter();
    expect(asked(ENTER)).toBe(0);
    api.answer(found('rania'), []);
    await page.settle();
    expect(page.text()).toContain('No member matches.');
    await pressEnter();
    expect(asked(ENTER)).toBe(0);
  });

  it('takes no failed search for a stranger, and asks again at Enter', async () => {
    await open();
    await type('rana');
    await vi.advanceTimersByTimeAsync(250);
    // Status 0 is how Angular's `HttpClient` reports that no response came.
    api.refuse(found('rana'), { status: 0 });
    await page.settle();
    expect(page.text()).toContain('Could not load the data.');
    expect(page.text()).not.toContain('No member matches.');
    // Starts the search anew, typing pause included, hence the second 250 ms. The member is then
    // found, but it would take another Enter to let them in.
    await pressEnter();
    await vi.advanceTimersByTimeAsync(250);
    api.answer(found('rana'), [rana]);
    await page.settle();
    expect(page.text()).toContain('0944210318');
    expect(asked(ENTER)).toBe(0);
  });

  it('is ready for the next member, and keeps what was typed of them', async () => {
    await open();
    await find('rana');
    await pressEnter();
    // Pressed while the first check-in is unanswered: it must not be sent twice.
    await pressEnter();
    expect(asked(ENTER)).toBe(1);
    await enter({}, sampleSubscription({ daysLeft: 8, visitLimit: 12 }));
    // The `s` flag lets the dots run across line breaks. The 8 and the 12 come from the
    // subscription passed in above.
    expect(page.text()).toMatch(/Allowed in.*18:42.*8 \/ 31.*4 \/ 12/s);
    expect(field().value).toBe('');
    expect(document.activeElement).toBe(field());
    // `page.button` throws when there is no such button: 8 days left are still too many for a
    // renewal to be offered.
    expect(() => page.button('Renew')).toThrow();

    await find('rana');
    await pressEnter();
    // Typed between the request and its answer, so the field no longer holds what was searched and
    // must not be cleared.
    await type('om');
    await enter({});
    expect(field().value).toBe('om');
  });

  it('keeps nobody waiting because the member before got no answer', async () => {
    await open();
    await find('rana');
    await pressEnter();
    api.refuse(ENTER, { status: 0 });
    await page.settle();
    await type('omar');
    await vi.advanceTimersByTimeAsync(250);
    // An id other than Rana's 7, so that the body sent shows whose check-in it was.
    api.answer(found('omar'), [{ ...rana, clientId: 8 }]);
    await page.settle();
    await pressEnter();
    expect(api.bodies.get(ENTER)).toEqual({ clientId: 8, override: false });
    await enter({});
    expect(page.text()).toContain('Allowed in');
  });

  it('lets administrators override a refusal', async () => {
    await open();
    await find('rana');
    await pressEnter();
    const expired = sampleSubscription({ status: 'EXPIRED', daysLeft: -3, amountDue: 4 });
    await enter({ admitted: false, result: 'DENIED_EXPIRED' }, expired);
    expect(page.text()).toMatch(/Subscription expired.*Still owes.*\$4\.00/s);
    expect(page.button('Renew').disabled).toBe(false);
    await page.press('Let in anyway (admin)');
    expect(api.bodies.get(ENTER)).toEqual({ clientId: 7, override: true });
  });

  it('offers others no override', async () => {
    await open(['PAGE_SUBSCRIPTIONS']);
    await find('rana');
    await pressEnter();
    await enter({ admitted: false, result: 'DENIED_NONE' });
    expect(() => page.button('Let in anyway (admin)')).toThrow();
  });

  it('counts the day, and shows who is inside', async () => {
    await open();
    const counts = [...page.element().querySelectorAll('.counts b')];
    // Admitted, inside, denied: Omar was admitted but has left, so he counts in the first only,
    // and Khaled in the last only.
    expect(counts.map(({ textContent }) => textContent)).toEqual(['2', '1', '1']);
    const entries = () => page.element().querySelectorAll('aside li').length;
    expect(entries()).toBe(3);
    page.element().querySelectorAll<HTMLButtonElement>('aside .choice button')[1]!.click();
    await page.settle();
    expect(entries()).toBe(1);
    await page.press('Check out');
    api.answer('POST /subscriptions/check-ins/1/check-out', undefined);
    // Once when the page opened, and once more because the check-out announced a change.
    expect(asked(TODAY)).toBe(2);
  });
});
