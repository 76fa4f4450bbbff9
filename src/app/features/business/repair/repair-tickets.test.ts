/*
 * Drives the whole repair page against a fake API: the tests press and fill what they find by its
 * visible label, answer or refuse the waiting requests, and check what was sent and shown. A
 * request stays open until a test settles it, which makes the time between click and reply
 * testable. Each test starts with a list that already holds ticket 7.
 */
import { TestBed } from '@angular/core/testing';

import { NotificationService } from '../../../core/notifications/notification.service';
import type { RepairTicket } from '../../../core/records/repairs';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { RepairTicketsComponent } from './repair-tickets.component';

/**
 * Requests are matched by method and full address, so the order of the parameters counts. Empty
 * filters leave no trace in it; a search is added at the end.
 */
const LIST = 'GET /repair-tickets?page=0&size=20';
const STATS = 'GET /repair-tickets/stats';
const CREATE = 'POST /repair-tickets';
const UPDATE = 'PUT /repair-tickets/7';
const STATUS = 'PUT /repair-tickets/7/status';
const RECEIPT = 'GET /repair-tickets/9/receipt';

/**
 * The accessories are uneven: a blank after a comma, sim before charger, and a lens the form does
 * not know. Saving the ticket sends them as charger,sim.
 */
const ticket = {
  id: 7,
  ticketNumber: 7,
  status: 'RECEIVED',
  overdue: false,
  receivedAt: '2025-02-10T09:30:00',
  customerName: 'Omar',
  deviceBrand: 'Lumo',
  accessories: 'sim, charger,lens',
  estimatedCost: 40,
  depositAmount: 0,
  currencyMode: 'SYP',
  promisedAt: '2025-02-12',
} as RepairTicket;

/** A print window that remembers what it showed. */
function fakePaper() {
  const paper = {
    closed: false,
    document: document.implementation.createHTMLDocument(),
    focus: () => undefined,
    print: () => undefined,
    close: () => (paper.closed = true),
    addEventListener: () => undefined,
  };
  // No real window opens; the spy also counts how often one was asked for.
  const open = vi.spyOn(window, 'open').mockReturnValue(paper as unknown as Window);
  return { paper, open };
}

