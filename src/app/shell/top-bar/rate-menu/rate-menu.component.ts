/*
 * Shows the exchange rate and lets an administrator replace it through a small form. Opening the
 * menu fills the draft from CurrencyService, saving checks the draft and hands the request to
 * FormSaving, and success closes the menu and shows the new rate for a short time.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { Check } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { TimedText } from '../../../ui/timed-text/timed-text';
import { CurrencyService } from '../../../core/money/currency.service';
import { PermissionsService } from '../../../core/session/permissions.service';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FormSaving } from '../../../ui/form/form-saving';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { OutsideDirective } from '../../../ui/layer/outside.directive';
import { NumberDirective } from '../../../ui/number/number.directive';

const SAVED_MARK_MS = 1600;

/** Today's exchange rate, always in view; administrators change it here. */
@Component({
  selector: 'app-rate-menu',
  imports: [
    BusyComponent,
    FocusSoonDirective,
    IconDirective,
    NumberDirective,
    OutsideDirective,
    SubmitDirective,
  ],
  templateUrl: './rate-menu.component.html',
  styleUrl: './rate-menu.component.css',
  host: { class: 'rate' },
})
export class RateMenuComponent {
  protected readonly icons = { check: Check };

  protected readonly currency = inject(CurrencyService);
  protected readonly permissions = inject(PermissionsService);
  protected readonly texts = inject(TranslationService);

  protected readonly rateMenuOpen = signal(false);
  /**
   * Null stands for an empty field, which saveRateMenu treats like 0.
   */
  protected readonly rateDraft = signal<number | null>(null);
  protected readonly rateSaved = new TimedText<'ok'>();
  protected readonly saving = new FormSaving();

  constructor() {
    // Leaving the page with the menu open takes the same path as closing it, so the saving state
    // is restarted then too.
    inject(DestroyRef).onDestroy(() => this.closeRateMenu());
  }

  /**
   * Runs on opening and on closing alike, so an entry that was not saved is replaced by the
   * current rate.
   */
  protected toggleRateMenu(): void {
    this.rateDraft.set(this.currency.isRateKnown() ? this.currency.getRateValue() : null);
    this.saving.restart();
    this.rateMenuOpen.update((open) => !open);
  }

  protected closeRateMenu(): void {
    this.saving.restart();
    this.rateMenuOpen.set(false);
  }

  protected saveRateMenu(): void {
    if (!this.permissions.isAdmin()) return;
    const rate = this.rateDraft() ?? 0;
    // An empty draft, 0 and negative numbers are refused before any request; 0.5 passes.
    if (rate <= 0) {
      this.saving.refuse(this.texts.instant('rateMustBePositive'));
      return;
    }
    // The menu stays open until the server accepts, so a refused rate can be corrected in place.
    this.saving.send(this.currency.saveRate(rate), this.texts.instant('rateSaveFailed'), () => {
      this.closeRateMenu();
      this.rateSaved.show(String(rate), 'ok', SAVED_MARK_MS);
    });
  }
}
