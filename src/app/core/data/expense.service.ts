import { inject, Service } from '@angular/core';
import { defer, type Observable, Subject, tap } from 'rxjs';

import { utcDay } from '../days/days';
import type { Expense, ExpenseRequest, ExpenseSummary } from '../records/cash';
import type { PagedResult, Revised } from '../records/server';
import type { Day } from '../records/values';
import { ApiService } from '../server/api.service';
import { path } from './request';

@Service()
export class ExpenseService {
  private readonly api = inject(ApiService);

  private readonly changed = new Subject<Expense | null>();
  /**
   * Every expense that is recorded, changed or cancelled on this device, as it is from then on; null where
   * that failed, and what pages show may be out of date.
   */
  readonly changes$ = this.changed.asObservable();

  create(body: ExpenseRequest): Observable<Expense> {
    return this.tell(this.api.post('/expenses', body));
  }

  getAll(
    page = 0,
    size = 20,
    startDate?: Day | null,
    endDate?: Day | null,
    search?: string | null,
    category?: string | null,
  ): Observable<PagedResult<Expense>> {
    return this.api.get(path`/expenses${{ page, size, startDate, endDate, search, category }}`);
  }

  /** "Today" is the day in Greenwich here. */
  getTodayExpenses(): Observable<PagedResult<Expense>> {
    return defer(() => this.getAll(0, 50, utcDay(), utcDay()));
  }

  getSummary(startDate?: Day | null, endDate?: Day | null): Observable<ExpenseSummary> {
    return this.api.get(path`/expenses/summary${{ startDate, endDate }}`);
  }

  getById(id: number): Observable<Expense> {
    return this.api.get(path`/expenses/${id}`);
  }

  edit(id: number, body: ExpenseRequest & Revised): Observable<Expense> {
    return this.tell(this.api.put(path`/expenses/${id}`, body));
  }

  /** Only the one that was shown. */
  cancel({ id, revision }: Expense): Observable<Expense> {
    return this.tell(this.api.put(path`/expenses/${id}/cancel`, { revision }));
  }

  delete(id: number): Observable<void> {
    return this.api.delete(path`/expenses/${id}`);
  }

  private tell(request: Observable<Expense>): Observable<Expense> {
    return request.pipe(
      tap({
        next: (expense) => this.changed.next(expense),
        error: () => this.changed.next(null),
      }),
    );
  }
}
