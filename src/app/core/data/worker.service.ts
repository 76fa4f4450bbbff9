/*
 * Sends what screens ask about workers to the server and hands its answers back. Only the list to
 * choose from is kept: `picker()` shares one request among its callers until it fails or
 * `refreshPicker()` lets go of it. Creating or updating a worker leaves that list as it is, so a
 * caller that needs the change in it calls `refreshPicker()` afterwards.
 */
import { inject, Service } from '@angular/core';
import { catchError, type Observable, of, shareReplay } from 'rxjs';

import type { Day } from '../records/values';
import type {
  Worker,
  WorkerCommissionSummary,
  WorkerLogin,
  WorkerPaymentRequest,
  WorkerRequest,
  WorkerStatement,
} from '../records/workers';
import type { Revised } from '../records/server';
import { ApiService } from '../server/api.service';
import { path } from './request';

/** Those who earn commissions. */
@Service()
export class WorkerService {
  private readonly api = inject(ApiService);
  private pickerRequest: Observable<Worker[]> | null = null;

  /** The workers to choose from on a sale, asked for once; nobody when the server does not answer. */
  picker(): Observable<Worker[]> {
    if (this.pickerRequest) return this.pickerRequest;
    const request = this.api.get<Worker[]>('/workers/picker').pipe(
      catchError(() => {
        // After `refreshPicker()` another request may have taken this one's place. Without the
        // comparison, a late failure of the old one would throw away the newer list.
        if (this.pickerRequest === request) this.pickerRequest = null;
        // Those already waiting get an empty list and no error. It is replayed only to holders of
        // this request, since the next `picker()` starts another.
        return of([]);
      }),
      shareReplay(1),
    );
    this.pickerRequest = request;
    return request;
  }

  /** The next `picker()` asks the server again. */
  refreshPicker(): void {
    this.pickerRequest = null;
  }

  list(): Observable<Worker[]> {
    return this.api.get('/workers');
  }

  logins(): Observable<WorkerLogin[]> {
    return this.api.get('/workers/logins');
  }

  create(body: WorkerRequest): Observable<void> {
    return this.api.post('/workers', body);
  }

  update(id: number, body: WorkerRequest & Revised): Observable<void> {
    return this.api.put(path`/workers/${id}`, body);
  }

  summary(from: Day, to: Day): Observable<WorkerCommissionSummary[]> {
    return this.api.get(path`/workers/summary${{ from, to }}`);
  }

  statement(workerId: number, from: Day, to: Day): Observable<WorkerStatement> {
    return this.api.get(path`/workers/${workerId}/statement${{ from, to }}`);
  }

  pay(workerId: number, body: WorkerPaymentRequest): Observable<void> {
    return this.api.post(path`/workers/${workerId}/payments`, body);
  }

  /** Moves a sale line to another worker, or to nobody. */
  reassign(saleItemId: number, workerId: number | null): Observable<void> {
    return this.api.put(path`/workers/sale-lines/${saleItemId}/worker`, { workerId });
  }
}
