/*
 * Records stock movements that are neither sale nor purchase, and reads them back. Adjustments,
 * opening stock corrections and owner withdrawals, with their undoing, pass through `tell` of the
 * shared CatalogueChanges. Its stream is what other services and pages can follow,
 * ShareholderService among them. The reading methods go straight to ApiService.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type {
  OpeningStockCountRequest,
  OwnerGoodsWithdrawalRequest,
  StockAdjustment,
  StockAdjustmentRequest,
} from '../records/stock';
import type { Day } from '../records/values';
import { ApiService } from '../server/api.service';
import { CatalogueChanges } from './catalogue-changes';
import { path } from './request';

/** Stock that moves outside of buying and selling. */
@Service()
export class StockAdjustmentService {
  private readonly api = inject(ApiService);
  /**
   * Injected, not created here, so that a change told by this service reaches those who listen to
   * the same CatalogueChanges elsewhere.
   */
  private readonly changes = inject(CatalogueChanges);

  createAdjustment(body: StockAdjustmentRequest): Observable<void> {
    return this.changes.tell(this.api.post('/stock-adjustments', body));
  }

  /** Every movement of one product. */
  getHistory(productId: number): Observable<StockAdjustment[]> {
    return this.api.get(path`/stock-adjustments${{ productId }}`);
  }

  /** What was lost and found in these days. */
  getRange(start: Day, end: Day): Observable<StockAdjustment[]> {
    return this.api.get(path`/stock-adjustments/range${{ start, end }}`);
  }

  createOpeningStockCorrection(body: OpeningStockCountRequest): Observable<void> {
    return this.changes.tell(this.api.post('/stock-adjustments/opening-stock-correction', body));
  }

  createOwnerWithdrawal(body: OwnerGoodsWithdrawalRequest): Observable<void> {
    return this.changes.tell(this.api.post('/stock-adjustments/owner-withdrawal', body));
  }

  /** Goods taken by owners, and put back. */
  getOwnerWithdrawals(from?: Day | null, to?: Day | null): Observable<StockAdjustment[]> {
    // Each end is optional by itself: without both the address has no query, and with only `from`
    // just that field is sent.
    return this.api.get(path`/stock-adjustments/owner-withdrawals${{ from, to }}`);
  }

  undoOwnerWithdrawal(id: number): Observable<void> {
    // Told like the withdrawal itself, since the goods are put back and the owner's capital
    // changes again.
    return this.changes.tell(
      this.api.post(path`/stock-adjustments/${id}/undo-owner-withdrawal`, {}),
    );
  }

  batchReconciliation(body: unknown): Observable<unknown> {
    return this.api.post('/stock-adjustments/batch-reconciliation', body);
  }
}
