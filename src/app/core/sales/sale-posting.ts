import type { Observable } from 'rxjs';

import { path } from '../data/request';
import type { Sale, SaleRequest } from '../records/sales';
import type { ApiService } from '../server/api.service';
import { PATIENCE_MS } from '../server/patience';

/** Holds the time of the sale between its two "_". */
export function newSaleId(): string {
  return `sale_${Date.now()}_${Math.random().toString(36).slice(2, 11)}`;
}

/**
 * Sends a sale. The server knows it by its id: sent again, because the reply was lost, it gives the
 * sale that it has already booked. `madeAgo` seconds has it waited on this device.
 */
export function postSale(
  api: ApiService,
  id: string,
  sale: SaleRequest,
  madeAgo?: number,
): Observable<Sale> {
  const headers = { 'Idempotency-Key': id };
  return api.post(path`/sales${{ madeAgo }}`, sale, { headers, timeout: PATIENCE_MS });
}

/** Seconds, so that it does not matter whether this device's clock is right. */
export const secondsSince = (id: string): number | undefined => {
  const seconds = Math.round((Date.now() - Number(id.split('_')[1])) / 1000);
  return seconds > 0 ? seconds : undefined;
};
