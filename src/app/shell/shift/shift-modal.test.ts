/*
 * Closes a shift without typing a count and checks the request that goes out. The count is
 * therefore the one the dialog fills in from the expected cash.
 */
import type { ShiftCloseRequest } from '../../core/records/cash';
import { OpenScreen, prepareShop } from '../testing/open-screen';
import { ShiftModalComponent } from './shift-modal.component';

// The filled-in count is held at zero and rounded to two decimals: -9.46 becomes 0, and
// 8915.000055 becomes 8915.
it.each([
  ['what is expected', 34, 34],
  ['nothing where more was paid out than there was', -9.46, 0],
  ['no crumbs of another currency', 8915.000055, 8915],
])('closes a shift on one press with %s', async (_, expectedCash, actualCash) => {
  const api = prepareShop();
  const page = new OpenScreen(ShiftModalComponent, {
    mode: 'close',
    shift: { id: 7, expectedCash },
  });
  await page.settle();
  await page.press('Close Shift');
  expect(api.bodies.get('POST /shifts/7/close') as ShiftCloseRequest).toMatchObject({ actualCash });
  page.remove();
});

it('shows what should be there by now when that has changed while the cash was counted', async () => {
  const api = prepareShop();
  const page = new OpenScreen(ShiftModalComponent, {
    mode: 'close',
    shift: { id: 7, expectedCash: 9900 },
  });
  await page.settle();
  await page.press('Close Shift');
  const current = { id: 7, expectedCash: 10_000 };
  const error = { code: 'CHANGED_MEANWHILE', message: 'Look again', current };
  // The refusal carries the shift as it now stands, and the dialog takes it over. As nothing was
  // typed, the count moves with it from 9900 to 10 000, so the second press sends the new figure
  // both as counted and as shown.
  api.refuse('POST /shifts/7/close', { status: 409, error });
  await page.settle();
  expect(page.text()).toContain('Look again');
  await page.press('Close Shift');
  expect(api.bodies.get('POST /shifts/7/close')).toMatchObject({
    actualCash: 10_000,
    shown: 10_000,
  });
  page.remove();
});
