/*
 * Drives the partners page through its buttons and fields, and answers or refuses the requests by
 * hand through a fake server. A test thereby decides the order in which replies come, and can look
 * at the page while one is still missing. The clock is fake and starts at a fixed noon, which
 * settles the end day in the statement requests. Before each test the list is answered with three
 * partners, two of them active with half the shares each. Request names are method and path, and
 * serve both to answer a request and to look up what was sent.
 */
import { provideRouter } from '@angular/router';

import type { Shareholder } from '../../../core/records/equity';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { ShareholdersComponent } from './shareholders.component';

const ROSTER = '/accounting/shareholders';
/**
 * The balance follows from the id, 100 for Samir and 200 for Layla. The cast allows fields to be
 * left out, the revision among them.
 */
const partner = (id: number, name: string, ownershipPercentage: number, active = true) =>
  ({ id, name, ownershipPercentage, active, capitalBalance: 100 * id }) as Shareholder;
/**
 * The active shares make 100; the 25 of Omar do not count, since he is inactive.
 */
const [samir, layla, omar] = [
  partner(1, 'Samir', 50),
  partner(2, 'Layla', 50),
  partner(3, 'Omar', 25, false),
];

const statementOf = (id: number, from = '2026-01-01') =>
  `GET ${ROSTER}/${id}/statement?from=${from}&to=2026-03-14`;
const historyOf = (id: number) => `GET ${ROSTER}/${id}/ownership-history`;
/**
 * The closing balance is the mark by which a test tells one statement from another, such as 7, 8
 * or 999.
 */
const statement = (closingBalance: number) => ({
  openingBalance: 0,
  totalDebits: 0,
  totalCredits: closingBalance,
  closingBalance,
  transactions: [
    {
      date: '2026-02-01T10:00:00',
      type: 'SHAREHOLDER_CONTRIBUTION',
      referenceLabel: '#1',
      description: 'Shelves',
      debit: 0,
      credit: closingBalance,
      runningBalance: closingBalance,
    },
  ],
});

