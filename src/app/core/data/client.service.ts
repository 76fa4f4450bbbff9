/*
 * Carries clients, their balance adjustments and their Excel files between pages and the server.
 * No state is held and no change is announced here, so a page that shows clients has to load them
 * again after an edit, an import or an adjustment.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type {
  AccountBalanceTotals,
  AccountImportResult,
  BalanceAdjustment,
  BalanceAdjustmentRequest,
  Client,
  ClientRequest,
} from '../records/accounts';
import type { Revised } from '../records/server';
import { ApiService } from '../server/api.service';
import { fileForm, path } from './request';

/** Customers with an account. */
@Service()
export class ClientService {
  private readonly api = inject(ApiService);

  getAllClients(): Observable<Client[]> {
    return this.api.get('/clients');
  }

  getClientById(id: number): Observable<Client> {
    return this.api.get(path`/clients/${id}`);
  }

  /** By name or phone; an empty text gives the first names. */
  searchClients(q: string): Observable<Client[]> {
    return this.api.get(path`/clients/search${{ q }}`);
  }

  createClient(body: ClientRequest): Observable<Client> {
    return this.api.post('/clients', body);
  }

  updateClient(id: number, body: ClientRequest & Revised): Observable<Client> {
    return this.api.put(path`/clients/${id}`, body);
  }

  deleteClient(id: number, revision?: number): Observable<void> {
    // The revision is optional and travels in the query, as the request is given no body.
    return this.api.delete(path`/clients/${id}${{ revision }}`);
  }

  exportExcel(): Observable<Blob> {
    // The reply is the bytes of a file, hence getBlob instead of get.
    return this.api.getBlob('/clients/export-excel');
  }

  importExcel(file: File): Observable<AccountImportResult> {
    // The file travels as form data. The reply is the result of the import, not the clients, so a
    // list on the page is stale afterwards.
    return this.api.postFormData('/clients/import-excel', fileForm(file));
  }

  getAdjustments(id: number): Observable<BalanceAdjustment[]> {
    return this.api.get(path`/clients/${id}/adjustments`);
  }

  createAdjustment(id: number, body: BalanceAdjustmentRequest): Observable<BalanceAdjustment> {
    // This returns the adjustment and not the client; a page that shows the client has to read it
    // again.
    return this.api.post(path`/clients/${id}/adjustments`, body);
  }

  getReceivablesByCurrency(): Observable<AccountBalanceTotals> {
    return this.api.get('/clients/receivables-by-currency');
  }
}
