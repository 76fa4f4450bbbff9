import type { ShiftCloseRequest } from '../../core/records/cash';
import { OpenScreen, prepareShop } from '../testing/open-screen';
import { ShiftModalComponent } from './shift-modal.component';

it.each([
  ['what is expected', 34, 34],
  ['nothing where more was paid out than there was', -9.46, 0],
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
