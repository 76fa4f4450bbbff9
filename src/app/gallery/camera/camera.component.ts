/*
 * Opens the camera dialog and answers each code with the same sample product. The scanned code
 * drives it: an empty one gives the dialog no result, any other gives it the tea card. The opening
 * button clears the code before it opens the dialog, so the card of the previous session does not
 * show again.
 */
import { Component, computed, inject, signal } from '@angular/core';

import { TranslationService } from '../../core/i18n/translation.service';
import { CameraScannerService } from '../../core/scanning/camera-scanner.service';
import {
  BarcodeCameraModalComponent,
  type ScanResultCard,
} from '../../ui/barcode-camera/barcode-camera-modal.component';
import { injectSay } from '../say';

/** The camera as a sale uses it, with every code sold as tea. */
@Component({
  selector: 'app-gallery-camera',
  imports: [BarcodeCameraModalComponent],
  template: `
    <section class="card w5">
      <header>
        <h2>{{ say('الكاميرا', 'Camera') }}</h2>
        <code>app-barcode-camera-modal</code>
      </header>
      <div class="pad row">
        <button type="button" class="btn" (click)="scanned.set(''); isOpen.set(true)">
          {{ texts.instant('scanWithCamera') }}
        </button>
        <output class="n">{{ scanned() }}</output>
      </div>
    </section>

    @if (isOpen()) {
      <app-barcode-camera-modal
        [offerPriceCheck]="true"
        [result]="scanned() ? tea() : null"
        (scanned)="take($event)"
        (closed)="isOpen.set(false)"
      />
    }
  `,
  styleUrl: '../gallery-section.css',
})
export class GalleryCameraComponent {
  protected readonly say = injectSay();
  protected readonly texts = inject(TranslationService);
  private readonly scanner = inject(CameraScannerService);

  protected readonly isOpen = signal(false);
  protected readonly scanned = signal('');
  protected readonly tea = computed((): ScanResultCard => {
    // In price check mode nothing is sold, so the card is marked as not added and carries the
    // price check note instead of the sale note.
    const added = !this.scanner.priceCheckOnly;
    return {
      name: this.say('شاي أسود 500 غ', 'Black tea 500 g'),
      price: 'SYP 45,000',
      unit: `/ ${this.texts.unitLabel('pack')}`,
      stock: `${this.texts.instant('inStock')}: 12`,
      inStock: true,
      added,
      note: this.texts.instant(added ? 'scanAddedToSale' : 'scanPriceCheckOnly'),
    };
  });

  /**
   * The code is stored first, which turns the dialog's result from null into the card. The dialog
   * then closes after a single sale scan, but stays open when scanning continues or when only the
   * price was asked, since the card would vanish with it.
   */
  protected take(code: string): void {
    this.scanned.set(code);
    if (!this.scanner.keepScanning && !this.scanner.priceCheckOnly) this.isOpen.set(false);
  }
}
