import { ErrorHandler, inject, Injector, Service } from '@angular/core';

import { TranslationService } from '../../core/i18n/translation.service';
import { NotificationService } from '../../core/notifications/notification.service';
import { PwaUpdateService } from './pwa-update.service';

/** Of a page that loads on demand, in the words of the browsers; of a dialog, in Angular's. */
const MISSING_FILE = /dynamically imported module|importing a module script failed|NG0?750/i;

/** After a release the files of the version before may be gone; whoever clicks must hear why nothing opens. */
@Service()
export class MissingFilesHandler extends ErrorHandler {
  private readonly injector = inject(Injector);

  override handleError(error: unknown): void {
    super.handleError(error);
    if (MISSING_FILE.test(String(error))) void this.explain();
  }

  private async explain(): Promise<void> {
    if (await this.injector.get(PwaUpdateService).lookForRelease()) return;
    const message = this.injector.get(TranslationService).instant('notFetched');
    this.injector.get(NotificationService).showToast(message, 'critical');
  }
}
