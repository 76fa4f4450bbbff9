/*
 * Builds sample gym records for tests, with fixed dates in March 2027. The builders that take a
 * change spread it last, so a test names only the fields it cares about. The samples fit together:
 * plan 1 is the one the subscription names, and client 7 is both the member and the visitor.
 */
import type {
  CheckIn,
  MemberDetail,
  Subscription,
  SubscriptionPlan,
} from '../../../core/records/gym';
import { blankMemberProfile } from '../gym-rules';

export const samplePlan = (change: Partial<SubscriptionPlan> = {}): SubscriptionPlan => ({
  id: 1,
  name: 'Monthly',
  durationValue: 1,
  durationUnit: 'MONTH',
  price: 30,
  visitLimit: null,
  freezeDaysAllowed: 7,
  maxFreezes: 1,
  graceDays: 3,
  active: true,
  ...change,
});

/** Runs through March 2027. */
export const sampleSubscription = (change: Partial<Subscription> = {}): Subscription => ({
  id: 11,
  number: 11,
  planId: 1,
  planName: 'Monthly',
  status: 'ACTIVE',
  startDate: '2027-03-01',
  endDate: '2027-03-31',
  daysLeft: 10,
  totalDays: 31,
  visitsUsed: 4,
  visitLimit: null,
  freezeDaysAllowed: 7,
  freezeDaysUsed: 0,
  maxFreezes: 1,
  freezesUsed: 0,
  frozenSince: null,
  amountDue: 0,
  saleId: 70,
  ...change,
});

/** The first subscription is the one that the member comes with. */
export const sampleMember = (subscriptions: Subscription[] = [], name = 'Rana'): MemberDetail => ({
  member: { clientId: 7, name, phone: '0944210318', current: subscriptions[0] ?? null },
  profile: { ...blankMemberProfile(name), phone: '0944210318', age: null },
  subscriptions,
  checkIns: [],
  checkInsThisMonth: 0,
  events: [],
  freezes: [],
});

/**
 * Admitted and not checked out, so by default the visitor counts as still inside; passing a
 * checkedOutAt makes it a finished visit.
 */
export const sampleEntry = (change: Partial<CheckIn> = {}): CheckIn => ({
  id: 1,
  clientId: 7,
  clientName: 'Rana',
  planName: 'Monthly',
  checkedInAt: '2027-03-21T18:42:00',
  checkedOutAt: null,
  admitted: true,
  result: 'ALLOWED',
  ...change,
});
