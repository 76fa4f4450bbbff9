/*
 * Runs the quotations screen: a paged list with a status filter and a search, the form for a new
 * offer, the question before deleting, and the paper to print. Signals decide which of these is
 * showing. The list reads the filters only when it fetches, so a changed filter needs a new load.
 * Creating and deleting reload the list, while a status change normally replaces just its row.
 * Shops without the feature are sent to the dashboard before anything is requested.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { Check, ListChecks, Plus, Printer, Search, Trash2 } from 'lucide';
import { catchError, map, type Observable, of, tap } from 'rxjs';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { ClientService } from '../../../core/data/client.service';
import { ProductService } from '../../../core/data/product.service';
import { QuotationService } from '../../../core/data/quotation.service';
import { businessModulesTexts } from '../../../core/i18n/business-modules-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { Client } from '../../../core/records/accounts';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import {
  type Quotation,
  QUOTATION_STATUSES,
  type QuotationRequest,
  type QuotationStatus,
} from '../../../core/records/quotations';
import { changeFailure } from '../../../core/server/error-text';
import { NewestReply } from '../../../core/server/newest-reply';
import { withPatience } from '../../../core/server/patience';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { ConfirmDialogComponent } from '../../../ui/confirm/confirm-dialog.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { ListFrameComponent } from '../../../ui/list/list-frame/list-frame.component';
import { PagedList } from '../../../ui/list/paged-list';
import { RowMenuComponent } from '../../../ui/list/row-menu/row-menu.component';
import { MoneyInPipe } from '../../../ui/pipes/money.pipes';
import { QuotationFormComponent } from './quotation-form.component';
import { QuotationPaperComponent } from './quotation-paper.component';
import { QuotationStatusComponent, statusLabel } from './quotation-status.component';

// Runs when the module is loaded, so the texts are there before the first template asks for them.
addTexts(businessModulesTexts);

const PAGE_SIZE = 20;
/**
 * More than the form shows at once, since it filters these by the typed text before the server
 * answers.
 */
const CLIENTS_AT_HAND = 30;

/** Price offers: written, printed, and followed until the client has decided. */
@Component({
  selector: 'app-quotations',
  imports: [
    AmountComponent,
    ConfirmDialogComponent,
    IconDirective,
    ListFrameComponent,
    MoneyInPipe,
    QuotationFormComponent,
    QuotationPaperComponent,
    QuotationStatusComponent,
    RowMenuComponent,
    TextDirective,
  ],
  templateUrl: './quotations.component.html',
  styleUrl: './quotations.component.css',
})
export class QuotationsComponent {
  protected readonly icons = {
    check: Check,
    plus: Plus,
    printer: Printer,
    search: Search,
    status: ListChecks,
    trash: Trash2,
  };
  protected readonly statuses = QUOTATION_STATUSES;
  protected readonly statusLabel = statusLabel;

  protected readonly texts = inject(TranslationService);
  private readonly quotations = inject(QuotationService);
  private readonly notifications = inject(NotificationService);
  /**
   * Must stay above `allClients` and `allProducts`: their initialisers call `loaded`, which reads
   * it.
   */
  private readonly isOffered = inject(ClientConfigService).isFeatureEnabled('quotation');

  protected readonly view = signal<'list' | 'new'>('list');
  protected readonly statusFilter = signal<QuotationStatus | 'ALL'>('ALL');
  protected readonly searchQuery = signal('');
  /**
   * Called for each fetch, so it sees the filters of that moment. "ALL" is no status of the server
   * and is sent as null.
   */
  protected readonly list = new PagedList((page) => {
    const status = this.statusFilter();
    const search = this.searchQuery().trim();
    return this.quotations.getAll(page, PAGE_SIZE, status === 'ALL' ? null : status, search);
  });

  /** For the form; what can't be loaded is typed by hand. */
  protected readonly allClients = this.loaded<Client>(
    inject(ClientService)
      .searchClients('')
      .pipe(map((clients) => clients.slice(0, CLIENTS_AT_HAND))),
  );
  protected readonly allProducts = this.loaded<ProductLookupItem>(
    inject(ProductService).getProductsForLookup(),
  );

