/*
 * Runs the account menu: it opens panels, reaches the update center, and signs the user out. Each
 * menu action first closes the menu and then acts through a service, so the menu is never left
 * open over what it started. Signing out has a second path: while sales wait to be sent,
 * logoutFromMenu only raises askingLogout, and the answer arrives in answerLogout. Closing without
 * an action goes through close(), which also looks after the keyboard focus.
 */
import { Component, computed, ElementRef, inject, input, signal, viewChild } from '@angular/core';
import { RouterLink } from '@angular/router';
import { CircleArrowUp, Gift, KeyRound, Lock, LogOut, Palette, RefreshCw, Settings } from 'lucide';

import { ClientConfigService } from '../../../core/config/client-config.service';
import type { Language } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { appMode, platformKind } from '../../../core/run/run-settings';
import { TillModeService } from '../../../core/run/till-mode.service';
import { ConnectionStatusService } from '../../../core/server/connection-status.service';
import { AuthService } from '../../../core/session/auth.service';
import { PermissionsService } from '../../../core/session/permissions.service';
import { ConfirmDialogComponent } from '../../../ui/confirm/confirm-dialog.component';
import { ComingDialogComponent } from '../../../ui/dialog/coming-dialog.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { OutsideDirective } from '../../../ui/layer/outside.directive';
import { ShellPanelsService } from '../../shell-panels.service';
import { ManagerActionsService } from '../../till/manager-actions.service';
import type { UpdateCenterComponent } from '../../updates/update-center.component';
import { CurrencySwitchComponent } from '../currency-switch/currency-switch.component';
import { RateMenuComponent } from '../rate-menu/rate-menu.component';
import { RefreshService } from '../refresh.service';

/** The account button with its menu: who is signed in, and what the top bar has no room for. */
@Component({
  selector: 'app-user-menu',
  imports: [
    ComingDialogComponent,
    ConfirmDialogComponent,
    CurrencySwitchComponent,
    IconDirective,
    OutsideDirective,
    RateMenuComponent,
    RouterLink,
  ],
  templateUrl: './user-menu.component.html',
  styleUrl: './user-menu.component.css',
})
export class UserMenuComponent {
  protected readonly icons = {
    circleArrowUp: CircleArrowUp,
    gift: Gift,
    keyRound: KeyRound,
    lock: Lock,
    logOut: LogOut,
    palette: Palette,
    refreshCw: RefreshCw,
    settings: Settings,
  };

  /** Its buttons move in here where the top bar is short. */
  readonly updateCenter = input<UpdateCenterComponent>();

  private readonly auth = inject(AuthService);
  protected readonly connection = inject(ConnectionStatusService);
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  /**
   * A required query throws when read before the view exists. Only close() reads it.
   */
  private readonly button = viewChild.required<ElementRef<HTMLButtonElement>>('button');
  protected readonly texts = inject(TranslationService);
  protected readonly config = inject(ClientConfigService);
  protected readonly currency = inject(CurrencyService);
  protected readonly permissions = inject(PermissionsService);
  protected readonly tillMode = inject(TillModeService);
  protected readonly panels = inject(ShellPanelsService);
  protected readonly manager = inject(ManagerActionsService);
  protected readonly refresh = inject(RefreshService);

  protected readonly isTill = appMode() === 'pos';
  protected readonly isMobileTill = platformKind() === 'android';
  /**
   * Each name is written in its own language instead of being looked up in texts, so it stays the
   * same whichever language is active.
   */
  protected readonly languages: readonly { code: Language; name: string; label: string }[] = [
    { code: 'en', name: 'English', label: 'EN' },
    { code: 'ar', name: 'العربية', label: 'ع' },
  ];
  protected readonly user = this.auth.currentUser;
  /**
   * Undefined while nobody is signed in; "rana" gives "R".
   */
  protected readonly initial = computed(() => this.user()?.username.charAt(0).toUpperCase());
  protected readonly open = signal(false);

  /** Sales that have not reached the server; signing out is asked about while there are any. */
  protected readonly waitingSales = computed(() =>
    fillText(this.texts.instant('logoutSalesWaiting'), {
      count: this.connection.status().pendingSyncCount,
    }),
  );
  /**
   * True while the question about waiting sales is on screen; answerLogout clears it for either
   * answer.
   */
  protected readonly askingLogout = signal(false);

  /**
   * The input is optional. Without an update center the menu closes and nothing else happens.
   */
  protected openWhatsNew(): void {
    this.open.set(false);
    this.updateCenter()?.openWhatsNew();
  }

  /**
   * Sets open directly instead of calling close(), which could move the focus back to the menu
   * button just as the panel appears.
   */
  protected openAppearance(): void {
    this.open.set(false);
    this.panels.appearancePanelOpen.set(true);
  }

  protected openPinSettingsFromMenu(): void {
    this.open.set(false);
    this.panels.pinSettingsOpen.set(true);
  }

  protected logoutFromMenu(): void {
    this.open.set(false);
    // The count is read at the moment of the press: 0 signs out at once, 2 asks first.
    if (this.connection.status().pendingSyncCount) this.askingLogout.set(true);
    else this.auth.logout();
  }

  /**
   * The question goes away before the sign-out starts. A refusal ends here, with the user still
   * signed in and the sales still waiting.
   */
  protected answerLogout(isConfirmed: boolean): void {
    this.askingLogout.set(false);
    if (isConfirmed) this.auth.logout();
  }

  /**
   * The focus is moved before the menu is closed. If the focused element were removed first, the
   * focus would fall to the document's body, the host would no longer contain it, and the keyboard
   * user would lose their place.
   */
  protected close(): void {
    // The keyboard goes on from the button, unless it has gone elsewhere already.
    if (this.host.contains(document.activeElement)) this.button().nativeElement.focus();
    this.open.set(false);
  }
}
