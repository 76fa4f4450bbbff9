import { Service, signal } from '@angular/core';

import type { CurrencyCode } from '../core/records/values';

/** What the user has open around the page: the controls that open it and close it stand far apart. */
@Service()
export class ShellPanelsService {
  /** The sidebar as a drawer, on narrow screens. */
  readonly mobileMenuOpen = signal(false);
  /** The manager's actions on an Android till. */
  readonly mobileSheetOpen = signal(false);
  /** The display currency that waits to be confirmed. */
  readonly pendingCurrencyMode = signal<CurrencyCode | null>(null);
  readonly pinSettingsOpen = signal(false);
  readonly appearancePanelOpen = signal(false);

  /** Nothing of it is for whoever signs in next. */
  closeAll(): void {
    this.mobileMenuOpen.set(false);
    this.mobileSheetOpen.set(false);
    this.pendingCurrencyMode.set(null);
    this.pinSettingsOpen.set(false);
    this.appearancePanelOpen.set(false);
  }
}
