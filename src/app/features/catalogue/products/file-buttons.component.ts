import { Component, inject, input } from '@angular/core';
import { LucideDownload, LucideUpload, LucideWeight } from '@lucide/angular';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { ImportProgressOverlayComponent } from '../../../ui/import-progress/import-progress-overlay.component';
import type { ProductFiles } from './product-files';

/** The buttons of the page head that write or read a file. */
@Component({
  selector: 'app-file-buttons',
  imports: [
    BusyComponent,
    ImportProgressOverlayComponent,
    LucideDownload,
    LucideUpload,
    LucideWeight,
  ],
  templateUrl: './file-buttons.component.html',
  styles: `
    :host {
      display: contents;
    }
    @media (max-width: 768px) {
      button:not([aria-busy]) > span {
        display: none;
      }
    }
  `,
})
export class FileButtonsComponent {
  readonly files = input.required<ProductFiles>();

  protected readonly texts = inject(TranslationService);
  protected readonly config = inject(ClientConfigService);
}
