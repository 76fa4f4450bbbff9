/*
 * Pins down which ways out of a locked till a platform gets, and when a missing shift blocks
 * selling.
 */
import { mobileEscapeActions, shiftGateState } from './terminal-gate';

it('offers a way out of till mode on Android only', () => {
  expect(mobileEscapeActions({ platform: 'android' })).toEqual(['unlock', 'changeServer']);
  // The name is compared exactly, so a capital letter already yields no actions.
  expect(mobileEscapeActions({ platform: 'Android' })).toEqual([]);
  expect(mobileEscapeActions()).toEqual([]);
});

// The third row leaves out hasOpenShift, which counts as no open shift.
it.each([
  ['shifts off', { shiftsEnabled: false, hasOpenShift: false }, false],
  ['open shift', { shiftsEnabled: true, hasOpenShift: true }, false],
  ['no open shift', { shiftsEnabled: true }, true],
  ['nothing known', undefined, false],
])('blocks selling: %s', (_, facts, blocked) => {
  expect(shiftGateState(facts)).toEqual({
    blocked,
    canOpenShift: false,
    messageKey: blocked ? 'mobileNoShiftOpenOnComputer' : null,
  });
});
