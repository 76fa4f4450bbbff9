import { expect, it } from 'vitest';

import { FailedSignIns } from './failed-sign-ins.ts';

it('makes only whoever guesses wait, longer each time', () => {
  let now = 0;
  const failures = new FailedSignIns(() => now);
  const refusal = (address: string) => {
    try {
      failures.refuseHaste(' Admin ', address);
      return null;
    } catch (error) {
      return (error as Error).message;
    }
  };
  for (let count = 0; count < 4; count++) failures.note('admin', 'guest');
  expect(refusal('guest')).toBeNull();
  const waits = Array.from({ length: 8 }, () => {
    failures.note('admin', 'guest');
    const wait = Number(/(\d+) s/.exec(refusal('guest') ?? '')?.[1]);
    expect(refusal('till')).toBeNull();
    now += wait * 1000;
    expect(refusal('guest')).toBeNull();
    return wait;
  });
  expect(waits).toEqual([1, 2, 4, 8, 16, 32, 60, 60]);
  failures.forget('admin', 'guest');
  failures.note('admin', 'guest');
  expect(refusal('guest')).toBeNull();
});
