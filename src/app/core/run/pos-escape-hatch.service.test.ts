/*
 * Plays the shell's side of the PIN request: a fake bridge keeps the listener it is given and
 * records the answers, while a subscription collects what the supervisor would be asked. Each test
 * calls `openTill` first, which fills the shared variables.
 */
import { TestBed } from '@angular/core/testing';

import { type PinRequest, PinService } from '../pin/pin.service';
import { PosEscapeHatchService } from './pos-escape-hatch.service';
import type { ShellBridge } from './shell-bridge';

let asked: PinRequest[];
let shellAsks: ((requestId: string) => void) | undefined;
let answers: unknown[];

function openTill(members: Partial<ShellBridge>): void {
  window.tavro = {
    mode: 'pos',
    onRequestPin: (listener) => (shellAsks = listener),
    reportPinResult: (requestId, granted) => answers.push([requestId, granted]),
    ...members,
  };
  // Must come before the service is created, which registers its listener at once; a later reset
  // would wipe `shellAsks`.
  [asked, answers, shellAsks] = [[], [], undefined];
  const pin = TestBed.inject(PinService);
  pin.setPin('0123');
  pin.request$.subscribe((request) => asked.push(request));
  TestBed.inject(PosEscapeHatchService);
}

afterEach(() => {
  delete window.tavro;
  localStorage.clear();
});

it("answers each of the shell's requests with the supervisor's decision", async () => {
  openTill({});
  shellAsks!('a');
  shellAsks!('b');
  expect(asked.map(({ titleKey }) => titleKey)).toEqual(['posEscapeHatch', 'posEscapeHatch']);
  // Decided in reverse order, so an answer tied to the wrong request id would show.
  asked[1]!.resolve();
  asked[0]!.reject();
  await vi.waitFor(() => expect(answers).toHaveLength(2));
  expect(answers).toEqual(
    expect.arrayContaining([
      ['a', false],
      ['b', true],
    ]),
  );
});

it.each<[string, Partial<ShellBridge>]>([
  ['the whole application', { mode: 'full' }],
  ['a shell that takes no answer', { reportPinResult: undefined }],
])('does not listen in %s', (_, members) => {
  // `members` is spread last in the bridge, so an undefined `reportPinResult` replaces the
  // default.
  openTill(members);
  expect(shellAsks).toBeUndefined();
});
