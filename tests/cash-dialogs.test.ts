/*
 * Records expenses, contributions, withdrawals, an exchange and goods taken through the
 * quick-action dialogs, and checks what moved in the store. MoneyDialogs works the page, while
 * changesIn takes the figures before and after the steps it is given and returns the ones that
 * changed. Since the whole result is compared, an unexpected movement fails a test just as a
 * missing one does. Two further tests look at accessibility and at Escape with one dialog above
 * another.
 */
import type { Locator, Page } from '@playwright/test';

import { calendarDayKey } from '../src/app/core/days/days.ts';
import type { CashDrawerRow } from '../src/app/core/records/cash';
import type { Product } from '../src/app/core/records/catalogue';
import type { Shareholder } from '../src/app/core/records/equity';
import type { RunningStore } from '../store-server/store.ts';
import { expectAccessible } from './support/accessibility.ts';
import { type Language, signIn } from './support/people.ts';
import { scan } from './support/scan.ts';
import { expect, test } from './support/shop.ts';
import { callStore, openTill } from './support/till.ts';

const tea = '6210010000011';

/** How the dialogs are called in the quick actions. */
const names = {
  ar: {
    menu: 'إجراءات سريعة',
    expense: 'مصروف جديد',
    withdrawal: 'سحب نقدي',
    contribution: 'إيداع نقدي',
    exchange: 'تصريف عملة',
    goods: 'أخذ بضاعة',
  },
  en: {
    menu: 'Quick actions',
    expense: 'New Expense',
    withdrawal: 'Cash Withdrawal',
    contribution: 'Contribute Capital',
    exchange: 'Currency Exchange',
    goods: 'Take Goods',
  },
};

/** The dialogs that move cash and goods, by keyboard as far as they go. */
class MoneyDialogs {
  /**
   * Means whichever dialog is open at the moment, the quick actions as well as the form they lead
   * to, so one at a time is expected.
   */
  readonly dialog: Locator;
  private readonly page: Page;
  private readonly names: (typeof names)[Language];

  constructor(page: Page, language: Language) {
    this.page = page;
    this.dialog = page.getByRole('dialog');
    this.names = names[language];
  }

  /**
   * The menu is a dialog itself, so the second button is looked for inside it; afterwards the same
   * locator means the dialog that was asked for.
   */
  async open(name: Exclude<keyof typeof names.ar, 'menu'>): Promise<void> {
    await this.page.getByRole('button', { name: this.names.menu, exact: true }).click();
    await this.dialog.getByRole('button', { name: this.names[name] }).click();
  }

  /** Where there are several partners: "Samir", or the split that stands before them. */
  async choose(index: number): Promise<void> {
    await this.dialog.locator('app-owner-picker button').nth(index).click();
  }

  /** Types into the field that has the focus, answers the question and sees the dialog close. */
  async record(amount: string, day?: string): Promise<void> {
    // The amount has to be the first input of the dialog, ahead of the date.
    const first = this.dialog.locator('input').first();
    await expect(first).toBeFocused();
    if (day) await this.dialog.locator('input[type=date]').fill(day);
    // Filling in the day has moved the focus, and the keyboard types wherever that is.
    await first.focus();
    await this.page.keyboard.type(amount, { delay: 40 });
    await this.page.keyboard.press('Enter');
    await this.confirm();
  }

  /**
   * Ends record(), and also serves the goods dialog, where there is no amount to type. The form
   * has to be submitted already. Success is a status message first and a closed dialog after it.
   */
  async confirm(): Promise<void> {
    // The button that was pressed may still have the focus.
    await expect(this.dialog.locator('app-facts').first()).toBeVisible();
    await expect(this.dialog.locator('footer .btn--primary')).toBeFocused();
    await this.page.keyboard.press('Enter');
    await expect(this.dialog.getByRole('status')).toBeVisible();
    await expect(this.dialog).toBeHidden();
  }
}

/** A day gone by, for what was forgotten then. */
const day = calendarDayKey(new Date(Date.now() - 5 * 86_400_000));

/** What the store has after something was recorded, less what it had before. */
async function changesIn(store: RunningStore, record: () => Promise<void>) {
  // Fetched once beforehand, as both snapshots need the id to look up the stock.
  const { id: teaId } = await callStore<Product>(store, 'admin', `GET /products/by-barcode/${tea}`);
  // One snapshot: the books as they stand now, and the cash drawer of the past day. Capital is
  // added up over all partners, so a withdrawal split among them counts the same as one by a
  // single partner.
  const now = async () => {
    const partners = await callStore<Shareholder[]>(store, 'admin', 'GET /accounting/shareholders');
    const drawer = await callStore<CashDrawerRow[]>(
      store,
      'admin',
      `GET /dashboard/cash-drawer?date=${day}`,
    );
    // Adds the rows without regard to their currency. That works because each dated step moves
    // just one: 1400 pounds give 1400, 10 dollars give 10.
    const thatDay = (field: 'deposits' | 'withdrawals' | 'cashOut') =>
      drawer.reduce((sum, row) => sum + row[field], 0);
    const { cash, stock, account } = store.books();
    return {
      USD: cash.USD,
      SYP: cash.SYP,
      capital: partners.reduce((sum, partner) => sum + partner.capitalBalance!, 0),
      spent: account('5200'),
      goods: account('1300'),
      tea: stock(teaId),
      deposits: thatDay('deposits'),
      withdrawals: thatDay('withdrawals'),
      cashOut: thatDay('cashOut'),
    };
  };
  const before = await now();
  await record();
  const after = await now();
  expect(store.books().faults).toEqual([]);
  // Rounding to cents removes the noise of floating point, so 0.1 + 0.2 - 0.3 counts as 0 and is
  // dropped. A key that an expected result below does not name must therefore not have moved.
  return Object.fromEntries(
    Object.entries(after)
      .map(([key, value]) => [
        key,
        Math.round((value - before[key as keyof typeof before]) * 100) / 100,
      ])
      .filter(([, change]) => change !== 0),
  );
}

