import { Component, computed, inject, input } from '@angular/core';

import { TranslationService } from '../../core/i18n/translation.service';
import { formatElapsed } from './elapsed-format';
import { DialogComponent } from '../dialog/dialog.component';

/** Covers the whole window while the server reads a file; nothing behind it can be used. */
@Component({
  selector: 'app-import-progress-overlay',
  imports: [DialogComponent],
  templateUrl: './import-progress-overlay.component.html',
  styleUrl: './import-progress-overlay.component.css',
})
export class ImportProgressOverlayComponent {
  readonly title = input('');
  readonly fileName = input<string | null>(null);
  readonly elapsedSeconds = input(0);

  protected readonly texts = inject(TranslationService);
  protected readonly elapsed = computed(() => formatElapsed(this.elapsedSeconds()));
}
