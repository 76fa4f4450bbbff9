import { TestBed } from '@angular/core/testing';

import { setSimulatedPosMode } from './run-settings';
import { TillModeService } from './till-mode.service';

afterEach(() => {
  delete window.tavro;
  setSimulatedPosMode(false);
});

it('locks a till until a manager unlocks it, and again afterwards', () => {
  let shellUnlocks = (): void => undefined;
  window.tavro = {
    mode: 'pos',
    onUnlockManagerModeRequest: (listener) => (shellUnlocks = listener),
  };
  const till = TestBed.inject(TillModeService);
  const seen: boolean[] = [];
  till.locked$.subscribe((locked) => seen.push(locked));

  shellUnlocks();
  expect(till.locked).toBe(false);
  till.backToTillMode();
  till.unlockManagerMode();
  expect(seen).toEqual([true, false, true, false]);
});

it('locks a browser that plays a till', () => {
  setSimulatedPosMode(true);
  expect(TestBed.inject(TillModeService).locked).toBe(true);
});

it('never locks the whole application', () => {
  const till = TestBed.inject(TillModeService);
  till.backToTillMode();
  expect(till.locked).toBe(false);
});
