/*
 * Follows a person who relies on the help card alone: a question is typed, the answer's button
 * leads to the right control, and `.help-spotlight` marks what to press next. The second task
 * starts on the page where the first one ended, with the card still open.
 */
import { expectAccessible } from './support/accessibility.ts';
import { signIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';
import { text } from './support/texts.ts';

test('somebody new opens a shift and finds the way to a return, with nothing but the help', async ({
  page,
  context,
}) => {
  await signIn(page);
  const help = page.getByRole('dialog', { name: text('ar', 'helpAssistantTitle') });
  const field = help.getByRole('textbox');
  const lit = page.locator('.help-spotlight');
  const ask = async (question: string) => {
    await field.fill(question);
    await help.getByRole('button', { name: text('ar', 'helpSend') }).click();
  };
  // Answers stay in the card after the next question, so the button of the newest one is the last.
  const showMe = () =>
    help
      .getByRole('button', { name: text('ar', 'helpShowMe') })
      .last()
      .click();
  await page.getByRole('button', { name: text('ar', 'helpOpenHint') }).waitFor();

  await page.keyboard.press('F1');
  await expect(field).toBeFocused();
  // Written as people type it, in dialect and with ه for ة at the end, so the answer must not hang
  // on exact spelling.
  await ask('كيف بفتح ورديه');
  await expectAccessible(page);
  await showMe();
  await lit.getByRole('button', { name: text('ar', 'openShift') }).click();
  // The steps stay in sight beside the dialog that they are about.
  const shift = page.getByRole('dialog', { name: text('ar', 'openShift') });
  await expect(help.getByText(`«${text('ar', 'startingCash')}»`)).toBeVisible();
  await help.getByRole('listitem').last().click();
  await shift.getByRole('spinbutton').fill('50');
  await shift.getByRole('button', { name: text('ar', 'openShift') }).click();
  await expect(shift).toBeHidden();

  // The question is asked and sent with the network cut, so the answer has to come without the
  // server.
  await context.setOffline(true);
  await ask('رجعلي زبون غرض');
  await context.setOffline(false);
  await showMe();
  await expect(page).toHaveURL(/#\/transactions$/);
  // It lies under the card, which makes room.
  await expect(help).toBeHidden();
  await lit.click();
  await page.getByRole('menuitem', { name: text('ar', 'returnItems') }).click();
  await expect(page.getByRole('dialog', { name: text('ar', 'returnItems') })).toBeVisible();
});
