/*
 * Renders an export button, any projected content and an import button for one list. It holds no
 * progress state itself: busy flags, file name and seconds are all read from the object passed in
 * as files. The import button merely clicks a hidden file input, and choosing a file there fires
 * the change event that starts the import. The same busy flag then drives both the button and the
 * overlay.
 */
import { Component, inject, input } from '@angular/core';
import { Download, Upload } from 'lucide';

import { TranslationService } from '../../core/i18n/translation.service';
import { BusyComponent } from '../busy/busy.component';
import { IconDirective } from '../icon/icon.directive';
import { ImportProgressOverlayComponent } from './import-progress-overlay.component';
import type { ListFiles } from './list-files';

/**
 * Just the members the template uses, for results that have at least a created count. Errors and
 * the import's result are not displayed here, so the page that owns the list has to show them.
 */
type Files = Pick<ListFiles<{ created: number }>, 'exporting' | 'exportExcel' | 'import'>;

/** The buttons of a page head that write a list to a spreadsheet and read one. Takes other exports. */
@Component({
  selector: 'app-list-file-buttons',
  imports: [BusyComponent, IconDirective, ImportProgressOverlayComponent],
  template: `
    <button
      type="button"
      class="btn"
      [title]="texts.instant('exportProductsExcel')"
      [appBusy]="files().exporting()"
      [busyText]="texts.instant('exporting')"
      (click)="files().exportExcel()"
    >
      <svg [appIcon]="icons.download" class="i i--s"></svg>
      <span>{{ texts.instant('exportProductsExcel') }}</span>
    </button>
    <ng-content />
    <button
      type="button"
      class="btn"
      [attr.data-help]="importHelp() || null"
      [title]="texts.instant('importProductsExcel')"
      [appBusy]="files().import.busy()"
      [busyText]="texts.instant('importing')"
      (click)="chooser.click()"
    >
      <svg [appIcon]="icons.upload" class="i i--s"></svg>
      <span>{{ texts.instant('importProductsExcel') }}</span>
    </button>
    <input
      #chooser
      hidden
      type="file"
      accept=".xlsx,.xls"
      [attr.aria-label]="texts.instant('importProductsExcel')"
      (change)="files().import.take($event)"
    />
    @if (importingText() && files().import.busy()) {
      <app-import-progress-overlay
        [title]="importingText()"
        [fileName]="files().import.run.fileName()"
        [elapsedSeconds]="files().import.run.elapsedSeconds()"
      />
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    @media (max-width: 768px) {
      button:not([aria-busy]) > span {
        display: none;
      }
      button {
        padding-inline: 11px;
      }
    }
  `,
})
export class ListFileButtonsComponent {
  protected readonly icons = { download: Download, upload: Upload };

  /**
   * Required because the template reads it unconditionally on the first render.
   */
  readonly files = input.required<Files>();
  /** Covers the window while a long list is read; without one the button alone says so. */
  readonly importingText = input('');
  /** What help articles call the import. */
  readonly importHelp = input('');

  protected readonly texts = inject(TranslationService);
}
