import { NEVER, of, throwError } from 'rxjs';

import { Changes } from './changes';

it.each([
  ['done', of(null), 1],
  ['refused', throwError(() => ({ status: 409 })), 1],
  ['left without an answer', throwError(() => ({ status: 0 })), 1],
  ['given up', NEVER, 1],
])('tells of a request that was %s', (_, request, expected) => {
  const changes = new Changes();
  let told = 0;
  changes.changes$.subscribe(() => told++);
  changes
    .tell<unknown>(request)
    .subscribe({ error: () => undefined })
    .unsubscribe();
  expect(told).toBe(expected);
});
