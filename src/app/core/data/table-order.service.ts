import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type { Sale } from '../records/sales';
import type {
  Reservation,
  TableCheckoutRequest,
  TableLayout,
  TableLayoutEntry,
  TableOrder,
  TableOrderItemRequest,
  TableOrderItemUpdate,
  TableSetupRow,
} from '../records/table-orders';
import { ApiService } from '../server/api.service';
import { CatalogueChanges } from './catalogue-changes';
import { path } from './request';

/** The open orders of a café's tables, and its floor. What changes a line answers with the whole order. */
@Service()
export class TableOrderService {
  private readonly api = inject(ApiService);
  private readonly changes = inject(CatalogueChanges);

  list(status = 'OPEN'): Observable<TableOrder[]> {
    return this.api.get(path`/table-orders${{ status }}`);
  }

  get(id: number): Observable<TableOrder> {
    return this.api.get(path`/table-orders/${id}`);
  }

  /** A table that has an open order answers with that one. */
  open(request: { tableNumber: string }): Observable<TableOrder> {
    return this.api.post('/table-orders', request);
  }

  addItem(id: number, item: TableOrderItemRequest): Observable<TableOrder> {
    return this.api.post(path`/table-orders/${id}/items`, item);
  }

  updateItem(id: number, itemId: number, change: TableOrderItemUpdate): Observable<TableOrder> {
    return this.api.put(path`/table-orders/${id}/items/${itemId}`, change);
  }

  removeItem(id: number, itemId: number): Observable<TableOrder> {
    return this.api.delete(path`/table-orders/${id}/items/${itemId}`);
  }

  /** Marks everything on the order as sent. */
  sendToKitchen(id: number): Observable<TableOrder> {
    return this.api.post(path`/table-orders/${id}/send-to-kitchen`, {});
  }

  checkout(id: number, request: TableCheckoutRequest): Observable<Sale> {
    return this.changes.tell(this.api.post(path`/table-orders/${id}/checkout`, request));
  }

  cancel(id: number): Observable<unknown> {
    return this.api.post(path`/table-orders/${id}/cancel`, {});
  }

  getLayout(): Observable<TableLayout> {
    return this.api.get('/table-orders/layout');
  }

  saveLayout(tableCount: number): Observable<Pick<TableLayout, 'tableCount'>> {
    return this.api.put('/table-orders/layout', { tableCount });
  }

  saveTables(tables: TableSetupRow[]): Observable<TableLayout> {
    return this.api.put('/table-orders/layout/tables', { tables });
  }

  reserve(label: string, reservation: Reservation): Observable<TableLayoutEntry> {
    return this.api.post(path`/table-orders/layout/tables/${label}/reservation`, reservation);
  }

  cancelReservation(label: string): Observable<unknown> {
    return this.api.delete(path`/table-orders/layout/tables/${label}/reservation`);
  }
}
