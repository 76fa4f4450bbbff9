/*
 * Drives the whole ledger page against a fake server and checks each booking card from typing to
 * result. Every test starts on the Actions tab with the clock set to 9 January 2027, narrows the
 * page to one card, then answers or refuses requests by their exact name. Those names carry the
 * query string, so a wrong year, rate or day in a request leaves it unanswered and the expected
 * text never shows. A small table at the end checks how rates are written.
 */
import type { FakeApi } from '../../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../../shell/testing/open-screen';
import { AccountingLedgerComponent } from '../accounting-ledger.component';
import { rateText } from './rate-text';

const reports = '/accounting/reports';
const owners = 'GET /accounting/shareholders';
const last = `GET ${reports}/last-revaluation`;
const preview = `GET ${reports}/period-close/preview?year=2026`;
const close = `POST ${reports}/period-close?year=2026`;

/** One card of the page, by what it is for. */
class Card extends OpenScreen<AccountingLedgerComponent> {
  /**
   * The asterisk stands for the whole screen; anything else is the selector of one card.
   */
  private name = '*';

  /**
   * The lookup runs afresh on each call, so a card that was taken out and drawn again is still
   * found.
   */
  override element(): HTMLElement {
    const screen = super.element();
    return this.name === '*' ? screen : screen.querySelector(this.name)!;
  }

  /**
   * Changes this same object, so the narrowing lasts until the next call. Go back to the asterisk
   * before pressing a tab, since tabs lie outside the cards.
   */
  of(name: string): this {
    this.name = name;
    return this;
  }
}

