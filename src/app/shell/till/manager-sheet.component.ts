/*
 * Offers the ways out of a locked till as buttons in a sheet, and hands the chosen one to
 * ManagerActionsService, which closes the sheet, asks for the PIN and only then acts. It keeps no
 * state of its own: the sheet counts as open while mobileSheetOpen in ShellPanelsService is true,
 * the same signal that a long press on the brand sets.
 */
import { Component, inject } from '@angular/core';

import { TranslationService } from '../../core/i18n/translation.service';
import { DialogComponent } from '../../ui/dialog/dialog.component';
import { ShellPanelsService } from '../shell-panels.service';
import { ManagerActionsService } from './manager-actions.service';

/** What a manager can do on an Android till; each step asks for the PIN. */
@Component({
  selector: 'app-manager-sheet',
  imports: [DialogComponent],
  template: `
    <app-dialog
      layer="sheet"
      closeOnEscape
      [closable]="false"
      [width]="420"
      [heading]="texts.instant('mobileSheetTitle')"
      (closed)="closeMobileSheet()"
    >
      <div class="actions">
        @for (item of manager.mobileEscapeActions; track item.action) {
          <button
            type="button"
            class="btn btn--lg btn--wide"
            (click)="manager.runMobileEscapeAction(item.action)"
          >
            {{ texts.instant(item.label) }}
          </button>
        }
      </div>
      <button dialogFoot type="button" class="btn" (click)="closeMobileSheet()">
        {{ texts.instant('cancel') }}
      </button>
    </app-dialog>
  `,
  styles: `
    .actions {
      display: grid;
      gap: var(--s2);
    }
  `,
})
export class ManagerSheetComponent {
  protected readonly manager = inject(ManagerActionsService);
  protected readonly texts = inject(TranslationService);
  private readonly panels = inject(ShellPanelsService);

  /**
   * Cancel and the dialog's own closed event both end here, so either way just the signal is
   * cleared: no action runs and no PIN is asked for.
   */
  protected closeMobileSheet(): void {
    this.panels.mobileSheetOpen.set(false);
  }
}
