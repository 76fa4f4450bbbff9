import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type { AppearanceSettings } from '../records/settings';
import { ApiService } from '../server/api.service';

const PATH = '/appearance-settings';

/** The look that is saved for the store. */
@Service()
export class AppearanceSettingsService {
  private readonly api = inject(ApiService);

  /** Empty when none was saved. */
  get(): Observable<AppearanceSettings | null> {
    return this.api.get(PATH);
  }

  put(settings: AppearanceSettings): Observable<AppearanceSettings> {
    return this.api.put(PATH, settings);
  }

  delete(): Observable<void> {
    return this.api.delete(PATH);
  }
}
