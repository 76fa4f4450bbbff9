/*
 * Takes a reason and sends a freeze or a cancel, as the action input says, for one subscription.
 * That subscription is fixed by its id when the dialog is made, while its figures come from the
 * record's newest detail. Success emits closed; a refusal leaves the dialog open and loads the
 * record again, which also renews the allowance in the hint.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { TriangleAlert } from 'lucide';

import { SubscriptionService } from '../../../core/data/subscription.service';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { PermissionsService } from '../../../core/session/permissions.service';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../ui/field/field.component';
import { ScannedTextDirective } from '../../../ui/form/scanned-text.directive';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { TextDirective } from '../../../ui/form/text.directive';
import { GymSaving } from '../gym-saving';
import { MemberRecord } from './member-record';

/** Pauses the member's subscription, or ends it for good. */
@Component({
  selector: 'app-stop-dialog',
  imports: [
    BannerComponent,
    BusyComponent,
    DialogComponent,
    FieldComponent,
    FocusSoonDirective,
    ScannedTextDirective,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './stop-dialog.component.html',
  styles: `
    form {
      display: grid;
      gap: 14px;
    }
  `,
})
export class StopDialogComponent {
  readonly action = input.required<'freeze' | 'cancel'>();
  readonly closed = output();

  private readonly subscriptions = inject(SubscriptionService);
  private readonly record = inject(MemberRecord);
  protected readonly texts = inject(TranslationService);
  /**
   * Read once when the dialog is made; it does not follow a later change of the session.
   */
  protected readonly isAdmin = inject(PermissionsService).isAdmin();
  protected readonly warning = TriangleAlert;

  protected readonly reason = signal('');
  /**
   * Goes along with a freeze only; a cancel has no use for it.
   */
  protected readonly override = signal(false);
  protected readonly saving = new GymSaving();

  /** Once it is ended the member comes with another one, which an Enter too many must not end as well. */
  private readonly id = this.record.current()?.id;
  /**
   * Searched by the fixed id and not taken from current(): if 11 is ended and 12 moves up, this
   * gives undefined and never the figures of 12.
   */
  private readonly subscription = computed(() =>
    this.record.detail()?.subscriptions.find(({ id }) => id === this.id),
  );

  protected readonly isFreeze = computed(() => this.action() === 'freeze');
  protected readonly hint = computed(() => {
    const current = this.subscription();
    if (!this.isFreeze() || !current) return this.texts.instant('gymCancelHint');
    // Both numbers stop at zero: with 10 days allowed and 12 used, 0 is shown and not -2.
    return fillText(this.texts.instant('gymFreezeAllowance'), {
      // An administrator may have gone beyond it.
      days: Math.max(current.freezeDaysAllowed - current.freezeDaysUsed, 0),
      times: Math.max(current.maxFreezes - current.freezesUsed, 0),
    });
  });

  protected save(): void {
    const { id } = this;
    // There is no id if the member had no current subscription when the dialog was made; then
    // nothing is sent.
    if (!id) return;
    const reason = this.reason().trim();
    // Shared by both actions so that they end alike. A refusal may mean that the subscription has
    // changed elsewhere, so the member is fetched again.
    const told = { saved: () => this.closed.emit(), refused: () => this.record.load() };
    if (this.isFreeze()) {
      const request = this.subscriptions.freeze(id, reason, this.override());
      this.saving.send(request, { done: 'gymFrozen', ...told });
    } else {
      const request = this.subscriptions.cancel(id, reason);
      this.saving.send(request, { done: 'gymCancelled', ...told });
    }
  }
}
