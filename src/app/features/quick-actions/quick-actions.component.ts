/*
 * Offers the permitted everyday tasks behind one button and starts the one chosen. `actions`
 * filters `QUICK_ACTIONS` by permission, feature and kind of shop; `run()` then either opens a
 * dialog in place or leaves a request with `QuickActionsService` and goes to the page concerned.
 * Separately, a hint appears after a delay until it is dismissed or the button is used, which is
 * remembered on the device.
 */
import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { X, Zap } from 'lucide';

import { ClientConfigService } from '../../core/config/client-config.service';
import { TranslationService } from '../../core/i18n/translation.service';
import { PermissionsService } from '../../core/session/permissions.service';
import { ComingDialogComponent } from '../../ui/dialog/coming-dialog.component';
import { IconDirective } from '../../ui/icon/icon.directive';
import { ShopProfileService } from '../../shell/navigation/shop-profile.service';
import { QuickActionDialogComponent } from './quick-action-dialog.component';
import { QUICK_ACTIONS, type QuickAction, type QuickActionId } from './quick-actions';
import { isQuickActionsHintSeen, markQuickActionsHintSeen } from './quick-actions-hint';
import { QuickActionsMenuComponent } from './quick-actions-menu.component';
import { QuickActionsService } from './quick-actions.service';

const HINT_DELAY_MS = 1500;

/** The lightning button of the top bar: everyday tasks from any page. Absent for whoever has none. */
@Component({
  selector: 'app-quick-actions',
  imports: [
    ComingDialogComponent,
    IconDirective,
    QuickActionDialogComponent,
    QuickActionsMenuComponent,
  ],
  templateUrl: './quick-actions.component.html',
  styleUrl: './quick-actions.component.css',
})
export class QuickActionsComponent {
  protected readonly icons = { x: X, zap: Zap };

  private readonly router = inject(Router);
  private readonly requests = inject(QuickActionsService);
  private readonly permissions = inject(PermissionsService);
  private readonly config = inject(ClientConfigService);
  private readonly profile = inject(ShopProfileService);
  protected readonly texts = inject(TranslationService);

  readonly actions = computed(() => QUICK_ACTIONS.filter((action) => this.allowed(action)));
  protected readonly open = signal(false);
  protected readonly hintVisible = signal(false);
  /** The action whose dialog is open. */
  protected readonly dialog = signal<QuickActionId | null>(null);
  private hintTimer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    // On a device that has seen the hint no timer is ever set; `clearTimeout` in `retireHint()`
    // accepts the undefined that remains.
    if (isQuickActionsHintSeen()) return;
    this.hintTimer = setTimeout(() => this.hintVisible.set(true), HINT_DELAY_MS);
    // Without this the timer could still fire after the component is gone.
    inject(DestroyRef).onDestroy(() => clearTimeout(this.hintTimer));
  }

  /**
   * Using the button counts as having seen the hint, even before it appeared.
   */
  protected toggle(): void {
    this.retireHint();
    this.open.update((open) => !open);
  }

  /** The hint does not come back on this device. */
  protected retireHint(): void {
    clearTimeout(this.hintTimer);
    this.hintVisible.set(false);
    markQuickActionsHintSeen();
  }

  /**
   * The URL is read at the moment of the call, so the answer follows navigation.
   */
  protected onSaleScreen(): boolean {
    return this.permissions.hasPermission('ADD_SALE') && this.router.url.startsWith('/dashboard');
  }

  protected run({ id, route }: QuickAction): void {
    this.open.set(false);
    if (!route) {
      this.dialog.set(id);
      return;
    }
    // The request is left before navigating: a page already open takes it from there, and one yet
    // to open finds it waiting.
    this.requests.request(id);
    // A prefix is enough, so at `/clients?x=1` the route `/clients` causes no navigation.
    if (!this.router.url.startsWith(route)) void this.router.navigateByUrl(route);
  }

  /**
   * Hands the rule small functions in place of the services, so the list of actions depends on
   * none of them.
   */
  private allowed({ allowed }: QuickAction): boolean {
    return allowed({
      can: (permission) => this.permissions.hasPermission(permission),
      feature: (name) => this.config.isFeatureEnabled(name),
      isAdmin: this.permissions.isAdmin(),
      shows: (item) => this.profile.shows(item),
    });
  }
}
