/*
 * Checks that a fast cashier's keys and scans reach the right place while dialogs load, replies
 * are late or get lost, and another dialog is open. Delays and lost replies are arranged before
 * the action they are meant for, then keys are sent without waiting for the page. What counts in
 * the end is what the store holds: the right amount, booked once.
 */
import { expect, test } from './support/shop.ts';
import { text } from './support/texts.ts';
import { callStore, openTill, type Till } from './support/till.ts';

const tea = '6210010000011';
const cola = '6210010000189';

/** An expense by keyboard, as quick as one who knows the way. */
async function spend(till: Till, amount: string): Promise<void> {
  await till.press('F4');
  await till.type(amount);
  await till.press('Enter', 'Enter');
}

/**
 * The first entry of a page of one, taken as the latest expense; undefined as long as there is
 * none.
 */
const lastExpense = async (store: Parameters<typeof callStore>[0]) => {
  const { content } = await callStore<{ content: { amount: number }[] }>(
    store,
    'admin',
    'GET /expenses?page=0&size=1',
  );
  return content[0]?.amount;
};

test('an expense gets all its digits, while its dialog loads and a sale comes back', async ({
  page,
  store,
}) => {
  // Set up before the till opens, so that it sees all script requests. Those made once the sale
  // form exists take 700 ms longer, and the amount is typed in that gap.
  await page.route('**/chunk-*.js', async (route) => {
    // What the till needs at once is there; the dialogs come late.
    if (await page.locator('app-add-sale').count()) await new Promise((go) => setTimeout(go, 700));
    await route.continue();
  });
  const till = await openTill(page, store);
  await spend(till, '3.25');
  await expect.poll(() => lastExpense(store)).toBe(3.25);
  await expect(page.getByRole('dialog')).toBeHidden();

  store.faults.once('POST /sales', { lateMs: 600 });
  await till.scan(tea);
  await till.press('F9', 'Enter', 'F4');
  // Five keys, 250 ms apart, take over a second, while the sale's reply comes after 600 ms. It
  // arrives in the middle of the number and must not take the focus from it.
  await till.page.keyboard.type('12.50', { delay: 250 });
  await till.press('Enter', 'Enter');
  await expect.poll(() => lastExpense(store)).toBe(12.5);
  // The card of the sale was held back, not dropped.
  await till.card.waitFor();
});

test('the next customer pays while an expense is still being sent', async ({ page, store }) => {
  const till = await openTill(page, store);
  store.faults.once('POST /expenses', { lateMs: 5000 });
  await spend(till, '3.25');
  await till.scan(tea);
  await till.press('F9', 'Enter');
  await expect.poll(() => till.sentSales()).toHaveLength(1);
  // The expense dialog is still open, so the sale did go out ahead of the reply to the expense.
  await expect(page.getByRole('dialog', { name: text('ar', 'cashOut') })).toBeVisible();
  await till.card.waitFor();
  expect(await lastExpense(store)).toBe(3.25);
});

test('no customer waits for an expense without an answer, and it is not forgotten', async ({
  page,
  store,
}) => {
  const till = await openTill(page, store);
  store.faults.once('POST /expenses', { loseReply: true });
  await spend(till, '3.25');
  await page.getByText(text('ar', 'sendAgain')).waitFor();
  await till.scan(tea);
  await till.press('F9', 'Enter');
  await expect.poll(() => till.sentSales()).toHaveLength(1);
  await till.press('Enter');
  await till.card.waitFor();
  // Reads several expenses, not just the latest, so that one booked twice would show. One entry of
  // 3.25 means neither lost nor doubled.
  const { content } = await callStore<{ content: { amount: number }[] }>(
    store,
    'admin',
    'GET /expenses?page=0&size=9',
  );
  expect(content.filter(({ amount }) => amount === 3.25)).toHaveLength(1);
});

test('goods get into the cart from wherever they are scanned', async ({ page, store }) => {
  const till = await openTill(page, store);
  await till.press('F4');
  await till.scan(tea);
  await expect.poll(() => till.lines()).toEqual(['شاي سيلاني 450 غ × 1']);
  // The scan went to the cart and left no digits in the amount.
  await expect(page.locator('.dialog input').first()).toHaveValue('');
  await till.press('Escape', 'F9');
  const note = till.confirmation.locator('textarea');
  await note.fill('IMEI ');
  // The first code belongs to no product on sale and stays in the note as typed text. The cola is
  // known: it becomes a second line, and its digits must not remain in the note.
  await till.scan('358240051111110', cola);
  await expect.poll(() => till.lines()).toHaveLength(2);
  await expect(note).toHaveValue(/^IMEI 358240051111110\s*$/);
});

test('an amount is one, also with Tab before the Enter', async ({ page, store }) => {
  const till = await openTill(page, store, { language: 'en' });
  await till.scan(tea);
  await till.press('F9');
  await till.confirmation.waitFor();
  await till.type('2.50');
  const confirm = till.confirmation.getByRole('button', { name: 'Confirm & Create Sale' });
  // Goes on by Tab until the confirm button has the focus, nine steps at most, so that fields may
  // be added in between without breaking this.
  for (let step = 0; step < 9; step++) {
    if (await confirm.evaluate((button) => button === document.activeElement)) break;
    await till.press('Tab');
  }
  await till.press('Enter');
  await till.card.waitFor();
  // 2.50 as typed, not the 2.75 that the tea costs: leaving the field by Tab keeps the amount.
  expect((await till.bookedSales())[0]!.totalAmount).toBe(2.5);
});
