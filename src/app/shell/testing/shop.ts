import { provideHttpClient } from '@angular/common/http';
import type { EnvironmentProviders, Provider } from '@angular/core';

import { ClientConfigService } from '../../core/config/client-config.service';

export interface TestShop {
  storeType?: string;
  features?: readonly string[];
  /** What the signed-in user may do; "ADMIN" is an administrator, null is nobody. */
  user?: readonly string[] | 'ADMIN' | null;
}

/** A shop of some kind with somebody signed in, as the shell sees it. */
export function provideShop({
  storeType,
  features = [],
  user = 'ADMIN',
}: TestShop): (Provider | EnvironmentProviders)[] {
  localStorage.clear();
  if (user) {
    const isAdmin = user === 'ADMIN';
    const session = { id: 1, username: 'rana', role: isAdmin ? 'ADMIN' : 'CASHIER' };
    localStorage.setItem('auth_token', 'token');
    localStorage.setItem(
      'current_user',
      JSON.stringify({ ...session, permissions: isAdmin ? [] : user }),
    );
  }
  const config: Pick<ClientConfigService, 'get' | 'isFeatureEnabled' | 'isFoodShop' | 'isGym'> = {
    get: () => ({ storeType }) as ReturnType<ClientConfigService['get']>,
    isFeatureEnabled: (name) => features.includes(name),
    isFoodShop: () => ['cafe', 'restaurant', 'fastfood'].includes(storeType ?? ''),
    isGym: () => storeType === 'gym',
  };
  return [provideHttpClient(), { provide: ClientConfigService, useValue: config }];
}
