/*
 * Draws the scan button and, while the camera is wanted, the modal with its picture. It keeps no
 * state of its own: what is shown comes from the SaleCamera handed in, and clicks, scans and
 * closing go back to that object's methods. The modal's code is prefetched when the browser is
 * idle and drawn once showCameraScanner turns true. A defer block does not return to its empty
 * state, so the inner condition is what takes the modal away on closing.
 */
import { Component, computed, inject, input } from '@angular/core';
import { Camera } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { BarcodeCameraModalComponent } from '../../../../ui/barcode-camera/barcode-camera-modal.component';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import type { SaleCamera } from '../sale-camera';

/** On a phone, the camera is the scanner: the button that starts it, and its picture. */
@Component({
  selector: 'app-camera-scan',
  imports: [BarcodeCameraModalComponent, IconDirective],
  template: `
    @if (camera().cameraScanAvailable) {
      <button
        type="button"
        class="btn btn--icon"
        [title]="texts.instant('scanWithCamera')"
        (click)="camera().openCameraScanner()"
      >
        <svg [appIcon]="icons.camera" class="i"></svg>
      </button>
    }
    @defer (when camera().showCameraScanner(); prefetch on idle) {
      @if (camera().showCameraScanner()) {
        <app-barcode-camera-modal
          [offerPriceCheck]="true"
          [message]="camera().message().text()"
          [messageType]="messageType()"
          [result]="camera().scanResultCard()"
          (scanned)="camera().onCameraScan($event)"
          (closed)="camera().closeCameraScanner()"
        />
      }
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    .btn {
      flex: none;
      inline-size: var(--ctl-lg);
      min-block-size: var(--ctl-lg);
      border-radius: 50%;
      color: var(--primary-ink);
    }
  `,
})
export class CameraScanComponent {
  protected readonly icons = { camera: Camera };

  readonly camera = input.required<SaleCamera>();

  protected readonly texts = inject(TranslationService);

  /**
   * Puts the tone of a sale message into the modal's words. A message without a tone counts as
   * 'ok' and so becomes 'success'.
   */
  protected readonly messageType = computed(
    () =>
      (({ ok: 'success', warn: 'warning', bad: 'error' }) as const)[
        this.camera().message().tone() ?? 'ok'
      ],
  );
}
