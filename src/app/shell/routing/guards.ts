import { EnvironmentInjector, inject, runInInjectionContext } from '@angular/core';
import {
  type ActivatedRouteSnapshot,
  type CanActivateFn,
  type CanDeactivateFn,
  type GuardResult,
  type MaybeAsync,
  RedirectCommand,
  Router,
  type RouterStateSnapshot,
} from '@angular/router';

import { ClientConfigService } from '../../core/config/client-config.service';
import { PinService } from '../../core/pin/pin.service';
import { AuthService } from '../../core/session/auth.service';
import { PermissionsService } from '../../core/session/permissions.service';
import { ShopProfileService } from '../navigation/shop-profile.service';
import { LandingService } from './landing.service';
import type { RouteData } from './route-data';

/** Tells `DashboardGuard` not to lead straight back to a page that asks for the PIN. */
const PIN_REFUSED = 'pinRefused';

export type PageGuard = (
  route: ActivatedRouteSnapshot,
  state: RouterStateSnapshot,
) => GuardResult | Promise<GuardResult>;

/**
 * Asks each guard once those before it have let the user pass. The router starts all guards of a page
 * at once, and would ask people for the PIN whom it then turns away.
 */
export function inTurn(guards: readonly PageGuard[]): CanActivateFn {
  return async (route, state) => {
    const injector = inject(EnvironmentInjector);
    for (const guard of guards) {
      const answer = await runInInjectionContext(injector, () => guard(route, state));
      if (answer !== true) return answer;
    }
    return true;
  };
}

export const AuthGuard: PageGuard = (_route, { url }) =>
  inject(AuthService).isAuthenticated() ||
  inject(Router).createUrlTree(['/login'], { queryParams: { returnUrl: url } });

/** Keeps signed-in users off the sign-in page. */
export const GuestGuard: PageGuard = () =>
  !inject(AuthService).isAuthenticated() || inject(Router).parseUrl('/');

/** The empty address is no page: it leads on. */
export const HomeRedirectGuard: PageGuard = () =>
  inject(Router).parseUrl(
    inject(AuthService).isAuthenticated() ? inject(LandingService).homeUrl() : '/login',
  );

export const PermissionGuard: PageGuard = ({ data }) => {
  const { permission } = data as RouteData;
  const permissions = inject(PermissionsService);
  const allowed = !permission || [permission].flat().some((key) => permissions.hasPermission(key));
  return allowed || toDashboard();
};

export const AdminGuard: PageGuard = () => inject(PermissionsService).isAdmin() || toDashboard();

export const FeatureGuard: PageGuard = ({ data }) => {
  const { feature } = data as RouteData;
  return !feature || inject(ClientConfigService).isFeatureEnabled(feature) || toDashboard();
};

export const PinGuard: PageGuard = ({ data }) => {
  const refused = new RedirectCommand(toDashboard(), { info: PIN_REFUSED });
  return inject(PinService)
    .requirePin((data as RouteData).pinTitleKey)
    .then(
      () => true,
      () => refused,
    );
};

/** Whoever may not see the dashboard goes to their first page; with none, the dashboard opens. */
export const DashboardGuard: PageGuard = () => {
  const router = inject(Router);
  const pinRefused = router.currentNavigation()?.extras.info === PIN_REFUSED;
  const url = inject(LandingService).fallbackUrl({ pinRefused });
  return url === '/dashboard' || router.parseUrl(url);
};

/** Turns away from pages that this kind of shop does not have. */
export const ShopProfileGuard: PageGuard = ({ routeConfig, queryParams }) => {
  const path = routeConfig?.path ?? '';
  const shop = inject(ShopProfileService);
  if (!shop.hidesRoute(path)) return true;

  const { productsRedirect } = shop.profile;
  return path === 'products' && productsRedirect
    ? inject(Router).createUrlTree([productsRedirect], { queryParams })
    : toDashboard();
};

/** A page that may hold work which leaving would lose. */
export interface PageWithPendingChanges {
  canDeactivate(): MaybeAsync<GuardResult>;
}

export const PendingChangesGuard: CanDeactivateFn<Partial<PageWithPendingChanges> | null> = (
  page,
) => {
  // Nobody can stay on a page after signing out.
  if (!inject(AuthService).isAuthenticated()) return true;
  return page?.canDeactivate?.() ?? true;
};

function toDashboard() {
  return inject(Router).parseUrl('/dashboard');
}
