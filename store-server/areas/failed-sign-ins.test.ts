/*
 * Checks how password guesses are slowed down, against a clock that the test moves by hand, so
 * nothing really waits. The helper notes a guess and reports it done at once; the second test
 * calls `note` alone, so that guesses stay under way and use up the places of their address.
 */
import { expect, it } from 'vitest';

import { FailedSignIns } from './failed-sign-ins.ts';

/** Guesses once; tells the seconds that have to pass before, or 0. */
function guess(failures: FailedSignIns, username: string, address: string): number {
  try {
    failures.note(username, address);
    failures.done(address);
    return 0;
  } catch (error) {
    return Number(/(\d+) s/.exec((error as Error).message)?.[1]);
  }
}

it('makes only whoever guesses wait, longer each time', () => {
  let now = 0;
  const failures = new FailedSignIns(() => now);
  for (let count = 0; count < 5; count++) expect(guess(failures, 'admin', 'guest')).toBe(0);
  const waits = Array.from({ length: 8 }, () => {
    const wait = guess(failures, ' Admin ', 'guest');
    // A refused guess is not counted, so each round adds one failure: after 5 the pause is 1 s,
    // after 6 it is 2 s, and after 11 the 64 s are cut to 60.
    now += wait * 1000;
    expect(guess(failures, 'admin', 'guest')).toBe(0);
    return wait;
  });
  expect(waits).toEqual([1, 2, 4, 8, 16, 32, 60, 60]);
  expect(guess(failures, 'admin', 'till')).toBe(0);
  failures.forget('admin', 'guest');
  expect(guess(failures, 'admin', 'guest')).toBe(0);
});

it('looks at few guesses from one address at a time, whatever names they are for', () => {
  const failures = new FailedSignIns(() => 0);
  for (let count = 0; count < 5; count++) failures.note(`name ${count}`, 'guest');
  expect(guess(failures, 'another', 'guest')).toBe(1);
  expect(guess(failures, 'another', 'till')).toBe(0);
  failures.done('guest');
  expect(guess(failures, 'another', 'guest')).toBe(0);
});
