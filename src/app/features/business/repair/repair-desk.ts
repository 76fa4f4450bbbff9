import { computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { catchError, debounceTime, type Observable, of, Subject, switchMap, tap } from 'rxjs';

import { RepairTicketService } from '../../../core/data/repair-ticket.service';
import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type {
  RepairStatus,
  RepairTicket,
  RepairTicketRequest,
} from '../../../core/records/repairs';
import type { Revised } from '../../../core/records/server';
import { changeFailure, takePresent } from '../../../core/server/error-text';
import { withPatience } from '../../../core/server/patience';
import { type ListState, PagedList } from '../../../ui/list/paged-list';

const PAGE_SIZE = 20;
const SEARCH_PAUSE_MS = 300;

/**
 * The tickets on show, and all that is done to them. What was done is told and the list follows, also
 * when the dialog that asked for it has been closed meanwhile.
 */
export class RepairDesk {
  private readonly tickets = inject(RepairTicketService);
  private readonly notifications = inject(NotificationService);
  private readonly texts = inject(TranslationService);

  readonly status = signal('');
  readonly from = signal('');
  readonly to = signal('');
  readonly search = signal('');
  readonly overdue = signal(false);

  readonly list = new PagedList((page) =>
    this.tickets.list(
      {
        status: this.status() as RepairStatus | '',
        from: this.from(),
        to: this.to(),
        search: this.search(),
        overdue: this.overdue(),
      },
      page,
      PAGE_SIZE,
    ),
  );
  /** After a failure the rows of the load before would pass for what was asked. */
  readonly shown = {
    rows: computed(() => (this.list.failure() ? [] : this.list.rows())),
    page: this.list.page,
    totalPages: this.list.totalPages,
    loading: this.list.loading,
    loadedOnce: this.list.loadedOnce,
    failure: this.list.failure,
    load: () => this.list.load(),
    go: (page: number) => this.list.go(page),
  } satisfies ListState;

  private readonly statsAsked = new Subject<void>();
  /** Null after a failure. */
  readonly stats = toSignal(
    this.statsAsked.pipe(switchMap(() => this.tickets.stats().pipe(catchError(() => of(null))))),
    { initialValue: null },
  );

  /** The ticket that is open. */
  readonly detail = signal<RepairTicket | null>(null);
  /** Tickets of the list whose new status is on its way. */
  readonly moving = signal<readonly number[]>([]);

  private readonly typed = new Subject<void>();

  constructor() {
    this.typed
      .pipe(debounceTime(SEARCH_PAUSE_MS), takeUntilDestroyed())
      .subscribe(() => this.onFilterChange());
  }

  onFilterChange(): void {
    this.list.first();
    this.statsAsked.next();
  }

  onSearchInput(): void {
    this.typed.next();
  }

  clearFilters(): void {
    for (const filter of [this.status, this.from, this.to, this.search]) filter.set('');
    this.overdue.set(false);
    this.onFilterChange();
  }

  /**
   * The row at once, then the ticket as it is by now: a list that is an hour old would write away what the
   * technician has noted since.
   */
  open(row: RepairTicket): void {
    this.detail.set(row);
    this.tickets.get(row.id).subscribe({
      next: (ticket) => {
        // Whatever has changed it here meanwhile is newer.
        if (this.detail() === row) this.detail.set(ticket);
      },
      // What the list knows is there.
      error: () => undefined,
    });
  }

  create(body: RepairTicketRequest): Observable<RepairTicket> {
    return this.done(this.tickets.create(body), 'repairSaved');
  }

  update(id: number, body: RepairTicketRequest & Revised): Observable<RepairTicket> {
    return this.done(this.tickets.update(id, body), 'repairSaved').pipe(tap(this.showAgain));
  }

  setStatus(id: number, status: RepairStatus): Observable<RepairTicket> {
    const request = this.tickets.setStatus(id, status);
    return this.done(request, 'repairStatusUpdated').pipe(tap(this.showAgain));
  }

  remove({ id, revision }: RepairTicket): Observable<void> {
    const request = this.tickets.remove(id, revision);
    return this.done(request.pipe(takePresent(this.showAgain)), 'repairDeleted');
  }

  /** From the list: the row shows the new status at once, and stays where it is. */
  changeRowStatus({ id, status: before }: RepairTicket, status: RepairStatus): void {
    if (status === before || this.moving().includes(id)) return;
    const change = (fields: Partial<RepairTicket>) => {
      this.list.change((row) => (row.id === id ? { ...row, ...fields } : row));
      this.detail.update((shown) => (shown?.id === id ? { ...shown, ...fields } : shown));
    };
    const arrive = () => this.moving.update((ids) => ids.filter((each) => each !== id));
    this.moving.update((ids) => [...ids, id]);
    change({ status });
    withPatience(this.tickets.setStatus(id, status)).subscribe({
      next: (ticket) => {
        arrive();
        change(ticket);
        this.tell('repairStatusUpdated');
        this.statsAsked.next();
      },
      error: (error: unknown) => {
        arrive();
        change({ status: before });
        this.fail(error);
        this.refresh();
      },
    });
  }

  /** For what has no place of its own to say so. */
  fail(error: unknown): void {
    const text = changeFailure(error, this.texts, 'repairSaveFailed');
    this.notifications.showToast(text, 'critical');
  }

  private readonly showAgain = (ticket: RepairTicket): void =>
    this.detail.update((shown) => (shown?.id === ticket.id ? ticket : shown));

  private done<Reply>(request: Observable<Reply>, text: TextKey): Observable<Reply> {
    return withPatience(request).pipe(
      tap({
        next: () => {
          this.tell(text);
          this.refresh();
        },
        // It may have been done all the same, and a refusal comes from what the list does not show yet.
        error: () => this.refresh(),
      }),
    );
  }

  private refresh(): void {
    this.list.load();
    this.statsAsked.next();
  }

  private tell(text: TextKey): void {
    this.notifications.showToast(this.texts.instant(text), 'info');
  }
}
