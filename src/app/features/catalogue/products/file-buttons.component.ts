/*
 * Shows the buttons that export or import product files, working on the `ProductFiles` the page
 * hands in. The host takes no box of its own, so the buttons are laid out by the parent. Up to
 * 768px wide their text is hidden, except on a button that is busy.
 */
import { Component, inject, input } from '@angular/core';
import { Weight } from 'lucide';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { ListFileButtonsComponent } from '../../../ui/import-progress/list-file-buttons.component';
import type { ProductFiles } from './product-files';

/** The buttons of the page head that write or read a file. */
@Component({
  selector: 'app-file-buttons',
  imports: [BusyComponent, IconDirective, ListFileButtonsComponent],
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
  protected readonly icons = { weight: Weight };

  /**
   * Made by the page and not here, so running exports and their errors do not end with this
   * component.
   */
  readonly files = input.required<ProductFiles>();

  protected readonly texts = inject(TranslationService);
  protected readonly config = inject(ClientConfigService);
}
