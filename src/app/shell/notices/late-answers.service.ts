/*
 * Takes up entries whose outcome is still unknown when a user signs in, settles each through the
 * API and reports the result as a toast. All of it starts in the constructor, so something has to
 * inject the service.
 */
import { inject, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { distinctUntilChanged, filter } from 'rxjs';

import { TranslationService } from '../../core/i18n/translation.service';
import { NotificationService } from '../../core/notifications/notification.service';
import { ApiService } from '../../core/server/api.service';
import { LostEntries } from '../../core/server/lost-entries';
import { AuthService } from '../../core/session/auth.service';

const READING_MS = 10_000;

/** Tells people who have closed a dialog without an answer what became of their entry. */
@Service()
export class LateAnswersService {
  constructor() {
    const notifications = inject(NotificationService);
    const texts = inject(TranslationService);
    const [lost, api] = [inject(LostEntries), inject(ApiService)];
    // Comparing ids before dropping null matters: signing out and in again as the same user takes
    // up the entries anew, while a mere refresh of that user does not.
    inject(AuthService)
      .currentUser$.pipe(
        distinctUntilChanged((before, user) => before?.id === user?.id),
        filter((user) => user !== null),
        takeUntilDestroyed(),
      )
      .subscribe(() => lost.takeUp((key) => api.settleEntry(key)));
    lost.outcomes$.pipe(takeUntilDestroyed()).subscribe((isRecorded) => {
      const text = texts.instant(isRecorded ? 'lostEntryRecorded' : 'lostEntryNotRecorded');
      notifications.showToast(text, isRecorded ? 'info' : 'critical', READING_MS);
    });
  }
}