describe('what the owner books by hand', () => {
  let api: FakeApi;
  let page: Card;

  beforeEach(async () => {
    // Only `Date` is faked, so real timers keep running. Month 0 is January, which makes 2026 the
    // latest year that can be closed.
    vi.useFakeTimers({ now: new Date(2027, 0, 9, 12), toFake: ['Date'] });
    api = prepareShop({ features: ['currencyExchange', 'multiCurrency'] });
    page = new Card(AccountingLedgerComponent);
    await page.settle();
    await page.press('Actions');
  });
  afterEach(() => {
    page.remove();
    vi.useRealTimers();
  });

  // Settling after the reply lets the page take it in and redraw before the next expectation.
  async function answer(name: string, reply: unknown): Promise<void> {
    api.answer(name, reply);
    await page.settle();
  }

  it('records capital for the partner who was picked, after one question', async () => {
    page.of('app-capital-deposit');
    await answer(owners, [
      { id: 1, name: 'Samir', ownershipPercentage: 60, active: true },
      { id: 2, name: 'Layla', ownershipPercentage: 40, active: true },
    ]);
    // The button text is name and share run together. Picking a partner should move the focus on
    // to the amount.
    page.button('Layla40%').focus();
    await page.press('Layla40%');
    expect(document.activeElement).toBe(page.field('Amount'));
    expect(page.button('Record Contribution').disabled).toBe(true);
    await page.fill('Amount', '500');
    await page.press('SYP');
    // 500 pounds at 140 to the dollar are 3.571, shown as 3.57.
    expect(page.text()).toContain('≈ $3.57');
    await page.press('Record Contribution');
    await page.press('Cancel');
    await page.press('Record Contribution');
    // Two presses in a row, the first without waiting for a redraw, must still send one request
    // only.
    page.button('Yes, Post It').click();
    await page.press('Yes, Post It');
    const contribute = 'POST /accounting/shareholders/2/contributions';
    expect(api.asked.filter((name) => name === contribute)).toHaveLength(1);
    expect(JSON.parse(JSON.stringify(api.bodies.get(contribute)))).toEqual({
      amount: 500,
      currencyMode: 'SYP',
      currencyRate: 140,
    });

    // Another tab meanwhile changes nothing.
    await page.of('*').press('Journal');
    // The reply arrives while the Journal tab is showing, and the card must still have its result
    // on return.
    await answer(contribute, null);
    await page.press('Actions');
    page.of('app-capital-deposit');
    expect(page.text()).toContain('Capital contribution posted. · \u2068Layla\u2069');
    await page.press('Record Another');
    expect(page.field('Amount').value).toBe('');
  });

  it('looks for the owner again at the next visit when nobody could be found', async () => {
    api.refuse(owners);
    await page.settle();
    expect(api.asked.filter((name) => name === owners)).toHaveLength(1);
    await page.press('Journal');
    await page.press('Actions');
    expect(api.asked.filter((name) => name === owners)).toHaveLength(2);
  });

  it('exchanges one currency for the other, not for itself', async () => {
    page.of('app-exchange-card');
    await page.fill('Taken out of drawer', '10');
    await page.fill('Put into drawer', '1450');
    // Both sides are now in dollars, so the card has to refuse; the next press on SYP makes them
    // differ again.
    await page.press('USD');
    expect(page.text()).toContain('Choose two different currencies.');
    expect(page.button('Record Exchange').disabled).toBe(true);
    await page.press('SYP');
    await page.press('Record Exchange');
    await page.press('Yes, Post It');
    await answer('POST /currency-exchanges', { realizedGainLoss: -0.5 });
    expect(page.text()).toContain('Currency exchange posted. · Loss: \u2068-$0.50\u2069');
  });

  it('values open invoices anew, and says where nothing had to be booked', async () => {
    page.of('app-revaluation');
    await answer(last, null);
    expect(page.text()).toContain('No revaluation on record yet.');
    // The day comes from the faked clock, not from anything typed.
    const run = `POST ${reports}/revalue?currency=SYP&newRate=150&asOf=2027-01-09`;
    await page.fill('New Exchange Rate', '150');
    await page.press('Run FX Revaluation');
    await page.press('Yes, revalue');
    // An error without a message makes the card fall back on its own sentence.
    api.refuse(run, { error: {} });
    await page.settle();
    expect(page.text()).toContain('FX revaluation failed');
    await page.press('Run FX Revaluation');
    await page.press('Yes, revalue');
    await answer(run, { journalEntryId: null });
    expect(page.text()).toContain('No adjustment needed');
    // A successful run asks for the last revaluation a second time; this answers that request.
    await answer(last, { currency: 'SYP', rate: 150, asOf: '2027-01-09', journalEntryId: 7 });
    expect(page.text()).toMatch(/SYP @ 150 · 2027-01-09 · #7/);
  });

  it('closes no year that was not read before, and none twice', async () => {
    page.of('app-period-close');
    // 2027 is still running, 1999 lies before the first year allowed, and an empty field is no
    // year at all. The `trim` takes off the space left behind when the year is empty.
    for (const year of ['2027', '1999', '']) {
      await page.fill('Fiscal Year', year);
      expect(page.button(`Close Fiscal Year ${year}`.trim()).disabled, year).toBe(true);
    }
    await page.fill('Fiscal Year', '2026');
    await page.press('Close Fiscal Year 2026');
    const line = { accountCode: '4100', accountName: 'Gross Sales', balance: 5, side: 'CREDIT' };
    await answer(preview, { fiscalYear: 2026, accountLines: [line], netIncome: -5 });
    expect(page.text()).toMatch(/Gross Sales \(4100\)\s*\$5\.00 CR/);
    expect(page.text()).not.toContain('Shareholder split');
    await page.press('Confirm & Close 2026');
    // Once the request is out, the closing can no longer be called off from here.
    expect(page.button('Cancel').disabled).toBe(true);
    api.refuse(close, { error: { message: 'The year 2026 is already closed.' } });
    await page.settle();
    expect(page.text()).toContain('already closed');
    // A refusal leaves the preview in place, so the same button can be pressed again.
    await page.press('Confirm & Close 2026');
    await answer(close, {
      fiscalYear: 2026,
      closedAt: '2027-01-09 12:00',
      netIncomeTransferred: -5,
    });
    expect(page.text()).toMatch(/2026 closed on 2027-01-09 12:00/);
    // `field` throws when there is no such field: the result has taken the place of the form.
    expect(() => page.field('Fiscal Year')).toThrow();
  });

  it('looks again whether a year is closed when the answer got lost', async () => {
    page.of('app-period-close');
    await page.fill('Fiscal Year', '2026');
    await page.press('Close Fiscal Year 2026');
    await answer(preview, { fiscalYear: 2026, accountLines: [], netIncome: -5 });
    await page.press('Confirm & Close 2026');
    // Status 0 means that no answer came, so nobody knows whether the year was closed.
    api.refuse(close, { status: 0 });
    await page.settle();
    expect(page.text()).toContain('may already be recorded');
    api.comeBack();
    // Nothing is pressed here: the card asks for the preview again by itself, and the refusal
    // settles the question.
    api.refuse(preview, { error: { message: 'The year 2026 is already closed.' } });
    await page.settle();
    expect(page.text()).toContain('already closed');
    expect(page.text()).not.toContain('may already be recorded');
  });
});

// Covers both ways of writing: from 0.01 up at most four decimals, below that four significant
// digits. So 1/15000, which four decimals would turn into 0.0001, keeps its 6667.
it.each([
  [140, '140'],
  [15250, '15,250'],
  [0.987654, '0.9877'],
  [1 / 15000, '0.00006667'],
])('writes the rate %s as %s', (rate, text) => {
  expect(rateText(rate)).toBe(text);
});
