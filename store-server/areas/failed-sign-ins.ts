import { Refusal } from '../refusals.ts';

const freeFailures = 5;
const longestPauseMs = 60_000;
/** Guesses from everywhere must not fill the memory. */
const remembered = 1000;

/**
 * Slows down whoever guesses passwords. Only the address that he guesses from has to wait: a guest on the
 * shop's network locks nobody out.
 */
export class FailedSignIns {
  private readonly failures = new Map<string, { count: number; at: number }>();
  private readonly now: () => number;

  constructor(now = () => performance.now()) {
    this.now = now;
  }

  refuseHaste(username: string, address: string): void {
    const known = this.failures.get(keyOf(username, address));
    if (!known || known.count < freeFailures) return;
    const pause = Math.min(1000 * 2 ** (known.count - freeFailures), longestPauseMs);
    const left = Math.ceil((known.at + pause - this.now()) / 1000);
    if (left <= 0) return;
    throw new Refusal(429, {
      en: `Too many failed attempts. Try again in ${left} s.`,
      ar: `محاولات فاشلة كثيرة. حاول من جديد بعد ${left} ثانية.`,
    });
  }

  note(username: string, address: string): void {
    const key = keyOf(username, address);
    const count = (this.failures.get(key)?.count ?? 0) + 1;
    this.failures.delete(key);
    this.failures.set(key, { count, at: this.now() });
    const [oldest] = this.failures.keys();
    if (this.failures.size > remembered) this.failures.delete(oldest!);
  }

  forget(username: string, address: string): void {
    this.failures.delete(keyOf(username, address));
  }
}

const keyOf = (username: string, address: string): string =>
  `${address} ${username.trim().toLowerCase()}`;
