import { Component, computed, inject, input } from '@angular/core';
import { LucideScanBarcode, LucideZap } from '@lucide/angular';

import { ClientConfigService } from '../../../../core/config/client-config.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { LatinDigitsDirective } from '../../../../ui/form/latin-digits.directive';
import { TextDirective } from '../../../../ui/form/text.directive';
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
    LatinDigitsDirective,
    LucideScanBarcode,
    LucideZap,
    TextDirective,
  ],
  templateUrl: './barcode-section.component.html',
  styleUrls: ['../section.css', './barcode-section.component.css'],
})
export class BarcodeSectionComponent {
  readonly editor = input.required<ProductEditor>();
  readonly barcodes = input.required<BarcodeEntry>();

  protected readonly texts = inject(TranslationService);
  protected readonly hasScaleBarcodesFeature =
    inject(ClientConfigService).isFeatureEnabled('scaleBarcodes');
  protected readonly form = computed(() => this.editor().form());
  protected readonly row = computed(() => this.form().packagings[0]);
  protected readonly error = computed(
    () =>
      this.editor().barcodeError() ??
      (hasInvalidBarcodeChars(this.form().barcode)
        ? this.texts.instant('barcodeInvalidChars')
        : ''),
  );
}
