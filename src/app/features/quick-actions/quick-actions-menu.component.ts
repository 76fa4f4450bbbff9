/*
 * Presents the actions it is given in a dialog and reports the choice or the closing; who may do
 * what, and how a task is run, is settled by the parent.
 */
import { Component, inject, input, output } from '@angular/core';
import { Zap } from 'lucide';

import { TranslationService } from '../../core/i18n/translation.service';
import { DialogComponent } from '../../ui/dialog/dialog.component';
import { IconDirective } from '../../ui/icon/icon.directive';
import type { QuickAction } from './quick-actions';

@Component({
  selector: 'app-quick-actions-menu',
  imports: [DialogComponent, IconDirective],
  templateUrl: './quick-actions-menu.component.html',
  styleUrl: './quick-actions-menu.component.css',
})
export class QuickActionsMenuComponent {
  readonly actions = input.required<readonly QuickAction[]>();
  /** The page behind has keys of its own for some of the tasks. */
  readonly showKeys = input.required<boolean>();
  /**
   * Carries the whole action, since `QuickActionsComponent.run` needs its id and its route.
   */
  readonly chosen = output<QuickAction>();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly icon = Zap;
}
