import { inject, Service } from '@angular/core';
import { type Observable, Subject, tap } from 'rxjs';

import type { CurrencyExchange, CurrencyExchangeRequest } from '../records/cash';
import type { Day } from '../records/values';
import { ApiService } from '../server/api.service';
import { path } from './request';

/** Cash exchanged between the shop's two currencies. */
@Service()
export class CurrencyExchangeService {
  private readonly api = inject(ApiService);

  private readonly changes = new Subject<CurrencyExchange>();
  /** Each exchange as it is recorded, wherever that is done. */
  readonly changes$ = this.changes.asObservable();

  create(body: CurrencyExchangeRequest): Observable<CurrencyExchange> {
    return this.api
      .post<CurrencyExchange>('/currency-exchanges', body)
      .pipe(tap((exchange) => this.changes.next(exchange)));
  }

  /** One day alone narrows nothing: the server takes both or none. */
  findAll(from?: Day | null, to?: Day | null): Observable<CurrencyExchange[]> {
    return this.api.get(path`/currency-exchanges${from && to ? { from, to } : {}}`);
  }
}
