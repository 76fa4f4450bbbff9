/*
 * Edits the shop's name, two phone numbers, address and tax number as one form. The loaded setup
 * goes to an edit that is tied to five signals, and a submit sends their trimmed values with the
 * edit's revision. The setup that comes back is then copied into the invoice settings and the
 * application name.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Store } from 'lucide';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { InstallationSetupService } from '../../../core/config/installation-setup.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { InstallationSetup } from '../../../core/records/settings';
import { errorText } from '../../../core/server/error-text';
import { InvoiceSettingsService } from '../../../core/settings/invoice-settings.service';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { fieldsForm, RecordEdit } from '../../../ui/form/record-edit';
import { SectionSaving } from '../section/section-saving';
import { SettingsFormComponent } from '../section/settings-form.component';
import { SettingsSectionComponent } from '../section/settings-section.component';

/** Name and contact lines of the shop, as its papers and the application show them. */
@Component({
  selector: 'app-store-info',
  imports: [FieldComponent, SettingsFormComponent, SettingsSectionComponent, TextDirective],
  templateUrl: './store-info.component.html',
})
export class StoreInfoComponent {
  private readonly setup = inject(InstallationSetupService);
  private readonly invoice = inject(InvoiceSettingsService);
  private readonly config = inject(ClientConfigService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = Store;

  protected readonly appName = signal('');
  protected readonly phone = signal('');
  protected readonly phone2 = signal('');
  protected readonly address = signal('');
  protected readonly taxNumber = signal('');
  /**
   * Trimming is done on this copy, so the text in a field is not altered while somebody types. A
   * name of nothing but spaces becomes empty here and is refused on saving.
   */
  private readonly typed = computed(() => ({
    appName: this.appName().trim(),
    phone: this.phone().trim(),
    phone2: this.phone2().trim(),
    address: this.address().trim(),
    taxNumber: this.taxNumber().trim(),
  }));
  /**
   * The signals hold text and never null, so a line that the setup lacks is read as an empty one.
   */
  private readonly edit = new RecordEdit(
    fieldsForm(
      (setup: InstallationSetup) => ({
        appName: setup.appName ?? '',
        phone: setup.phone ?? '',
        phone2: setup.phone2 ?? '',
        address: setup.address ?? '',
        taxNumber: setup.taxNumber ?? '',
      }),
      {
        appName: [this.appName, 'storeInfoNameLabel'],
        phone: [this.phone, 'storeInfoPhoneLabel'],
        phone2: [this.phone2, 'invoicePhone2'],
        address: [this.address, 'storeInfoAddressLabel'],
        taxNumber: [this.taxNumber, 'invoiceTaxNumber'],
      },
    ),
  );
  protected readonly saving = new SectionSaving(this.typed, this.edit);

  constructor() {
    this.saving.load(this.setup.get(), 'storeInfoLoadFailed', (setup) => this.edit.begin(setup));
  }

  protected saveStoreInfo(): void {
    // This comes before the check of the name: while the setup is still loading the name is empty,
    // and asking for it would be misleading.
    if (!this.saving.isLoaded()) return;
    if (!this.typed().appName) {
      this.saving.refuse('storeInfoNameRequired');
      return;
    }
    this.saving.save(
      this.edit.save((revision) => this.setup.updateStoreInfo({ ...this.typed(), revision })),
      'storeInfoSaved',
      (error) => errorText(error, this.texts.instant('storeInfoSaveFailed')),
      (setup) => this.showOnPapers(setup),
    );
  }

  /**
   * Works from the setup that the save returned and not from the fields, which may have been typed
   * in again since. The first number is called phone there and phone1 in the invoice settings.
   */
  private showOnPapers({ appName, phone, phone2, address, taxNumber }: InstallationSetup): void {
    try {
      // The present settings are spread first, so that those which this section does not edit
      // survive the save.
      this.invoice.save({
        ...this.invoice.get(),
        phone1: phone ?? '',
        phone2: phone2 ?? '',
        address: address ?? '',
        taxNumber: taxNumber ?? '',
      });
      // Reached only if the save above did not throw, so lines that failed to be stored are not
      // marked as migrated.
      this.invoice.markMigratedToBackend();
    } catch {
      // The next sign-in brings the server's lines to this device.
    }
    // Stands outside the try, so the new name is taken over even when the invoice lines could not
    // be stored.
    this.config.setAppName(appName ?? '');
  }
}
