/*
 * Turns the filters of the payments page into requests for one page of payments and for the sums
 * over all pages. Both requests are built by `filter()`, so they follow the same choices. Changing
 * a filter signal asks for nothing here: `applyFilters` has to be called after it. Loaded rows are
 * folded into receipts, and `loadedDays` remembers the range last applied, so that `catchUp` can
 * skip needless requests. It injects services in its fields, so it must be created in an injection
 * context.
 */
import { computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { catchError, EMPTY, map, type Observable, of, Subject, switchMap } from 'rxjs';

import { ClientService } from '../../../core/data/client.service';
import { PaymentService } from '../../../core/data/payment.service';
import { SupplierService } from '../../../core/data/supplier.service';
import type { Account, PaymentFilter, PaymentType } from '../../../core/records/accounts';
import type { Day, RecordStatus } from '../../../core/records/values';
import { byName } from '../../../core/text/by-name';
import { LostEntries } from '../../../core/server/lost-entries';
import { PagedList } from '../../../ui/list/paged-list';
import { groupPaymentsByReceipt } from '../ledger-dialog/receipt-groups';

const PAGE_SIZE = 25;

/** For a choice; without an answer it only offers all. */
const namesOf = <T extends Account>(accounts: Observable<T[]>) =>
  accounts.pipe(
    map((all) => [...all].sort(byName)),
    catchError(() => EMPTY),
  );

/** The payments that match the filters, page by page, with their sums. The days are the page's. */
export class PaymentSearch {
  private readonly service = inject(PaymentService);

  // As text, as choices have it; empty is all.
  readonly filterClientId = signal('');
  readonly filterSupplierId = signal('');
  readonly filterType = signal('');
  readonly filterStatus = signal('');
  readonly filterSearch = signal('');
  private readonly ownFilters = [
    this.filterClientId,
    this.filterSupplierId,
    this.filterType,
    this.filterStatus,
    this.filterSearch,
  ];
  /**
   * The two days count as active filters too, although `clear` leaves them as they are.
   */
  readonly hasActiveFilters = computed(() =>
    [this.filterFrom, this.filterTo, ...this.ownFilters].some((filter) => filter() !== ''),
  );

  readonly clients = toSignal(namesOf(inject(ClientService).getAllClients()), { initialValue: [] });
  readonly suppliers = toSignal(namesOf(inject(SupplierService).getAll()), { initialValue: [] });

  readonly payments = new PagedList((page) => {
    const { service } = this;
    return service.search({ ...this.filter(), page, size: PAGE_SIZE });
  });
  /**
   * Folds just the rows that are loaded: a receipt with records outside them shows the total of
   * those it has.
   */
  readonly receipts = computed(() => groupPaymentsByReceipt(this.payments.rows()));

  /** Receipts that show what they paid. */
  readonly expandedGroups = signal<ReadonlySet<string>>(new Set());

  /**
   * Each signal asks for new sums, and `switchMap` drops an answer still on its way, so an older
   * one cannot overwrite a newer. The error is caught on the inner request; caught outside, one
   * failure would end the stream and later asks would do nothing.
   */
  private readonly summaryAsked = new Subject<void>();
  /** Over all pages; none after a failure. */
  readonly summary = toSignal(
    this.summaryAsked.pipe(
      switchMap(() => this.service.searchSummary(this.filter()).pipe(catchError(() => of(null)))),
    ),
    { initialValue: null },
  );
  private loadedDays = '';

  constructor(
    private readonly filterFrom: () => Day | '',
    private readonly filterTo: () => Day | '',
  ) {
    // `takeUntilDestroyed` without an argument needs the injection context that the constructor
    // has. A change asks for the sums again, but not for the rows.
    inject(LostEntries)
      .changes$.pipe(takeUntilDestroyed())
      .subscribe(() => this.summaryAsked.next());
  }

  /**
   * Notes the range first, so that a following `catchUp` with the same days does nothing, then
   * starts from the first page because the old page may not exist under the new filters.
   */
  applyFilters(): void {
    this.loadedDays = this.days();
    this.payments.first();
    this.summaryAsked.next();
  }

  /** For days that were changed on the other tab. */
  catchUp(): void {
    if (this.days() !== this.loadedDays) this.applyFilters();
  }

  /**
   * Asks again for rows and sums without going to the first page or noting the days.
   */
  reload(): void {
    this.payments.load();
    this.summaryAsked.next();
  }

  toggleGroup(groupId: string): void {
    this.expandedGroups.update((groups) => {
      // Works on a copy: a signal handed the same Set again would see no change and notify nobody.
      const others = new Set(groups);
      // `delete` returns false when the id was not there, and then the group is opened instead.
      if (!others.delete(groupId)) others.add(groupId);
      return others;
    });
  }

  /**
   * Empties the five own filters and asks for nothing; the caller has to apply them.
   */
  clear(): void {
    for (const filter of this.ownFilters) filter.set('');
  }

  private days(): string {
    return `${this.filterFrom()} ${this.filterTo()}`;
  }

  /**
   * Empty choices become null. For the ids, `Number('')` is 0 and turns into null, while '12'
   * becomes 12; an id of 0 could therefore not be searched for.
   */
  private filter(): Partial<PaymentFilter> {
    return {
      from: this.filterFrom() || null,
      to: this.filterTo() || null,
      clientId: Number(this.filterClientId()) || null,
      supplierId: Number(this.filterSupplierId()) || null,
      type: (this.filterType() as PaymentType) || null,
      status: (this.filterStatus() as RecordStatus) || null,
      search: this.filterSearch() || null,
    };
  }
}
