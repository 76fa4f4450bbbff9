import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type { CurrencyExchange, CurrencyExchangeRequest } from '../records/cash';
import type { Day } from '../records/values';
import { ApiService } from '../server/api.service';
import { path } from './request';

/** Cash exchanged between the shop's two currencies. */
@Service()
export class CurrencyExchangeService {
  private readonly api = inject(ApiService);

  create(body: CurrencyExchangeRequest): Observable<CurrencyExchange> {
    return this.api.post('/currency-exchanges', body);
  }

  /** One day alone narrows nothing: the server takes both or none. */
  findAll(from?: Day | null, to?: Day | null): Observable<CurrencyExchange[]> {
    return this.api.get(path`/currency-exchanges${from && to ? { from, to } : {}}`);
  }
}