  /**
   * Null while nothing is asked. Only the id is kept; `askedToDelete` finds the row in the current
   * list and is undefined when the row is no longer there.
   */
  protected readonly confirmDeleteId = signal<number | null>(null);
  protected readonly askedToDelete = computed(() =>
    this.list.rows().find(({ id }) => id === this.confirmDeleteId()),
  );
  protected readonly deleting = new FormSaving();
  protected readonly printQuotation = signal<Quotation | null>(null);
  /**
   * Counted apart from the status changes, so opening a paper doesn't make a running change look
   * outdated.
   */
  private readonly printing = new NewestReply();
  private readonly statusChange = new NewestReply();

  constructor() {
    if (this.isOffered) this.list.load();
    else void inject(Router).navigateByUrl('/dashboard');
  }

  /**
   * Requests go out only on subscription, so swapping in `of([])` keeps a shop without the feature
   * from asking anything. A failure becomes an empty list, as an error would otherwise be thrown
   * wherever the signal is read.
   */
  private loaded<T>(request: Observable<T[]>) {
    const records = this.isOffered ? request : of([]);
    return toSignal(records.pipe(catchError(() => of<T[]>([]))), { initialValue: [] as T[] });
  }

  /**
   * The filter is set first because `first` fetches with it; a later page of the old filter may
   * not exist under the new one.
   */
  protected setStatusFilter(status: QuotationStatus | 'ALL'): void {
    this.statusFilter.set(status);
    this.list.first();
  }

  /** Any state may follow any other. */
  protected changeStatus({ id }: Quotation, status: QuotationStatus): void {
    // Taken before sending, and shared by all rows. If SENT and then ACCEPTED are chosen and the
    // reply for SENT comes last, it is not the newest, so the list is fetched again instead of
    // showing SENT.
    const isNewest = this.statusChange.next();
    withPatience(this.quotations.updateStatus(id, status)).subscribe({
      next: (quotation) => {
        if (isNewest()) this.list.change((row) => (row.id === id ? quotation : row));
        // Replies overtake each other: this one may tell of a state that is over.
        else this.list.load();
      },
      error: (error: unknown) =>
        this.notifications.showToast(changeFailure(error, this.texts, 'errorSaving'), 'critical'),
    });
  }

  /**
   * One `deleting` serves all rows, so it is restarted for each question.
   */
  protected askDelete(id: number): void {
    this.deleting.restart();
    this.confirmDeleteId.set(id);
  }

  protected answerDelete(isSure: boolean): void {
    const id = this.confirmDeleteId();
    if (!isSure || id === null) {
      this.confirmDeleteId.set(null);
      return;
    }
    // The id is cleared only on success. After a refusal the question stays open with its message,
    // and the same answer can be given again.
    this.deleting.send(
      withPatience(this.quotations.delete(id)).pipe(tap(() => this.list.load())),
      this.texts.instant('errorSaving'),
      () => this.confirmDeleteId.set(null),
    );
  }

  /** The list follows also when the form was left meanwhile. */
  protected readonly create = (request: QuotationRequest): Observable<Quotation> =>
    withPatience(this.quotations.create(request)).pipe(
      // Without an answer it may have been made all the same.
      tap({ next: () => this.list.load(), error: () => this.list.load() }),
    );

  /**
   * The paper shows the offer as fetched by its id, not the reply to its creation.
   */
  protected onCreated({ id }: Quotation): void {
    this.view.set('list');
    this.openPrint(id);
  }

  /**
   * Only the latest request counts: when offer 8 is opened while 7 is still loading, both the
   * record and the error of 7 are ignored.
   */
  protected openPrint(id: number): void {
    const isWanted = this.printing.next();
    this.quotations.getById(id).subscribe({
      next: (quotation) => {
        if (isWanted()) this.printQuotation.set(quotation);
      },
      error: () => {
        if (isWanted()) {
          this.notifications.showToast(this.texts.instant('errorLoading'), 'critical');
        }
      },
    });
  }
}
