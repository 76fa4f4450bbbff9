/*
 * Drives the dialog for an owner's cash contribution from the outside, through its labels, buttons
 * and key events, against a fake server. Requests stay open until a test answers or refuses them,
 * so the state between sending and the outcome can be checked as well. `open` starts the shop and
 * the dialog and lets the shareholders arrive; `send` goes through both steps, the form and the
 * confirmation. `api` and `dialog` are set anew by each test, and the dialog is removed after it.
 */
import { calendarDayKey } from '../../../core/days/days';
import type { FakeApi } from '../../../core/testing/fake-api';
import { prepareShop } from '../../../shell/testing/open-screen';
import { OpenDialog } from '../testing/open-dialog';
import { ContributeCapitalModalComponent } from './contribute-capital-modal.component';

const contribute = 'POST /accounting/shareholders/1/contributions';

describe('owner brings cash', () => {
  let api: FakeApi;
  let dialog: OpenDialog<ContributeCapitalModalComponent>;

  afterEach(() => dialog.remove());

  // The order matters: the shop is prepared before the dialog is created, and the shareholders are
  // answered after that. With a single shareholder the form can be filled at once, without a
  // choice of whose money it is.
  async function open(options?: Parameters<typeof prepareShop>[0]): Promise<void> {
    api = prepareShop(options);
    dialog = new OpenDialog(ContributeCapitalModalComponent);
    api.answer('GET /accounting/shareholders', [
      { id: 1, name: 'Samir', ownershipPercentage: 100, active: true },
    ]);
    await dialog.settle();
  }

  async function send(): Promise<void> {
    await dialog.press('Contribute Capital');
    await dialog.press('Confirm Contribution');
  }

  const yesterday = calendarDayKey(new Date(Date.now() - 86_400_000));

  // The rate goes along with the currency: 1 for dollars, 140 for pounds in the prepared shop.
  // Without a note or another day, neither key is in the body, and a note keeps its outer blanks.
  it.each([
    ['dollars', 'USD', {}, { amount: 50, currencyMode: 'USD', currencyRate: 1 }],
    ['pounds', 'SYP', {}, { amount: 50, currencyMode: 'SYP', currencyRate: 140 }],
    [
      'a note, for another day',
      'USD',
      { Notes: ' home ', 'Deposit date': yesterday },
      {
        amount: 50,
        currencyMode: 'USD',
        currencyRate: 1,
        notes: ' home ',
        transactionDate: yesterday,
      },
    ],
  ])('sends %s', async (_, currency, fields, expected) => {
    await open();
    await dialog.press(currency);
    await dialog.fill('Amount', '50');
    for (const [label, text] of Object.entries(fields)) await dialog.fill(label, text);
    await send();
    // The round trip through JSON leaves what would really go over the wire: members that are
    // undefined disappear.
    expect(JSON.parse(JSON.stringify(api.bodies.get(contribute)))).toEqual(expected);
  });

  it('stays open until the outcome is known, and keeps what was typed', async () => {
    await open();
    await dialog.fill('Amount', '50');
    await send();
    // The request is still unanswered here, so the dialog can neither be closed nor report
    // anything.
    expect(dialog.button('Close').disabled).toBe(true);
    expect(dialog.heard).toEqual([]);

    api.refuse(contribute, { error: { message: 'The year is closed' } });
    await dialog.settle();
    expect(dialog.text()).toContain('The year is closed');
    expect(dialog.field('Amount').value).toBe('50');

    await send();
    api.answer(contribute, null);
    await dialog.settle();
    expect(dialog.text()).toContain('Contribution recorded');
    expect(dialog.heard).toEqual(['saved']);
    await dialog.press('Close');
    expect(dialog.heard).toEqual(['saved', 'closed']);
  });

  // Status 0 stands for a request without an answer, which the server may have booked all the
  // same. Sending the same 50 again, directly or by way of Back, has to repeat the first key; only
  // the change to 60 makes a new one.
  it('is booked once when no answer came and it is sent again', async () => {
    await open();
    await dialog.fill('Amount', '50');
    await send();
    api.refuse(contribute, { status: 0 });
    await dialog.settle();
    expect(dialog.text()).toContain('may already be recorded');
    await dialog.press('Confirm Contribution');
    api.refuse(contribute, { status: 0 });
    await dialog.settle();

    await dialog.press('Back');
    await send();
    api.refuse(contribute, { status: 0 });
    await dialog.settle();
    await dialog.press('Back');
    await dialog.fill('Amount', '60');
    await send();
    // This has to be answered before the keys are read: the changed entry is expected to have
    // added a fourth one by then.
    api.answer('POST settle', { recorded: false });
    const [first, ...later] = api.keys.get(contribute)!;
    expect(first).toBeTruthy();
    expect(later.map((key) => key === first)).toEqual([true, true, false]);
  });

  it.each([
    ['nothing', { Amount: '' }],
    ['less than a cent', { Amount: '0.005' }],
    ['a day to come', { Amount: '50', 'Deposit date': '2199-01-01' }],
  ])('does not take %s', async (_, fields) => {
    await open();
    for (const [label, text] of Object.entries(fields)) await dialog.fill(label, text);
    expect(dialog.button('Contribute Capital').disabled).toBe(true);
  });

  it('takes no pounds while nobody knows the rate', async () => {
    await open({ rate: null });
    expect([dialog.button('USD').disabled, dialog.button('SYP').disabled]).toEqual([false, true]);
  });

  it('goes on with Enter before the button was drawn anew', async () => {
    await open();
    const field = dialog.field('Amount');
    field.value = '50';
    // No settling between the input and Enter: the key arrives while the button on the page still
    // shows the state of the empty form.
    field.dispatchEvent(new Event('input'));
    field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
    await dialog.settle();
    expect(dialog.button('Confirm Contribution')).toBeDefined();
  });

  it('keeps an amount that was typed before anybody was asked whose it is', async () => {
    const typed: string[] = [];
    // Stands in for the browser's text insertion and notes what would be inserted. `push` returns
    // the new length, so the result is true, as for a command that worked.
    document.execCommand = (_, __, text) => !!typed.push(text!);
    api = prepareShop();
    dialog = new OpenDialog(ContributeCapitalModalComponent);
    const type = (key: string) =>
      document.activeElement!.dispatchEvent(
        new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }),
      );
    // The 2 comes before the shareholders are known, the 5 while the question is open. Both are
    // held back, and after Rima is chosen they are entered in the order typed.
    type('2');
    api.answer('GET /accounting/shareholders', [
      { id: 1, name: 'Samir', ownershipPercentage: 50, active: true },
      { id: 2, name: 'Rima', ownershipPercentage: 50, active: true },
    ]);
    await dialog.settle();
    type('5');
    expect(typed).toEqual([]);
    await dialog.press('Rima50%');
    await vi.waitFor(() => expect(typed).toEqual(['2', '5']));
  });

  it('answers no question with a key that is still held', async () => {
    await open();
    await dialog.fill('Amount', '50');
    const enter = (repeat: boolean) =>
      new KeyboardEvent('keydown', { key: 'Enter', repeat, bubbles: true, cancelable: true });
    dialog.field('Amount').dispatchEvent(enter(false));
    await dialog.settle();
    const confirm = dialog.button('Confirm Contribution');
    // `dispatchEvent` returns false when a handler prevented the default. The repeated Enter from
    // the amount field is swallowed, while a fresh press gets through to the button.
    expect([confirm.dispatchEvent(enter(true)), confirm.dispatchEvent(enter(false))]).toEqual([
      false,
      true,
    ]);
  });
});
