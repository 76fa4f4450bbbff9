/*
 * Keeps the accounts, the existing rights and the chosen account as signals, and folds the replies
 * of the service back into the list. Whoever creates it fills `users` and `allPermissions`. Its
 * fields call `inject`, so it must be created in an injection context.
 */
import { computed, inject, signal } from '@angular/core';
import { map, type Observable, tap } from 'rxjs';

import type { ManagedUser, Permission } from '../../../core/records/settings';
import { UserManagementService } from '../../../core/settings/user-management.service';

/** The accounts on the screen. It takes every reply, whichever account is chosen by then. */
export class ManagedUsers {
  private readonly service = inject(UserManagementService);
  readonly users = signal<readonly ManagedUser[]>([]);
  /** Every right there is. */
  readonly allPermissions = signal<readonly Permission[]>([]);
  /**
   * Only the id is kept, so `selectedUser` finds the new record after `updatePermissions` has
   * replaced the old one.
   */
  private readonly selectedId = signal<number | null>(null);
  readonly selectedUser = computed(
    () => this.users().find(({ id }) => id === this.selectedId()) ?? null,
  );

  selectUser({ id }: ManagedUser): void {
    this.selectedId.set(id);
  }

  create(username: string, password: string): Observable<ManagedUser> {
    return this.service
      .createUser(username, password)
      .pipe(tap((user) => this.users.update((users) => [...users, user])));
  }

  /** The account as the store has it now. */
  present({ id }: ManagedUser): Observable<ManagedUser | undefined> {
    // Gives undefined when the account is gone, and leaves `users` untouched.
    return this.service.getUsers().pipe(map((users) => users.find((user) => user.id === id)));
  }

  updatePermissions(
    { id }: ManagedUser,
    permissionIds: number[],
    revision?: number,
  ): Observable<ManagedUser> {
    // Matches by the id in the reply and replaces in place, so the order of the list stays.
    return this.service
      .updatePermissions(id, permissionIds, revision)
      .pipe(
        tap((saved) =>
          this.users.update((users) => users.map((user) => (user.id === saved.id ? saved : user))),
        ),
      );
  }

  changePassword({ id }: ManagedUser, password: string): Observable<void> {
    return this.service.changePassword(id, password);
  }
}
