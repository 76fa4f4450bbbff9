import { inject, Service } from '@angular/core';
import { map, type Observable } from 'rxjs';

import type { GoogleDriveBackupResult, GoogleDriveStatus } from '../records/settings';
import { ApiService } from '../server/api.service';

/** A large shop on a slow line. */
const UPLOAD_PATIENCE_MS = 600_000;

/** Backups that the store server uploads to a drive account. */
@Service()
export class GoogleDriveBackupService {
  private readonly api = inject(ApiService);

  status(): Observable<GoogleDriveStatus> {
    return this.api.get('/backup/google-drive/status');
  }

  /** The address of the page on which the account's owner agrees. */
  connect(): Observable<{ consentUrl: string }> {
    return this.api.post('/backup/google-drive/connect', {});
  }

  disconnect(): Observable<void> {
    return this.api.post('/backup/google-drive/disconnect', {}).pipe(map(() => undefined));
  }

  /** May answer without an error and still report that nothing was uploaded. */
  backupNow(): Observable<GoogleDriveBackupResult> {
    return this.api.post('/backup/google-drive/backup-now', {}, { timeout: UPLOAD_PATIENCE_MS });
  }
}
