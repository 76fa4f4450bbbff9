/*
 * Loads a partner's statement and his ownership history as two separate resources that follow the
 * partner's id. A change of days fetches the statement again but not the history. It injects its
 * service, so it has to be created in an injection context.
 */
import { computed, inject, type Signal, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';

import { ShareholderService } from '../../../../core/data/shareholder.service';
import type { Day } from '../../../../core/records/values';
import { LastDay } from '../last-day';

/** What one partner has in the business over some days, and his shares over time. */
export class PartnerAccount {
  private readonly service = inject(ShareholderService);

  readonly from = signal<Day | ''>(`${new Date().getFullYear()}-01-01`);
  private readonly lastDay = new LastDay();
  readonly to = this.lastDay.day;

  private readonly statement = rxResource({
    params: () => {
      const id = this.partnerId();
      // Undefined parameters keep the resource idle, so nothing is requested until a partner is
      // chosen.
      return id === undefined ? undefined : { id, from: this.from(), to: this.to() };
    },
    stream: ({ params: { id, from, to } }) => this.service.getStatement(id, from, to),
  });
  private readonly history = rxResource({
    params: () => this.partnerId(),
    stream: ({ params: id }) => this.service.getOwnershipHistory(id),
  });

  /** Null while it is not known. */
  readonly movements = computed(() =>
    this.statement.hasValue() ? (this.statement.value() ?? null) : null,
  );
  readonly isLoading = this.statement.isLoading;
  readonly periods = computed(() =>
    this.history.hasValue() ? (this.history.value() ?? null) : null,
  );
  readonly failed = computed(() => !!(this.statement.error() ?? this.history.error()));

  constructor(private readonly partnerId: Signal<number | undefined>) {}

  /** The partner's money has moved. */
  reload(): void {
    // Catching up comes first so that the request covers the new day. If the day stays the same,
    // the parameters do not change, and only the explicit reload fetches again.
    this.lastDay.catchUp();
    this.statement.reload();
  }

  /** So have the shares. */
  reloadAll(): void {
    this.reload();
    this.history.reload();
  }
}
