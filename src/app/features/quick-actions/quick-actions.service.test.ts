/*
 * Checks that a request waits for its page, reaches one handler and is then used up.
 */
import { QuickActionsService } from './quick-actions.service';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('keeps a request for the page that does it, and hands it over once', () => {
  const tasks = new QuickActionsService();
  const done: string[] = [];
  tasks.request('addClient');
  // Takes the place of the waiting 'addClient', which is therefore never carried out.
  tasks.request('addProduct');

  const clients = tasks.on('addClient', () => done.push('client'));
  const products = tasks.on('addProduct', () => done.push('product'));
  // The earlier subscriber has already taken the request, so this one gets its turn after the
  // others unsubscribe.
  tasks.on('addProduct', () => done.push('product again'));
  expect(done).toEqual([]);
  vi.runAllTimers();
  expect(done).toEqual(['product']);

  tasks.request('addClient');
  vi.runAllTimers();
  expect(done).toEqual(['product', 'client']);

  clients.unsubscribe();
  products.unsubscribe();
  tasks.request('addClient');
  tasks.request('addProduct');
  vi.runAllTimers();
  expect(done).toEqual(['product', 'client', 'product again']);
});
