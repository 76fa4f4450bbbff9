/*
 * Checks who earns the commission of a sale, through a real cart and `SaleWorkers` over a stub
 * service that answers at once with three workers, of whom 2 is the signed-in one. Effects run
 * only at a tick, so the workers are there once `open` has ticked.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';

import type { Worker } from '../../../core/records/workers';
import { SaleCart } from './sale-cart';
import { SaleWorkers } from './sale-workers';

const team = [{ id: 1 }, { id: 2, mine: true }, { id: 3 }] as Worker[];

function open(isOn = true) {
  const cart = new SaleCart();
  const commissions = signal(isOn);
  const service = { refreshPicker: vi.fn(), picker: () => of(team) };
  const workers = TestBed.runInInjectionContext(
    () => new SaleWorkers(cart, service, { isFeatureEnabled: () => commissions() }),
  );
  TestBed.tick();
  const line = () => cart.lines()[0]!;
  return { cart, workers, commissions, service, line };
}

it('begins each sale with whoever is signed in', () => {
  const { cart, workers } = open();
  expect(cart.saleWorkerId()).toBe(2);
  workers.pickSaleWorker(null);
  cart.startNew('', 1);
  expect(cart.saleWorkerId()).toBe(2);
});

// A line given the sale's own worker, 2, stores null and so follows the sale to 3. Worker 1 is
// stored on the line and stays.
it.each<[string, number | null, number | null]>([
  ['the worker of the sale', 2, 3],
  ['somebody else', 1, 1],
  ['nobody', null, 3],
])('a line given to %s', (_, picked, afterChange) => {
  const { workers, line } = open();
  workers.setLineWorker(line().id, picked);
  expect(workers.lineWorkerId(line())).toBe(picked ?? 2);
  workers.pickSaleWorker(3);
  expect(workers.lineWorkerId(line())).toBe(afterChange);
});

it('asks for the workers whenever commissions are turned on', () => {
  const { workers, commissions, service } = open(false);
  expect(workers.workers()).toEqual([]);
  // The tick within the loop matters: without it the three changes would reach the effect as one.
  for (const isOn of [true, false, true]) {
    commissions.set(isOn);
    TestBed.tick();
  }
  expect(service.refreshPicker).toHaveBeenCalledTimes(2);
  expect(workers.workers()).toHaveLength(3);
});
