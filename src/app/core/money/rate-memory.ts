import { utcDay } from '../days/days';
import type { CurrencyCode } from '../records/values';
import { currentApiBaseUrl } from '../run/run-settings';
import { deviceStorage } from '../storage/device-storage';
import { isCurrencyCode } from './conversion';

const MODE_KEY = 'currency_mode';
const RATE_KEY = 'currency_rate';
const RATE_DATE_KEY = 'currency_rate_date';
/** Followed by the server's address: a device may be moved to another shop. */
const BASE_KEY = 'currency_base_of_';
const SNOOZE_KEY = 'currency_rate_reminder_snooze_until';

const RATE_REMINDER_SNOOZE_MS = 4 * 60 * 60 * 1000;

/** What this device remembers of currencies between runs; whatever does not read well is absent. */
export const rateMemory = {
  mode(): CurrencyCode | null {
    const mode = deviceStorage.read(MODE_KEY);
    return isCurrencyCode(mode) ? mode : null;
  },
  keepMode(mode: CurrencyCode): void {
    deviceStorage.write(MODE_KEY, mode);
  },
  forgetMode(): void {
    deviceStorage.remove(MODE_KEY);
  },

  /** What the store of this server keeps its books in, as it last said. */
  base(): CurrencyCode | null {
    const base = deviceStorage.read(BASE_KEY + currentApiBaseUrl());
    return isCurrencyCode(base) ? base : null;
  },
  keepBase(base: CurrencyCode): void {
    deviceStorage.write(BASE_KEY + currentApiBaseUrl(), base);
  },
  forgetBase(): void {
    deviceStorage.remove(BASE_KEY + currentApiBaseUrl());
  },

  /** Pounds per dollar. */
  rate(): number | null {
    const rate = Number(deviceStorage.read(RATE_KEY));
    return Number.isFinite(rate) && rate > 0 ? rate : null;
  },
  keepRate(rate: number): void {
    deviceStorage.write(RATE_KEY, String(rate));
  },
  /** The day in Greenwich on which somebody last set the rate on this device. */
  rateDate(): string | null {
    return deviceStorage.read(RATE_DATE_KEY);
  },
  keepRateDate(): void {
    deviceStorage.write(RATE_DATE_KEY, utcDay());
  },

  isReminderSnoozed(): boolean {
    const until = Number(deviceStorage.read(SNOOZE_KEY));
    return Number.isFinite(until) && until > Date.now();
  },
  snoozeReminder(): void {
    deviceStorage.write(SNOOZE_KEY, String(Date.now() + RATE_REMINDER_SNOOZE_MS));
  },
  endSnooze(): void {
    deviceStorage.remove(SNOOZE_KEY);
  },
};
