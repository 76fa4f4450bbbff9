/*
 * Loads one member and keeps the detail in signals, from which the current and queued
 * subscriptions and the total due are derived. Whoever shares the instance sees the same state.
 * open chooses the member, and each change that the subscription service announces loads the same
 * one again.
 */
import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';

import { SubscriptionService } from '../../../core/data/subscription.service';
import type { MemberDetail, Subscription } from '../../../core/records/gym';
import { NewestReply } from '../../../core/server/newest-reply';

export const queuedOf = (detail: MemberDetail | null): Subscription | null =>
  detail?.subscriptions.find(({ status }) => status === 'UPCOMING') ?? null;

/** The member whose card is open. Nothing of the one before is left on it. */
@Injectable()
export class MemberRecord {
  private readonly subscriptions = inject(SubscriptionService);
  private readonly reply = new NewestReply();

  readonly clientId = signal(0);
  readonly detail = signal<MemberDetail | null>(null);
  readonly loading = signal(false);
  readonly error = signal(false);

  readonly current = computed(() => this.detail()?.member.current ?? null);
  /** A renewal that has been paid for and has not begun. */
  readonly queued = computed(() => queuedOf(this.detail()));
  /** On all subscriptions together, in the base currency. */
  readonly totalDue = computed(() =>
    (this.detail()?.subscriptions ?? []).reduce(
      (total, { amountDue }) => total + (Number(amountDue) || 0),
      0,
    ),
  );

  constructor() {
    inject(DestroyRef).onDestroy(() => this.reply.end());
    this.subscriptions.changes$.pipe(takeUntilDestroyed()).subscribe(() => this.load());
  }

  open(clientId: number): void {
    this.clientId.set(clientId);
    // Emptied here and not in load, so a reload of the same member leaves the card standing until
    // the new detail comes.
    this.detail.set(null);
    this.load();
  }

  load(): void {
    // Each load makes the replies before it void. If member 7 answers after open(8), isAwaited()
    // is false, and neither the detail nor the loading flag of 8 is touched.
    const isAwaited = this.reply.next();
    this.loading.set(true);
    this.subscriptions.member(this.clientId()).subscribe({
      next: (detail) => {
        if (!isAwaited()) return;
        this.loading.set(false);
        this.error.set(false);
        this.detail.set(detail);
      },
      error: () => {
        if (!isAwaited()) return;
        this.loading.set(false);
        // The detail stays as it was, so after a failed reload there may be both an error and an
        // older detail.
        this.error.set(true);
      },
    });
  }
}
