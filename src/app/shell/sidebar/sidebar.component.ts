/*
 * Works out which navigation groups to show, how each link is named and when it counts as current.
 * Rights and features are gathered into one context, against which either the shop's own groups or
 * the short list of a locked till are judged. Whether the drawer is open and whether the bar is
 * narrow is kept in shared services, and the host classes follow them.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { type IsActiveMatchOptions, RouterLink, RouterLinkActive } from '@angular/router';
import { ChevronDown, ChevronLeft, ChevronRight, Hourglass, X } from 'lucide';

import type { FeatureName } from '../../core/config/client-config';
import { ClientConfigService } from '../../core/config/client-config.service';
import { PurchaseDraftService } from '../../core/drafts/purchase-draft.service';
import { TranslationService } from '../../core/i18n/translation.service';
import { platformKind } from '../../core/run/run-settings';
import { TillModeService } from '../../core/run/till-mode.service';
import { PermissionsService } from '../../core/session/permissions.service';
import { IconDirective } from '../../ui/icon/icon.directive';
import {
  NAV_ITEMS_BY_ID,
  type NavContext,
  type NavItem,
  type NavItemId,
  showTableOrders,
  tableOrdersLabel,
} from '../navigation/nav-items';
import { type NavGroup, ShopProfileService } from '../navigation/shop-profile.service';
import { ShellPanelsService } from '../shell-panels.service';
import { ManagerActionsService } from '../till/manager-actions.service';
import { SidebarWidthService } from './sidebar-width.service';

/** An item stays marked on the pages below its own, whatever is searched or filtered there. */
const BELOW: IsActiveMatchOptions = {
  paths: 'subset',
  queryParams: 'ignored',
  matrixParams: 'ignored',
  fragment: 'ignored',
};

/**
 * The pages that this shop has and the signed-in user may open; on a locked till only those around
 * selling. On narrow screens it is a drawer.
 */
@Component({
  selector: 'app-sidebar',
  imports: [IconDirective, RouterLink, RouterLinkActive],
  templateUrl: './sidebar.component.html',
  styleUrl: './sidebar.component.css',
  host: {
    class: 'sidebar app-sidebar',
    role: 'navigation',
    '[class.is-open]': 'panels.mobileMenuOpen()',
    '[class.is-narrow]': 'width.sidebarCollapsed()',
  },
})
export class SidebarComponent {
  protected readonly icons = {
    chevronDown: ChevronDown,
    chevronLeft: ChevronLeft,
    chevronRight: ChevronRight,
    hourglass: Hourglass,
    x: X,
  };

  protected readonly texts = inject(TranslationService);
  protected readonly panels = inject(ShellPanelsService);
  protected readonly width = inject(SidebarWidthService);
  protected readonly manager = inject(ManagerActionsService);
  protected readonly purchaseDraftPending = inject(PurchaseDraftService).hasDraft;
  private readonly config = inject(ClientConfigService);
  private readonly permissions = inject(PermissionsService);
  private readonly shop = inject(ShopProfileService);
  private readonly tillMode = inject(TillModeService);

  /**
   * Read once, as the platform does not change while the page is loaded.
   */
  protected readonly isMobileTill = platformKind() === 'android';
  protected readonly moreExpanded = signal(false);

  /**
   * Used both for choosing the items and for naming them, so the two cannot judge by different
   * answers. They are functions, so each call asks the services again.
   */
  private readonly facts = {
    can: (permission: string) => this.permissions.hasPermission(permission),
    feature: (name: FeatureName) => this.config.isFeatureEnabled(name),
  };
  /**
   * The single group of a locked till is wrapped in an array, which gives the template the same
   * shape in both cases.
   */
  protected readonly navGroups = computed(() => {
    const context: NavContext = {
      ...this.facts,
      isAdmin: this.permissions.isAdmin(),
      shiftsEnabled: this.facts.feature('shifts'),
      showTableOrders: showTableOrders(this.facts),
    };
    return this.tillMode.locked ? [this.tillGroup(context)] : this.shop.navGroups(context);
  });

  /**
   * An item without a label key of its own is named by what the user may do and what the shop has,
   * so its name cannot be fixed in the list.
   */
  protected navLabel(item: NavItem): string {
    return this.texts.instant(item.labelKey ?? tableOrdersLabel(this.facts));
  }

  /**
   * With `subset`, an item at `/gym` would also be marked on `/gym/members/7`. An item flagged
   * `exact` avoids that, while the query is still ignored: `/gym?pay=1` would keep `/gym` marked.
   */
  protected activeOptions(item: NavItem): IsActiveMatchOptions {
    return item.exact ? { ...BELOW, paths: 'exact' } : BELOW;
  }

  /** What a locked till offers, whatever kind of shop it stands in. */
  private tillGroup(context: NavContext): NavGroup {
    // The order here is the order of the links.
    const ids: NavItemId[] = this.isMobileTill
      ? ['dashboard', 'shifts', 'tableOrders', 'sales']
      : ['dashboard', 'shifts', 'sales'];
    // Each id listed above must have an entry in the map; one without would fail at `item.visible`
    // below.
    const items = ids.map((id) => NAV_ITEMS_BY_ID.get(id)!);
    // Being on the list is not enough, since rights and features still count. With shifts and
    // table orders switched on, a desktop till gets `/dashboard`, `/shifts` and `/transactions`,
    // and an Android one `/table-orders` as well, before the last.
    return { items: items.filter((item) => item.visible(context)) };
  }
}
