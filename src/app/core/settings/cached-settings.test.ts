/*
 * Follows one `CachedSettings` through refused and answered requests, with `FakeApi` holding each
 * request until the test settles it. `seen` collects what readers were given, and `api.asked`
 * shows which reads went to the server.
 */
import { FakeApi } from '../testing/fake-api';
import type { ApiService } from '../server/api.service';
import { CachedSettings } from './cached-settings';

const quiet = { error: () => null };

it('asks until the server has answered once, then keeps what it knows', () => {
  const api = new FakeApi();
  const settings = new CachedSettings<{ enabled: boolean }>(
    api as unknown as ApiService,
    '/kitchen-settings',
  );
  const seen: boolean[] = [];
  const read = () =>
    settings.get().subscribe({ next: ({ enabled }) => seen.push(enabled), ...quiet });

  read();
  api.refuse('GET /kitchen-settings');
  read();
  api.answer('GET /kitchen-settings', { enabled: false });

  settings.save({ enabled: true }).subscribe(quiet);
  api.refuse('PUT /kitchen-settings');
  read();
  settings.save({ enabled: true }).subscribe();
  api.answer('PUT /kitchen-settings', { enabled: true });
  read();

  // The first read fails and keeps nothing; the second brings false. The refused save leaves false
  // in place, the accepted one puts true there.
  expect(seen).toEqual([false, false, true]);
  expect(api.asked.filter((name) => name.startsWith('GET'))).toHaveLength(2);
});
