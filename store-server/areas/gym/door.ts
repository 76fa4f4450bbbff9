/*
 * Decides whether somebody at the door may come in, and keeps the entries that the lists and the
 * dashboard read. An attempt runs in a fixed order: the right to override, an admission earlier
 * that day, a renewal that may begin early, the verdict, the entry, and last the visit that is
 * counted. Refusals are stored as entries too, with `admitted` false.
 */
import type {
  CheckIn,
  CheckInResult,
  CheckInVerdict,
  SubscriptionStatus,
} from '../../../src/app/core/records/gym';
import { addDays } from '../../money.ts';
import { find } from '../../routes.ts';
import { today, type Shop } from '../../shop.ts';
import { byId, newId, type StoreData } from '../../state.ts';
import { days } from '../../table.ts';
import { findAccount } from '../accounts/data.ts';
import {
  isUsedUp,
  logEvent,
  Membership,
  membershipOf,
  moveTo,
  openOn,
  type StoredCheckIn,
  type StoredSubscription,
} from './data.ts';
import { checkOverride } from './selling.ts';

/**
 * The prefix matters: `checkIn` lets in whatever does not start with DENIED. CANCELLED also stands
 * in for a member without any subscription.
 */
const verdicts: Record<SubscriptionStatus, CheckInVerdict> = {
  CANCELLED: 'DENIED_NONE',
  FROZEN: 'DENIED_FROZEN',
  UPCOMING: 'DENIED_UPCOMING',
  EXPIRED: 'DENIED_EXPIRED',
  GRACE: 'GRACE',
  ACTIVE: 'ALLOWED',
};

const entryReply = (data: StoreData, entry: StoredCheckIn): CheckIn => ({
  id: entry.id,
  clientId: entry.clientId,
  clientName: byId(data.clients, entry.clientId)?.name ?? '',
  planName: entry.planName,
  checkedInAt: entry.checkedInAt,
  checkedOutAt: entry.checkedOutAt,
  admitted: entry.admitted,
  result: entry.result,
});

/** The newest first. */
export const entries = (
  data: StoreData,
  wanted: Parameters<StoreData['checkIns']['part']>[0],
  most: number,
): CheckIn[] =>
  data.checkIns
    .part(wanted, { by: 'checkedInAt', direction: 'desc', skip: 0, take: most })
    .map((entry) => entryReply(data, entry));

export const entriesToday = (shop: Shop, most = 100_000): CheckIn[] =>
  entries(shop.data, { checkedInAt: days(today(shop), today(shop)) }, most);

/** Whoever has used up the visits comes on those already paid for, and not only after the last day. */
function beginRenewal(subscriptions: StoredSubscription[], day: string): void {
  // With visits used up on a period until 31 March, a renewal from 1 to 30 April that is met on 10
  // March becomes 10 March to 8 April. Only one that starts the day after the old end is moved.
  const usedUp = subscriptions.find((each) => isUsedUp(each) && each.endDate >= day);
  if (!usedUp) return;
  const firstDay = addDays(usedUp.endDate, 1);
  const next = subscriptions.find(({ startDate }) => startDate === firstDay);
  if (next) moveTo(next, day);
}

/** Somebody stands at the door. Once let in, a member comes and goes all day. */
export function checkIn(shop: Shop, clientId: number, override: boolean): CheckInResult {
  checkOverride(shop, override);
  const { data, now } = shop;
  const day = today(shop);
  findAccount(data, { side: 'client', id: clientId });
  const valid = membershipOf(data, clientId, day).subscriptions.filter((each) => !each.cancelled);
  const [earlier] = data.checkIns.where({ clientId, admitted: true, checkedInAt: days(day, day) });
  // Skipped after an admission on the same day: the visit that used up the limit would otherwise
  // start the renewal as soon as the member came back in.
  if (!earlier) beginRenewal(valid, day);
  const membership = new Membership(valid, day);
  const { current } = membership;
  const due = current ? (openOn(data, [current.saleId]).get(current.saleId) ?? 0) : 0;
  // Made before the visit is counted, since a last visit would turn the status to EXPIRED and
  // refuse the very person it belongs to.
  const subscription = current && membership.reply(current, due);

  if (earlier) {
    const checkIn = entryReply(data, earlier);
    return { admitted: true, result: 'ALREADY_CHECKED_IN', checkIn, subscription };
  }

  const byPlan = verdicts[subscription?.status ?? 'CANCELLED'];
  // An override wins over any verdict. Debt only changes a plain ALLOWED, so a member in the days
  // of grace gets GRACE whether he owes or not.
  const result = override ? 'OVERRIDE' : byPlan === 'ALLOWED' && due > 0 ? 'ALLOWED_DEBT' : byPlan;
  const admitted = !result.startsWith('DENIED');
  const entry = data.checkIns.add({
    id: newId(data, 'checkIn'),
    clientId,
    planName: current?.planName ?? null,
    checkedInAt: now,
    checkedOutAt: null,
    admitted,
    result,
  });
  // An override may let in somebody without a subscription; then there is no visit to count.
  if (admitted && current) {
    current.visitsUsed++;
    // Using the second of 2 visits on 2 March ends a period until 31 March on 2 March. A later
    // override counts one more visit but leaves that day as it is.
    if (isUsedUp(current) && day < current.endDate) current.endedOn ??= day;
  }
  if (override) logEvent(shop, 'OVERRIDE', clientId, current?.planName);
  return { admitted, result, checkIn: entryReply(data, entry), subscription };
}

export function checkOut({ data, now }: Shop, id: number): void {
  // Checking out twice keeps the first time, and a refused entry never gets one.
  const entry = find(data.checkIns, id, 'Check-in');
  if (entry.admitted) entry.checkedOutAt ??= now;
}
