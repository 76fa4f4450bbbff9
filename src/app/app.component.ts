/*
 * Draws the frame around the routed page and starts the services that run in the background for as
 * long as the application does. Whether the frame shows depends on two things: the sign-in state
 * as it was when the last navigation ended, and the user of this moment. Once the frame stands and
 * the application is at rest, `isSettled` tells the template that less urgent parts may load. On a
 * till with a desktop shell, the constructor also arranges the message that the first drawing is
 * done.
 */
import { ApplicationRef, Component, computed, effect, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router, RouterOutlet } from '@angular/router';
import { filter, map } from 'rxjs';

import { ClientConfigService } from './core/config/client-config.service';
import { TranslationService } from './core/i18n/translation.service';
import { PosEscapeHatchService } from './core/run/pos-escape-hatch.service';
import { shellBridge } from './core/run/shell-bridge';
import { whenIdle } from './core/run/when-idle';
import { SyncService } from './core/sales/sync.service';
import { AuthService } from './core/session/auth.service';
import { HelpAssistantComponent } from './features/help/help-assistant.component';
import { MobileSetupComponent } from './features/mobile-setup/mobile-setup.component';
import { QuickActionsComponent } from './features/quick-actions/quick-actions.component';
import { AppearancePanelComponent } from './shell/appearance/appearance-panel.component';
import { DailyRateDialogComponent } from './shell/first-run/daily-rate-dialog/daily-rate-dialog.component';
import { FirstRunService } from './shell/first-run/first-run.service';
import { InstallationSetupDialogComponent } from './shell/first-run/installation-setup-dialog/installation-setup-dialog.component';
import { GlobalScannerService } from './shell/global-scanner.service';
import { DefaultPinNoticeComponent } from './shell/notices/default-pin-notice.component';
import { PrintingPillComponent } from './shell/notices/printing-pill.component';
import { LateAnswersService } from './shell/notices/late-answers.service';
import { ToastComponent } from './shell/notices/toast.component';
import { UpdateBarComponent } from './shell/notices/update-bar.component';
import { PageFooterComponent } from './shell/page-footer/page-footer.component';
import { PinModalComponent } from './shell/pin/pin-modal.component';
import { PinSettingsComponent } from './shell/pin/pin-settings.component';
import { SessionLifeService } from './shell/session/session-life.service';
import { ShellPanelsService } from './shell/shell-panels.service';
import { SidebarComponent } from './shell/sidebar/sidebar.component';
import { SplashComponent } from './shell/splash/splash.component';
import { TerminalServerService } from './shell/terminal/terminal-server.service';
import { ManagerSheetComponent } from './shell/till/manager-sheet.component';
import { UnlockHintComponent } from './shell/till/unlock-hint.component';
import { CurrencyModeDialogComponent } from './shell/top-bar/currency-switch/currency-mode-dialog.component';
import { TopBarComponent } from './shell/top-bar/top-bar.component';
import { PwaUpdateService } from './shell/updates/pwa-update.service';
import { ComingDialogComponent } from './ui/dialog/coming-dialog.component';

/** The frame around every page, and what may lie over it. The sign-in page stands alone. */
@Component({
  selector: 'app-root',
  imports: [
    AppearancePanelComponent,
    ComingDialogComponent,
    CurrencyModeDialogComponent,
    DailyRateDialogComponent,
    DefaultPinNoticeComponent,
    HelpAssistantComponent,
    InstallationSetupDialogComponent,
    ManagerSheetComponent,
    MobileSetupComponent,
    PageFooterComponent,
    PinModalComponent,
    PinSettingsComponent,
    PrintingPillComponent,
    QuickActionsComponent,
    RouterOutlet,
    SidebarComponent,
    SplashComponent,
    ToastComponent,
    TopBarComponent,
    UnlockHintComponent,
    UpdateBarComponent,
  ],
  templateUrl: './app.component.html',
  styleUrl: './app.component.css',
  host: { '[style.--footer-height]': "hasFooter() ? '34px' : '0px'" },
})
export class AppComponent {
  private readonly auth = inject(AuthService);
  private readonly config = inject(ClientConfigService);
  protected readonly texts = inject(TranslationService);
  protected readonly terminal = inject(TerminalServerService);
  protected readonly panels = inject(ShellPanelsService);
  protected readonly firstRun = inject(FirstRunService);

  /**
   * Samples the sign-in state only when a navigation ends. Signing in alone therefore does not
   * bring the frame while the sign-in page is still showing; it comes with the next page. The
   * initial value covers the time before the first navigation, and reads `auth`, which is why that
   * field must be declared above.
   */
  private readonly pageIsFramed = toSignal(
    inject(Router).events.pipe(
      filter((event) => event instanceof NavigationEnd),
      map(() => this.auth.isAuthenticated()),
    ),
    { initialValue: this.auth.isAuthenticated() },
  );
  /** Comes together with the page, and is there for nobody who has signed out. */
  protected readonly framed = computed(
    () => this.pageIsFramed() && this.auth.currentUser() !== null,
  );
  /**
   * Sets `--footer-height` on the host: 34px with a footer, 0px without. `config.get()` reads a
   * signal, so this is worked out again when the configuration is announced as changed.
   */
  protected readonly hasFooter = computed(
    () => this.framed() && !!this.config.get().footer.developer,
  );
  /** The page has all that it asked for: what nobody waits for can load. */
  protected readonly isSettled = signal(false);

  private readonly application = inject(ApplicationRef);

  constructor() {
    // Runs again whenever `framed` changes and does nothing while signed out. `isSettled` is never
    // set back, so after signing out and in again the late parts count as ready at once.
    effect(() => {
      if (!this.framed()) return;
      void this.application.whenStable().then(() => whenIdle(() => this.isSettled.set(true)));
    });
    // These work for as long as the page lives, and nobody calls them.
    inject(GlobalScannerService);
    inject(LateAnswersService);
    inject(PosEscapeHatchService);
    inject(SessionLifeService);
    inject(SyncService);
    // This service needs an explicit call to begin; for the ones above, being created is enough.
    inject(PwaUpdateService).init();
    // Asked only where the terminal server can be started from here, so an ordinary browser
    // schedules nothing.
    if (this.terminal.canStart) signalPainted();
  }

  /** A slow till would show the bare frame of a page first, and everything in it would jump. */
  protected drawAtOnce(): void {
    // Angular throws when `tick` is called while another tick is running. The microtask lets the
    // current code finish first, yet still runs before the browser paints.
    queueMicrotask(() => this.application.tick());
  }
}

/** After the first drawing: the desktop shell then shows its window. */
function signalPainted(): void {
  // The timeout puts the call behind the running task, in which the component is still being
  // constructed. Without a shell, or with one that lacks this function, the optional calls do
  // nothing.
  setTimeout(() => {
    try {
      shellBridge()?.signalPainted?.();
    } catch {
      // The shell shows its window by itself after a while.
    }
  });
}
