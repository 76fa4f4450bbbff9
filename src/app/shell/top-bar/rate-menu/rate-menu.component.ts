import { Component, DestroyRef, inject, signal } from '@angular/core';
import { LucideCheck } from '@lucide/angular';

import { TranslationService } from '../../../core/i18n/translation.service';
import { TimedText } from '../../../ui/timed-text/timed-text';
import { CurrencyService } from '../../../core/money/currency.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import { PermissionsService } from '../../../core/session/permissions.service';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { OutsideDirective } from '../../../ui/layer/outside.directive';
import { NumberDirective } from '../../../ui/number/number.directive';

const SAVED_MARK_MS = 1600;

/** Today's exchange rate, always in view; administrators change it here. */
@Component({
  selector: 'app-rate-menu',
  imports: [BusyComponent, FocusSoonDirective, LucideCheck, NumberDirective, OutsideDirective],
  templateUrl: './rate-menu.component.html',
  styleUrl: './rate-menu.component.css',
  host: { class: 'rate' },
})
export class RateMenuComponent {
  protected readonly currency = inject(CurrencyService);
  protected readonly permissions = inject(PermissionsService);
  protected readonly texts = inject(TranslationService);
  private readonly notifications = inject(NotificationService);

  protected readonly rateMenuOpen = signal(false);
  protected readonly rateDraft = signal<number | null>(null);
  protected readonly rateError = signal('');
  protected readonly rateSaved = new TimedText<'ok'>();
  protected readonly saving = signal(false);

  constructor() {
    inject(DestroyRef).onDestroy(() => this.closeRateMenu());
  }

  protected toggleRateMenu(): void {
    this.rateDraft.set(this.currency.isRateKnown() ? this.currency.getRateValue() : null);
    this.rateError.set('');
    this.rateMenuOpen.update((open) => !open);
  }

  protected closeRateMenu(): void {
    this.rateMenuOpen.set(false);
  }

  protected async saveRateMenu(): Promise<void> {
    if (this.saving() || !this.permissions.isAdmin()) return;
    const rate = this.rateDraft() ?? 0;
    if (rate <= 0) {
      this.rateError.set(this.texts.instant('rateMustBePositive'));
      return;
    }
    this.saving.set(true);
    const isSaved = await this.currency.setRate(rate);
    this.saving.set(false);
    if (isSaved) {
      this.closeRateMenu();
      this.rateSaved.show(String(rate), 'ok', SAVED_MARK_MS);
      return;
    }
    const refusal = this.texts.instant('rateSaveFailed');
    // Whoever has left the menu believes that the new rate counts.
    if (this.rateMenuOpen()) this.rateError.set(refusal);
    else this.notifications.showToast(refusal, 'critical');
  }
}
