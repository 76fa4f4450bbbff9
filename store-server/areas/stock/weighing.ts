import { exact, sum } from '../../money.ts';
import { newId, type StoreData } from '../../state.ts';
import { stockOf } from '../../stock-levels.ts';
import { type Count, type CountedGoods, quantityOf } from './counts.ts';
import type { StoredMistake } from './data.ts';

/** More than the books say, or below 0 less. */
export const foundBy = ({ item }: Count): number =>
  exact(item.actualQty! - item.liveQtyAtApproval!);

/** Finds out anew which count of a product had seen which mistake: the first one that it explains. */
export function weigh(data: StoreData, counts: Count[], mistake: NewMistake): CountedGoods[] {
  const { productId } = counts[0]!.item;
  const ids = counts.map(({ stocktake }) => stocktake.id);
  const ofTheseCounts = (each: StoredMistake) =>
    each.productId === productId && each.since >= ids[0]!;
  const before = counts.map(foundBy);
  const known = data.mistakes.filter(ofTheseCounts);
  const found = ids.map((id, at) => {
    const seen = known.filter(({ seenBy }) => seenBy === id);
    return before[at]! + quantityOf(seen) - putRightBy(id, known, ids);
  });
  const noted = noteMistake(data, mistake);
  const isNotThere =
    !mistake.isLate &&
    !mistake.sureBy &&
    mistake.invoice.startsWith('PURCHASE') &&
    exact(stockOf(data, productId) + mistake.quantity) < Math.min(stockOf(data, productId), 0);
  const mistakes = data.mistakes.filter(ofTheseCounts);
  for (const each of mistakes) delete each.seenBy;
  const left = shareOut(ids, found, mistakes, isNotThere ? noted : undefined);
  return counts.flatMap((count, at) => {
    const quantity = exact(left[at]! - before[at]! - (count.item.unbooked ?? 0));
    return quantity === 0 ? [] : { ...count, quantity };
  });
}

/** What had been taken for goods that came or went, until a count found the contrary. */
const putRightBy = (id: number, mistakes: StoredMistake[], ids: number[]): number =>
  quantityOf(
    mistakes.filter(({ seenBy, until }) => seenBy && ids.find((next) => next > until) === id),
  );

/**
 * Gives each mistake to the count that had seen it. Returns what is left of the difference that each had found.
 * The goods of `gone` are not there, so that they can hardly go now.
 */
function shareOut(
  ids: number[],
  found: number[],
  mistakes: StoredMistake[],
  gone?: StoredMistake,
): number[] {
  const left: number[] = [];
  for (const [at, id] of ids.entries()) {
    const difference = found[at]! + putRightBy(id, mistakes, ids);
    const possible = mistakes.filter(
      ({ since, until, seenBy }) => !seenBy && since <= id && id <= until,
    );
    const isSure = ({ sureBy }: StoredMistake) => !!sureBy && sureBy <= id;
    const sure = possible.filter(isSure);
    const others = possible.filter((each) => !isSure(each));
    // Who counts again may find what was wrong the first time.
    const first = Math.min(id, ...possible.map(({ since }) => since));
    const earlier = left.filter((_, at) => ids[at]! >= first);
    const unsure = difference - quantityOf(sure);
    const explained = [unsure + sum(earlier, (each) => each), unsure].map((each) =>
      explain(each, others),
    );
    const seen = [...sure, ...explained.sort((a, b) => a.doubt - b.doubt)[0]!.some];
    const rest = difference - quantityOf(seen);
    if (
      gone &&
      others.includes(gone) &&
      !seen.includes(gone) &&
      Math.abs(rest - gone.quantity) < Math.abs(rest)
    ) {
      gone.sureBy = id;
      seen.push(gone);
    }
    for (const each of seen) each.seenBy = id;
    left.push(difference - quantityOf(seen));
  }
  return left;
}

export type NewMistake = Omit<StoredMistake, 'id' | 'seenBy'>;

function noteMistake(data: StoreData, mistake: NewMistake): StoredMistake | undefined {
  const { invoice, productId, quantity, until, isLate } = mistake;
  if (isLate) {
    const isSame = (each: StoredMistake) =>
      each.invoice === invoice && each.productId === productId;
    const old = data.mistakes.find((each) => each.isLate && isSame(each));
    data.mistakes = data.mistakes.filter((each) => !isSame(each) || each.since !== old?.since);
    if (quantity === 0) return undefined;
  }
  // The correction of a correction is none of its own, unless goods were counted between them.
  const earlier = data.mistakes.find(
    (each) =>
      !each.isLate &&
      each.invoice === invoice &&
      each.productId === productId &&
      each.until === until &&
      each.quantity * quantity < 0,
  );
  if (earlier && !isLate) {
    earlier.quantity = exact(earlier.quantity + quantity);
    return earlier;
  }
  const added = { id: newId(data, 'mistake'), ...mistake };
  data.mistakes.push(added);
  return added;
}

interface Explanation<T> {
  some: T[];
  rest: number;
  doubt: number;
}

/** Those changes that together explain a difference best. Goods get lost more easily than they turn up. */
export function explain<T extends { quantity: number }>(
  difference: number,
  changes: T[],
): Explanation<T> {
  const choice = (some: T[], left: number) => {
    const rest = exact(left);
    return { some, rest, doubt: rest > 0 ? 2 * rest : -rest };
  };
  let choices = [choice([], difference)];
  for (const change of changes) {
    choices = choices
      .flatMap((each) => [each, choice([...each.some, change], each.rest - change.quantity)])
      .sort((a, b) => a.doubt - b.doubt)
      // More than a handful is never corrected, and every further one would double the work.
      .slice(0, 100);
  }
  return choices[0]!;
}
