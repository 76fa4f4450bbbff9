import { inject, Service, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { ClientConfigService } from '../../core/config/client-config.service';
import { InstallationSetupService } from '../../core/config/installation-setup.service';
import { NewestReply } from '../../core/server/newest-reply';
import { decideRatePrompt, type RatePrompt } from './rate-prompt';
import { contactFromStore, mergeContact } from '../../core/config/store-contact';
import { CurrencyService } from '../../core/money/currency.service';
import type { InstallationSetup } from '../../core/records/settings';
import { AuthService } from '../../core/session/auth.service';
import { PermissionsService } from '../../core/session/permissions.service';
import { InvoiceSettingsService } from '../../core/settings/invoice-settings.service';

const SETUP_TRIES = 3;
const RETRY_AFTER_MS = 1500;

/** Why an administrator is asked for the exchange rate. */
export type RateQuestion = Exclude<RatePrompt, 'NONE'>;

/**
 * What has to be settled before anybody sells: the store is set up, and the day's exchange rate is
 * known. Looked into once for each sign-in.
 */
@Service()
export class FirstRunService {
  private readonly auth = inject(AuthService);
  private readonly permissions = inject(PermissionsService);
  private readonly config = inject(ClientConfigService);
  private readonly installation = inject(InstallationSetupService);
  private readonly invoiceSettings = inject(InvoiceSettingsService);
  private readonly currency = inject(CurrencyService);

  /** The setup that an administrator has to finish; null while its dialog is closed. */
  readonly openSetup = signal<InstallationSetup | null>(null);
  /** Null while the rate dialog is closed. */
  readonly rateQuestion = signal<RateQuestion | null>(null);

  private firstRunChecksDone = false;
  /** An answer for somebody who has signed out must not open a dialog for the next. */
  private readonly signIn = new NewestReply();

  async runFirstRunChecks(): Promise<void> {
    if (this.firstRunChecksDone || !this.auth.isAuthenticated()) return;
    this.firstRunChecksDone = true;
    const isCurrent = this.signIn.next();
    const { currency } = this;
    if (!currency.isUsable(currency.getModeValue())) currency.setMode(currency.getBaseCurrency());
    const rate = currency.refreshSharedRate();
    if (await this.checkInstallationSetup(isCurrent)) return;
    await rate;
    if (isCurrent()) this.checkRateConfirmation();
  }

  signedOut(): void {
    this.signIn.end();
    this.firstRunChecksDone = false;
    this.openSetup.set(null);
    this.rateQuestion.set(null);
  }

  /** True when the setup dialog opened. */
  private async checkInstallationSetup(isCurrent: () => boolean): Promise<boolean> {
    for (let attempt = 1; isCurrent(); attempt++) {
      try {
        const setup = this.config.takeSetup() ?? (await firstValueFrom(this.installation.get()));
        if (!isCurrent()) return false;
        this.config.adopt(setup);
        if (setup.completed) {
          await this.takeContact(setup);
          return false;
        }
        if (!this.permissions.isAdmin()) return false;
        this.openSetup.set(setup);
        return true;
      } catch {
        if (attempt === SETUP_TRIES) return false;
        await new Promise((resolve) => setTimeout(resolve, RETRY_AFTER_MS));
      }
    }
    return false;
  }

  /** Keeps the contact data that this device prints in step with the store's. */
  private async takeContact(store: InstallationSetup): Promise<void> {
    const { invoiceSettings } = this;
    const device = invoiceSettings.get();
    let contact = contactFromStore(store);
    if (!invoiceSettings.isMigratedToBackend()) {
      const merged = mergeContact(device, store);
      contact = merged.newToStore ? await this.tellStore(store, merged.contact) : merged.contact;
      if (!merged.newToStore) invoiceSettings.markMigratedToBackend();
    }
    invoiceSettings.save({ ...device, ...contact });
  }

  /** What the store made of the device's contact data; without an answer the next sign-in tries again. */
  private async tellStore(
    { appName }: InstallationSetup,
    contact: ReturnType<typeof contactFromStore>,
  ): Promise<typeof contact> {
    if (!this.permissions.isAdmin()) return contact;
    const { phone1, phone2, address, taxNumber } = contact;
    try {
      const stored = await firstValueFrom(
        this.installation.updateStoreInfo({
          appName: appName ?? '',
          phone: phone1,
          address,
          phone2,
          taxNumber,
        }),
      );
      this.invoiceSettings.markMigratedToBackend();
      return contactFromStore(stored);
    } catch {
      return contact;
    }
  }

  private checkRateConfirmation(): void {
    const { currency } = this;
    if (!currency.isMultiCurrencyEnabled() || !this.permissions.isAdmin()) return;
    const decision = decideRatePrompt({
      rateEverSet: currency.isRateEverSet(),
      serverSource: currency.getServerRateSource(),
      serverRate: currency.getServerRateValue(),
      rateSetToday: currency.isRateSetToday(),
      snoozed: currency.isRateReminderSnoozed(),
    });
    if (decision !== 'NONE') this.rateQuestion.set(decision);
  }
}
