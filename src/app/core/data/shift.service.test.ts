/*
 * Tests which shift ShiftService holds as active when replies fail, come late or cross each other.
 * Every case starts with shift 7 open, then starts requests and settles them in a chosen order
 * through FakeApi. The order of the `answer` and `refuse` calls is therefore the substance of each
 * case and must not be rearranged.
 */
import { TestBed } from '@angular/core/testing';

import type { Shift, ShiftCloseRequest, ShiftOpenRequest } from '../records/cash';
import { FakeApi } from '../testing/fake-api';
import { ShiftService } from './shift.service';

const MINE = 'GET /shifts/my/open';
const morning = { id: 7, status: 'OPEN' } as Shift;

let api: FakeApi;
let shifts: ShiftService;

beforeEach(() => {
  api = new FakeApi();
  TestBed.configureTestingModule({ providers: [api.provider] });
  shifts = TestBed.inject(ShiftService);
  // Answering here gives each case the same start, whatever shift the device storage still
  // remembers.
  shifts.loadMyOpenShift().subscribe();
  api.answer(MINE, morning);
});

it('knows the open shift until the server has closed it', () => {
  expect(shifts.activeShift()).toBe(morning);

  // The error handler is needed for the refused attempt: RxJS reports an error that no subscriber
  // handles as uncaught.
  const close = () =>
    shifts.closeShift(7, {} as ShiftCloseRequest).subscribe({ error: () => null });
  close();
  api.refuse('POST /shifts/7/close');
  expect(shifts.activeShift()).toBe(morning);

  close();
  api.answer('POST /shifts/7/close', { ...morning, status: 'CLOSED' });
  expect(shifts.activeShift()).toBeNull();
});

it('takes an empty reply for no shift, and no reply for no news', () => {
  shifts.loadMyOpenShift().subscribe({ error: () => null });
  api.refuse(MINE);
  expect(shifts.activeShift()).toBe(morning);

  shifts.loadMyOpenShift().subscribe();
  api.answer(MINE, null);
  expect(shifts.activeShift()).toBeNull();
});

it('does not give a shift to the next user when its reply comes after sign-out', () => {
  // This question takes turn 2 and the clearing takes turn 3, so the late reply is older than what
  // was taken last and is dropped.
  shifts.loadMyOpenShift().subscribe();
  shifts.clearActiveShift();
  api.answer(MINE, morning);
  expect(shifts.activeShift()).toBeNull();
});

it('lets go of a closed shift, whatever was asked while it closed', () => {
  shifts.closeShift(7, {} as ShiftCloseRequest).subscribe();
  shifts.loadMyOpenShift().subscribe();
  api.answer(MINE, morning);
  // Asked before the closing is answered, so its turn is 3. The closing then clears with turn 4,
  // and the last reply, though it arrives afterwards, is ignored.
  shifts.loadMyOpenShift().subscribe();
  api.answer('POST /shifts/7/close', { ...morning, status: 'CLOSED' });
  api.answer(MINE, morning);
  expect(shifts.activeShift()).toBeNull();
});

it('keeps a shift that was opened while an older question was under way', () => {
  const evening = { id: 8, status: 'OPEN' } as Shift;
  shifts.loadMyOpenShift().subscribe();
  shifts.openShift({} as ShiftOpenRequest).subscribe();
  // Opening has turn 3 and is answered first; the empty reply to turn 2 must not wipe out the
  // evening shift.
  api.answer('POST /shifts/open', evening);
  api.answer(MINE, null);
  expect(shifts.activeShift()).toBe(evening);
});
