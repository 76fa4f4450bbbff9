/*
 * Tests the paging of AlertList with replies that are held back, so that each test decides when
 * and in which order they arrive. Every request is noted with its page, and the first one is
 * already open when a test begins.
 */
import { Subject } from 'rxjs';

import type { PagedResult } from '../../../core/records/server';
import { AlertList } from './alert-list';

/**
 * Consecutive numbers stand for alerts: rows(10, 3) is 10, 11, 12.
 */
const rows = (from: number, count: number) => Array.from({ length: count }, (_, at) => from + at);

describe('list of alerts', () => {
  let asked: { page: number; reply: Subject<PagedResult<number>> }[];
  let list: AlertList<number>;

  beforeEach(() => {
    asked = [];
    list = new AlertList({
      name: 'numbers',
      fetch: (page) => {
        const reply = new Subject<PagedResult<number>>();
        asked.push({ page, reply });
        return reply;
      },
      // Only the number 0 is urgent, so the first number of an answer decides whether the list
      // opens.
      isUrgent: (alert) => alert === 0,
    });
    list.load();
  });

  /** Answers a request with ten of 25 alerts. */
  function answer(request: number, from: number): void {
    const { page, reply } = asked[request]!;
    // Page 2 has 25 - 20 = 5 alerts left, the pages before it 10 each.
    const content = rows(from, Math.min(10, 25 - 10 * page));
    reply.next({ content, totalElements: 25, totalPages: 3, page, last: page === 2 });
  }

  it('grows page by page, once for a double click, until all are there', () => {
    answer(0, 0);
    list.loadMore();
    list.loadMore();
    expect(asked.map(({ page }) => page)).toEqual([0, 1]);
    answer(1, 10);
    list.loadMore();
    answer(2, 20);
    expect(list.alerts()).toEqual(rows(0, 25));
    expect(list.hasMore()).toBe(false);
  });

  it('asks for the same page again after a failure', () => {
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    answer(0, 0);
    list.loadMore();
    // A failed page does not move the page number on, so the next call asks for page 1 again.
    asked[1]!.reply.error(new Error('away'));
    expect(list.alerts()).toHaveLength(10);
    list.loadMore();
    expect(asked[2]!.page).toBe(1);
  });

  it('never adds an old page to a new list', () => {
    answer(0, 0);
    list.loadMore();
    list.load();
    // Request 2 is the new list and is answered before request 1, the outdated second page, which
    // must change nothing.
    answer(2, 100);
    answer(1, 10);
    expect(list.alerts()).toEqual(rows(100, 10));
    expect(list.loadingMore()).toBe(false);
  });

  it('opens by itself for something urgent, also after it was closed', () => {
    // Numbers 1 to 10 contain nothing urgent, so the list stays closed.
    answer(0, 1);
    expect(list.isOpen()).toBe(false);
    list.load();
    answer(1, 0);
    expect(list.isOpen()).toBe(true);
    list.toggle();
    list.load();
    answer(2, 0);
    expect(list.isOpen()).toBe(true);
  });
});
