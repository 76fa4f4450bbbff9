import { computed, inject, type Signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { catchError, map, type Observable, of, startWith, switchMap } from 'rxjs';

import { ShareholderService } from '../../../core/data/shareholder.service';
import { utcDay } from '../../../core/days/days';
import type { Shareholder, ShareholderStatementRow } from '../../../core/records/equity';
import type { OwnerChoice } from '../owner-choice/owner-choice';
import { liveProfitShare, ownerAccount } from './owner-account';

const SINCE_EVER = '1970-01-01';

/** What there is to take: the owner's account, and the profit of the whole business. */
export class WithdrawalFigures {
  private readonly shareholders = inject(ShareholderService);

  /** Undefined while it is on its way, null when it cannot be had. */
  private readonly breakdownReply = toSignal(
    this.shareholders.getAvailableToWithdrawBreakdown().pipe(catchError(() => of(null))),
  );
  readonly breakdown = computed(() => this.breakdownReply() ?? null);
  /** Of the owner's statement; null while they are on their way. */
  private readonly rows: Signal<readonly ShareholderStatementRow[] | null>;
  readonly hasRows = computed(() => !!this.rows()?.length);

  readonly profitShare = computed(() => {
    const { owner, activePartners } = this.choice;
    return liveProfitShare(owner(), activePartners().length, this.breakdown());
  });

  private readonly isLoaded = computed(
    () => this.rows() !== null && this.breakdownReply() !== undefined,
  );
  readonly isPending = computed(() => this.choice.owner() !== null && !this.isLoaded());
  /** None for a split, and none when the owner's capital is kept from the user. */
  readonly account = computed(() => {
    const capital = this.choice.owner()?.capitalBalance ?? null;
    if (capital === null || !this.isLoaded()) return null;
    return ownerAccount(capital, this.rows() ?? [], this.profitShare());
  });

  constructor(private readonly choice: OwnerChoice) {
    const rows = toObservable(choice.owner).pipe(
      switchMap((owner) => (owner ? this.statementRows(owner) : of(null))),
    );
    this.rows = toSignal(rows, { initialValue: null });
  }

  /** None when the statement cannot be had: the balance alone is shown then. */
  private statementRows({ id }: Shareholder): Observable<ShareholderStatementRow[] | null> {
    return this.shareholders.getStatement(id, SINCE_EVER, utcDay()).pipe(
      map(({ transactions }) => transactions),
      catchError(() => of([])),
      startWith(null),
    );
  }
}
