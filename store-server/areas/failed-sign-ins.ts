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
  /** Guesses that are being looked at, by address: nobody else shall wait for them. */
  private readonly underWay = new Map<string, number>();
  private readonly now: () => number;

  constructor(now = () => performance.now()) {
    this.now = now;
  }

  /** One more guess, or a refusal; `done` says when it was looked at. */
  note(username: string, address: string): void {
    const key = keyOf(username, address);
    const { count, at } = this.failures.get(key) ?? { count: 0, at: 0 };
    const pause =
      count < freeFailures ? 0 : Math.min(1000 * 2 ** (count - freeFailures), longestPauseMs);
    const left = Math.ceil((at + pause - this.now()) / 1000);
    if (pause > 0 && left > 0) throw wait(left);
    const underWay = this.underWay.get(address) ?? 0;
    if (underWay >= freeFailures) throw wait(1);
    this.underWay.set(address, underWay + 1);
    this.failures.delete(key);
    this.failures.set(key, { count: count + 1, at: this.now() });
    const [oldest] = this.failures.keys();
    if (this.failures.size > remembered) this.failures.delete(oldest!);
  }

  done(address: string): void {
    const left = this.underWay.get(address)! - 1;
    if (left > 0) this.underWay.set(address, left);
    else this.underWay.delete(address);
  }

  forget(username: string, address: string): void {
    this.failures.delete(keyOf(username, address));
  }
}

const wait = (seconds: number) =>
  new Refusal(429, {
    en: `Too many failed attempts. Try again in ${seconds} s.`,
    ar: `محاولات فاشلة كثيرة. حاول من جديد بعد ${seconds} ثانية.`,
  });

const keyOf = (username: string, address: string): string =>
  `${address} ${username.trim().toLowerCase()}`;
