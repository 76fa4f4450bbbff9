/*
 * Gathers what the top bar's template needs: the services it reads and calls, the icons, and a few
 * facts about the device. The class has no methods, so behaviour lies in the services and in the
 * child components. Two signal queries connect it with its surroundings: one takes a template
 * projected by the page, the other finds the update center in the bar's own view. Both give
 * undefined until there is a match, so whoever reads them must allow for that.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, contentChild, inject, TemplateRef, viewChild } from '@angular/core';
import { RouterLink, RouterLinkActive } from '@angular/router';
import { Lock, Menu, RefreshCw, Settings } from 'lucide';

import { ClientConfigService } from '../../core/config/client-config.service';
import { TranslationService } from '../../core/i18n/translation.service';
import { CurrencyService } from '../../core/money/currency.service';
import { appMode, platformKind } from '../../core/run/run-settings';
import { shellBridge } from '../../core/run/shell-bridge';
import { TillModeService } from '../../core/run/till-mode.service';
import { PermissionsService } from '../../core/session/permissions.service';
import { IconDirective } from '../../ui/icon/icon.directive';
import { ShellPanelsService } from '../shell-panels.service';
import { ManagerActionsService } from '../till/manager-actions.service';
import { UpdateCenterComponent } from '../updates/update-center.component';
import { BrandPressDirective } from './brand-press.directive';
import { ConnectionCapsuleComponent } from './connection-capsule/connection-capsule.component';
import { CurrencySwitchComponent } from './currency-switch/currency-switch.component';
import { NotificationBellComponent } from './notification-bell/notification-bell.component';
import { RateMenuComponent } from './rate-menu/rate-menu.component';
import { RefreshService } from './refresh.service';
import { ShiftCapsuleComponent } from './shift-capsule/shift-capsule.component';
import { UserMenuComponent } from './user-menu/user-menu.component';

/** What stays in view on every page. It runs from left to right in both languages. */
@Component({
  selector: 'app-top-bar',
  imports: [
    BrandPressDirective,
    ConnectionCapsuleComponent,
    CurrencySwitchComponent,
    IconDirective,
    NgTemplateOutlet,
    NotificationBellComponent,
    RateMenuComponent,
    RouterLink,
    RouterLinkActive,
    ShiftCapsuleComponent,
    UpdateCenterComponent,
    UserMenuComponent,
  ],
  host: { class: 'topbar', role: 'banner', dir: 'ltr' },
  templateUrl: './top-bar.component.html',
})
export class TopBarComponent {
  /** A button of a feature's, made only while there is a place for it. */
  protected readonly tool = contentChild(TemplateRef);

  /** Nobody waits for it to sell. */
  protected readonly updateCenter = viewChild<UpdateCenterComponent>('updateCenter');

  protected readonly icons = { lock: Lock, menu: Menu, refreshCw: RefreshCw, settings: Settings };

  /**
   * These services are protected and not private because an Angular template can reach protected
   * members of its component but not private ones.
   */
  protected readonly texts = inject(TranslationService);
  protected readonly permissions = inject(PermissionsService);
  protected readonly currency = inject(CurrencyService);
  protected readonly config = inject(ClientConfigService);
  protected readonly tillMode = inject(TillModeService);
  protected readonly panels = inject(ShellPanelsService);
  protected readonly manager = inject(ManagerActionsService);
  protected readonly refresh = inject(RefreshService);

  /**
   * Without a shell bridge, or without a version from it, this is an empty string and never
   * undefined.
   */
  protected readonly appVersion = shellBridge()?.appVersion ?? '';
  /**
   * Read once when the bar is created, like the two values around it. None of them is a signal, so
   * a later change would not show until the bar is made anew.
   */
  protected readonly isTill = appMode() === 'pos';
  /**
   * Asked separately from isTill, because mode and platform are independent: a till on another
   * platform has isTill true and this one false.
   */
  protected readonly isMobileTill = platformKind() === 'android';
}
