/*
 * Reads manufacturing orders and the products that can be made, and sends new orders. The two
 * reads go straight to the API, while a new order passes through the injected CatalogueChanges, as
 * product edits in ProductService do.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type {
  ManufacturableProduct,
  ManufacturingOrder,
  ManufacturingOrderRequest,
} from '../records/manufacturing';
import { ApiService } from '../server/api.service';
import { CatalogueChanges } from './catalogue-changes';

/** Goods that the shop makes out of others and puts into stock. */
@Service()
export class ManufacturingService {
  private readonly api = inject(ApiService);
  private readonly changes = inject(CatalogueChanges);

  getRecentOrders(): Observable<ManufacturingOrder[]> {
    return this.api.get('/manufacturing');
  }

  getManufacturableProducts(): Observable<ManufacturableProduct[]> {
    return this.api.get('/manufacturing/products');
  }

  /**
   * The reply is typed as unknown, so callers can learn that the order went through but not read
   * the new order from it.
   */
  createOrder(request: ManufacturingOrderRequest): Observable<unknown> {
    return this.changes.tell(this.api.post('/manufacturing', request));
  }
}