describe('repair tickets', () => {
  let api: FakeApi;
  let page: OpenScreen<RepairTicketsComponent>;

  beforeEach(async () => {
    api = prepareShop();
    page = new OpenScreen(RepairTicketsComponent);
    // The page asks for its list and figures as soon as it is created, so they are answered before
    // a test begins.
    await answerList();
  });
  afterEach(() => {
    page.remove();
    vi.restoreAllMocks();
    // Done here, so that a search test that fails halfway does not leave fake timers to the next
    // one.
    vi.useRealTimers();
  });

  // Answers both requests of a load, as the desk asks for list and figures together. 41 tickets at
  // 20 a page make the 3 pages.
  async function answerList(content = [ticket], name = LIST): Promise<void> {
    api.answer(name, { content, totalElements: 41, totalPages: 3, page: 0, last: false });
    api.answer(STATS, { totalOpen: 4, overdue: 1 });
    await page.settle();
  }

  const toast = () => TestBed.inject(NotificationService).toast()?.message;
  const rowStatus = () => page.element().querySelector<HTMLSelectElement>('tbody select')!;

  async function chooseRowStatus(status: string): Promise<void> {
    rowStatus().value = status;
    // Setting the value from code raises no event, so the page would not notice the choice without
    // this one.
    rowStatus().dispatchEvent(new Event('input', { bubbles: true }));
    await page.settle();
  }

  it('searches after a pause, and shows a failure in place of other rows', async () => {
    vi.useFakeTimers();
    const before = api.asked.length;
    // Each input restarts the pause of 300 ms, so only the last text is asked for; %23 is the
    // encoded #.
    for (const text of ['#', '#0', '#07']) {
      page.field('Search').value = text;
      page.field('Search').dispatchEvent(new Event('input'));
    }
    expect(api.asked).toHaveLength(before);
    await vi.advanceTimersByTimeAsync(300);
    expect(api.asked.slice(before)).toEqual([`${LIST}&search=%2307`, STATS]);
    api.refuse(`${LIST}&search=%2307`);
    // Time moves only by hand here, so the page is given a moment to take in the refusal.
    await vi.advanceTimersByTimeAsync(50);
    expect(page.text()).toContain('Could not load repair tickets.');
    expect(page.rows()).toEqual([]);
  });

  it('takes a device in once, and prints its receipt from the window of the click', async () => {
    const { paper, open } = fakePaper();
    await page.press('New Repair');
    // Blanks alone count as no name, and no window may open for refused input.
    await page.fill('Customer name', '  ');
    await page.press('Save & Print Receipt');
    expect(page.text()).toContain('Customer name is required.');
    expect(open).not.toHaveBeenCalled();

    await page.fill('Customer name', ' Omar ');
    // A typed 0 is sent as 0, while the estimate left empty is sent as null.
    await page.fill('Deposit', '0');
    // Ticked as case, then charger, but sent as charger,case: the order of the ticks does not
    // count.
    for (const accessory of ['Case', 'Charger']) {
      page.field(accessory).dispatchEvent(new Event('change'));
    }
    const save = page.button('Save & Print Receipt');
    // Both clicks come without settling in between, so the second has to be stopped by the busy
    // check itself and not by a button drawn as disabled.
    save.click();
    save.click();
    expect(open).toHaveBeenCalledOnce();
    expect(api.bodies.get(CREATE)).toEqual({
      customerName: 'Omar',
      accessories: 'charger,case',
      estimatedCost: null,
      depositAmount: 0,
      currencyMode: 'USD',
      promisedAt: null,
    });
    api.answer(CREATE, { ...ticket, id: 9 });
    await page.settle();
    expect(toast()).toBe('Repair ticket saved.');
    expect(document.querySelector('.dialog')).toBeNull();
    api.answer(RECEIPT, { ...ticket, id: 9 });
    // The receipt is printed even without settings. Its title shows the ticket number 7, filled up
    // to four digits, and not the id 9.
    api.refuse('GET /receipt-settings');
    expect(paper.document.title).toBe('Repair Ticket #0007');
  });

  it('closes the print window again when nothing comes to print', async () => {
    const { paper } = fakePaper();
    await page.press('New Repair');
    await page.fill('Customer name', 'Omar');
    await page.press('Save & Print Receipt');
    api.refuse(CREATE);
    await page.settle();
    expect(paper.closed).toBe(true);
    expect(page.text()).toContain('Could not save. Please try again.');
    expect(page.field('Customer name').value).toBe('Omar');
  });

  it('changes a ticket, keeps what is typed, and sends only what it knows', async () => {
    await page.press('#7');
    await page.fill('Work done', 'New screen');
    await page.press('Ready');
    // Pressed while the first change is still on its way, so it has to be dropped: one status
    // request, not two.
    await page.press('Delivered');
    expect(api.asked.filter((request) => request === STATUS)).toHaveLength(1);
    api.answer(STATUS, { ...ticket, status: 'READY' });
    await page.settle();
    expect(toast()).toBe('Status updated.');
    expect(page.button('Ready').disabled).toBe(true);

    await page.press('Save Changes');
    // The typed work survived the ticket that came with the status reply. The status itself is not
    // in the body, as it has a request of its own. An undefined revision would go unnoticed, since
    // toEqual passes over undefined keys.
    expect(api.bodies.get(UPDATE)).toEqual({
      customerName: 'Omar',
      deviceBrand: 'Lumo',
      accessories: 'charger,sim',
      estimatedCost: 40,
      depositAmount: 0,
      currencyMode: 'SYP',
      promisedAt: '2025-02-12',
      workDone: 'New screen',
    });
  });

  it('opens a ticket as it is by now, and writes away nothing that others have noted', async () => {
    await page.press('#7');
    await page.fill('Phone', '0944');
    // The reply to opening the ticket comes after the phone was typed: the typed 0944 wins over
    // 0933, and the work done, not touched here, is taken from the server.
    api.answer('GET /repair-tickets/7', { ...ticket, customerPhone: '0933', workDone: 'Screen' });
    await page.settle();
    await page.press('Save Changes');
    expect(api.bodies.get(UPDATE)).toMatchObject({ customerPhone: '0944', workDone: 'Screen' });
  });

  it('deletes after a question; a late reply leaves the next ticket open', async () => {
    await page.press('#7');
    await page.press('Delete');
    expect(page.text()).toContain('Delete this ticket? This cannot be undone.');
    await page.press('Confirm');
    // Status 0 stands for a request that got no reply, so the ticket may or may not be gone.
    api.refuse('DELETE /repair-tickets/7', { status: 0 });
    await page.settle();
    // Beside the question, which a notice at the foot of the page would cover.
    expect(page.text()).toContain('press again to make sure');
    await page.press('Confirm');
    // The second key is compared with the first: a repeated deletion has to carry the same one, so
    // that it can be recognised as a repeat.
    const [first, again] = api.keys.get('DELETE /repair-tickets/7')!;
    expect([first, again]).toEqual([expect.any(String), first]);
    await page.press('Close');
    // Opened again before the reply arrives. The message still has to appear, but the reply to the
    // earlier dialog must not close this one.
    await page.press('#7');
    api.answer('DELETE /repair-tickets/7', null);
    await page.settle();
    expect(toast()).toBe('Repair ticket deleted.');
    expect(page.text()).toContain('Change status');
  });

  it("shows a row's new status at once, and the old one when it was refused", async () => {
    await chooseRowStatus('READY');
    // The new status shows before any reply, and the select is locked while the change is on its
    // way.
    expect(rowStatus()).toMatchObject({ value: 'READY', disabled: true });
    api.refuse(STATUS);
    await page.settle();
    expect(rowStatus()).toMatchObject({ value: 'RECEIVED', disabled: false });
    expect(toast()).toBe('Could not save. Please try again.');
    // What it was refused for may not be in the list yet.
    await answerList();

    const before = api.asked.length;
    await chooseRowStatus('DELIVERED');
    api.answer(STATUS, { ...ticket, status: 'DELIVERED' });
    await page.settle();
    // After a success only the figures are asked for again. The list is not loaded, so the row
    // keeps its place.
    expect(api.asked.slice(before)).toEqual([STATUS, STATS]);
    expect(page.element().querySelector('.dialog')).toBeNull();
  });
});
