import { provideHttpClient } from '@angular/common/http';
import type { EnvironmentProviders, Provider } from '@angular/core';

import {
  type ClientConfigFile,
  type FeatureName,
  mergeClientConfig,
} from '../../core/config/client-config';
import { ClientConfigService } from '../../core/config/client-config.service';

export interface TestShop extends Omit<ClientConfigFile, 'features'> {
  /** The switches that are on; all others are off. */
  features?: readonly FeatureName[];
  /** What the signed-in user may do; "ADMIN" is an administrator, null is nobody. */
  user?: readonly string[] | 'ADMIN' | null;
}

/** A shop of some kind with somebody signed in, as the shell sees it. */
export function provideShop({
  features = [],
  user = 'ADMIN',
  ...file
}: TestShop): (Provider | EnvironmentProviders)[] {
  localStorage.clear();
  if (user) {
    const isAdmin = user === 'ADMIN';
    const session = { id: 1, username: 'rana', role: isAdmin ? 'ADMIN' : 'USER' };
    localStorage.setItem('auth_token', 'token');
    localStorage.setItem(
      'current_user',
      JSON.stringify({ ...session, permissions: isAdmin ? [] : user }),
    );
  }
  const shop = mergeClientConfig(file);
  const config: Partial<ClientConfigService> = {
    get: () => shop,
    adopt: () => undefined,
    takeSetup: () => null,
    setAppName: () => undefined,
    setFeature: () => undefined,
    isFeatureEnabled: (name) => features.includes(name),
    isFoodShop: () => ['cafe', 'restaurant', 'fastfood'].includes(shop.storeType ?? ''),
    isGym: () => shop.storeType === 'gym',
  };
  return [provideHttpClient(), { provide: ClientConfigService, useValue: config }];
}
