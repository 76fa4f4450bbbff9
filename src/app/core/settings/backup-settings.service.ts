import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type { BackupSettings } from '../records/settings';
import { ApiService } from '../server/api.service';

/** Where the store computer puts its daily backups. */
@Service()
export class BackupSettingsService {
  private readonly api = inject(ApiService);

  get(): Observable<BackupSettings> {
    return this.api.get('/backup-settings');
  }

  /** Null returns to the default folder. */
  save(backupDirectory: string | null): Observable<BackupSettings> {
    return this.api.put('/backup-settings', { backupDirectory });
  }
}
