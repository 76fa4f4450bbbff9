/*
 * Maps the work on repair tickets to requests under `/repair-tickets`. The list combines paging
 * with optional filters, and the other methods address a single ticket by its id or ask for
 * totals. Nothing is cached here: each call hands back the Observable of ApiService as it is.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type {
  RepairStatus,
  RepairTicket,
  RepairTicketRequest,
  RepairTicketStats,
} from '../records/repairs';
import type { PagedResult, Revised } from '../records/server';
import type { Day } from '../records/values';
import { ApiService } from '../server/api.service';
import { path } from './request';

/** What is empty or false narrows nothing down. */
export interface RepairTicketFilters {
  /**
   * The empty string stands for any status; `path` leaves such a field out of the query.
   */
  status: RepairStatus | '';
  /** Of the day of intake, both included. */
  from: Day | '';
  to: Day | '';
  search: string;
  overdue: boolean;
}

/** Devices that were taken in for repair. */
@Service()
export class RepairTicketService {
  private readonly api = inject(ApiService);

  list(
    { status, from, to, search, overdue }: Partial<RepairTicketFilters> = {},
    page = 0,
    size = 20,
  ): Observable<PagedResult<RepairTicket>> {
    // False would be sent as `overdue=false`, since `path` drops only null, undefined and empty
    // text. Turned into null it disappears: `list({ overdue: false })` asks for
    // `/repair-tickets?page=0&size=20`, and true adds `&overdue=true`.
    const filters = { status, from, to, search, overdue: overdue || null };
    return this.api.get(path`/repair-tickets${{ page, size, ...filters }}`);
  }

  get(id: number): Observable<RepairTicket> {
    return this.api.get(path`/repair-tickets/${id}`);
  }

  stats(): Observable<RepairTicketStats> {
    return this.api.get('/repair-tickets/stats');
  }

  create(body: RepairTicketRequest): Observable<RepairTicket> {
    return this.api.post('/repair-tickets', body);
  }

  update(id: number, body: RepairTicketRequest & Revised): Observable<RepairTicket> {
    return this.api.put(path`/repair-tickets/${id}`, body);
  }

  setStatus(id: number, status: RepairStatus): Observable<RepairTicket> {
    return this.api.put(path`/repair-tickets/${id}/status`, { status });
  }

  remove(id: number, revision?: number): Observable<void> {
    // Goes into the query, as this call passes no body; without a revision the address ends at the
    // id.
    return this.api.delete(path`/repair-tickets/${id}${{ revision }}`);
  }

  /** What the receipt shows: the ticket as it is stored. */
  receipt(id: number): Observable<RepairTicket | null> {
    return this.api.get(path`/repair-tickets/${id}/receipt`);
  }
}
