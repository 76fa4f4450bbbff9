import { DOCUMENT, inject, Service, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  debounceTime,
  distinctUntilChanged,
  filter,
  fromEvent,
  interval,
  map,
  merge,
  skip,
} from 'rxjs';

import { ClientConfigService } from '../../core/config/client-config.service';
import { ShiftService } from '../../core/data/shift.service';
import { CurrencyService } from '../../core/money/currency.service';
import { NotificationService } from '../../core/notifications/notification.service';
import { PinService } from '../../core/pin/pin.service';
import { TillModeService } from '../../core/run/till-mode.service';
import { ConnectionStatusService } from '../../core/server/connection-status.service';
import { LostEntries } from '../../core/server/lost-entries';
import { AuthService } from '../../core/session/auth.service';
import { sessionStore } from '../../core/session/session-store';
import { QuickSaleSettingsService } from '../../core/settings/quick-sale-settings.service';
import { FirstRunService } from '../first-run/first-run.service';
import { ShellPanelsService } from '../shell-panels.service';
import { TerminalServerService } from '../terminal/terminal-server.service';
import { RefreshService } from '../top-bar/refresh.service';

/** As fresh as the prices of a busy till. */
const READ_AGAIN_MS = 60_000;

const ONE_CHANGE_MS = 100;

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
  private readonly quickSale = inject(QuickSaleSettingsService);
  private readonly currency = inject(CurrencyService);
  private readonly notifications = inject(NotificationService);
  private readonly tillMode = inject(TillModeService);
  private readonly firstRun = inject(FirstRunService);
  private readonly panels = inject(ShellPanelsService);
  private readonly terminal = inject(TerminalServerService);
  private readonly refresh = inject(RefreshService);

  /** The device has just got the installation's first PIN, which everybody knows. */
  readonly showDefaultPinNotice = signal(false);

  constructor() {
    this.quickSale.applyRemembered();
    this.auth.currentUser$
      .pipe(takeUntilDestroyed())
      .subscribe((user) => (user ? this.signedIn() : this.signedOut()));

    this.followOtherPages();

    // Rate and shift are changed on other devices. A till that stays open all day, or has started
    // without its server, would go on with yesterday's.
    const page = inject(DOCUMENT);
    const connection = inject(ConnectionStatusService);
    const reconnected = connection.status$.pipe(
      map(({ isOnline }) => isOnline),
      distinctUntilChanged(),
      skip(1),
    );
    const lost = inject(LostEntries).changes$;
    merge(reconnected, lost, fromEvent(page, 'visibilitychange'), interval(READ_AGAIN_MS))
      .pipe(
        filter(() => !page.hidden && connection.getCurrentStatus().isOnline),
        filter(() => this.auth.isAuthenticated()),
        takeUntilDestroyed(),
      )
      .subscribe(() => {
        this.loadActiveShift();
        void this.currency.refreshSharedRate();
      });
  }

  /**
   * Every request goes out under the sign-in that the device knows. A page that went on by itself would
   * sell under somebody else's name, or not at all.
   */
  private followOtherPages(): void {
    fromEvent<StorageEvent>(window, 'storage')
      .pipe(
        filter(({ key }) => sessionStore.isKeptAs(key)),
        // Token and user change one after the other; two reloads at once can bring the browser down.
        debounceTime(ONE_CHANGE_MS),
        filter(() => this.auth.hasChangedElsewhere()),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.refresh.refreshApp());
  }

  loadActiveShift(): void {
    if (!this.config.isFeatureEnabled('shifts')) return;
    // Without an answer the shift known last stays, also from before this page was loaded.
    this.shifts.loadMyOpenShift().subscribe({ error: () => undefined });
  }

  private signedIn(): void {
    if (this.terminal.canStart) void this.firstRun.runFirstRunChecks();
    if (this.pin.initDefault()) this.showDefaultPinNotice.set(true);
    this.loadActiveShift();
    // Without an answer the choice that the device remembers holds.
    this.quickSale.get().subscribe({ error: () => undefined });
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
