/*
 * Uses fake timers to check that a second import restarts the clock and that destroying the
 * injector stops it.
 */
import { createEnvironmentInjector, EnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { ImportRun } from './import-run';

it('counts the seconds of each import anew and stops with its page', () => {
  vi.useFakeTimers();
  // Stands in for the page: destroying it fires the DestroyRef that ImportRun registered with.
  const page = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
  const run = page.runInContext(() => new ImportRun());
  run.start('products.xlsx');
  vi.advanceTimersByTime(3000);
  run.start('clients.xlsx');
  vi.advanceTimersByTime(2000);
  expect([run.fileName(), run.elapsedSeconds()]).toEqual(['clients.xlsx', 2]);
  page.destroy();
  expect([run.fileName(), vi.getTimerCount()]).toEqual([null, 0]);
  vi.useRealTimers();
});
