/*
 * Sells gym subscriptions and carries them through freezing, unfreezing and cancelling. A sale
 * passes its refusals first, then records a sale in the books, then stores a subscription that
 * points to that sale. Freezes sit inside the subscription they belong to: one is opened with
 * empty end fields, which are filled in when it is lifted or the subscription is cancelled.
 * Lifting a freeze moves dates, and renewals waiting behind are pushed back so that periods do not
 * overlap. Changes end with an entry in the member's log.
 */
import { periodEnd } from '../../../src/app/core/days/calendar.ts';
import type { SubscriptionRequest } from '../../../src/app/core/records/gym';
import { addDays, daysBetween } from '../../money.ts';
import { badRequest, conflict, forbidden, forScreens } from '../../refusals.ts';
import { refuseUnlessShown } from '../../revisions.ts';
import { find } from '../../routes.ts';
import { today, type Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { findAccount } from '../accounts/data.ts';
import { recordSale } from '../sales/selling.ts';
import {
  freezeDaysUsed,
  isUsedUp,
  logEvent,
  membershipOf,
  moveTo,
  runningFreeze,
  type StoredFreeze,
  type StoredSubscription,
} from './data.ts';

/** The screens know these refusals by their message. */
const refusal = (code: `SUB_${string}`) => conflict(forScreens(code));

/** Sells one period, as a sale to the member; what is not paid now is owed on it. */
export function sellSubscription(shop: Shop, request: SubscriptionRequest): StoredSubscription {
  const { data } = shop;
  const { clientId } = request;
  findAccount(data, { side: 'client', id: clientId });
  const membership = membershipOf(data, clientId, today(shop));
  const { current } = membership;
  const status = current && membership.status(current);
  // A member can have one period waiting at most, so this is refused before the state of the
  // current one is looked at.
  if (membership.with('UPCOMING').length > 0) throw refusal('SUB_ALREADY_QUEUED');
  if (status === 'FROZEN') throw refusal('SUB_FROZEN');
  if (status === 'ACTIVE' && !request.confirmActive) throw refusal('SUB_ACTIVE_CONFIRM');
  const plan = find(data.gymPlans, request.planId, 'Plan');
  if (!plan.active)
    throw conflict({
      en: `"${plan.name}" is no longer sold.`,
      ar: `لم تعد باقة «${plan.name}» معروضة للبيع.`,
    });
  if (plan.price <= 0)
    throw conflict({
      en: `Set the price of "${plan.name}" first.`,
      ar: `حدّد سعر باقة «${plan.name}» أولاً.`,
    });
  refuseUnlessShown(request.shown, plan.price, () => plan);

  const startDate = firstDay(shop, request, status === 'ACTIVE', current);
  const endDate = periodEnd(startDate, plan);
  // The overlap test below presumes that a period ends no earlier than it starts, so a pair of
  // dates in the wrong order must stop here.
  if (endDate < startDate)
    throw badRequest({
      en: 'No subscription can begin as late as that.',
      ar: 'لا يمكن أن يبدأ الاشتراك في تاريخ بعيد كهذا.',
    });
  // Both ends count as taken: a period ending on 31 January collides with one starting that day,
  // but not with one starting on 1 February. Cancelled and used up periods block nothing.
  const isTaken = (each: StoredSubscription) =>
    !each.cancelled && !isUsedUp(each) && each.startDate <= endDate && each.endDate >= startDate;
  if (membership.subscriptions.some(isTaken)) throw refusal('SUB_OVERLAP');

  // The sale comes before the subscription because its id is stored there. The line hangs on the
  // first product marked as system, which has to exist, and shows the plan's name instead of that
  // product's.
  const sale = recordSale(shop, {
    clientId,
    items: [
      {
        productId: data.products.find(({ system }) => system)!.id,
        quantity: 1,
        unitPrice: plan.price,
        customName: plan.name,
      },
    ],
    currencyMode: request.currencyMode,
    currencyRate: request.currencyRate,
    paidAmount: request.paidAmount,
    discountType: 'NONE',
    notes: request.notes,
  });
  // The plan's terms are copied, so a later change to the plan leaves what was sold alone. First
  // and last day both count: 1 to 30 January lie 29 days apart and make 30.
  const subscription = data.subscriptions.add({
    id: newId(data, 'subscription'),
    clientId,
    planId: plan.id,
    planName: plan.name,
    startDate,
    endDate,
    totalDays: daysBetween(startDate, endDate) + 1,
    visitsUsed: 0,
    visitLimit: plan.visitLimit ?? null,
    freezeDaysAllowed: plan.freezeDaysAllowed,
    maxFreezes: plan.maxFreezes,
    graceDays: plan.graceDays,
    freezes: [],
    cancelled: false,
    endedOn: null,
    past: false,
    saleId: sale.id,
  });
  // Read again, since the membership above was built before this subscription was added.
  membershipOf(data, clientId, today(shop)).putAway();
  logEvent(shop, current ? 'RENEWED' : 'CREATED', clientId, plan.name);
  return subscription;
}

/**
 * A day asked for by name wins over everything else. Otherwise a running subscription, or the wish
 * to continue from the previous end, gives the day after that end: 31 March leads to 1 April. For
 * a subscription long expired that day can lie in the past. In all other cases it is today.
 */
function firstDay(
  shop: Shop,
  { startDate, fromPreviousEnd }: SubscriptionRequest,
  isRunning: boolean,
  current: StoredSubscription | null,
): string {
  if (startDate) return startDate;
  return current && (fromPreviousEnd || isRunning) ? addDays(current.endDate, 1) : today(shop);
}

/** Going beyond what the plan or the door allows is for administrators. */
export function checkOverride({ user }: Shop, override: boolean): void {
  if (override && user.role !== 'ADMIN') throw forbidden();
}

const findSubscription = (data: StoreData, id: number) =>
  find(data.subscriptions, id, 'Subscription');

export function freeze(shop: Shop, id: number, reason: string, override: boolean): void {
  checkOverride(shop, override);
  const subscription = findSubscription(shop.data, id);
  const { clientId, freezes, maxFreezes, freezeDaysAllowed } = subscription;
  const status = membershipOf(shop.data, clientId, today(shop)).status(subscription);
  if (status === 'FROZEN')
    throw conflict({ en: 'This subscription is frozen already.', ar: 'هذا الاشتراك مجمّد من قبل.' });
  // An upcoming subscription gets past this and can be frozen before it starts; unfreeze allows
  // for that.
  if (status === 'EXPIRED' || status === 'CANCELLED')
    throw conflict({ en: 'This subscription is over.', ar: 'هذا الاشتراك منتهٍ.' });
  // Either limit is enough. With 2 freezes and 10 days allowed, two short freezes rule out a
  // third, and a single one of 10 days rules out the second.
  const isSpent = freezes.length >= maxFreezes || freezeDaysUsed(subscription) >= freezeDaysAllowed;
  if (isSpent && !override)
    throw conflict({
      en: 'The plan allows no further freezing.',
      ar: 'لا تسمح الباقة بتجميد آخر.',
    });
  freezes.push({
    fromDate: today(shop),
    toDate: null,
    days: null,
    reason: reason.trim(),
    override,
  });
  logEvent(shop, 'FROZEN', clientId, subscription.planName, reason.trim());
}

/** The days that were lost come back at the end. */
export function unfreeze(shop: Shop, id: number): void {
  const subscription = findSubscription(shop.data, id);
  const running = runningFreeze(subscription);
  if (!running)
    throw conflict({ en: 'This subscription is not frozen.', ar: 'هذا الاشتراك غير مجمّد.' });
  // Must be worked out before endFreeze writes the days of this freeze.
  const allowed = subscription.freezeDaysAllowed - freezeDaysUsed(subscription);
  const lost = daysBetween(running.fromDate, shop.now);
  // With 10 days allowed, 4 used and 9 lost, only 6 come back; a freeze made by override gives
  // back all 9. The floor of 0 matters once an override has gone past the allowance, or the end
  // would move forward.
  const days = running.override ? lost : Math.min(lost, Math.max(allowed, 0));
  // The freeze began before the period did, so the whole period shifts and keeps its length.
  // Otherwise only the end moves.
  if (subscription.startDate > running.fromDate) {
    subscription.startDate = addDays(subscription.startDate, days);
  }
  subscription.endDate = addDays(subscription.endDate, days);
  endFreeze(shop, running, days);
  makeRoom(shop, subscription, addDays(subscription.endDate, 1));
  logEvent(shop, 'UNFROZEN', subscription.clientId, subscription.planName);
}

function endFreeze(shop: Shop, running: StoredFreeze, days: number): void {
  running.toDate = today(shop);
  running.days = days;
}

/** A renewal that waited behind a frozen subscription begins no earlier than on this day. */
function makeRoom({ data }: Shop, { id, clientId, startDate }: StoredSubscription, from: string) {
  // Goes from the earliest renewal to the latest. Each one moved sets the first free day for the
  // next, and the first that already starts late enough ends the walk, as those after it start no
  // earlier. Nothing is moved to an earlier day.
  const waiting = data.subscriptions
    .where({ clientId })
    .filter((each) => each.id !== id && !each.cancelled && each.startDate >= startDate)
    .sort((a, b) => (a.startDate < b.startDate ? -1 : 1));
  for (const each of waiting) {
    if (each.startDate >= from) return;
    moveTo(each, from);
    from = addDays(each.endDate, 1);
  }
}

/** Money and debt stay as they are until the sale is returned. */
export function cancelSubscription(shop: Shop, id: number, reason: string): void {
  const subscription = findSubscription(shop.data, id);
  if (subscription.cancelled)
    throw conflict({
      en: 'This subscription has already been cancelled.',
      ar: 'هذا الاشتراك ملغى من قبل.',
    });
  const day = today(shop);
  const running = runningFreeze(subscription);
  // The days of the freeze are noted but not added to the end, since the period is over. A renewal
  // whose start went by during the freeze now begins today.
  if (running) {
    endFreeze(shop, running, daysBetween(running.fromDate, day));
    makeRoom(shop, subscription, day);
  }
  subscription.cancelled = true;
  // A subscription that had already run out keeps its own end and gets no earlier one.
  if (!subscription.endedOn && subscription.endDate > day) subscription.endedOn = day;
  logEvent(shop, 'CANCELLED', subscription.clientId, subscription.planName, reason.trim());
}
