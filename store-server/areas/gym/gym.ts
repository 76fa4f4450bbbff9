/*
 * Ties the gym's web requests to the functions that do the work. Each body is read through a
 * record of field readers before its handler sees it, so the handlers get complete, typed values.
 * Selling, the door and the members' pages live in their own modules; only the plans, a plain
 * list, are changed right here. Every route asks for the same right to the page.
 */
import {
  MEMBER_FILTERS,
  type MemberProfile,
  type PlanRequest,
  type SubscriptionRequest,
} from '../../../src/app/core/records/gym.ts';
import {
  bool,
  currency,
  day,
  filledText,
  id,
  intFrom,
  num,
  numFrom,
  oneOf,
  optional,
  orElse,
  record,
  text,
} from '../../fields.ts';
import { Edited } from '../../revisions.ts';
import { find, route, type Right } from '../../routes.ts';
import { newId, type StoreData } from '../../state.ts';
import { checkIn, checkOut, entriesToday } from './door.ts';
import { findMembers, gymDashboard, memberDetail, profiles, saveProfile } from './members.ts';
import { cancelSubscription, freeze, sellSubscription, unfreeze } from './selling.ts';

const findPlan = (data: StoreData, planId: number) => find(data.gymPlans, planId, 'Plan');

/**
 * Listing the plans and changing one both name this, which ties an edit to the state of the plan
 * that was read.
 */
const plans = new Edited('gymPlan', { read: ({ data }, call) => findPlan(data, call.id) });

/**
 * Enough to open the routes. An override asks for more, and that is checked where it is used.
 */
const needs: Right[] = ['PAGE_SUBSCRIPTIONS'];

/** Days and months of a plan: more would lead beyond the calendar. */
const most = 9999;

/**
 * A visit limit is at least 1 or absent: null means no limit, while 0 would count as used up
 * before the first visit.
 */
const plan = record<PlanRequest>({
  name: filledText,
  durationValue: intFrom(1, most),
  durationUnit: oneOf('MONTH', 'DAY'),
  price: numFrom(0),
  visitLimit: optional(intFrom(1)),
  freezeDaysAllowed: intFrom(0, most),
  maxFreezes: intFrom(0),
  graceDays: intFrom(0, most),
  active: bool,
});

const profile = record<MemberProfile>({
  name: filledText,
  phone: optional(text),
  address: optional(text),
  birthDate: optional(day),
  gender: optional(oneOf('MALE', 'FEMALE')),
  emergencyName: optional(text),
  emergencyPhone: optional(text),
  healthNotes: optional(text),
  notes: optional(text),
});

/**
 * Whatever has a fallback may be left out. Without `confirmActive` a sale during a running period
 * is refused until somebody confirms it.
 */
const subscription = record<SubscriptionRequest>({
  clientId: id,
  planId: id,
  startDate: optional(day),
  fromPreviousEnd: orElse(bool, false),
  paidAmount: numFrom(0),
  currencyMode: currency,
  currencyRate: num,
  shiftId: optional(id),
  notes: orElse(text, ''),
  confirmActive: orElse(bool, false),
  shown: optional(num),
});

const reason = orElse(text, '');
/**
 * Left out, it means no: a freeze or a check-in goes beyond the rules only when the request says
 * so.
 */
const override = orElse(bool, false);

/**
 * What `:id` stands for depends on the path: a plan, a subscription, a client under `members`, or
 * an entry under `check-ins`.
 */
export const gymRoutes = [
  route('GET', '/subscriptions/plans', { needs, gives: plans }, ({ data }) => data.gymPlans),
  route('POST', '/subscriptions/plans', { needs, body: plan }, ({ data }, { body }) => {
    data.gymPlans.push({ id: newId(data, 'gymPlan'), ...body });
  }),
  route('PUT', '/subscriptions/plans/:id', { needs, body: plan, edits: plans }, (shop, call) => {
    // Changes the plan in place. Subscriptions already sold carry their own name, limits and days
    // of grace, so they stay as they were.
    Object.assign(findPlan(shop.data, call.id), call.body);
  }),

  route('POST', '/subscriptions', { needs, body: subscription }, (shop, { body }) => {
    sellSubscription(shop, body);
  }),
  route(
    'POST',
    '/subscriptions/:id/freeze',
    { needs, body: record({ reason, override }) },
    (shop, call) => freeze(shop, call.id, call.body.reason, call.body.override),
  ),
  route('POST', '/subscriptions/:id/unfreeze', { needs }, (shop, call) => unfreeze(shop, call.id)),
  route('POST', '/subscriptions/:id/cancel', { needs, body: record({ reason }) }, (shop, call) =>
    cancelSubscription(shop, call.id, call.body.reason),
  ),

  route('GET', '/subscriptions/members', { needs }, (shop, { query }) =>
    findMembers(shop, query.text('search'), query.choice('status', MEMBER_FILTERS, 'ALL')),
  ),
  route('GET', '/subscriptions/members/:id', { needs }, (shop, call) =>
    memberDetail(shop, call.id),
  ),
  route(
    'PUT',
    '/subscriptions/members/:id/profile',
    { needs, body: profile, edits: profiles },
    (shop, call) => saveProfile(shop, call.id, call.body),
  ),

  route('GET', '/subscriptions/check-ins', { needs }, (shop) => entriesToday(shop)),
  route(
    'POST',
    '/subscriptions/check-ins',
    { needs, body: record({ clientId: id, override }) },
    (shop, { body }) => checkIn(shop, body.clientId, body.override),
  ),
  route('POST', '/subscriptions/check-ins/:id/check-out', { needs }, (shop, call) =>
    checkOut(shop, call.id),
  ),
  route('GET', '/subscriptions/dashboard', { needs }, (shop) => gymDashboard(shop)),
];
