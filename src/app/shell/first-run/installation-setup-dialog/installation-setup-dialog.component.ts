/*
 * Collects the store's name, contact data and base currency, sends them to the server and, on
 * success, copies the contact data into this device's invoice settings before reloading the app.
 * The fields start from what the server already knows. If sending fails, the setup is read again:
 * one completed in the meantime counts as success, with the server's contact data in place of what
 * was typed here.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { CircleCheck, Store } from 'lucide';
import { catchError, map, type Observable, of, switchMap, throwError } from 'rxjs';

import { InstallationSetupService } from '../../../core/config/installation-setup.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { isCurrencyCode } from '../../../core/money/conversion';
import type { InstallationSetup } from '../../../core/records/settings';
import type { CurrencyCode } from '../../../core/records/values';
import { reloadApp } from '../../../core/run/run-settings';
import { InvoiceSettingsService } from '../../../core/settings/invoice-settings.service';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../ui/field/field.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';

/**
 * The part of the setup that both ways to success have in common: the typed values after an own
 * save, the stored ones after a setup done elsewhere.
 */
type Contact = Pick<InstallationSetup, 'phone' | 'address'>;

/** The store's name, contact data and, once and for all, its base currency. Ends with a reload. */
@Component({
  selector: 'app-installation-setup-dialog',
  imports: [
    BannerComponent,
    BusyComponent,
    DialogComponent,
    FieldComponent,
    FocusSoonDirective,
    IconDirective,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './installation-setup-dialog.component.html',
  styleUrl: './installation-setup-dialog.component.css',
})
export class InstallationSetupDialogComponent {
  protected readonly icons = { circleCheck: CircleCheck };

  /** What the server knows already. */
  readonly setup = input.required<InstallationSetup>();

  private readonly installation = inject(InstallationSetupService);
  private readonly invoiceSettings = inject(InvoiceSettingsService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = Store;

  /** Somebody filled the setup in beforehand: only then does the server name a currency. */
  protected readonly restored = computed(() => isCurrencyCode(this.setup().baseCurrency));
  /**
   * Editable copies of the input: typing changes only the copy, but a new `setup` value overwrites
   * what was typed.
   */
  protected readonly baseCurrency = linkedSignal(() => this.setup().baseCurrency);
  protected readonly appName = linkedSignal(() => this.setup().appName ?? '');
  protected readonly phone = linkedSignal(() => this.setup().phone ?? '');
  protected readonly address = linkedSignal(() => this.setup().address ?? '');

  protected readonly saving = new FormSaving();
  /**
   * A name of blanks alone does not count, and a currency missing from the server has to be chosen
   * first.
   */
  protected readonly canConfirmSetup = computed(
    () => this.appName().trim() !== '' && isCurrencyCode(this.baseCurrency()),
  );

  protected readonly choices = [
    {
      code: 'SYP',
      title: 'installationSetupCurrencySypTitle',
      description: 'installationSetupCurrencySypDesc',
      base: 'installationSetupCurrencySypBase',
    },
    {
      code: 'USD',
      title: 'installationSetupCurrencyUsdTitle',
      description: 'installationSetupCurrencyUsdDesc',
      base: 'installationSetupCurrencyUsdBase',
    },
  ] as const;

  protected confirmInstallationSetup(): void {
    if (!this.canConfirmSetup()) return;
    // The cast holds because `canConfirmSetup` has just tested the same signal with
    // `isCurrencyCode`.
    const currency = this.baseCurrency() as CurrencyCode;
    const phone = this.phone().trim();
    const address = this.address().trim();
    // Both outcomes are brought to the same shape, so `startOver` need not know whether this
    // device or another one finished the setup. The failure text is for the case where neither
    // did.
    this.saving.send(
      this.installation.complete(currency, this.appName().trim(), phone, address).pipe(
        map((): Contact => ({ phone, address })),
        catchError((failure: unknown) => this.doneElsewhere(failure)),
      ),
      this.texts.instant('installationSetupSaveFailed'),
      (setup) => this.startOver(setup.phone ?? '', setup.address ?? ''),
    );
  }

  /** Whoever sets the store up on the computer must not be asked on the phone for ever. */
  private doneElsewhere(failure: unknown): Observable<Contact> {
    // If this second request fails too, or finds the setup still incomplete, the first failure is
    // passed on, since that is the one that belongs to the user's save.
    return this.installation.get().pipe(
      catchError(() => throwError(() => failure)),
      switchMap((setup) => (setup.completed ? of(setup) : throwError(() => failure))),
    );
  }

  /**
   * The current settings are spread first, so everything but phone and address stays as it was on
   * this device.
   */
  private startOver(phone1: string, address: string): void {
    try {
      this.invoiceSettings.save({ ...this.invoiceSettings.get(), phone1, address });
    } catch {
      // The store has them: the next sign-in brings them to this device.
    }
    // Outside the `try`, so the app reloads even when the device could not store the contact data.
    reloadApp();
  }
}
