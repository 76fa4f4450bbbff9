/*
 * Translates between a plan as the server takes it and a plan as it is typed. The form adds a
 * switch for visits and one for freezing, derived when a plan or template is read in and applied
 * again when the request is built. Between the two, a fault check decides whether saving may go
 * on; the request builder itself turns empty numbers into 0 and does not complain.
 */
import { periodEnd } from '../../../core/days/calendar';
import type { TextKey } from '../../../core/i18n/dictionary';
import type { PlanRequest, SubscriptionPlan } from '../../../core/records/gym';
import type { Day } from '../../../core/records/values';

/** A plan as it is typed; null is an empty field. What is switched off keeps its numbers. */
export interface PlanForm {
  name: string;
  durationValue: number | null;
  durationUnit: SubscriptionPlan['durationUnit'];
  hasVisitLimit: boolean;
  visitLimit: number | null;
  price: number | null;
  allowFreeze: boolean;
  freezeDaysAllowed: number | null;
  maxFreezes: number | null;
  graceDays: number | null;
  active: boolean;
}

/**
 * What a template decides; name, price and active are left to the form.
 */
type PlanTerms = Omit<PlanRequest, 'name' | 'price' | 'active'>;

const monthly = { durationValue: 1, durationUnit: 'MONTH', visitLimit: null } as const;
const noFreezing = { freezeDaysAllowed: 0, maxFreezes: 0, graceDays: 0 };

/** What gyms usually sell. */
export const PLAN_TEMPLATES: readonly { name: TextKey; terms: PlanTerms }[] = [
  {
    name: 'gymTplMonthly',
    terms: { ...monthly, freezeDaysAllowed: 7, maxFreezes: 1, graceDays: 3 },
  },
  {
    name: 'gymTplQuarterly',
    terms: { ...monthly, durationValue: 3, freezeDaysAllowed: 15, maxFreezes: 2, graceDays: 3 },
  },
  {
    name: 'gymTplHalfYear',
    terms: { ...monthly, durationValue: 6, freezeDaysAllowed: 30, maxFreezes: 3, graceDays: 5 },
  },
  {
    name: 'gymTplYearly',
    terms: { ...monthly, durationValue: 12, freezeDaysAllowed: 45, maxFreezes: 4, graceDays: 7 },
  },
  { name: 'gymTplVisits12', terms: { ...monthly, ...noFreezing, visitLimit: 12 } },
  {
    name: 'gymTplDay',
    terms: { ...noFreezing, durationValue: 1, durationUnit: 'DAY', visitLimit: 1 },
  },
];

/**
 * Typed by the keys of the form, so a new field does not compile until it has a name here. Length
 * and unit share one.
 */
export const planFieldNames: Record<keyof PlanForm, TextKey> = {
  name: 'gymPlanName',
  durationValue: 'gymDuration',
  durationUnit: 'gymDuration',
  hasVisitLimit: 'gymSecVisitsTitle',
  visitLimit: 'gymVisitLimit',
  price: 'gymPrice',
  allowFreeze: 'gymSecFreezeTitle',
  freezeDaysAllowed: 'gymFreezeDaysTotal',
  maxFreezes: 'gymFreezeTimesMax',
  graceDays: 'gymGraceDays',
  active: 'gymSecActiveTitle',
};

/**
 * Number accepts the price as a number or as numeric text.
 */
export const formOf = (plan: PlanRequest): PlanForm => ({
  ...termsOf(plan),
  name: plan.name,
  price: Number(plan.price),
  active: plan.active,
});

/**
 * The switches follow from the numbers: a visit limit of null turns visits off, and 0 freeze days
 * turn freezing off.
 */
export const termsOf = (terms: PlanTerms): Omit<PlanForm, 'name' | 'price' | 'active'> => ({
  durationValue: terms.durationValue,
  durationUnit: terms.durationUnit,
  hasVisitLimit: terms.visitLimit != null,
  visitLimit: terms.visitLimit ?? null,
  allowFreeze: terms.freezeDaysAllowed > 0,
  freezeDaysAllowed: terms.freezeDaysAllowed,
  maxFreezes: terms.maxFreezes,
  graceDays: terms.graceDays,
});

/** Why the plan cannot be saved yet. */
export function planFault(form: PlanForm): TextKey | null {
  // The first fault found is the one reported, in this order.
  if (!form.name.trim()) return 'gymNameRequired';
  if (!form.durationValue || form.durationValue < 0) return 'gymInvalidDuration';
  // Checked only while the limit is switched on, so a leftover number cannot block saving.
  if (form.hasVisitLimit && (!form.visitLimit || form.visitLimit < 0)) return 'gymInvalidVisits';
  // An empty price is a fault, but 0 passes.
  if (form.price === null || form.price < 0) return 'gymInvalidAmount';
  return null;
}

/**
 * Numbers behind a switch that is off are dropped here. With freezing on, an empty or zero
 * maxFreezes is sent as 1; with it off, 0 is sent even if the form still holds 2.
 */
export const planRequest = (form: PlanForm): PlanRequest => ({
  name: form.name.trim(),
  durationValue: form.durationValue ?? 0,
  durationUnit: form.durationUnit,
  price: form.price ?? 0,
  visitLimit: (form.hasVisitLimit && form.visitLimit) || null,
  freezeDaysAllowed: (form.allowFreeze && form.freezeDaysAllowed) || 0,
  maxFreezes: form.allowFreeze ? Math.max(form.maxFreezes ?? 0, 1) : 0,
  graceDays: form.graceDays ?? 0,
  active: form.active,
});

/** Beyond it no calendar helps. */
const MOST = 9999;

/** Nobody sells half a day, or less than none. */
export const counted = (value: number | null): number | null =>
  value === null ? null : Math.min(Math.max(Math.trunc(value), 0), MOST);

/** The last day of a plan that is sold today; none while its length is no length. */
export function exampleEnd({ durationValue, durationUnit }: PlanForm, today: Day): Day | null {
  // Covers null and 0 as well as lengths past the limit, so periodEnd gets a length from 1 to
  // 9999.
  if (!durationValue || durationValue < 1 || durationValue > MOST) return null;
  return periodEnd(today, { durationValue, durationUnit });
}
