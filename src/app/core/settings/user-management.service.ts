/*
 * Turns each account operation into one request under `/admin/users`. Nothing is kept between
 * calls, so a screen that shows the list has to use the returned user or ask again.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import { path } from '../data/request';
import type { ManagedUser, Permission } from '../records/settings';
import { ApiService } from '../server/api.service';

/** The accounts that sign in, for administrators. */
@Service()
export class UserManagementService {
  private readonly api = inject(ApiService);

  getUsers(): Observable<ManagedUser[]> {
    return this.api.get('/admin/users');
  }

  getAllPermissions(): Observable<Permission[]> {
    return this.api.get('/admin/users/permissions');
  }

  /** `permissionIds` is the whole granted set. */
  updatePermissions(
    userId: number,
    permissionIds: number[],
    revision?: number,
  ): Observable<ManagedUser> {
    // For a user who holds 1, 2 and 3, sending `[1, 3]` takes 2 away. Without a `revision` the
    // field is undefined, which JSON leaves out.
    return this.api.put(path`/admin/users/${userId}/permissions`, { permissionIds, revision });
  }

  createUser(username: string, password: string): Observable<ManagedUser> {
    return this.api.post('/admin/users', { username, password });
  }

  changePassword(userId: number, newPassword: string): Observable<void> {
    return this.api.put(path`/admin/users/${userId}/password`, { newPassword });
  }
}
