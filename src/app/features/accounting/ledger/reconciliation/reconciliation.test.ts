/*
 * Plays the reconciliation tab against a fake server, from a failed check to a write-off and the
 * check after it. Replies are given by hand in the order in which the page asks: a check is
 * followed by the quiet preview, and the press on the button by a preview of its own. Each reply
 * lets the page settle before the next step, since the following request may arise only then.
 */
import type { FakeApi } from '../../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../../shell/testing/open-screen';
import { AccountingLedgerComponent } from '../accounting-ledger.component';

const reports = '/accounting/reports';
const check = `GET ${reports}/reconciliation`;
const look = `GET ${reports}/bad-debt-preview`;
const writeOff = `POST ${reports}/write-off-bad-debt`;

/**
 * A difference of -40 puts 90 in the ledger against 50 in the documents and fails the check; 0
 * puts 50 in both and passes.
 */
const report = (difference: number) => ({
  items: [
    {
      check: 'reconAr',
      operationalSource: 'reconArSrc',
      operational: 50,
      accounting: 50 - difference,
      difference,
      ok: difference === 0,
    },
  ],
  allOk: difference === 0,
  checkedAt: '2026-12-19 12:00',
});
/**
 * One deleted client owes the whole gap, so the total and the single balance agree.
 */
const debts = (gap: number) => ({
  gap,
  deletedClients: [{ clientId: 6, clientName: 'Bassam', outstandingBalance: gap }],
});

describe('reconciliation', () => {
  let api: FakeApi;
  let page: OpenScreen<AccountingLedgerComponent>;

  beforeEach(async () => {
    api = prepareShop();
    page = new OpenScreen(AccountingLedgerComponent);
    await page.settle();
    await page.press('Reconciliation');
    // Each test begins with a failed check and its quiet preview still unanswered.
    await answer(check, report(-40));
  });
  afterEach(() => page.remove());

  async function answer(name: string, reply: unknown): Promise<void> {
    api.answer(name, reply);
    await page.settle();
  }

  it('writes off what deleted clients owe, and checks again', async () => {
    await answer(look, debts(38));
    expect(page.rows()[0]).toMatch(/^Accounts Receivable \(net\).*-\$40\.00✗ Mismatch$/);
    await page.press('Write Off Bad Debt');
    // The debt has grown from 38 to 40 since the first preview, and the question has to show the
    // newer sum.
    await answer(look, debts(40));
    expect(page.text()).toMatch(/Total to write off\s*\$40\.00/);
    await page.press('Confirm Write-Off');
    api.refuse(writeOff);
    await page.settle();
    expect(page.text()).toContain('Bad debt write-off failed');

    // After a refusal the button is there again, and the question needs a fresh preview once more.
    await page.press('Write Off Bad Debt');
    await answer(look, debts(40));
    await page.press('Confirm Write-Off');
    await answer(writeOff, { amountWrittenOff: 40, journalEntryId: 9 });
    await answer(check, report(0));
    await answer(look, debts(0));
    expect(page.text()).toContain('All checks passed');
    expect(page.text()).toMatch(/Written off:\s*\$40\.00 · Journal entry #9/);
    // page.button throws when it finds no such button, which shows that the offer is gone.
    expect(() => page.button('Write Off Bad Debt')).toThrow();
    // The result outlasts the check that follows the write-off, but not a refresh by hand.
    await page.press('Refresh');
    await answer(check, report(0));
    expect(page.text()).not.toContain('Written off');
  });

  it('checks again when the answer to a write-off got lost and nobody asks once more', async () => {
    await answer(look, debts(40));
    await page.press('Write Off Bad Debt');
    await answer(look, debts(40));
    await page.press('Confirm Write-Off');
    // Status 0 stands for a request that got no response, so the page cannot know whether the
    // write-off was recorded.
    api.refuse(writeOff, { status: 0 });
    await page.settle();
    expect(page.text()).toContain('may already be recorded');
    await page.press('Cancel');
    // Cancelling makes the page ask what became of the posting; since it was recorded, check and
    // preview follow again.
    await answer('POST settle', { recorded: true });
    await answer(check, report(0));
    await answer(look, debts(0));
    expect(page.text()).toContain('All checks passed');
    expect(() => page.button('Write Off Bad Debt')).toThrow();
  });

  it('offers nothing for a cent, nor where nobody knows', async () => {
    // Exactly the least gap, which has to be exceeded before anything is offered.
    await answer(look, debts(0.01));
    expect(page.text()).not.toContain('Write Off');
    await page.press('Refresh');
    await answer(check, report(-40));
    // The check still differs by 40, but without a preview there is no gap to offer, and the
    // failure itself is not shown.
    api.refuse(look);
    await page.settle();
    expect(page.text()).not.toContain('Write Off');
  });
});
