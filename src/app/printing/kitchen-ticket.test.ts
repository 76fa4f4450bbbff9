/*
 * Checks what a kitchen ticket asks for: the quantity still to be sent, the dish's name and the
 * order number.
 */
import { buildKitchenTicketHtml, type KitchenTicketLine } from './kitchen-ticket';
import { printed } from './testing/printed';
import { sampleKitchenLine } from './testing/sample-papers';
import { sampleFrame } from './testing/sample-shop';

const frame = sampleFrame('en');
const ticket = (line: Partial<KitchenTicketLine>, orderId?: number) =>
  buildKitchenTicketHtml(frame, 'Takeaway', [sampleKitchenLine(line)], 72, orderId);

// The ticket prints ordered less sent: 3 − 1 is 2. In floating point 0.3 − 0.1 falls just short of
// 0.2, so the result must be rounded before printing.
it.each<[string, Partial<KitchenTicketLine>, string]>([
  ['what the kitchen has not had yet', { quantity: 3, sentQuantity: 1 }, '× 2'],
  ['no more decimals than there are', { quantity: 0.3, sentQuantity: 0.1 }, '× 0.2'],
])('asks for %s', (_, line, expected) => {
  expect(printed(ticket(line), '.kt-quantity')).toEqual([expected]);
});

it('calls the dish what the waiter called it, and the order by its number', () => {
  const page = ticket({ customName: 'Tea without sugar' }, 57);
  expect(printed(page, '.kt-name, .kt-order')).toEqual(['Order #57', 'Tea without sugar']);
  expect(printed(ticket({}), '.kt-order')).toEqual([]);
});
