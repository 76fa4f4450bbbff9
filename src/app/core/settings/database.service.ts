import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import { ApiService, type NamedBlob } from '../server/api.service';

/** The store's data as a whole. */
@Service()
export class DatabaseService {
  private readonly api = inject(ApiService);

  exportDatabase(): Observable<NamedBlob> {
    return this.api.getBlobWithFilename('/admin/database/export');
  }

  /** What the store server noted; 404 while there is nothing. */
  exportLog(): Observable<NamedBlob> {
    return this.api.getBlobWithFilename('/admin/database/export-log');
  }

  /** Replaces everything. The server restarts afterwards, as it does after a reset. */
  restore(backup: File): Observable<unknown> {
    const form = new FormData();
    form.set('file', backup);
    return this.api.postFormData('/admin/database/restore', form, { largest: Infinity });
  }

  reset(skipDemoReseed: boolean): Observable<unknown> {
    const path = `/admin/database/reset?skipDemoReseed=${skipDemoReseed}`;
    return this.api.post(path, {}, { isEntry: false });
  }
}
