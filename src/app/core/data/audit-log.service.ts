import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type { AuditLogEntry } from '../records/sales';
import type { PagedResult } from '../records/server';
import { ApiService } from '../server/api.service';
import { path } from './request';

/** What people did to a record; for administrators. */
@Service()
export class AuditLogService {
  private readonly api = inject(ApiService);

  /** Newest first. `entityType` is the server's name for the kind of record, such as "Sale". */
  getHistory(
    entityType: string,
    entityId: number,
    page = 0,
    size = 20,
  ): Observable<PagedResult<AuditLogEntry>> {
    return this.api.get(path`/audit-logs${{ entityType, entityId, page, size }}`);
  }
}
