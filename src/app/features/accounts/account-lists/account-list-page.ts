/*
 * Drives a page that lists accounts: loading, searching, sorting, drawing in portions, the dialogs
 * and the printing. The AccountSource passed to the constructor supplies the requests and texts,
 * so a subclass adds little more than its own column. Rows flow from WholeList through
 * searchAccounts and are then cut to the number drawn so far. Dialogs open and close by signals
 * that hold their account, or null when closed. Changes end in load(), which asks for the list
 * again and, where the ledger feature is on, for the totals.
 */
import { computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { catchError, EMPTY, finalize, type Observable, Subject, switchMap } from 'rxjs';
import {
  ArrowDown,
  ArrowUp,
  CirclePlus,
  Pencil,
  Plus,
  Printer,
  ScrollText,
  Search,
  Trash2,
} from 'lucide';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { calendarDayKey, dateText } from '../../../core/days/days';
import { periodRange } from '../../../core/days/period-range';
import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { isCurrencyCode } from '../../../core/money/conversion';
import { CurrencyService } from '../../../core/money/currency.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { Account, AccountImportResult } from '../../../core/records/accounts';
import type { PriceList } from '../../../core/records/catalogue';
import type { DateTime } from '../../../core/records/values';
import { takePresent } from '../../../core/server/error-text';
import { accountsListPage } from '../../../printing/accounts-list';
import { printWindow } from '../../../printing/print-window';
import { FormSaving } from '../../../ui/form/form-saving';
import { ListFiles } from '../../../ui/import-progress/list-files';
import { WholeList } from '../../../ui/list/whole-list';
import { LateBookings } from '../ledger-dialog/late-bookings';
import type { LedgerPaymentClosedEvent } from '../ledger-dialog/ledger-payment-modal.component';
import { StmtPrint } from '../statement/stmt-print';
import { type AccountOrder, searchAccounts, type SortOrder } from './account-search';
import type { AccountRequest, AccountSource } from './account-source';

/** Rows drawn at first, and more each time the list is scrolled to their end. */
const ROWS_AT_ONCE = 60;

/**
 * One column of the printed list: the key of its heading and how its cell is read from an account.
 */
interface PrintedColumn<T> {
  key: TextKey;
  isFigure?: boolean;
  /** Nothing is printed as "-". */
  cell: (account: T) => string | number | null;
}

/** What the pages of clients and of suppliers have in common: all but their names and a column. */
export abstract class AccountListPage<T extends Account> {
  protected readonly icons = {
    arrowDown: ArrowDown,
    arrowUp: ArrowUp,
    circlePlus: CirclePlus,
    pencil: Pencil,
    plus: Plus,
    printer: Printer,
    scrollText: ScrollText,
    search: Search,
    trash2: Trash2,
  };

  protected readonly texts = inject(TranslationService);
  protected readonly money = inject(CurrencyService);
  protected readonly config = inject(ClientConfigService);
  private readonly notifications = inject(NotificationService);
  private readonly stmtPrint = inject(StmtPrint);

  protected readonly searchQuery = signal('');
  protected readonly sortBy = signal<AccountOrder>('name');
  protected readonly sortOrder = signal<SortOrder>('asc');
  /**
   * The search and order signals are read inside the second function, so the rows follow them
   * without asking the server again.
   */
  protected readonly list = new WholeList<T>(
    () => this.source.getAll(),
    (accounts) => searchAccounts(accounts, this.searchQuery(), this.sortBy(), this.sortOrder()),
  );
  private readonly scrolledTo = signal(ROWS_AT_ONCE);
  /**
   * Just what is on screen is cut; list.rows() keeps the full result, and printing uses that. With
   * 130 accounts the page draws 60, then 120, then 130.
   */
  protected readonly drawn = computed(() => this.list.rows().slice(0, this.scrolledTo()));

  /**
   * A new request replaces one still under way, so an older answer cannot overwrite a newer one.
   * The error is caught inside switchMap: caught outside, the first failure would end the stream
   * and later calls of load() would fetch no totals.
   */
  private readonly totalsAsked = new Subject<void>();
  /** A failure leaves the ones before. */
  protected readonly totals = toSignal(
    this.totalsAsked.pipe(switchMap(() => this.source.getTotals().pipe(catchError(() => EMPTY)))),
  );

  protected readonly files: ListFiles<AccountImportResult>;

  /** What the form holds while it is open: an account to change, or none for a new one. */
  protected readonly form = signal<{ account: T | null } | null>(null);
  protected readonly deletingAccount = signal<T | null>(null);
  protected readonly deleting = new FormSaving();
  protected readonly profileAccount = signal<T | null>(null);
  protected readonly increaseDebitAccount = signal<T | null>(null);
  /** Whose statement is on its way to the printer. */
  protected readonly statementLoadingId = signal<number | null>(null);

  protected readonly isSupplier: boolean;

  /**
   * Fields that need the source at once are set here, because field initializers may run before a
   * parameter property is assigned. The ones above touch it just inside functions that run later.
   */
  constructor(protected readonly source: AccountSource<T>) {
    this.isSupplier = source.kind === 'SUPPLIER';
    this.files = new ListFiles(source, () => this.load());
    inject(LateBookings)
      .booked$.pipe(takeUntilDestroyed())
      .subscribe(() => this.load());
    // This runs before the fields of a subclass are set, so nothing that load() calls may depend
    // on them. The totals stream is already subscribed by now; a Subject does not repeat a value
    // sent earlier.
    this.load();
  }

  protected load(): void {
    this.list.load();
    // Without the ledger feature no totals are requested, and totals() stays undefined.
    if (this.hasLedger()) this.totalsAsked.next();
  }

  protected hasLedger(): boolean {
    return this.config.isFeatureEnabled(this.source.ledgerFeature);
  }

  /** Offered in the form. */
  protected readonly priceLists: () => readonly PriceList[] = () => [];

  /** Beside the name. */
  protected priceListName(_: T): string | null {
    return null;
  }

  protected notesOf(_: T): string | null {
    return null;
  }

  // Search and order

  protected onSearchChange(text: string): void {
    this.searchQuery.set(text);
    // A new search starts again with the first portion, however far the previous result was
    // scrolled.
    this.scrolledTo.set(ROWS_AT_ONCE);
  }

  protected onSortChange(order: string): void {
    // Whoever sorts by balance looks for the largest debts.
    if (order === 'balance') this.sortOrder.set('desc');
    // Sorting by name or date keeps the current direction, so going from balance to name leaves it
    // descending until it is toggled.
    this.sortBy.set(order as AccountOrder);
  }

  protected toggleSortOrder(): void {
    this.sortOrder.update((order) => (order === 'asc' ? 'desc' : 'asc'));
  }

  protected clearFilters(): void {
    // Goes through onSearchChange so that the number of drawn rows is reset along with the text.
    this.onSearchChange('');
    this.sortBy.set('name');
    this.sortOrder.set('asc');
  }

  protected drawMore(): void {
    // Counting past the end does no harm, since slice stops at the last row.
    this.scrolledTo.update((count) => count + ROWS_AT_ONCE);
  }

  // Figures

  /** An amount of the totals, in the currency that they came in. */
  protected totalText(amount: number): string {
    // Undefined until the first totals arrive; then, and for a code that isCurrencyCode does not
    // accept, money.format takes over.
    const currency = this.totals()?.currency;
    return isCurrencyCode(currency)
      ? this.money.formatInCurrency(amount, currency, true)
      : this.money.format(amount, true);
  }

  protected totalSign(amount: number): number {
    return this.money.baseAmountSign(amount, this.totals()?.currency ?? undefined);
  }

  protected formatDate(time: DateTime): string {
    return dateText(time, 'date', '-');
  }

  /** Nothing to raise while the account is in credit: that is paid out or used up first. */
  protected canIncrease({ balance }: T): boolean {
    // Zero passes as well, so a settled account can be raised: of the balances 14, 0 and -40, the
    // first two qualify.
    return this.hasLedger() && this.money.baseAmountSign(balance) >= 0;
  }

  // Adding, changing, deleting

  protected openAddModal(): void {
    // Two different nulls are at work: a null form is closed, while a null account inside it means
    // a new one.
    this.form.set({ account: null });
  }

  protected openEditModal(account: T): void {
    this.form.set({ account });
  }

  protected closeModal(): void {
    this.form.set(null);
  }

  /** The list follows, also for a form that was closed meanwhile. */
  protected readonly store = (id: number | null, body: AccountRequest): Observable<T> => {
    const request = id === null ? this.source.create(body) : this.source.update(id, body);
    // finalize runs after success, after a refusal and when the caller unsubscribes, so the list
    // is asked for again in each of these cases.
    return request.pipe(finalize(() => this.load()));
  };

  protected openDeleteModal(account: T): void {
    // Comes before the dialog opens, so that the question begins a new attempt and does not
    // continue the one before.
    this.deleting.restart();
    this.deletingAccount.set(account);
  }

  protected closeDeleteModal(): void {
    this.deletingAccount.set(null);
  }

  protected confirmDelete(): void {
    const account = this.deletingAccount();
    if (!account) return;
    // An account handed over by takePresent replaces the one in question, so the next confirmation
    // sends that one with its revision. A refusal leaves deletingAccount set and the question
    // open; success closes it and loads the list.
    this.deleting.send(
      this.source.delete(account).pipe(takePresent((now: T) => this.deletingAccount.set(now))),
      this.texts.instant(this.source.words.deleteFailed),
      () => {
        this.closeDeleteModal();
        this.load();
      },
    );
  }

  // The account's money

  protected openProfile(account: T): void {
    this.profileAccount.set(account);
  }

  protected onProfileClosed({ paymentRecorded }: LedgerPaymentClosedEvent): void {
    this.profileAccount.set(null);
    // A ledger closed without a payment costs no request.
    if (paymentRecorded) this.load();
  }

  protected openIncreaseDebit(account: T): void {
    this.increaseDebitAccount.set(account);
  }

  protected onIncreaseDebitSaved(): void {
    this.load();
  }

  protected onIncreaseDebitClosed(): void {
    this.increaseDebitAccount.set(null);
  }

  // Paper

  /** All that ever happened on the account. */
  protected openStatement({ id }: T): void {
    // One statement at a time: further presses are ignored until the answer is in. Both outcomes
    // below set the id back to null, as otherwise no other statement could be opened.
    if (this.statementLoadingId() !== null) return;
    this.statementLoadingId.set(id);
    // The period ends with today's calendar day, worked out at each press.
    const [start, end] = periodRange('allTime', calendarDayKey(new Date()));
    this.source.getStatement(id, start, end).subscribe({
      next: (statement) => {
        this.statementLoadingId.set(null);
        void this.stmtPrint.print(statement, { allTime: true });
      },
      error: () => {
        this.statementLoadingId.set(null);
        this.notifications.showToast(this.texts.instant('errorLoadingStatement'), 'critical');
      },
    });
  }

  /** The accounts that the search has found, in their order. */
  protected printList(): void {
    // Takes the rows in full, including those not drawn yet. Headings and cells are built from the
    // same array of columns, so they stay aligned. A cell of null, empty text or 0 is printed as
    // "-".
    const accounts = this.list.rows();
    const columns = this.printedColumns();
    const page = accountsListPage({
      direction: this.texts.direction(),
      storeName: this.config.get().appName,
      heading: this.texts.instant(this.source.words.accounts),
      date: dateText(new Date(), 'date'),
      columns: columns.map(({ key, isFigure }) => ({ label: this.texts.instant(key), isFigure })),
      rows: accounts.map((account) => columns.map(({ cell }) => cell(account) || '-')),
    });
    // A falsy result means that the print window did not come about, and the user is told so.
    if (printWindow(page, { width: 900, height: 700, delayMs: 0 })) return;
    this.notifications.showToast(this.texts.instant('printReceiptFailed'), 'critical');
  }

  private printedColumns(): PrintedColumn<T>[] {
    const columns: PrintedColumn<T>[] = [
      { key: 'id', cell: ({ id }) => id },
      { key: 'name', cell: ({ name }) => name },
      { key: 'phoneNumber', isFigure: true, cell: ({ phoneNumber }) => phoneNumber },
      { key: 'address', cell: ({ address }) => address },
      { key: 'notes', cell: (account) => this.notesOf(account) },
      { key: 'dateCreated', isFigure: true, cell: ({ createdAt }) => this.formatDate(createdAt) },
    ];
    // Removes the notes column by its position, so a column added or moved before it has to change
    // this index. Clients then print id, name, phone number, address and date, and suppliers have
    // notes before the date.
    if (!this.isSupplier) columns.splice(4, 1);
    if (this.hasLedger()) {
      columns.push({
        key: 'balance',
        isFigure: true,
        cell: (account) => this.exactBalance(account),
      });
    }
    return columns;
  }

  /**
   * A settled balance prints as a tick. Otherwise the base amount goes along with the native one:
   * a balance of 14 with a native 2000 SYP prints as "SYP 2,000.00".
   */
  private exactBalance(account: T): string {
    const { balance, nativeBalanceAmount, nativeBalanceCurrency, preferredCurrency } = account;
    return this.money.isBaseAmountEffectivelyZero(balance)
      ? '✓'
      : this.money.formatBalanceExact(
          balance,
          nativeBalanceAmount,
          nativeBalanceCurrency,
          preferredCurrency,
        );
  }
}
