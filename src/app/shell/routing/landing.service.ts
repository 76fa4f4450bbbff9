import { inject, Service } from '@angular/core';

import type { FeatureName } from '../../core/config/client-config';
import { ClientConfigService } from '../../core/config/client-config.service';
import { PermissionsService } from '../../core/session/permissions.service';
import { ShopProfileService } from '../navigation/shop-profile.service';

interface FallbackPage {
  address: string;
  permission: string;
  feature?: FeatureName;
  /** Opens only with the supervisor PIN. */
  asksPin?: true;
}

/** Where a user without the dashboard lands: the first page that opens for them. */
export const FALLBACK_PAGES: readonly FallbackPage[] = [
  { address: '/transactions', permission: 'PAGE_TRANSACTIONS' },
  { address: '/products', permission: 'PAGE_PRODUCTS' },
  { address: '/clients', permission: 'PAGE_CLIENTS' },
  { address: '/purchases', permission: 'PAGE_PURCHASES' },
  { address: '/expenses', permission: 'PAGE_EXPENSES' },
  { address: '/payments', permission: 'PAGE_PAYMENTS' },
  { address: '/cash-book', permission: 'PAGE_CASH_BOOK' },
  { address: '/shifts', permission: 'PAGE_SHIFTS' },
  { address: '/categories', permission: 'PAGE_CATEGORIES' },
  { address: '/suppliers', permission: 'PAGE_SUPPLIERS' },
  { address: '/reports', permission: 'PAGE_REPORTS', feature: 'reports', asksPin: true },
  { address: '/settings', permission: 'PAGE_SETTINGS', asksPin: true },
];

/** Decides on which page a signed-in user lands. */
@Service()
export class LandingService {
  private readonly config = inject(ClientConfigService);
  private readonly permissions = inject(PermissionsService);
  private readonly shop = inject(ShopProfileService);

  can(permission: string): boolean {
    return this.permissions.hasPermission(permission);
  }

  canOpenTableOrders(): boolean {
    return (
      this.can('PAGE_QUICK_SALE') ||
      (this.config.isFeatureEnabled('tableOrders') && this.can('PAGE_TABLE_ORDERS'))
    );
  }

  homeUrl(): string {
    if (this.config.isGym() && this.can('PAGE_SUBSCRIPTIONS')) return '/gym';
    if (this.config.isFoodShop() && this.hasTables() && this.canOpenTableOrders()) {
      return '/table-orders';
    }
    return this.fallbackUrl();
  }

  /**
   * The first page that opens for the user; "/dashboard" when there is none. The guards of every
   * page in question are asked for beforehand: a page that sends the user back to the dashboard
   * would send them round in circles. After a refused PIN the pages that ask for it are left out.
   */
  fallbackUrl({ pinRefused = false } = {}): string {
    if (this.can('PAGE_DASHBOARD')) return '/dashboard';
    if (this.canOpenTableOrders()) return '/table-orders';
    if (
      this.config.isFeatureEnabled('subscriptions') &&
      this.can('PAGE_SUBSCRIPTIONS') &&
      !this.shop.hidesRoute('/gym')
    ) {
      return '/gym';
    }
    const page = FALLBACK_PAGES.find(
      ({ address, permission, feature, asksPin }) =>
        this.can(permission) &&
        (!feature || this.config.isFeatureEnabled(feature)) &&
        !(asksPin && pinRefused) &&
        this.hasPage(address),
    );
    return page?.address ?? '/dashboard';
  }

  private hasTables(): boolean {
    return (
      this.config.isFeatureEnabled('tableOrders') || this.config.isFeatureEnabled('quickPickCards')
    );
  }

  private hasPage(address: string): boolean {
    // Some shops show their goods on another page and lead there from this address.
    const isMoved = address === '/products' && !!this.shop.profile.productsRedirect;
    return isMoved || !this.shop.hidesRoute(address);
  }
}
