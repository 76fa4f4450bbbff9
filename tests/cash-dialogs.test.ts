import { expect, test } from './support/shop.ts';
import { openTill } from './support/till.ts';

test('Escape at the till closes what lies on top, and nothing under it', async ({
  page,
  store,
}) => {
  const till = await openTill(page, store, { language: 'en' });
  const expense = page.getByRole('dialog', { name: 'Cash Out' });
  const types = page.getByRole('dialog', { name: 'Expense types' });
  await till.press('F4');
  await expense.getByLabel('Amount').fill('5');
  await expense.getByRole('button', { name: 'New type' }).click();
  await types.getByLabel('Type name').fill('Ice');
  await till.press('Escape');
  await expect(types).toBeHidden();
  await expect(expense.getByLabel('Amount')).toHaveValue('5');
  await till.press('Escape');
  await expect(expense).toBeHidden();
});
