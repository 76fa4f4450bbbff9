/** Which pages get a button: five around the current one, its two neighbours on each side, or all. */
export type PageNumbers = 'five' | 'near' | 'all';

/** Pages counted from 0. */
export function pageNumbers(kind: PageNumbers, page: number, totalPages: number): number[] {
  let from = 0;
  let to = totalPages;
  if (kind !== 'all') {
    from = Math.max(page - 2, 0);
    to = Math.min(kind === 'five' ? from + 5 : page + 3, totalPages);
  }
  if (kind === 'five') from = Math.max(to - 5, 0);
  return Array.from({ length: Math.max(to - from, 0) }, (_, index) => from + index);
}
