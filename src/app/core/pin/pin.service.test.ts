/*
 * Checks the supervisor PIN of a device, with a configuration that holds nothing but the
 * installation's first PIN. Storage is emptied before each test, since the PIN's hash and the mark
 * that the first PIN was dealt with would otherwise carry over.
 */
import { TestBed } from '@angular/core/testing';

import { ClientConfigService } from '../config/client-config.service';
import { hashPin } from './pin-hash';
import { type PinRequest, PinService } from './pin.service';

function device(supervisorPin?: string): PinService {
  const config = { get: () => ({ supervisorPin }) };
  TestBed.configureTestingModule({
    providers: [{ provide: ClientConfigService, useValue: config }],
  });
  return TestBed.inject(PinService);
}

beforeEach(() => localStorage.clear());

it('keeps PINs in the form that devices hold already', () => {
  expect(hashPin('abc')).toBe('b873285');
  expect(hashPin('')).toBe('1505');
});

it('grants everything while no PIN is set', async () => {
  const pin = device();
  const asked = vi.fn();
  pin.request$.subscribe(asked);
  await pin.requirePin('pinRequiredDeleteProduct');
  expect(pin.verifyPin('1234')).toBe(true);
  expect(asked).not.toHaveBeenCalled();
});

it('asks the supervisor once a PIN is set', async () => {
  const pin = device();
  const requests: PinRequest[] = [];
  // Subscribed before anyone asks: the stream keeps no earlier requests for a late listener.
  pin.request$.subscribe((request) => requests.push(request));
  pin.setPin('0420');
  expect([pin.verifyPin('420'), pin.verifyPin('0420')]).toEqual([false, true]);

  // Both requests are out before anything is awaited, so each can be answered on its own.
  const granted = pin.requirePin();
  const refused = pin.requirePin('cashOut');
  expect(requests.map(({ titleKey }) => titleKey)).toEqual(['pinRequired', 'cashOut']);
  requests[0]!.resolve();
  requests[1]!.reject();
  await expect(granted).resolves.toBeUndefined();
  await expect(refused).rejects.toBeUndefined();
});

it('sets the first PIN of the installation once in a device’s life', () => {
  const pin = device('0420');
  expect(pin.initDefault()).toBe(true);
  expect(pin.verifyPin('0000')).toBe(false);
  pin.clearPin();
  // The mark outlives the PIN, so clearing the PIN does not bring the installation's one back.
  expect(pin.initDefault()).toBe(false);
  expect(pin.hasPinConfigured()).toBe(false);
});

it('leaves a PIN that was set before', () => {
  const pin = device('0420');
  pin.setPin('1111');
  expect(pin.initDefault()).toBe(false);
  expect(pin.verifyPin('1111')).toBe(true);
});

// Exactly four digits are needed. The device's one chance is used up all the same, as the mark is
// written before the check.
it.each([undefined, '', '123', '12345', 'abcd'])('sets no first PIN from %j', (configured) => {
  const pin = device(configured);
  expect(pin.initDefault()).toBe(false);
  expect(pin.hasPinConfigured()).toBe(false);
});
