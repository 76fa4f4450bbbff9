import type { Revised } from './server';
import type { CurrencyCode, DateTime, Day } from './values';

/** What a gym sells. Prices and debts in these records are in the base currency. */
export interface SubscriptionPlan extends Revised {
  id: number;
  name: string;
  /** Length of the period in `durationUnit`, from 1. */
  durationValue: number;
  durationUnit: 'MONTH' | 'DAY';
  /** Of the whole period; 0 while nobody has set it, and then it cannot be sold. */
  price: number;
  /** None: as often as the member likes. */
  visitLimit?: number | null;
  freezeDaysAllowed: number;
  maxFreezes: number;
  /** Days after the end on which the member is still let in. */
  graceDays: number;
  /** Others are no longer offered; what was sold of them goes on. */
  active: boolean;
}

export type PlanRequest = Omit<SubscriptionPlan, 'id' | 'revision'>;

export type SubscriptionStatus =
  'UPCOMING' | 'ACTIVE' | 'FROZEN' | 'GRACE' | 'EXPIRED' | 'CANCELLED';

/** One bought period of one member. */
export interface Subscription {
  id: number;
  number: number;
  planId: number;
  planName: string;
  status: SubscriptionStatus;
  /** First and last day. */
  startDate: Day;
  endDate: Day;
  /** 0 on the last day, negative after it. */
  daysLeft: number;
  totalDays: number;
  visitsUsed: number;
  visitLimit?: number | null;
  freezeDaysAllowed: number;
  freezeDaysUsed: number;
  maxFreezes: number;
  freezesUsed: number;
  frozenSince?: Day | null;
  /** Still open on its sale. */
  amountDue: number;
  saleId?: number | null;
}

export interface SubscriptionRequest {
  clientId: number;
  planId: number;
  /** Null: right after the present one, or today. */
  startDate: Day | null;
  /** Begins on the day after the old end, however long ago that was. */
  fromPreviousEnd: boolean;
  /** In `currencyMode`; the rest is owed. */
  paidAmount: number;
  currencyMode: CurrencyCode;
  currencyRate: number;
  shiftId: number | null;
  notes?: string;
  /** Somebody knows that the present one still runs. */
  confirmActive?: boolean;
  /** The plan's price on the screen. */
  shown?: number | null;
}

/** A client account that has, or had, a subscription. */
export interface Member {
  clientId: number;
  name: string;
  phone?: string | null;
  current?: Subscription | null;
}

export interface MemberProfile {
  name: string;
  phone: string | null;
  address: string | null;
  birthDate: Day | null;
  gender: 'MALE' | 'FEMALE' | null;
  emergencyName: string | null;
  emergencyPhone: string | null;
  healthNotes: string | null;
  notes: string | null;
}

export interface MemberEvent {
  type: 'CREATED' | 'RENEWED' | 'FROZEN' | 'UNFROZEN' | 'CANCELLED' | 'OVERRIDE';
  createdAt: DateTime;
  username: string;
  details: string;
}

export interface MemberFreeze {
  fromDate: Day;
  /** None while it lasts, as are the days. */
  toDate?: Day | null;
  days?: number | null;
  reason: string;
}

/** All that the gym knows of a member; lists begin with the newest. */
export interface MemberDetail {
  member: Member;
  profile: (MemberProfile & Revised & { age?: number | null }) | null;
  subscriptions: Subscription[];
  checkIns: CheckIn[];
  checkInsThisMonth: number;
  events: MemberEvent[];
  freezes: MemberFreeze[];
}

/** What the door says. */
export type CheckInVerdict =
  | 'ALLOWED'
  | 'ALLOWED_DEBT'
  | 'GRACE'
  | 'OVERRIDE'
  | 'DENIED_EXPIRED'
  | 'DENIED_FROZEN'
  | 'DENIED_UPCOMING'
  | 'DENIED_NONE'
  | 'ALREADY_CHECKED_IN';

export interface CheckIn {
  id: number;
  clientId: number;
  clientName: string;
  planName?: string | null;
  checkedInAt: DateTime;
  /** Who was let in and has none is in the gym. */
  checkedOutAt?: DateTime | null;
  admitted: boolean;
  result: CheckInVerdict;
}

export interface CheckInResult {
  admitted: boolean;
  result: CheckInVerdict;
  /** The earlier one of the day for who comes again. */
  checkIn: CheckIn;
  /** As it was before this visit. */
  subscription?: Subscription | null;
}

/** A subscription with the member it belongs to. */
export interface GymDashboardRow extends Pick<
  Subscription,
  'id' | 'planName' | 'status' | 'endDate' | 'daysLeft' | 'totalDays' | 'amountDue' | 'frozenSince'
> {
  clientId: number;
  clientName: string;
  clientPhone?: string | null;
}

export interface GymDashboard {
  activeCount: number;
  inGymNow: number;
  checkInsToday: number;
  expiringSoonCount: number;
  totalDue: number;
  expiringSoon: GymDashboardRow[];
  expiredNotRenewed: GymDashboardRow[];
  withDebt: GymDashboardRow[];
  frozen: GymDashboardRow[];
  recentCheckIns: CheckIn[];
}

export const MEMBER_FILTERS = ['ALL', 'ACTIVE', 'EXPIRING', 'EXPIRED', 'FROZEN', 'DEBT'] as const;
export type MemberFilter = (typeof MEMBER_FILTERS)[number];
