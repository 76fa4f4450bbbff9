/*
 * Drives a paged list through a server whose replies the test holds back, so that an answer can
 * come late, out of order or as an error. Each question leaves its page in `asked` and a subject
 * of its own in `replies`; the tests then compare the list's signals, or the pages asked for, with
 * what they expect.
 */
import { Subject } from 'rxjs';

import type { PagedResult } from '../../core/records/server';
import { type LostPage, PagedList } from './paged-list';

/** A server that answers when the test says so. */
function pagedServer(lostPage?: LostPage) {
  const asked: number[] = [];
  const replies: Subject<PagedResult<string>>[] = [];
  const list = new PagedList((page) => {
    asked.push(page);
    replies.push(new Subject());
    return replies.at(-1)!;
  }, lostPage);
  // Goes to the newest question unless a number names an older one.
  const answer = (content: string[], totalPages: number, question = replies.length - 1) =>
    replies[question]!.next({ content, totalPages, totalElements: 9, page: 0, last: false });
  return { asked, replies, list, answer };
}

describe('paged list', () => {
  it('shows the newest answer only', () => {
    const { list, answer } = pagedServer();
    list.load();
    list.first();
    answer(['newest'], 3);
    // `first()` has unsubscribed from question 0, so its answer reaches nobody.
    answer(['late'], 3, 0);
    expect(list.rows()).toEqual(['newest']);
    expect(list.loading()).toBe(false);
  });

  it('keeps rows and page when a load fails, and asks again for that page', () => {
    const { list, answer, replies, asked } = pagedServer();
    list.load();
    answer(['first page'], 3);
    list.go(2);
    expect(list.page()).toBe(2);
    replies[1]!.error({ status: 0 });
    expect([list.rows(), list.page(), list.failure()]).toEqual([['first page'], 0, { status: 0 }]);
    list.load();
    expect(list.failure()).toBeNull();
    expect(asked).toEqual([0, 2, 0]);
  });

  it('stays within the pages', () => {
    const { list, answer, asked } = pagedServer();
    list.load();
    answer(['row'], 3);
    list.go(3);
    list.go(-1);
    expect(asked).toEqual([0]);
  });

  it.each<[LostPage, number, number[]]>([
    ['last', 2, [2, 1]],
    ['single', 2, [2]],
    ['single', 1, [2, 0]],
    ['last', 0, [2]],
  ])('after the last page has gone (%s, %i left) asks for %j', (lostPage, pagesLeft, expected) => {
    const { list, answer, asked } = pagedServer(lostPage);
    list.load();
    answer(['row'], 3);
    list.go(2);
    // With 2 pages left the last one is 1, which `last` asks for and `single` does not. With 0
    // left there is no page to go back to.
    answer([], pagesLeft);
    expect(asked.slice(1)).toEqual(expected);
  });
});
