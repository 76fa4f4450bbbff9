/*
 * Checks that paged reading joins the pages in order and drops a repeated id.
 */
import { firstValueFrom, of } from 'rxjs';

import type { PagedResult } from '../../../core/records/server';
import { everyPage } from './day-part';

it('reads every page, and counts once what moved on to the next one meanwhile', async () => {
  // Id 7 ends one page and starts the next: seven ids, six rows.
  const pages = [[9, 8, 7], [7, 6, 5], [4]].map((ids) => ids.map((id) => ({ id })));
  const ask = (page: number) =>
    of({ content: pages[page], totalPages: pages.length } as PagedResult<{ id: number }>);
  const all = await firstValueFrom(everyPage(ask));
  expect(all.map(({ id }) => id)).toEqual([9, 8, 7, 6, 5, 4]);
});
