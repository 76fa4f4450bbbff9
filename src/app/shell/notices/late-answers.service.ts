import { inject, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';

import { TranslationService } from '../../core/i18n/translation.service';
import { NotificationService } from '../../core/notifications/notification.service';
import { LostEntries } from '../../core/server/lost-entries';

const READING_MS = 10_000;

/** Tells people who have closed a dialog without an answer what became of their entry. */
@Service()
export class LateAnswersService {
  constructor() {
    const notifications = inject(NotificationService);
    const texts = inject(TranslationService);
    inject(LostEntries)
      .outcomes$.pipe(takeUntilDestroyed())
      .subscribe((isRecorded) => {
        const text = texts.instant(isRecorded ? 'lostEntryRecorded' : 'lostEntryNotRecorded');
        notifications.showToast(text, isRecorded ? 'info' : 'critical', READING_MS);
      });
  }
}
