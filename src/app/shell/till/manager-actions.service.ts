import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';

import type { TextKey } from '../../core/i18n/dictionary';
import { type EscapeAction, mobileEscapeActions } from './terminal-gate';
import { PinService } from '../../core/pin/pin.service';
import { platformKind } from '../../core/run/run-settings';
import { TillModeService } from '../../core/run/till-mode.service';
import { ShellPanelsService } from '../shell-panels.service';
import { TerminalServerService } from '../terminal/terminal-server.service';

/** How a manager gets out of a locked till, and back. */
@Service()
export class ManagerActionsService {
  private readonly pin = inject(PinService);
  private readonly tillMode = inject(TillModeService);
  private readonly terminal = inject(TerminalServerService);
  private readonly panels = inject(ShellPanelsService);
  private readonly router = inject(Router);

  /** None on a desktop till: there the shell around the page opens the lock. */
  readonly mobileEscapeActions: readonly { action: EscapeAction; label: TextKey }[] =
    mobileEscapeActions({ platform: platformKind() }).map((action) => ({
      action,
      label: action === 'unlock' ? 'mobileSheetUnlock' : 'mobileSheetChangeServer',
    }));

  async runMobileEscapeAction(action: EscapeAction): Promise<void> {
    this.panels.mobileSheetOpen.set(false);
    this.panels.mobileMenuOpen.set(false);
    try {
      await this.pin.requirePin('posEscapeHatch');
    } catch {
      return;
    }
    if (action === 'unlock') {
      this.tillMode.unlockManagerMode();
    } else {
      // The saved server stays until another one takes its place: the till must find back.
      this.terminal.showMobileSetup(null);
    }
  }

  backToTillMode(): void {
    this.panels.appearancePanelOpen.set(false);
    this.tillMode.backToTillMode();
    void this.router.navigateByUrl('/dashboard');
  }
}
