/*
 * Checks the queue of IdlePreloading with faked time: nothing is fetched before the application is
 * stable, a failed page does not stop the queue, and a slow one holds back those behind it.
 */
import { ApplicationRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject, throwError } from 'rxjs';

import { IdlePreloading } from './idle-preloading';

it('fetches pages one by one after the start, also behind one that is missing', async () => {
  vi.useFakeTimers();
  // Replaced by the real resolver when the first `preload` calls `whenStable`.
  let started: () => void = () => undefined;
  const whenStable = () => new Promise<void>((resolve) => (started = resolve));
  TestBed.configureTestingModule({
    providers: [{ provide: ApplicationRef, useValue: { whenStable } }],
  });
  const strategy = TestBed.inject(IdlePreloading);
  const asked: string[] = [];
  const slow = new Subject<void>();
  // `last` shares the subject, which has completed by the time its turn comes.
  const pages = { missing: throwError(() => new Error('gone')), slow, last: slow };
  for (const [name, page] of Object.entries(pages)) {
    strategy
      .preload({}, () => {
        asked.push(name);
        return page;
      })
      .subscribe();
  }

  await vi.advanceTimersByTimeAsync(60_000);
  expect(asked).toEqual([]);
  started();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(asked).toEqual(['missing', 'slow']);
  slow.complete();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(asked).toEqual(['missing', 'slow', 'last']);
});
