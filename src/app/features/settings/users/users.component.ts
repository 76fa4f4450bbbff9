/*
 * Loads the accounts together with the names of the rights, and adds new accounts. The
 * `ManagedUsers` object created here holds both lists and the selection, and it is the type that
 * the rights component takes as input. A new account is checked here, created through that object,
 * then selected, after which the form closes.
 */
import type { HttpErrorResponse } from '@angular/common/http';
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { KeyRound, UserPlus, Users } from 'lucide';
import { catchError, forkJoin, of } from 'rxjs';

import { TranslationService } from '../../../core/i18n/translation.service';
import { UserManagementService } from '../../../core/settings/user-management.service';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { StateComponent } from '../../../ui/state/state.component';
import { newPasswordFault } from '../section/new-password';
import { SectionMessageComponent } from '../section/section-message.component';
import { SectionSaving } from '../section/section-saving';
import { ManagedUsers } from './managed-users';
import { UserRightsComponent } from './user-rights.component';

/** Who signs in, and beside that what the chosen one may do. */
@Component({
  selector: 'app-users',
  imports: [
    BusyComponent,
    IconDirective,
    SectionMessageComponent,
    StateComponent,
    SubmitDirective,
    TextDirective,
    UserRightsComponent,
  ],
  templateUrl: './users.component.html',
  styleUrl: './users.component.css',
})
export class UsersComponent {
  protected readonly icons = { keyRound: KeyRound, userPlus: UserPlus };

  private readonly service = inject(UserManagementService);
  private readonly destroyed = inject(DestroyRef);
  protected readonly texts = inject(TranslationService);
  protected readonly hintIcon = Users;

  /**
   * Created in a field initialiser because its own fields call `inject`, which works only in an
   * injection context.
   */
  protected readonly accounts = new ManagedUsers();
  protected readonly load = signal<'running' | 'done' | 'failed'>('running');

  protected readonly showAddUserForm = signal(false);
  protected readonly username = signal('');
  protected readonly password = signal('');
  protected readonly again = signal('');
  protected readonly adding = new SectionSaving(() => [this.username(), this.password()]);

  constructor() {
    this.loadUserManagement();
  }

  protected loadUserManagement(): void {
    this.load.set('running');
    // Emits once, when both requests have completed, so the two lists arrive together. A failure
    // of the rights becomes an empty list and still ends in "done"; a failure of the accounts ends
    // in "failed".
    forkJoin([
      this.service.getUsers(),
      // Without the names of the rights, passwords can still be changed.
      this.service.getAllPermissions().pipe(catchError(() => of([]))),
    ])
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe({
        next: ([users, permissions]) => {
          this.accounts.users.set(users);
          this.accounts.allPermissions.set(permissions);
          this.load.set('done');
        },
        error: () => this.load.set('failed'),
      });
  }

  protected toggleAddUserForm(): void {
    this.showAddUserForm.update((isShown) => !isShown);
    // Clears on opening as well as on closing, so that a typed password does not wait in a hidden
    // form.
    for (const field of [this.username, this.password, this.again]) field.set('');
    this.adding.clear();
  }

  protected submitAddUser(): void {
    if (this.adding.busy()) return;
    // Trimmed before the check, so a name of spaces alone counts as missing. The password goes on
    // as typed.
    const username = this.username().trim();
    // The name is checked first, and one fault is reported at a time: with both fields empty, the
    // message is about the name.
    const fault = username
      ? newPasswordFault(this.password(), this.again())
      : 'addUserUsernameRequired';
    if (fault) {
      this.adding.refuse(fault);
      return;
    }
    this.adding.save(
      this.accounts.create(username, this.password()),
      'addUserCreated',
      (error) => {
        // Status 409 is reported as a name already taken, anything else as a general failure.
        const isTaken = (error as HttpErrorResponse).status === 409;
        return this.texts.instant(isTaken ? 'addUserUsernameTaken' : 'addUserError');
      },
      (user) => {
        // `create` has already put the account into the list when this runs, so the selection
        // finds it at once.
        this.accounts.selectUser(user);
        // Closes the form because it is open at this point; called on a closed form, the same
        // method would open it.
        this.toggleAddUserForm();
      },
    );
  }
}
