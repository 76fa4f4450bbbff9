/*
 * Frames the member form in a dialog and reports to its host, without sending anything itself. The
 * host passes in the profile, the texts, the busy state and the error, and gets back either saved
 * or closed. Submitting runs save, which checks the form element first. The submit button sits in
 * the foot, outside the form, and reaches it through the id member-form, so both places must use
 * the same id.
 */
import { Component, type ElementRef, inject, input, model, output, viewChild } from '@angular/core';

import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { MemberProfile } from '../../../core/records/gym';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FormFootComponent } from '../../../ui/dialog/form-foot.component';
import { refusesHalfTypedDay } from '../../../ui/form/half-typed-day';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { GymMemberFormComponent } from './gym-member-form.component';

/**
 * A member's details, entered or changed. The host sends what comes out and removes the dialog. Takes
 * what may help after a refusal.
 */
@Component({
  selector: 'app-member-dialog',
  imports: [
    BannerComponent,
    DialogComponent,
    FormFootComponent,
    GymMemberFormComponent,
    SubmitDirective,
  ],
  template: `
    <app-dialog
      holdsScanner
      [width]="560"
      [heading]="texts.instant(heading())"
      (closed)="closed.emit()"
    >
      <form #form id="member-form" (appSubmit)="save()">
        <app-gym-member-form [model]="profile()" [(showExtra)]="showExtra" />
        <app-banner [text]="error()" />
        <ng-content />
      </form>
      <app-form-foot
        dialogFoot
        form="member-form"
        [submitText]="texts.instant(saveText())"
        [busy]="busy()"
        (cancelled)="closed.emit()"
      />
    </app-dialog>
  `,
  styles: `
    app-banner {
      margin-block-start: 12px;
    }
  `,
})
export class MemberDialogComponent {
  readonly heading = input.required<TextKey>();
  readonly saveText = input.required<TextKey>();
  readonly profile = input.required<MemberProfile>();
  /**
   * Two-way through to the form inside, so a host may bind it or leave it at false.
   */
  readonly showExtra = model(false);
  readonly busy = input.required<boolean>();
  readonly error = input.required<string>();
  /**
   * Carries no value: the host already holds the profile it passed in.
   */
  readonly saved = output();
  /**
   * Comes from the dialog itself as well as from the cancel button in the foot.
   */
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  private readonly form = viewChild.required<ElementRef<HTMLFormElement>>('form');

  /**
   * Emits nothing when the check on the native form element returns true, so the host never hears
   * of that attempt.
   */
  protected save(): void {
    if (!refusesHalfTypedDay(this.form().nativeElement)) this.saved.emit();
  }
}
