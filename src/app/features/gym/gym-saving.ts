import { inject } from '@angular/core';
import { type Observable, tap } from 'rxjs';

import type { TextKey } from '../../core/i18n/dictionary';
import { TranslationService } from '../../core/i18n/translation.service';
import { NotificationService } from '../../core/notifications/notification.service';
import { errorText } from '../../core/server/error-text';
import { isUnanswered } from '../../core/server/patience';
import { FormSaving } from '../../ui/form/form-saving';

interface Told {
  /** Says that it worked, also when the dialog has gone by then. */
  done?: TextKey;
  /** Refusals that have a text of their own. */
  refusal?: (message: string) => TextKey | null;
  saved: () => void;
  /** The server said no: what the dialog was opened with may be out of date. */
  refused?: () => void;
}

/** Saves what a dialog of the gym holds; see `FormSaving`. */
export class GymSaving {
  private readonly saving = new FormSaving();
  readonly busy = this.saving.busy;
  readonly error = this.saving.error;
  readonly unanswered = this.saving.unanswered;

  private readonly notifications = inject(NotificationService);
  private readonly texts = inject(TranslationService);

  send(request: Observable<unknown>, { done, refusal, saved, refused }: Told): void {
    const told = request.pipe(
      tap({
        next: () => done && this.notifications.showToast(this.texts.instant(done), 'info'),
        // Without an answer the same entry is sent again, from the same state.
        error: (error: unknown) => !isUnanswered(error) && refused?.(),
      }),
    );
    const refuse = (error: unknown) => {
      const message = errorText(error, this.texts.instant('gymActionFailed'));
      if (message.startsWith('SUB_')) return this.texts.translate(`gymErr_${message}`);
      const own = refusal?.(message);
      return own ? this.texts.instant(own) : message;
    };
    this.saving.send(told, refuse, saved);
  }

  refuse(text: string): void {
    this.saving.refuse(text);
  }

  /** For a dialog that is sent by its page: what was sent from an earlier opening no longer counts. */
  restart(): void {
    this.saving.restart();
  }
}
