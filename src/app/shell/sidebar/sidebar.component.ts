import { Component, computed, inject, input, output, signal } from '@angular/core';
import { type IsActiveMatchOptions, RouterLink, RouterLinkActive } from '@angular/router';
import { LucideChevronDown, LucideDynamicIcon } from '@lucide/angular';

import type { FeatureName } from '../../core/config/client-config';
import { ClientConfigService } from '../../core/config/client-config.service';
import { TranslationService } from '../../core/i18n/translation.service';
import { PermissionsService } from '../../core/session/permissions.service';
import { type NavItem, showTableOrders, tableOrdersLabel } from '../navigation/nav-items';
import { ShopProfileService } from '../navigation/shop-profile.service';

/** An item stays marked on the pages below its own, whatever is searched or filtered there. */
const BELOW: IsActiveMatchOptions = {
  paths: 'subset',
  queryParams: 'ignored',
  matrixParams: 'ignored',
  fragment: 'ignored',
};

/** The pages that this shop has and the signed-in user may open. */
@Component({
  selector: 'app-sidebar',
  imports: [LucideChevronDown, LucideDynamicIcon, RouterLink, RouterLinkActive],
  templateUrl: './sidebar.component.html',
  styleUrl: './sidebar.component.css',
  host: { class: 'sidebar', role: 'navigation', '[class.is-open]': 'open()' },
})
export class SidebarComponent {
  /** On narrow screens the sidebar is a drawer; on wide ones it always shows. */
  readonly open = input(false);
  /** A page was chosen or the drawer dismissed. */
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  private readonly config = inject(ClientConfigService);
  private readonly permissions = inject(PermissionsService);
  private readonly shop = inject(ShopProfileService);

  protected readonly moreExpanded = signal(false);

  private readonly facts = {
    can: (permission: string) => this.permissions.hasPermission(permission),
    feature: (name: FeatureName) => this.config.isFeatureEnabled(name),
  };
  protected readonly groups = computed(() =>
    this.shop.navGroups({
      ...this.facts,
      isAdmin: this.permissions.isAdmin(),
      shiftsEnabled: this.facts.feature('shifts'),
      showTableOrders: showTableOrders(this.facts),
    }),
  );

  protected navLabel(item: NavItem): string {
    return this.texts.instant(item.labelKey ?? tableOrdersLabel(this.facts));
  }

  protected activeOptions(item: NavItem): IsActiveMatchOptions {
    return item.exact ? { ...BELOW, paths: 'exact' } : BELOW;
  }
}
