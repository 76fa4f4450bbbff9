/*
 * Keeps the state of the journal: two filters, the paged entries, the blocks made from them and
 * the receipts that are open. Rows come from the request through the paged list, and a change of
 * rows both rebuilds the blocks and closes the receipts. Setting a filter signal does not ask for
 * entries by itself, so applyJournalFilters has to follow.
 */
import { computed, linkedSignal, signal } from '@angular/core';
import type { Observable } from 'rxjs';

import type { JournalEntry } from '../../../../core/records/accounting';
import type { PagedResult } from '../../../../core/records/server';
import { errorText } from '../../../../core/server/error-text';
import { PagedList } from '../../../../ui/list/paged-list';
import { ledgerFailures } from '../ledger-failures';
import type { TabContent } from '../ledger-report';
import { buildJournalBlocks, type JournalBlock } from './journal-blocks';

/** What the journal shows: whose entries, which page of them, and which receipts are open. */
export class Journal implements TabContent {
  /** Empty shows all accounts; so does the next with all types. */
  readonly journalAccountCode = signal('');
  readonly journalReferenceType = signal('');
  /**
   * Field initialisers can run before the constructor parameter is assigned; the arrow reads
   * this.request when a page is asked for, not now.
   */
  readonly pages = new PagedList<JournalEntry>((page) => this.request(page), 'single');
  readonly journalBlocks = computed(() => buildJournalBlocks(this.pages.rows()));
  /** Keys of the blocks whose entries are shown; a new page begins with none. */
  private readonly expandedReceipts = linkedSignal<readonly JournalEntry[], ReadonlySet<string>>({
    source: this.pages.rows,
    // Runs again when the rows change, so what toggleReceipt has set lasts until then.
    computation: () => new Set(),
  });

  readonly loading = this.pages.loading;
  readonly error = computed(() => {
    const failure = this.pages.failure();
    return failure ? errorText(failure, ledgerFailures.journal) : '';
  });

  constructor(private readonly request: (page: number) => Observable<PagedResult<JournalEntry>>) {}

  load(): void {
    this.pages.load();
  }

  applyJournalFilters(): void {
    // The page that was open may not exist under the new filter, so the list starts over.
    this.pages.first();
  }

  /**
   * Drops the type as well, since one left over would hide part of the account's entries.
   */
  showAccount(code: string): void {
    this.journalAccountCode.set(code);
    this.journalReferenceType.set('');
    this.applyJournalFilters();
  }

  clearJournalAccountFilter(): void {
    this.journalAccountCode.set('');
    this.applyJournalFilters();
  }

  setJournalPage(page: number): void {
    // The page that is already open is not asked for again.
    if (page !== this.pages.page()) this.pages.go(page);
  }

  isReceiptExpanded({ key }: JournalBlock): boolean {
    return this.expandedReceipts().has(key);
  }

  toggleReceipt({ key }: JournalBlock): void {
    // A signal compares sets by identity, so a change inside the old one would go unnoticed.
    // delete returns false when the key was not there, and then it is added.
    const expanded = new Set(this.expandedReceipts());
    if (!expanded.delete(key)) expanded.add(key);
    this.expandedReceipts.set(expanded);
  }
}
