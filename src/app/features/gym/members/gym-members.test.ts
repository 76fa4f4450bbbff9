/*
 * Drives the gym's member list on a rendered page with a fake server, a fake clock and a stubbed
 * router. Each test starts from two loaded members, Rana who owes 10 and Omar without a
 * subscription, then works through buttons and fields by their visible names. Results are read
 * from the page, from the requests the fake server received and from the recorded calls of
 * navigate. Replies are often given only after later presses, so a test can act while a request is
 * still under way.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';

import { NotificationService } from '../../../core/notifications/notification.service';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { sampleMember, sampleSubscription } from '../testing/sample-gym';
import { GymMembersComponent } from './gym-members.component';

const MEMBERS = 'GET /subscriptions/members';
const PROFILE = 'PUT /subscriptions/members/9/profile';

describe('members of a gym', () => {
  let api: FakeApi;
  let page: OpenScreen<GymMembersComponent>;
  let navigate: ReturnType<typeof vi.spyOn>;

  afterEach(() => {
    page.remove();
    vi.useRealTimers();
  });

  beforeEach(async () => {
    // The clock is replaced before the page is made, so that timers the page starts run on it. It
    // still moves along with real time.
    vi.useFakeTimers({ shouldAdvanceTime: true });
    api = prepareShop({ providers: [provideRouter([])] });
    // No routes are provided, so navigation is only recorded here and reported as successful.
    navigate = vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(true);
    page = new OpenScreen(GymMembersComponent);
    const owing = sampleSubscription({ amountDue: 10 });
    api.answer(MEMBERS, [
      sampleMember([owing]).member,
      { clientId: 8, name: 'Omar', phone: null, current: null },
    ]);
    await page.settle();
  });

  const search = 'Search by name or phone…';

  it('shows how members stand, and leads to what they owe', async () => {
    expect(page.rows()[0]).toMatch(/Rana.*Monthly.*2027-03-31 Active \$10\.00 ?Pay$/);
    expect(page.rows()[1]).toMatch(/Omar.*No subscription —$/);
    await page.press('Pay');
    expect(navigate.mock.calls).toEqual([[['/gym/members', 7], { queryParams: { pay: 1 } }]]);
  });

  it('asks once for what was typed, within the filter', async () => {
    await page.press('Owing');
    for (const text of [' b', ' bo', ' box ']) await page.fill(search, text);
    await vi.advanceTimersByTimeAsync(300);
    // The first request, for the list as it opened, is cut off. Three quick texts then make one
    // request, for the last of them without its blanks.
    expect(api.asked.slice(1)).toEqual([
      `${MEMBERS}?status=DEBT`,
      `${MEMBERS}?search=box&status=DEBT`,
    ]);
  });

  it('enrols whoever was searched for in vain', async () => {
    await page.fill(search, '+963 944 1203');
    await page.press('New member');
    expect(page.field('Phone').value).toBe('+963 944 1203');
    await page.press('Save and subscribe');
    expect(page.text()).toContain('Enter a name.');
    await page.fill('Name', ' Maher ');
    await page.press('Save and subscribe');
    expect(api.bodies.get('POST /clients')).toEqual({ name: 'Maher', phoneNumber: '+9639441203' });
    api.refuse('POST /clients', { error: { message: 'A client with this name already exists' } });
    await page.settle();
    expect(page.text()).toContain('A client with this name already exists');
    api.answer('GET /clients/search?q=Maher', [{ id: 3, name: 'Maher Ali' }]);
    api.answer('GET /clients/search?q=%2B9639441203', [{ id: 4, name: 'maher' }]);
    await page.settle();
    const card = page.element().querySelector('form a');
    // Client 4 was found by phone, and its name differs from the typed one only in case; client 3
    // merely has a longer name that begins alike.
    expect(card?.getAttribute('href')).toBe('/gym/members/4?renew=1');

    await page.press('Save and subscribe');
    api.answer('POST /clients', { id: 9 });
    // The account exists by now, so a refused profile ends in a warning and still leads on to
    // member 9.
    api.refuse(PROFILE);
    await page.settle();
    expect(TestBed.inject(NotificationService).toast()?.variant).toBe('warning');
    expect(navigate.mock.calls).toEqual([[['/gym/members', 9], { queryParams: { renew: 1 } }]]);
  });

  it('leads nowhere when the dialog was closed meanwhile', async () => {
    await page.press('New member');
    await page.fill('Name', 'Maher');
    await page.press('Save and subscribe');
    await page.press('Cancel');
    await page.press('New member');
    // This reply belongs to the first dialog; the second one, open by now, must stay as it is.
    api.answer('POST /clients', { id: 9 });
    api.answer(PROFILE, undefined);
    await page.settle();
    expect(navigate).not.toHaveBeenCalled();
    expect(page.text()).toContain('Save and subscribe');
  });
});