describe('partners page', () => {
  let api: FakeApi;
  let page: OpenScreen<ShareholdersComponent>;

  beforeEach(async () => {
    // Set before the page is created, so that dates read at creation are the fixed ones. Months
    // count from zero, so 2 is March. The fake clock also moves along with real time, so that
    // awaited timers still run.
    vi.useFakeTimers({ now: new Date(2026, 2, 14, 12), shouldAdvanceTime: true });
    api = prepareShop({
      user: 'ADMIN',
      features: ['multiCurrency'],
      providers: [provideRouter([])],
    });
    page = new OpenScreen(ShareholdersComponent);
    // Answers the load that the component starts in its constructor.
    await answerRoster(samir, layla, omar);
  });
  afterEach(() => {
    page.remove();
    vi.useRealTimers();
  });

  async function answerRoster(...partners: Shareholder[]): Promise<void> {
    api.answer(`GET ${ROSTER}`, partners);
    await page.settle();
  }

  /** A page that still waits for an answer is never settled. */
  const redraw = () => vi.advanceTimersByTimeAsync(50);

  // Leaves the requests for the account open, so it redraws and does not settle.
  async function choose({ name }: Shareholder): Promise<void> {
    const buttons = [...page.element().querySelectorAll<HTMLElement>('.list button')];
    buttons.find(({ textContent }) => textContent.includes(name))!.click();
    await redraw();
  }

  // A choice asks for both the statement and the history; both need an answer before the page can
  // settle.
  async function open(chosen: Shareholder): Promise<void> {
    await choose(chosen);
    api.answer(statementOf(chosen.id), statement(7));
    api.answer(historyOf(chosen.id), []);
    await page.settle();
  }

  const shares = () => [
    ...page
      .element()
      .querySelectorAll<HTMLInputElement>('app-partner-roster input[inputmode=decimal]'),
  ];
  // Setting a value from code fires no event, so the input event is sent by hand. The fields are
  // looked up afresh at each call.
  async function setShare(index: number, share: string): Promise<void> {
    shares()[index]!.value = share;
    shares()[index]!.dispatchEvent(new Event('input', { bubbles: true }));
    await page.settle();
  }

  it('shows the account of the partner and the days chosen last, however late the others come', async () => {
    // His statement stays unanswered while Layla is chosen, so that its 999 can arrive too late.
    await choose(samir);
    await open(layla);
    expect(page.text()).toMatch(/Statement — Layla.*Closing Balance\s*\$7\.00/s);
    // Nobody listens to the first one any more.
    api.answer(statementOf(1), statement(999));
    const from = page.field('From');
    from.value = '2026-02-01';
    from.dispatchEvent(new Event('input'));
    await redraw();
    // While the new days are awaited, the balance of the old days must be gone as well.
    expect(page.text()).not.toMatch(/\$7\.00|\$999/);
    api.answer(statementOf(2, '2026-02-01'), statement(8));
    await page.settle();
    expect(page.rows()[0]).toMatch(/2\/1\/26, 10:00 AM *Contribution *Shelves.*\$8\.00/);
  });

  it('saves shares that make a whole', async () => {
    // 49.99 and 50 make 99.99, which is no whole, so saving is barred. With 50.01 for Layla the
    // sum is 100.
    await setShare(0, '49.99');
    expect([page.button('Save').disabled, page.text()]).toEqual([
      true,
      expect.stringContaining('Total (active): 99.99%'),
    ]);
    await setShare(1, '50.01');
    // A name of blanks stops the request although the shares are right.
    await page.fill('Name', ' ');
    await page.press('Save');
    expect(api.bodies.get(`PUT ${ROSTER}`)).toBeUndefined();
    await page.fill('Name', 'Sami');
    await page.press('Save');
    // Omar is sent along with his old share; the whole is made by the two active ones.
    expect(api.bodies.get(`PUT ${ROSTER}`)).toEqual([
      { id: 1, name: 'Sami', ownershipPercentage: 49.99, active: true },
      { id: 2, name: 'Layla', ownershipPercentage: 50.01, active: true },
      { id: 3, name: 'Omar', ownershipPercentage: 25, active: false },
    ]);
    api.refuse(`PUT ${ROSTER}`);
    await page.settle();
    expect(page.text()).toContain('Could not save the shareholder roster.');
    // A refusal must not throw away what was typed.
    expect(shares()[0]!.value).toBe('49.99');
  });

  it('keeps the names that others have given to other partners meanwhile', async () => {
    await page.fill('Name', 'Sami');
    await page.press('Save');
    const current = [samir, { ...layla, name: 'Leila' }, omar];
    api.refuse(`PUT ${ROSTER}`, { status: 409, error: { code: 'CHANGED_MEANWHILE', current } });
    await page.settle();
    // Save was pressed once. The second request follows from the refusal: Sami comes from the
    // user, Leila from the current list in the reply.
    expect(api.bodies.get(`PUT ${ROSTER}`)).toMatchObject([
      { id: 1, name: 'Sami', ownershipPercentage: 50 },
      { id: 2, name: 'Leila', ownershipPercentage: 50 },
      { id: 3, name: 'Omar' },
    ]);
  });

  it('records a contribution, and shows what it came to', async () => {
    await open(samir);
    await page.press('+ Contribution');
    await page.press('SYP');
    await page.fill('Amount', '1400');
    // The first press shows what the amount comes to, 1400 / 140 = 10 dollars; the second one
    // sends it.
    await page.press('Record Contribution');
    expect(page.text()).toContain('1400 SYP ≈ $10.00');
    await page.press('Record Contribution');
    const sent = `POST ${ROSTER}/1/contributions`;
    // The way through JSON leaves what would travel over the wire: fields that are undefined drop
    // out.
    expect(JSON.parse(JSON.stringify(api.bodies.get(sent)))).toEqual({
      amount: 1400,
      currencyMode: 'SYP',
      currencyRate: 140,
    });
    expect(api.keys.get(sent)![0]).toBeTruthy();
    const before = api.asked.length;
    // The page stayed open over midnight.
    vi.setSystemTime(new Date(2026, 2, 15, 12));
    api.answer(sent, null);
    await redraw();
    // The end day is worked out anew at the reload, so it is the 15th now. Other requests, and
    // their order, are left open.
    expect(api.asked.slice(before)).toEqual(
      expect.arrayContaining([`GET ${ROSTER}`, statementOf(1).replace(/14$/, '15')]),
    );
  });

  describe('a new partner', () => {
    // Ends with the roster sent and unanswered, so that each test chooses the reply. The earnings
    // step is passed without an allocation.
    async function fillIn(): Promise<void> {
      await page.press('Add Shareholder');
      await page.fill('Name', 'Nour');
      await page.press('Next');
      await page.fill('Amount', '30');
      await page.press('Next');
      // More than two decimals would never add up to a whole again.
      await page.fill('Ownership %', '20.003');
      await page.press('Next');
      await page.press('Finish');
    }
    // The id is given by the reply to the roster; the address of the contribution is built with
    // it.
    const nour = partner(9, 'Nour', 20);
    const contributed = `POST ${ROSTER}/9/contributions`;

    it('joins with his cash, while the others keep their proportions', async () => {
      await fillIn();
      // The newcomer takes 20, so the others keep 80 of each 100: 50 becomes 40 for both. Omar is
      // not in the request.
      expect(api.bodies.get(`PUT ${ROSTER}`)).toEqual([
        { id: 2, name: 'Layla', ownershipPercentage: 40, active: true },
        { id: 1, name: 'Samir', ownershipPercentage: 40, active: true },
        { id: null, name: 'Nour', ownershipPercentage: 20, active: true },
      ]);
      api.answer(`PUT ${ROSTER}`, [samir, layla, omar, nour]);
      await page.settle();
      // No answer: pressed again, only this is sent once more, and under the same key.
      api.refuse(contributed, { status: 0 });
      await page.settle();
      expect(page.text()).toContain('may already be recorded');
      await page.press('Finish');
      // The same key marks the second attempt as the same payment, not a new one.
      const [first, second] = api.keys.get(contributed)!;
      expect(second).toBe(first);
      expect(api.asked.filter((name) => name === `PUT ${ROSTER}`)).toHaveLength(1);
      api.answer(contributed, null);
      await page.settle();
      expect(document.querySelector('.dialog')).toBeNull();
    });

    it('shows the shares again when others have changed them', async () => {
      await fillIn();
      const current = [partner(1, 'Samir', 70), partner(2, 'Layla', 30), omar];
      api.refuse(`PUT ${ROSTER}`, { status: 409, error: { code: 'CHANGED_MEANWHILE', current } });
      // The refusal makes the page ask for the list again, and this answers it.
      await answerRoster(...current);
      // His own share outlives the new list, while those of the others are worked out from it: 70
      // × 0.8 = 56 and 30 × 0.8 = 24.
      expect(page.field('Ownership %').value).toBe('20');
      await page.press('Next');
      await page.press('Finish');
      expect(api.bodies.get(`PUT ${ROSTER}`)).toMatchObject([
        { name: 'Layla', ownershipPercentage: 24 },
        { name: 'Samir', ownershipPercentage: 56 },
        { name: 'Nour', ownershipPercentage: 20 },
      ]);
    });

    it('is the first one only while there is no other', async () => {
      await page.press('Add Shareholder');
      // The wizard opened with three partners; the renewed list is empty, which makes Nour the
      // first one, with the whole 100.
      await answerRoster();
      await page.fill('Name', 'Nour');
      // Passes name, empty cash and the proposed share without typing a percentage.
      for (const button of ['Next', 'Next', 'Next', 'Finish']) await page.press(button);
      expect(api.bodies.get(`PUT ${ROSTER}?revision=0`)).toMatchObject([
        { id: null, name: 'Nour', ownershipPercentage: 100 },
      ]);
    });

    it('is there although his cash was refused', async () => {
      await fillIn();
      api.answer(`PUT ${ROSTER}`, [samir, layla, omar, nour]);
      await page.settle();
      // Counted after the roster reply, so that the list found below was asked for because of the
      // refused cash.
      const before = api.asked.length;
      api.refuse(contributed, { error: { message: 'The year is closed' } });
      await page.settle();
      expect(page.text()).toMatch(/The partner was added, but.*The year is closed/s);
      expect(api.asked.slice(before)).toContain(`GET ${ROSTER}`);
    });
  });

  it('pays a leaving partner once, even if the shares are refused at first', async () => {
    await open(samir);
    await page.press('Buyout');
    // Passes the confirmation; the next two steps are the payment and the new shares.
    await page.press('Next');
    await page.fill('Amount', '70');
    await page.press('Next');
    await page.press('Finish');
    const paid = `POST ${ROSTER}/1/withdrawals`;
    api.answer(paid, null);
    // The roster request and the reloaded statement are both open here, so the page cannot settle
    // yet.
    await redraw();
    // The money has moved, and the page behind says so.
    api.answer(statementOf(1), statement(0));
    await page.settle();
    api.refuse(`PUT ${ROSTER}`, { error: { message: 'Not now' } });
    await page.settle();
    expect(page.text()).toContain('Not now');
    await page.press('Finish');
    // One key means one payment: the second press sends the roster alone.
    expect(api.keys.get(paid)).toHaveLength(1);
    // Layla takes over the whole share of Samir, 50 + 50 = 100. He keeps his old number but is no
    // longer active.
    expect(api.bodies.get(`PUT ${ROSTER}`)).toEqual([
      { id: 1, name: 'Samir', ownershipPercentage: 50, active: false },
      { id: 2, name: 'Layla', ownershipPercentage: 100, active: true },
    ]);
    api.answer(`PUT ${ROSTER}`, []);
    await page.settle();
    // Once he has left, the choice is cleared and his account goes from the page.
    expect(page.text()).not.toContain('Statement');
  });
});
