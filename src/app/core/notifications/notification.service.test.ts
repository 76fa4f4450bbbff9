/*
 * Runs the service on a fake clock and a fake API, so that minutes of polling pass at once and an
 * answer comes when the test gives it. The clock is faked before the service is made, and the poll
 * stopped before real timers return.
 */
import { TestBed } from '@angular/core/testing';

import { FakeApi } from '../testing/fake-api';
import { NotificationService } from './notification.service';

const SUMMARY = 'GET /notifications/summary';
const counts = { expiredBatchesCount: 2, criticalBatchesCount: 1, outOfStockCount: 3 };

let api: FakeApi;
let notifications: NotificationService;

beforeEach(() => {
  vi.useFakeTimers();
  api = new FakeApi();
  TestBed.configureTestingModule({ providers: [api.provider] });
  notifications = TestBed.inject(NotificationService);
});

afterEach(() => {
  notifications.stopPolling();
  vi.useRealTimers();
});

it('asks every five minutes and keeps the last answer while there is no other', () => {
  notifications.startPolling();
  // The second start replaces the first poll; two polls would ask twice as often as the three
  // times counted below.
  notifications.startPolling();
  vi.advanceTimersByTime(0);
  api.answer(SUMMARY, counts);
  expect(notifications.summary()).toEqual({ ...counts, recentAlerts: [] });
  expect(notifications.unreadCount()).toBe(6);

  vi.advanceTimersByTime(300_000);
  api.refuse(SUMMARY);
  vi.advanceTimersByTime(300_000);
  api.answer(SUMMARY, null);
  expect(api.asked).toHaveLength(3);
  expect(notifications.unreadCount()).toBe(6);
});

it('drops an answer that comes after sign-out', () => {
  notifications.startPolling();
  vi.advanceTimersByTime(0);
  notifications.stopPolling();
  api.answer(SUMMARY, counts);
  vi.advanceTimersByTime(300_000);
  expect(notifications.summary()).toBeNull();
  expect(api.asked).toHaveLength(1);
});

it('shows one toast at a time, each for its own time', () => {
  notifications.showToast('Saved', 'info');
  vi.advanceTimersByTime(3_000);
  notifications.showToast('Tea is out of stock');
  // The second toast stands from 3000 to 8000 ms. This stops at 7999, past 5000, where the first
  // toast's timer would have cleared it.
  vi.advanceTimersByTime(4_999);
  expect(notifications.toast()).toEqual({ message: 'Tea is out of stock', variant: 'warning' });
  vi.advanceTimersByTime(1);
  expect(notifications.toast()).toBeNull();
});
