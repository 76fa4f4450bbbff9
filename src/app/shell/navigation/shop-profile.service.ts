import { inject, Service } from '@angular/core';

import { ClientConfigService } from '../../core/config/client-config.service';
import {
  NAV_ITEMS,
  NAV_ITEMS_BY_ID,
  type NavContext,
  type NavItem,
  type NavItemId,
} from './nav-items';
import {
  BARBER_PROFILE,
  DEFAULT_PROFILE,
  FOOD_SHOP_PROFILE,
  GYM_PROFILE,
  type ShopProfile,
  type ShopProfileGroup,
  type SuggestedService,
} from './shop-profiles';

/** A group of the sidebar with the items that the signed-in user sees. */
export interface NavGroup extends Omit<ShopProfileGroup, 'items'> {
  items: NavItem[];
}

/** Answers for the profile of this shop; the store type is read at each call, as it can change. */
@Service()
export class ShopProfileService {
  private readonly config = inject(ClientConfigService);

  get profile(): ShopProfile {
    if (this.config.get().storeType === 'barber') return BARBER_PROFILE;
    if (this.config.isFoodShop()) return FOOD_SHOP_PROFILE;
    if (this.config.isGym()) return GYM_PROFILE;
    return DEFAULT_PROFILE;
  }

  get splitServicesAndGoods(): boolean {
    return !!this.profile.splitServicesAndGoods;
  }

  get hidePriceLists(): boolean {
    return !!this.profile.hidePriceLists;
  }

  get suggestedServices(): readonly SuggestedService[] {
    return this.profile.suggestedServices ?? [];
  }

  /** Whether this kind of shop has the item at all, whoever is signed in. */
  shows(itemId: NavItemId): boolean {
    return this.profile.nav.some((group) => group.items.includes(itemId));
  }

  /** Addresses that belong to no navigation item are never hidden. */
  hidesRoute(path: string): boolean {
    const route = '/' + path.replace(/^\/+/, '').replace(/[?#].*$/, '');
    const item = NAV_ITEMS.find((candidate) => candidate.route === route);
    return !!item && !this.shows(item.id);
  }

  navGroups(context: NavContext): NavGroup[] {
    return this.profile.nav
      .map((group) => ({
        ...group,
        items: group.items
          .map((id) => NAV_ITEMS_BY_ID.get(id)!)
          .filter((item) => item.visible(context)),
      }))
      .filter((group) => group.items.length > 0);
  }
}
