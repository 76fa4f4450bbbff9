import { computed, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Observable } from 'rxjs';

import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { FormSaving } from '../../../ui/form/form-saving';
import type { RecordEdit } from '../../../ui/form/record-edit';
import { TimedText } from '../../../ui/timed-text/timed-text';

const SAVED_MS = 3000;

/**
 * How every section of the settings is read, saved and reported. It knows what was stored last, and so
 * whether the section shows anything else. Belongs to the component that creates it. A failure stays
 * until the next action: whoever looked away for a moment would believe that it was saved.
 */
export class SectionSaving {
  private readonly texts = inject(TranslationService);
  private readonly destroyed = inject(DestroyRef);
  private readonly form = new FormSaving();
  private readonly done = new TimedText<'ok'>();
  private readonly stored = signal<string | null>(null);

  readonly busy = this.form.busy;
  readonly error = this.form.error;
  readonly savedText = this.done.text;
  /** Nothing can be saved before: it would overwrite what could not be read. */
  readonly isLoaded = computed(() => this.stored() !== null);
  readonly isChanged = computed(
    () => this.isLoaded() && (this.edit?.isTouched() ?? this.stored() !== this.onScreen()),
  );

  /** `fields` is the record as the section shows it; `edit` is for one that others change as well. */
  constructor(
    private readonly fields: () => unknown,
    private readonly edit?: Pick<RecordEdit<object, object>, 'isTouched'>,
  ) {}

  load<Reply>(request: Observable<Reply>, failure: TextKey, fill: (reply: Reply) => void): void {
    request.pipe(takeUntilDestroyed(this.destroyed)).subscribe({
      next: (reply) => {
        fill(reply);
        this.keep();
      },
      error: () => this.refuse(failure),
    });
  }

  /** What the section shows is what is stored. */
  keep(): void {
    this.stored.set(this.onScreen());
  }

  /** `then` gives true when it has said by itself what became of it. */
  save<Reply>(
    request: Observable<Reply>,
    saved: TextKey,
    failure: TextKey | ((error: unknown) => string),
    then?: (reply: Reply) => boolean | void,
  ): void {
    if (this.busy()) return;
    this.done.clear();
    const sent = this.onScreen();
    const failed = typeof failure === 'string' ? () => this.texts.instant(failure) : failure;
    this.form.send(request, failed, (reply) => {
      this.stored.set(sent);
      if (!then?.(reply)) this.tell(this.texts.instant(saved), true);
    });
  }

  /** For settings that live on this device. */
  storeHere(store: () => void, saved: TextKey): void {
    this.clear();
    try {
      store();
    } catch {
      this.refuse('settingsNotStored');
      return;
    }
    this.keep();
    this.tell(this.texts.instant(saved), true);
  }

  clear(): void {
    this.form.restart();
    this.done.clear();
  }

  refuse(text: TextKey): void {
    this.tell(this.texts.instant(text), false);
  }

  tell(text: string, isDone: boolean): void {
    this.clear();
    if (isDone) this.done.show(text, 'ok', SAVED_MS);
    else this.form.refuse(text);
  }

  private onScreen(): string {
    return JSON.stringify(this.fields());
  }
}
