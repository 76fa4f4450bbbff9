/*
 * Edits the paper width, the preview choice and the logo of printed receipts. The stored record
 * fills the signals through `edit`, and `saving` guards and reports what is sent back. Width and
 * preview wait for the save button, whereas a logo is sent as soon as it is picked or removed.
 * Both ways end in `persist`, which joins the fields on the screen with the change and the
 * revision that `edit` hands over.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { ImageUp, Printer } from 'lucide';

import { asDataUrl, takeFile } from '../../../core/files/files';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { ReceiptSettings, ReceiptWidthMm } from '../../../core/records/settings';
import { ReceiptSettingsService } from '../../../core/settings/receipt-settings.service';
import { isThermalWidth } from '../../../printing/paper';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { fieldsForm, RecordEdit } from '../../../ui/form/record-edit';
import { SectionSaving } from '../section/section-saving';
import { SettingsFormComponent } from '../section/settings-form.component';
import { SettingsSectionComponent } from '../section/settings-section.component';
import { SampleReceiptComponent } from './sample-receipt.component';

/**
 * Compared with the type the browser reports for the file, not with its content.
 */
const RECEIPT_LOGO_TYPES = ['image/png', 'image/jpeg', 'image/webp'];
/**
 * 307200 bytes, measured on the file. As base64 it grows by a third, to 409600 characters, which
 * `logoText` reckons back to 300 KB.
 */
const RECEIPT_LOGO_MAX_BYTES = 300 * 1024;

/** Two pictures are told apart by their size. */
const logoText = (logo: string | null) =>
  logo ? `${Math.ceil((logo.length * 3) / 4 / 1024)} KB` : '';

/** Paper and logo of the shop's documents, beside a drawing of what comes out of the printer. */
@Component({
  selector: 'app-receipt-paper',
  imports: [IconDirective, SampleReceiptComponent, SettingsFormComponent, SettingsSectionComponent],
  templateUrl: './receipt-paper.component.html',
  styleUrl: './receipt-paper.component.css',
})
export class ReceiptPaperComponent {
  protected readonly icons = { imageUp: ImageUp };

  private readonly settings = inject(ReceiptSettingsService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = Printer;
  protected readonly logoTypes = RECEIPT_LOGO_TYPES.join();

  protected readonly papers = [
    { widthMm: 58, label: 'receiptWidth58', heightPx: 50 },
    { widthMm: 80, label: 'receiptWidth80', heightPx: 50 },
    { widthMm: 148, label: 'receiptWidthA5', heightPx: 35 },
    { widthMm: 210, label: 'receiptWidthA4', heightPx: 50 },
  ] as const;

  protected readonly widthMm = signal<ReceiptWidthMm>(80);
  protected readonly printWithoutPreview = signal(true);
  /** As it was chosen last; a data URL, or null for none. */
  protected readonly receiptLogoDataUrl = signal<string | null>(null);

  /**
   * The logo is left out, so an ordinary save sends no `logo` key at all.
   */
  private readonly fields = computed(() => ({
    widthMm: this.widthMm(),
    printWithoutPreview: this.printWithoutPreview(),
  }));
  /**
   * Records without `printWithoutPreview` get the default of their paper, while a stored `false`
   * stands because `??` replaces only null and undefined. An empty logo becomes null, the value
   * the signal uses for none.
   */
  private readonly edit = new RecordEdit(
    fieldsForm(
      ({ widthMm, printWithoutPreview, logo }: ReceiptSettings) => ({
        widthMm,
        printWithoutPreview: printWithoutPreview ?? isThermalWidth(widthMm),
        logo: logo || null,
      }),
      {
        widthMm: [this.widthMm, 'receiptSettingsSection', (widthMm) => `${widthMm} mm`],
        printWithoutPreview: [this.printWithoutPreview, 'printWithoutPreview'],
        logo: [this.receiptLogoDataUrl, 'receiptLogoLabel', logoText],
      },
    ),
  );
  /**
   * Declared after `fields` and `edit`, which it takes as they are at this moment. Whether
   * something changed is asked of `edit`, so the missing logo in `fields` does not matter for
   * that.
   */
  protected readonly saving = new SectionSaving(this.fields, this.edit);

  constructor() {
    this.saving.load(this.settings.present(), 'receiptSettingsLoadFailed', (stored) =>
      this.edit.begin(stored),
    );
  }

  /** Rolls print straight away, sheets are looked at first; both can be changed afterwards. */
  protected chooseWidth(widthMm: ReceiptWidthMm): void {
    // Choosing the same paper again must not undo a preview choice made by hand.
    if (widthMm === this.widthMm()) return;
    this.widthMm.set(widthMm);
    this.printWithoutPreview.set(isThermalWidth(widthMm));
  }

  protected saveReceiptSettings(): void {
    this.persist({});
  }

  protected async onReceiptLogoSelected(event: Event): Promise<void> {
    const file = takeFile(event);
    if (!file) return;
    if (!RECEIPT_LOGO_TYPES.includes(file.type)) {
      this.saving.refuse('receiptLogoBadType');
    } else if (file.size > RECEIPT_LOGO_MAX_BYTES) {
      this.saving.refuse('receiptLogoTooLarge');
    } else {
      // Reading the file can fail before anything is sent; that is reported like a failed save.
      try {
        this.persistReceiptLogo(await asDataUrl(file));
      } catch {
        this.saving.refuse('receiptSettingsSaveFailed');
      }
    }
  }

  protected removeReceiptLogo(): void {
    // The empty string is sent to remove the logo; leaving the key out would not mention it.
    this.persistReceiptLogo('');
  }

  /** Takes the paper along as it stands on the screen. */
  private persistReceiptLogo(logo: string): void {
    // Asked before the signal is set: `SectionSaving.save` returns silently while busy, and the
    // screen would then show a picture that was never sent.
    if (this.saving.busy() || !this.saving.isLoaded()) return;
    this.receiptLogoDataUrl.set(logo || null);
    this.persist({ logo });
  }

  private persist(change: Pick<ReceiptSettings, 'logo'>): void {
    if (!this.saving.isLoaded()) return;
    this.saving.save(
      this.edit.save((revision) => this.settings.save({ ...this.fields(), ...change, revision })),
      'receiptSettingsSaved',
      'receiptSettingsSaveFailed',
    );
  }
}