// Both amounts are worth 10 dollars at the rate of 140, since 1400 / 140 = 10. That is why expense
// and capital change by 10 in either run.
for (const [language, currency, amount] of [
  ['ar', 'SYP', 1400],
  ['en', 'USD', 10],
] as const) {
  test(`cash and goods move as written down, in ${language} and ${currency}`, async ({
    page,
    store,
  }) => {
    test.slow();
    // The function is carried over into the browser and cannot see the variables of the test, so
    // the currency goes in as an argument.
    await page.addInitScript((code) => {
      localStorage.setItem('currency_mode', code);
      localStorage.setItem('currency_rate', '140');
    }, currency);
    await signIn(page, 'admin', { language });
    const dialogs = new MoneyDialogs(page, language);
    const { dialog } = dialogs;

    const spent = await changesIn(store, async () => {
      await dialogs.open('expense');
      await dialogs.record(String(amount), day);
    });
    // In the run with pounds this reads SYP -1400, spent 10, cashOut 1400; with dollars it is USD
    // -10, spent 10, cashOut 10.
    expect(spent).toEqual({ [currency]: -amount, spent: 10, cashOut: amount });

    const brought = await changesIn(store, async () => {
      await dialogs.open('contribution');
      await dialogs.choose(0);
      await dialogs.record(String(amount), day);
    });
    expect(brought).toEqual({ [currency]: amount, capital: 10, deposits: amount });

    // The first choice is the split among all partners.
    const taken = await changesIn(store, async () => {
      await dialogs.open('withdrawal');
      await dialogs.choose(0);
      await dialogs.record(String(amount), day);
    });
    expect(taken).toEqual({ [currency]: -amount, capital: -10, withdrawals: amount });

    const exchanged = await changesIn(store, async () => {
      await dialogs.open('exchange');
      await dialogs.record('10');
    });
    // 10 dollars at 140 give 1400 pounds, the same in both runs. No day was given, and none of the
    // past day's figures may change.
    expect(exchanged).toEqual({ USD: -10, SYP: 1400 });

    const goods = await changesIn(store, async () => {
      await dialogs.open('goods');
      await dialogs.choose(0);
      await expect(dialog.locator('input').first()).toBeFocused();
      await scan(page, tea);
      await expect(dialog.locator('li input')).toHaveValue('1');
      await dialog.locator('footer .btn--primary').click();
      await dialogs.confirm();
    });
    // The cost of the tea is not fixed here: the goods and the capital have to change by the same
    // sum, and the next line makes sure that it was a fall. Without that line, a missing capital
    // would go unnoticed.
    expect(goods).toEqual({ tea: -1, goods: goods['capital'], capital: goods['capital'] });
    expect(goods['capital']).toBeLessThan(0);
  });
}

test('everybody can read and use the dialogs', async ({ page }) => {
  test.slow();
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await signIn(page, 'admin', { language: 'en' });
  const dialogs = new MoneyDialogs(page, 'en');
  for (const name of ['expense', 'contribution', 'withdrawal', 'exchange', 'goods'] as const) {
    await dialogs.open(name);
    // Expense and exchange are not tied to a partner, so there is none to choose.
    if (name !== 'expense' && name !== 'exchange') await dialogs.choose(0);
    await expect(dialogs.dialog.locator('input').first()).toBeFocused();
    await expectAccessible(page, '.dialog');
    // The dialog has to be gone before the next round, which starts from the menu again.
    await page.getByRole('button', { name: 'Close', exact: true }).click();
  }
});

test('Escape at the till closes what lies on top, and nothing under it', async ({
  page,
  store,
}) => {
  const till = await openTill(page, store, { language: 'en' });
  // Both dialogs are open at once further down, so each is found by its name.
  const expense = page.getByRole('dialog', { name: 'Cash Out' });
  const types = page.getByRole('dialog', { name: 'Expense types' });
  await till.press('F4');
  await expense.getByLabel('Amount').fill('5');
  await expense.getByRole('button', { name: 'New type' }).click();
  await types.getByLabel('Type name').fill('Ice');
  await till.press('Escape');
  await expect(types).toBeHidden();
  // The amount typed before is still there, which shows that the lower dialog stayed open and was
  // not emptied.
  await expect(expense.getByLabel('Amount')).toHaveValue('5');
  await till.press('Escape');
  await expect(expense).toBeHidden();
});
