import { computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { catchError, EMPTY, map, Subject, switchMap } from 'rxjs';

import { ShareholderService } from '../../../core/data/shareholder.service';
import { calendarDayKey } from '../../../core/days/days';
import type { Shareholder } from '../../../core/records/equity';
import type { Day } from '../../../core/records/values';
import { WholeList } from '../../../ui/list/whole-list';

/** What the owners have put into the business. The days are the page's. */
export class BusinessDeposits {
  private readonly shareholders = inject(ShareholderService);

  /** As text, as a choice has it; empty for all partners. */
  readonly partnerFilterId = signal('');
  readonly list = new WholeList(
    () =>
      this.shareholders
        .getCashMovingTransactions(
          this.filterFrom() || '1970-01-01',
          this.filterTo() || calendarDayKey(new Date()),
        )
        .pipe(map((all) => all.filter(({ type }) => type === 'CONTRIBUTION'))),
    (deposits) => {
      const id = this.partnerFilterId();
      return deposits.filter(({ shareholderId }) => !id || String(shareholderId) === id);
    },
  );
  readonly totalBase = computed(() =>
    this.list.rows().reduce((total, { baseAmount }) => total + baseAmount, 0),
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
    private readonly filterFrom: () => Day | '',
    private readonly filterTo: () => Day | '',
  ) {}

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
