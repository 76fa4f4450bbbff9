import { inject, Service } from '@angular/core';

import { AuthService } from './auth.service';

/** What the signed-in user may see and do; the server checks the same again. */
@Service()
export class PermissionsService {
  private readonly auth = inject(AuthService);

  hasPermission(key: string): boolean {
    return this.isAdmin() || !!this.auth.currentUserValue?.permissions.includes(key);
  }

  isAdmin(): boolean {
    return this.auth.hasRole('ADMIN');
  }
}
