import { inject, Service, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { distinctUntilChanged, filter, map, skip } from 'rxjs';

import { ClientConfigService } from '../../core/config/client-config.service';
import { ShiftService } from '../../core/data/shift.service';
import { NotificationService } from '../../core/notifications/notification.service';
import { PinService } from '../../core/pin/pin.service';
import { TillModeService } from '../../core/run/till-mode.service';
import { ConnectionStatusService } from '../../core/server/connection-status.service';
import { AuthService } from '../../core/session/auth.service';
import { FirstRunService } from '../first-run/first-run.service';
import { ShellPanelsService } from '../shell-panels.service';
import { TerminalServerService } from '../terminal/terminal-server.service';

/**
 * What every sign-in starts and every sign-out ends, in whichever way they come about. A renewed
 * session counts as a sign-in, so each step can be repeated.
 */
@Service()
export class SessionLifeService {
  private readonly auth = inject(AuthService);
  private readonly config = inject(ClientConfigService);
  private readonly pin = inject(PinService);
  private readonly shifts = inject(ShiftService);
  private readonly notifications = inject(NotificationService);
  private readonly tillMode = inject(TillModeService);
  private readonly firstRun = inject(FirstRunService);
  private readonly panels = inject(ShellPanelsService);
  private readonly terminal = inject(TerminalServerService);

  /** The device has just got the installation's first PIN, which everybody knows. */
  readonly showDefaultPinNotice = signal(false);

  constructor() {
    this.auth.currentUser$
      .pipe(takeUntilDestroyed())
      .subscribe((user) => (user ? this.signedIn() : this.signedOut()));

    // A till that started without its server knows of no shift, and could not sell until a reload.
    inject(ConnectionStatusService)
      .status$.pipe(
        map(({ isOnline }) => isOnline),
        distinctUntilChanged(),
        skip(1),
        filter((isOnline) => isOnline && this.auth.isAuthenticated()),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.loadActiveShift());
  }

  loadActiveShift(): void {
    if (!this.config.isFeatureEnabled('shifts')) return;
    // Without an answer the shift known so far stays; after a sign-in that is none.
    this.shifts.loadMyOpenShift().subscribe({ error: () => undefined });
  }

  private signedIn(): void {
    if (this.terminal.canStart) void this.firstRun.runFirstRunChecks();
    if (this.pin.initDefault()) this.showDefaultPinNotice.set(true);
    this.loadActiveShift();
    this.notifications.startPolling();
  }

  private signedOut(): void {
    this.firstRun.signedOut();
    this.panels.closeAll();
    this.shifts.clearActiveShift();
    this.notifications.stopPolling();
    this.tillMode.backToTillMode();
  }
}
