import { computed, signal } from '@angular/core';

import { platformKind } from '../../../core/run/run-settings';
import type { TillModeService } from '../../../core/run/till-mode.service';
import type { PermissionsService } from '../../../core/session/permissions.service';

export type HostedDialog = 'expense' | 'capital' | 'goods';

/** Cash and goods that move beside the sales, without leaving the till. */
export class HostedDialogs {
  readonly open = signal<HostedDialog | null>(null);

  /** Who sees the quick actions of the office needs no buttons for them here. */
  readonly showAdminPills = computed(
    () => this.permissions.isAdmin() && (platformKind() === 'android' || this.till.locked),
  );

  constructor(
    private readonly permissions: Pick<PermissionsService, 'isAdmin'>,
    private readonly till: Pick<TillModeService, 'locked'>,
  ) {}

  /** The keys work for an administrator wherever the buttons are. */
  canOpen(dialog: HostedDialog): boolean {
    return dialog === 'expense' || this.permissions.isAdmin();
  }
}
