import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type { Sale } from '../records/sales';
import type { Revised } from '../records/server';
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

/** An order as a screen has it. */
export type SeenOrder = Pick<TableOrder, 'id' | 'revision'>;

type SeenTable = Pick<TableLayoutEntry, 'label' | 'revision'>;

const under = (key?: string): Record<string, string> => (key ? { 'Idempotency-Key': key } : {});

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

  // A change that carries a key can be sent again until an answer comes, and is made once. With its
  // revision it is refused when the order is no longer as the screen had it.

  addItem({ id }: SeenOrder, item: TableOrderItemRequest, key?: string): Observable<TableOrder> {
    return this.api.post(path`/table-orders/${id}/items`, item, { headers: under(key) });
  }

  updateItem(
    { id, revision }: SeenOrder,
    itemId: number,
    change: TableOrderItemUpdate,
    key?: string,
  ): Observable<TableOrder> {
    const address = path`/table-orders/${id}/items/${itemId}`;
    return this.api.put(address, { ...change, revision }, under(key));
  }

  removeItem({ id, revision }: SeenOrder, itemId: number, key?: string): Observable<TableOrder> {
    return this.api.delete(path`/table-orders/${id}/items/${itemId}${{ revision }}`, under(key));
  }

  /** Marks everything on the order as sent. */
  sendToKitchen({ id, revision }: SeenOrder, key?: string): Observable<TableOrder> {
    const address = path`/table-orders/${id}/send-to-kitchen`;
    return this.api.post(address, { revision }, { headers: under(key) });
  }

  checkout({ id, revision }: SeenOrder, request: TableCheckoutRequest): Observable<Sale> {
    const bill = { ...request, revision };
    return this.changes.tell(this.api.post(path`/table-orders/${id}/checkout`, bill));
  }

  cancel({ id, revision }: SeenOrder): Observable<unknown> {
    return this.api.post(path`/table-orders/${id}/cancel`, { revision });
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

  /** With the revision of the table's entry that the screen showed. */
  reserve(label: string, reservation: Reservation & Revised): Observable<TableLayoutEntry> {
    return this.api.post(path`/table-orders/layout/tables/${label}/reservation`, reservation);
  }

  cancelReservation({ label, revision }: SeenTable): Observable<unknown> {
    return this.api.delete(path`/table-orders/layout/tables/${label}/reservation${{ revision }}`);
  }
}
