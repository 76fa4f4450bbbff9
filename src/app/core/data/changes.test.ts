/*
 * Checks that Changes.tell announces a request once, whether it succeeds or is refused with an
 * answer such as 409.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';

import { Changes } from './changes';

it.each([
  ['done', of(null), 1],
  ['refused', throwError(() => ({ status: 409 })), 1],
])('tells of a request that was %s', (_, request, expected) => {
  // Changes calls inject while it is built, which throws outside an injection context.
  const changes = TestBed.runInInjectionContext(() => new Changes());
  let told = 0;
  changes.changes$.subscribe(() => told++);
  changes.tell<unknown>(request).subscribe({ error: () => undefined });
  expect(told).toBe(expected);
});
