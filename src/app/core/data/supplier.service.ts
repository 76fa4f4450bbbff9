/*
 * Handles suppliers and their balances: the list, single records, manual adjustments, totals by
 * currency, and exchange with Excel files. Each method makes one request and returns its
 * Observable; nothing is cached or announced. After a change, the caller has to refresh what it
 * shows.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type {
  AccountBalanceTotals,
  AccountImportResult,
  BalanceAdjustment,
  BalanceAdjustmentRequest,
  Supplier,
  SupplierRequest,
} from '../records/accounts';
import type { Revised } from '../records/server';
import { ApiService } from '../server/api.service';
import { fileForm, path } from './request';

@Service()
export class SupplierService {
  private readonly api = inject(ApiService);

  getAll(): Observable<Supplier[]> {
    return this.api.get('/suppliers');
  }

  getById(id: number): Observable<Supplier> {
    return this.api.get(path`/suppliers/${id}`);
  }

  /** By name or phone; an empty text gives the first names. */
  search(q: string): Observable<Supplier[]> {
    // An empty text drops out of the query, so the request is then plain `/suppliers/search`;
    // other text is encoded, `A & B` becoming `A%20%26%20B`.
    return this.api.get(path`/suppliers/search${{ q }}`);
  }

  create(body: SupplierRequest): Observable<Supplier> {
    return this.api.post('/suppliers', body);
  }

  update(id: number, body: SupplierRequest & Revised): Observable<Supplier> {
    return this.api.put(path`/suppliers/${id}`, body);
  }

  delete(id: number, revision?: number): Observable<void> {
    // The revision is optional: `delete(5, 2)` asks for `/suppliers/5?revision=2`, and `delete(5)`
    // for `/suppliers/5`.
    return this.api.delete(path`/suppliers/${id}${{ revision }}`);
  }

  exportExcel(): Observable<Blob> {
    return this.api.getBlob('/suppliers/export-excel');
  }

  importExcel(file: File): Observable<AccountImportResult> {
    // `fileForm` puts the file into the form under the field name `file`.
    return this.api.postFormData('/suppliers/import-excel', fileForm(file));
  }

  getAdjustments(id: number): Observable<BalanceAdjustment[]> {
    return this.api.get(path`/suppliers/${id}/adjustments`);
  }

  createAdjustment(id: number, body: BalanceAdjustmentRequest): Observable<BalanceAdjustment> {
    return this.api.post(path`/suppliers/${id}/adjustments`, body);
  }

  getPayablesByCurrency(): Observable<AccountBalanceTotals> {
    return this.api.get('/suppliers/payables-by-currency');
  }
}
