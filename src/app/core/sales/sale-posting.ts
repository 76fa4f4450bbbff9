import type { Observable } from 'rxjs';

import type { Sale, SaleRequest } from '../records/sales';
import type { ApiService } from '../server/api.service';
import { PATIENCE_MS } from '../server/patience';

/** Holds the time of the sale between its two "_". */
export function newSaleId(): string {
  return `sale_${Date.now()}_${Math.random().toString(36).slice(2, 11)}`;
}

/**
 * Sends a sale. The server knows it by its id: sent again, because the reply was lost, it gives the
 * sale that it has already booked.
 */
export function postSale(api: ApiService, id: string, sale: SaleRequest): Observable<Sale> {
  return api.post('/sales', sale, { headers: { 'Idempotency-Key': id }, timeout: PATIENCE_MS });
}
