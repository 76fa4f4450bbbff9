import type {
  CheckInVerdict,
  MemberEvent,
  MemberProfile,
  Subscription,
  SubscriptionPlan,
  SubscriptionStatus,
} from '../../../src/app/core/records/gym';
import { addDays, daysBetween, sum } from '../../money.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { Table } from '../../table.ts';

export interface GymData {
  gymPlans: SubscriptionPlan[];
  gymProfiles: StoredProfile[];
  subscriptions: Table<StoredSubscription>;
  checkIns: Table<StoredCheckIn>;
  gymEvents: Table<StoredEvent>;
}

export const noGym = (): GymData => ({
  gymPlans: [],
  gymProfiles: [],
  subscriptions: new Table<StoredSubscription>({ by: ['clientId', 'past', 'saleId'] }),
  checkIns: new Table<StoredCheckIn>({
    by: ['clientId', 'checkedInAt'],
    also: ['admitted', 'checkedOutAt'],
  }),
  gymEvents: new Table<StoredEvent>({ by: ['clientId'] }),
});

/** What the client's account has no place for; its id is the client's. */
export type StoredProfile = Omit<MemberProfile, 'name' | 'phone' | 'address'> & { id: number };

/** The limits are those of the plan at the sale. */
export interface StoredSubscription extends Pick<
  Subscription,
  'planId' | 'planName' | 'startDate' | 'endDate' | 'totalDays' | 'visitsUsed'
> {
  id: number;
  clientId: number;
  visitLimit: number | null;
  freezeDaysAllowed: number;
  maxFreezes: number;
  graceDays: number;
  freezes: StoredFreeze[];
  cancelled: boolean;
  /** The day it was cancelled or its last visit was used, where that came before its end. */
  endedOn: string | null;
  /** Over, and followed by another one: only the member's own history still shows it. */
  past: boolean;
  saleId: number;
}

export interface StoredFreeze {
  fromDate: string;
  toDate: string | null;
  /** What it added to the end. */
  days: number | null;
  reason: string;
  /** May add more days than the plan allows. */
  override: boolean;
}

export interface StoredCheckIn {
  id: number;
  clientId: number;
  planName: string | null;
  checkedInAt: string;
  checkedOutAt: string | null;
  admitted: boolean;
  result: CheckInVerdict;
}

export interface StoredEvent extends MemberEvent {
  id: number;
  clientId: number;
}

export function logEvent(
  { data, now, user }: Shop,
  type: MemberEvent['type'],
  clientId: number,
  ...details: (string | null | undefined)[]
): void {
  data.gymEvents.append({
    id: newId(data, 'gymEvent'),
    clientId,
    type,
    createdAt: now,
    username: user.username,
    details: details.filter((text) => text).join(' · '),
  });
}

export const runningFreeze = ({ freezes }: StoredSubscription): StoredFreeze | undefined =>
  freezes.find(({ toDate }) => toDate === null);

export const freezeDaysUsed = ({ freezes }: StoredSubscription): number =>
  sum(freezes, ({ days }) => days ?? 0);

export const isUsedUp = ({ visitLimit, visitsUsed }: StoredSubscription): boolean =>
  visitLimit !== null && visitsUsed >= visitLimit;

/** Begins it on another day, for as long as before. */
export function moveTo(subscription: StoredSubscription, firstDay: string): void {
  const by = daysBetween(subscription.startDate, firstDay);
  subscription.startDate = firstDay;
  subscription.endDate = addDays(subscription.endDate, by);
}

const isRunning: SubscriptionStatus[] = ['ACTIVE', 'FROZEN', 'GRACE'];
const isOver: SubscriptionStatus[] = ['EXPIRED', 'CANCELLED'];

/** How the subscriptions of one member stand on a day. */
export class Membership {
  readonly subscriptions: StoredSubscription[];
  private readonly day: string;

  constructor(subscriptions: StoredSubscription[], day: string) {
    this.subscriptions = subscriptions;
    this.day = day;
  }

  status(subscription: StoredSubscription): SubscriptionStatus {
    const { day } = this;
    const { startDate, endDate, graceDays } = subscription;
    if (subscription.cancelled) return 'CANCELLED';
    if (runningFreeze(subscription)) return 'FROZEN';
    const others = this.subscriptions.filter(({ cancelled }) => !cancelled);
    // What comes after a frozen one waits for its end, which moves.
    const waits = others.some((other) => other.startDate < startDate && runningFreeze(other));
    if (startDate > day || waits) return 'UPCOMING';
    if (isUsedUp(subscription)) return 'EXPIRED';
    if (endDate >= day) return 'ACTIVE';
    const isFollowed = others.some(
      (other) => other.startDate > startDate && other.startDate <= day,
    );
    return !isFollowed && addDays(endDate, graceDays) >= day ? 'GRACE' : 'EXPIRED';
  }

  /** The one that the member comes with, comes with next, or came with last. */
  get current(): StoredSubscription | null {
    for (const status of [...isRunning, 'UPCOMING'] as const) {
      const found = this.with(status).sort((a, b) => (a.startDate < b.startDate ? -1 : 1))[0];
      if (found) return found;
    }
    return this.endedLast;
  }

  /** There are days still to come that were sold. */
  get isUnfinished(): boolean {
    const statuses = this.subscriptions.map((each) => this.status(each));
    return statuses.some((status) => ['ACTIVE', 'FROZEN', 'UPCOMING'].includes(status));
  }

  with(status: SubscriptionStatus): StoredSubscription[] {
    return this.subscriptions.filter((each) => this.status(each) === status);
  }

  /** Leaves what is over and was followed by another one to the member's own history. */
  putAway(): void {
    const last = this.endedLast;
    for (const each of this.subscriptions) {
      each.past = each !== last && isOver.includes(this.status(each));
    }
  }

  private get endedLast(): StoredSubscription | null {
    const end = (each: StoredSubscription) => each.endedOn ?? each.endDate;
    const over = this.subscriptions.filter((each) => isOver.includes(this.status(each)));
    return over.reduce<StoredSubscription | null>(
      (last, each) => (last && end(last) > end(each) ? last : each),
      null,
    );
  }

  reply(subscription: StoredSubscription, amountDue: number): Subscription {
    const { id, endDate, freezes } = subscription;
    const frozenSince = runningFreeze(subscription)?.fromDate ?? null;
    return {
      id,
      number: id,
      planId: subscription.planId,
      planName: subscription.planName,
      status: this.status(subscription),
      startDate: subscription.startDate,
      endDate,
      daysLeft: daysBetween(frozenSince ?? this.day, endDate),
      totalDays: subscription.totalDays,
      visitsUsed: subscription.visitsUsed,
      visitLimit: subscription.visitLimit,
      freezeDaysAllowed: subscription.freezeDaysAllowed,
      freezeDaysUsed: freezeDaysUsed(subscription),
      maxFreezes: subscription.maxFreezes,
      freezesUsed: freezes.length,
      frozenSince,
      amountDue,
      saleId: subscription.saleId,
    };
  }
}

export const membershipOf = (data: StoreData, clientId: number, day: string): Membership =>
  new Membership(data.subscriptions.where({ clientId }), day);

/** What is still open on sales, by their number. All of them, unless some are named. */
export const openOn = (data: StoreData, saleIds?: number[]): Map<number, number> =>
  data.sales.totals('id', 'remainder', { id: saleIds, paymentStatus: ['PARTIAL', 'UNPAID'] });
