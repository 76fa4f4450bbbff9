import { computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { catchError, EMPTY, map, Subject, switchMap } from 'rxjs';

import { ShareholderService } from '../../../core/data/shareholder.service';
import { calendarDayKey } from '../../../core/days/days';
import type { Shareholder, ShareholderTransaction } from '../../../core/records/equity';
import type { Day } from '../../../core/records/values';
import { WholeList } from '../../../ui/list/whole-list';

/** Cash that the owners have put into the business, or taken out of it. The days are the page's. */
export class OwnerCashList {
  private readonly shareholders = inject(ShareholderService);

  /** As text, as a choice has it; empty for all partners. */
  readonly partnerFilterId = signal('');
  /** Empty for all. */
  readonly statusFilter = signal('');
  readonly list = new WholeList(
    () =>
      this.shareholders
        .getCashMovingTransactions(
          this.filterFrom() || '1970-01-01',
          this.filterTo() || calendarDayKey(new Date()),
          this.type === 'WITHDRAWAL',
        )
        .pipe(map((all) => all.filter(({ type }) => type === this.type))),
    (moved) => {
      const id = this.partnerFilterId();
      const wanted = this.statusFilter();
      return moved.filter(
        ({ shareholderId, status }) =>
          (!id || String(shareholderId) === id) && (!wanted || status === wanted),
      );
    },
  );
  private readonly live = computed(() =>
    this.list.rows().filter(({ status }) => status !== 'CANCELLED'),
  );
  readonly liveCount = computed(() => this.live().length);
  readonly totalBase = computed(() =>
    this.live().reduce((total, { baseAmount }) => total + baseAmount, 0),
  );

  private readonly partnersAsked = new Subject<void>();
  readonly partners = toSignal(
    this.partnersAsked.pipe(
      switchMap(() => this.shareholders.getAll().pipe(catchError(() => EMPTY))),
    ),
    { initialValue: [] as Shareholder[] },
  );
  private loadedDays = '';

  constructor(
    readonly type: ShareholderTransaction['type'],
    private readonly filterFrom: () => Day | '',
    private readonly filterTo: () => Day | '',
  ) {
    // Also from the quick actions, and from a dialog that was closed before the reply came.
    this.shareholders.cashChanges$.pipe(takeUntilDestroyed()).subscribe(() => this.load());
  }

  load(): void {
    this.loadedDays = this.days();
    this.list.load();
    // A contribution can bring a new partner.
    this.partnersAsked.next();
  }

  /** For days that were changed on the other tab, and for a list that is empty or failed to come. */
  catchUp(): void {
    if (this.days() !== this.loadedDays || this.list.all().length === 0) this.load();
  }

  partnerName(id: number): string {
    return this.partners().find((partner) => partner.id === id)?.name ?? `#${id}`;
  }

  private days(): string {
    return `${this.filterFrom()} ${this.filterTo()}`;
  }
}
