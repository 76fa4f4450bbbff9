import {
  booleanAttribute,
  Component,
  computed,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { CircleCheck, type IconNode } from 'lucide';

import { TranslationService } from '../../core/i18n/translation.service';
import { IconDirective } from '../icon/icon.directive';
import type { PostingSteps } from './posting-steps';
import { BannerComponent } from '../banner/banner.component';
import { BusyComponent } from '../busy/busy.component';
import { DialogComponent, type DialogExit } from '../dialog/dialog.component';
import { FocusSoonDirective } from '../dialog/focus-soon.directive';
import { ignoreHeld } from '../dialog/ignore-held';
import { type Fact, FactsComponent } from '../facts/facts.component';
import { SubmitDirective } from '../form/submit.directive';

let count = 0;

/**
 * The frame of a dialog that books something: form, question, success. It takes the fields of the
 * form, `beforeForm` for what comes first or stands above it, and `besideFacts` for what the question
 * shows besides the facts. The first field has the focus whenever the form comes up.
 */
@Component({
  selector: 'app-posting-dialog',
  imports: [
    BannerComponent,
    BusyComponent,
    DialogComponent,
    FactsComponent,
    FocusSoonDirective,
    IconDirective,
    SubmitDirective,
  ],
  templateUrl: './posting-dialog.component.html',
  styleUrl: './posting-dialog.component.css',
})
export class PostingDialogComponent {
  protected readonly icons = { circleCheck: CircleCheck };

  readonly posting = input.required<PostingSteps<never>>();
  readonly heading = input.required<string>();
  readonly subtitle = input('');
  readonly icon = input<IconNode | null>(null);
  readonly headClass = input('');
  readonly width = input(520);
  /** Something else than the entry is being sent. */
  readonly locked = input(false, { transform: booleanAttribute });

  /** Can be closed at any time; a late reply is told by others. */
  readonly canLeaveWhileSending = input(false, { transform: booleanAttribute });

  /** Goods are scanned into the entry. */
  readonly readsScans = input(false, { transform: booleanAttribute });

  /** There is something to fill in; before, only `beforeForm` shows. */
  readonly hasForm = input(true, { transform: booleanAttribute });
  /** Asked when it counts: quick hands press Enter before anything is redrawn. */
  readonly canSubmit = input.required<() => boolean>();
  /** Why not. With it, the button can be pressed at any time, and says so. */
  readonly missing = input<(() => string) | null>(null);
  readonly submitText = input.required<string>();
  /** What went wrong besides the sending. */
  readonly error = input('');

  /** Without one, the form is sent at once. */
  readonly question = input.required<string>();
  readonly facts = input<readonly Fact[]>([]);
  readonly confirmText = input('');
  /** What follows cannot be undone. */
  readonly danger = input(false, { transform: booleanAttribute });
  readonly doneText = input.required<string>();

  readonly confirmed = output();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly ignoreHeld = ignoreHeld;
  protected readonly formId = `posting-form-${++count}`;
  protected readonly isSending = computed(() => this.posting().step() === 'sending');

  private readonly wasPressed = signal(false);
  /** Goes once the entry is complete. */
  protected readonly complaint = computed(() =>
    this.wasPressed() && !this.canSubmit()() ? (this.missing()?.() ?? '') : '',
  );

  protected submit(): void {
    this.wasPressed.set(true);
    if (!this.canSubmit()()) return;
    this.wasPressed.set(false);
    if (this.question()) this.posting().ask();
    else this.confirmed.emit();
  }

  /** Escape steps back from the question, and leaves the form. */
  protected leave(way: DialogExit): void {
    if (way === 'escape' && this.posting().step() === 'confirm') this.posting().back();
    else this.closed.emit();
  }
}
