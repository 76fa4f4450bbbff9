/*
 * Prepares what the template shows for the product's own code. The form lives in the editor and
 * the scanning and generating in the shared BarcodeEntry, both handed in by the parent; this
 * component only derives values from them and keeps no copy.
 */
import { Component, computed, inject, input } from '@angular/core';
import { ScanBarcode, Zap } from 'lucide';

import { ClientConfigService } from '../../../../core/config/client-config.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { LatinDigitsDirective } from '../../../../ui/form/latin-digits.directive';
import { TextDirective } from '../../../../ui/form/text.directive';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import type { ProductEditor } from '../product-editor';
import { hasInvalidBarcodeChars } from './barcode-chars';
import type { BarcodeEntry } from './barcode-entry';
import { BarcodePictureComponent } from './barcode-picture.component';

/** The product's own code: its barcode, or what a scale calls it. */
@Component({
  selector: 'app-barcode-section',
  imports: [
    BarcodePictureComponent,
    BusyComponent,
    IconDirective,
    LatinDigitsDirective,
    TextDirective,
  ],
  templateUrl: './barcode-section.component.html',
  styleUrls: ['../section.css', './barcode-section.component.css'],
})
export class BarcodeSectionComponent {
  protected readonly icons = { scanBarcode: ScanBarcode, zap: Zap };

  readonly editor = input.required<ProductEditor>();
  readonly barcodes = input.required<BarcodeEntry>();

  protected readonly texts = inject(TranslationService);
  protected readonly hasScaleBarcodesFeature =
    inject(ClientConfigService).isFeatureEnabled('scaleBarcodes');
  protected readonly form = computed(() => this.editor().form());
  /**
   * The base unit's row comes first and stands for the product, so a code that BarcodeEntry sets
   * for this row lands in the form's own `barcode`.
   */
  protected readonly row = computed(() => this.form().packagings[0]);
  /**
   * An error from the editor goes before the check of the characters. 'AB 12' fails that check
   * because of its space, while an empty code passes.
   */
  protected readonly error = computed(
    () =>
      this.editor().barcodeError() ??
      (hasInvalidBarcodeChars(this.form().barcode)
        ? this.texts.instant('barcodeInvalidChars')
        : ''),
  );
}
