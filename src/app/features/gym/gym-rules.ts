import { calendarDayKey } from '../../core/days/days';
import type {
  CheckInVerdict,
  MemberProfile,
  Subscription,
  SubscriptionStatus,
} from '../../core/records/gym';
import type { DateTime, Day } from '../../core/records/values';

/** How every page of the gym paints a state. */
export type GymTone = 'ok' | 'warn' | 'bad' | 'info' | 'muted';

const statusTones: Record<SubscriptionStatus, GymTone> = {
  UPCOMING: 'info',
  ACTIVE: 'ok',
  FROZEN: 'info',
  GRACE: 'warn',
  EXPIRED: 'bad',
  CANCELLED: 'muted',
};

const resultTones: Record<CheckInVerdict, GymTone> = {
  ALLOWED: 'ok',
  ALLOWED_DEBT: 'warn',
  GRACE: 'warn',
  OVERRIDE: 'warn',
  DENIED_EXPIRED: 'bad',
  DENIED_FROZEN: 'info',
  DENIED_UPCOMING: 'info',
  DENIED_NONE: 'bad',
  ALREADY_CHECKED_IN: 'info',
};

/** A newer server may know states that this page does not. */
export const statusTone = (status: SubscriptionStatus): GymTone => statusTones[status] ?? 'muted';
export const resultTone = (result: CheckInVerdict): GymTone => resultTones[result] ?? 'bad';

/** From here on a renewal is talked about. */
export const SOON_DAYS = 7;

export function daysTone({ status, daysLeft }: Pick<Subscription, 'status' | 'daysLeft'>): GymTone {
  if (status === 'FROZEN' || status === 'UPCOMING') return 'info';
  if (status === 'EXPIRED' || status === 'CANCELLED' || daysLeft <= 0) return 'bad';
  return status === 'GRACE' || daysLeft <= SOON_DAYS ? 'warn' : 'ok';
}

/** A part in per cent, from 0 to 100; 0 of nothing. */
export function percentOf(part: number, whole: number | null | undefined): number {
  return whole ? Math.min(Math.max(Math.round((part / whole) * 100), 0), 100) : 0;
}

/** The share of days that are left. */
export const daysPercent = ({
  daysLeft,
  totalDays,
}: Pick<Subscription, 'daysLeft' | 'totalDays'>): number => percentOf(daysLeft, totalDays);

/** One or two letters for somebody without a picture. */
export function initials(name: string | null | undefined): string {
  const [first, second] = (name ?? '').trim().split(/\s+/);
  if (!first) return '?';
  return second ? [...first][0]! + [...second][0]! : [...first].slice(0, 2).join('');
}

/** A colour that a name keeps on every page. */
export function avatarHue(name: string | null | undefined): number {
  return [...(name ?? '')].reduce((hue, char) => (hue * 31 + char.charCodeAt(0)) % 360, 0);
}

/** A chat with a phone number, its first message written; none without digits to call. */
export function whatsappLink(
  phone: string | null | undefined,
  message: string,
  linkBase: string,
): string | null {
  const digits = (phone ?? '').replace(/[^0-9]/g, '');
  if (!digits) return null;
  const number = /^09\d{8}$/.test(digits) ? `963${digits.slice(1)}` : digits.replace(/^00/, '');
  return `${linkBase}${number}?text=${encodeURIComponent(message)}`;
}

/** A text for a message: nothing but the values in its places. */
export function messageText(text: string, values: Record<string, string>): string {
  return text.replace(/\{(\w+)\}/g, (place, name: string) => values[name] ?? place);
}

export const todayIsoDate = (): Day => calendarDayKey(new Date());

/** 18:42 */
export const time = (at: DateTime | null | undefined): string => at?.slice(11, 16) ?? '';

export const blankMemberProfile = (name = ''): MemberProfile => ({
  name,
  phone: null,
  address: null,
  birthDate: null,
  gender: null,
  emergencyName: null,
  emergencyPhone: null,
  healthNotes: null,
  notes: null,
});
