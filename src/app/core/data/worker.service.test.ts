/*
 * Runs the picker of the worker service against a fake server that each test answers by hand, so
 * the order of asking, refusing and answering is part of what is checked. The fake and the service
 * are made anew before each test, so no kept list carries over.
 */
import { TestBed } from '@angular/core/testing';

import type { Worker } from '../records/workers';
import { FakeApi } from '../testing/fake-api';
import { WorkerService } from './worker.service';

const PICKER = 'GET /workers/picker';
const sami = { id: 1, name: 'Sami' } as Worker;

let api: FakeApi;
let workers: WorkerService;

beforeEach(() => {
  api = new FakeApi();
  TestBed.configureTestingModule({ providers: [api.provider] });
  workers = TestBed.inject(WorkerService);
});

function pick(): Worker[][] {
  const lists: Worker[][] = [];
  workers.picker().subscribe((list) => lists.push(list));
  return lists;
}

it('asks once for all selling screens, and again when told to', () => {
  const early = pick();
  api.answer(PICKER, [sami]);
  expect([early, pick()]).toEqual([[[sami]], [[sami]]]);
  expect(api.asked).toHaveLength(1);

  workers.refreshPicker();
  pick();
  expect(api.asked).toHaveLength(2);
});

it('offers nobody while the server does not answer, and asks again', () => {
  const first = pick();
  api.refuse(PICKER);
  expect(first).toEqual([[]]);

  const second = pick();
  api.answer(PICKER, [sami]);
  expect(second).toEqual([[sami]]);
});

it('keeps the newer list when an older request fails late', () => {
  pick();
  workers.refreshPicker();
  const newer = pick();
  // This refusal meets the older request, which the service no longer keeps. The newer one must
  // stay in its place, or the last `pick()` would send a third request.
  api.refuse(PICKER);
  api.answer(PICKER, [sami]);
  pick();
  expect(newer).toEqual([[sami]]);
  expect(api.asked).toHaveLength(2);
});
