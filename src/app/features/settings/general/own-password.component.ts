/*
 * Lets people change their own password by typing the current one and the new one twice. A submit
 * is checked here first, and a fault is shown without a request. Input that passes goes to
 * AuthService; success empties the fields, and a failure is turned into a text that tells a wrong
 * current password from other refusals.
 */
import type { HttpErrorResponse } from '@angular/common/http';
import { Component, inject, signal } from '@angular/core';
import { LockKeyhole } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import { errorText } from '../../../core/server/error-text';
import { AuthService } from '../../../core/session/auth.service';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { newPasswordFault } from '../section/new-password';
import { SectionSaving } from '../section/section-saving';
import { SettingsFormComponent } from '../section/settings-form.component';
import { SettingsSectionComponent } from '../section/settings-section.component';

/** For everybody who cannot do it among the users. */
@Component({
  selector: 'app-own-password',
  imports: [FieldComponent, SettingsFormComponent, SettingsSectionComponent, TextDirective],
  template: `
    <app-settings-section
      [icon]="icon"
      [heading]="texts.instant('selfPasswordSection')"
      [text]="texts.instant('selfPasswordDesc')"
    >
      <app-settings-form
        [saving]="saving"
        [saveText]="texts.instant('selfPasswordSubmit')"
        (submitted)="changeMyPassword()"
      >
        <div class="pad fields">
          <app-field class="wide" [label]="texts.instant('selfPasswordCurrentLabel')">
            <span class="input">
              <input type="password" autocomplete="current-password" [(appText)]="current" />
            </span>
          </app-field>
          <app-field [label]="texts.instant('selfPasswordNewLabel')">
            <span class="input">
              <input type="password" autocomplete="new-password" [(appText)]="password" />
            </span>
          </app-field>
          <app-field [label]="texts.instant('selfPasswordConfirmLabel')">
            <span class="input">
              <input type="password" autocomplete="new-password" [(appText)]="again" />
            </span>
          </app-field>
        </div>
      </app-settings-form>
    </app-settings-section>
  `,
})
export class OwnPasswordComponent {
  private readonly auth = inject(AuthService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = LockKeyhole;

  protected readonly current = signal('');
  protected readonly password = signal('');
  protected readonly again = signal('');
  /**
   * No edit is passed, as there is no stored record to compare with: the fields start empty, and
   * the function gathers all three into one value.
   */
  protected readonly saving = new SectionSaving(() => [
    this.current(),
    this.password(),
    this.again(),
  ]);

  constructor() {
    this.saving.keep();
  }

  protected changeMyPassword(): void {
    // A submit that comes while another is under way is dropped before anything is checked or
    // sent.
    if (this.saving.busy()) return;
    // A missing current password is reported ahead of any fault in the new one, so a single
    // message is shown at a time. A falsy result means that there is nothing to refuse.
    const fault = this.current()
      ? newPasswordFault(this.password(), this.again())
      : 'selfPasswordCurrentRequired';
    if (fault) {
      this.saving.refuse(fault);
      return;
    }
    this.saving.save(
      this.auth.changeOwnPassword(this.current(), this.password()),
      'passwordChanged',
      (error) => this.refusalText(error as HttpErrorResponse),
      () => {
        // The fields are emptied before keep is called, so that it meets three empty fields, just
        // as it did in the constructor.
        for (const field of [this.current, this.password, this.again]) field.set('');
        this.saving.keep();
      },
    );
  }

  private refusalText(error: HttpErrorResponse): string {
    const text = errorText(error, '');
    // A 400 counts as a wrong current password if it brings no text, or if its text mentions
    // "current password" in upper or lower case. A 400 that says "Password too short" is therefore
    // shown in its own words, and a 500 without text ends at the general message below.
    const isCurrentWrong = error.status === 400 && (!text || /current password/i.test(text));
    if (isCurrentWrong) return this.texts.instant('selfPasswordCurrentWrong');
    return text || this.texts.instant('passwordChangeError');
  }
}
