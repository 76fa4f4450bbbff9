/*
 * Carries the shareholders' side of the accounts to the server: roster, cash in and out,
 * statements and exports. Methods that record, edit or cancel an owner's cash wrap their request
 * in `cashMoved.tell`, which feeds `cashChanges$`; reads, the roster and the allocation of
 * earnings go straight to ApiService. `capitalChanges$` joins that stream with the one of
 * CatalogueChanges, so a page that shows capital needs one subscription for both. No figures are
 * kept here, so a listener has to ask again for them.
 */
import { inject, Service } from '@angular/core';
import { merge, type Observable } from 'rxjs';

import type { Language } from '../i18n/dictionary';
import type {
  EquityStatement,
  OwnershipPeriod,
  RetainedEarningsAllocationRequest,
  Shareholder,
  ShareholderDashboardSummary,
  ShareholderRosterRow,
  ShareholderStatement,
  ShareholderTransaction,
  ShareholderTransactionEdit,
  ShareholderTransactionRequest,
  WithdrawableBreakdown,
} from '../records/equity';
import type { CurrencyCode, Day } from '../records/values';
import type { Revised } from '../records/server';
import { ApiService } from '../server/api.service';
import { CatalogueChanges } from './catalogue-changes';
import { Changes } from './changes';
import { path } from './request';

/** The owners, their shares, and what they put in and take out. */
@Service()
export class ShareholderService {
  private readonly api = inject(ApiService);

  /**
   * Fields are set up from top to bottom: this one has to stand before `cashChanges$`, and that
   * one before `capitalChanges$`, or the later field would read undefined.
   */
  private readonly cashMoved = new Changes();
  /** This device has recorded, changed or cancelled cash that an owner put in or took out. */
  readonly cashChanges$ = this.cashMoved.changes$;
  /** An owner may have more or less in the business than before: he can take goods as well. */
  readonly capitalChanges$ = merge(this.cashChanges$, inject(CatalogueChanges).changes$);

  getAll(): Observable<Shareholder[]> {
    return this.api.get('/accounting/shareholders');
  }

  /** The single owner of a shop without partners. */
  getOrCreateDefaultOwner(): Observable<Shareholder> {
    // There is nothing to tell the server, hence the empty body.
    return this.api.post('/accounting/shareholders/default-owner', {});
  }

  getAvailableToWithdraw(): Observable<number> {
    return this.api.get('/accounting/shareholders/available-to-withdraw');
  }

  getAvailableToWithdrawBreakdown(): Observable<WithdrawableBreakdown> {
    return this.api.get('/accounting/shareholders/available-to-withdraw/breakdown');
  }

  /** Saves the whole roster; the reply holds new partners with their ids. */
  updateRoster(rows: ShareholderRosterRow[], revision?: number): Observable<Shareholder[]> {
    // The body is the bare array of rows and has no place for the revision, so it travels in the
    // query. With revision 4 the address ends in `?revision=4`; without one there is no question
    // mark.
    return this.api.put(path`/accounting/shareholders${{ revision }}`, rows);
  }

  contribute(id: number, body: ShareholderTransactionRequest): Observable<void> {
    // The request is handed to `tell` instead of being returned directly, since pages that listen
    // to `cashChanges$` depend on it. A new method that moves an owner's cash needs the same
    // wrapping.
    return this.cashMoved.tell(
      this.api.post(path`/accounting/shareholders/${id}/contributions`, body),
    );
  }

  withdraw(id: number, body: ShareholderTransactionRequest): Observable<void> {
    return this.cashMoved.tell(
      this.api.post(path`/accounting/shareholders/${id}/withdrawals`, body),
    );
  }

  /** Divides the amount among the active partners by ownership. */
  withdrawSplit(body: ShareholderTransactionRequest): Observable<void> {
    return this.cashMoved.tell(this.api.post('/accounting/shareholders/withdrawals/split', body));
  }

  cancelTransaction(moved: ShareholderTransaction, reason: string): Observable<void> {
    // The owner comes from the record itself, so the two ids in the address belong together:
    // transaction 12 of owner 3 is cancelled at
    // `/accounting/shareholders/3/transactions/12/cancel`. The revision is the one the caller has
    // loaded, so pass the record as it was read.
    const { id, shareholderId, revision } = moved;
    return this.cashMoved.tell(
      this.api.post(path`/accounting/shareholders/${shareholderId}/transactions/${id}/cancel`, {
        reason,
        revision,
      }),
    );
  }

  /** `id` is the partner before the edit. */
  editTransaction(
    id: number,
    txId: number,
    body: ShareholderTransactionEdit & Revised,
  ): Observable<void> {
    // The address names the old partner even if the edit changes who the partner is; anything new
    // belongs in the body.
    return this.cashMoved.tell(
      this.api.put(path`/accounting/shareholders/${id}/transactions/${txId}`, body),
    );
  }

  getStatement(id: number, from: Day, to: Day): Observable<ShareholderStatement> {
    return this.api.get(path`/accounting/shareholders/${id}/statement${{ from, to }}`);
  }

  getOwnershipHistory(id: number): Observable<OwnershipPeriod[]> {
    return this.api.get(path`/accounting/shareholders/${id}/ownership-history`);
  }

  /** Cash put in and taken out by all partners. */
  getCashMovingTransactions(
    from: Day,
    to: Day,
    includeCancelled = false,
  ): Observable<ShareholderTransaction[]> {
    // False becomes null and is left out of the query, so only `includeCancelled=true` is ever
    // sent.
    const query = { from, to, includeCancelled: includeCancelled || null };
    return this.api.get(path`/accounting/shareholders/transactions${query}`);
  }

  allocateRetainedEarnings(id: number, body: RetainedEarningsAllocationRequest): Observable<void> {
    // Does not go through `cashMoved.tell`, so this call gives no signal on `cashChanges$`; a page
    // that shows the result has to reload by itself.
    return this.api.post(path`/accounting/shareholders/${id}/retained-earnings-allocation`, body);
  }

  getDashboardSummary(): Observable<ShareholderDashboardSummary> {
    return this.api.get('/accounting/shareholders/dashboard-summary');
  }

  getEquityStatement(from: Day, to: Day): Observable<EquityStatement> {
    return this.api.get(path`/accounting/shareholders/equity-statement${{ from, to }}`);
  }

  exportEquityStatementExcel(from: Day, to: Day): Observable<Blob> {
    return this.api.getBlob(
      path`/accounting/shareholders/equity-statement/export-excel${{ from, to }}`,
    );
  }

  exportEquityStatementPdf(
    from: Day,
    to: Day,
    lang: Language,
    currency: CurrencyCode,
    rate: number,
  ): Observable<Blob> {
    // Language, currency and rate travel along because the document is made on the server, and the
    // reply is a finished file.
    const query = { from, to, lang, currency, rate };
    return this.api.getBlob(path`/accounting/shareholders/equity-statement/export-pdf${query}`);
  }
}
