/*
 * Edits the rights of one account and sets its password. The rights live as a set of granted ids:
 * switches replace that set, `groups` derives the display from it, and saving sends the whole set
 * with a revision through the shared accounts object. `edit` translates between the account record
 * and this set. The password has its own saving state, so the two forms do not block each other.
 */
import type { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, inject, input, type OnInit, signal } from '@angular/core';
import { LockKeyhole, Save } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import type { ManagedUser } from '../../../core/records/settings';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { RecordEdit } from '../../../ui/form/record-edit';
import { newPasswordFault } from '../section/new-password';
import { SectionMessageComponent } from '../section/section-message.component';
import { SectionSaving } from '../section/section-saving';
import type { ManagedUsers } from './managed-users';
import { permissionGroups, permLabel } from './permission-groups';

/** What one account may do; all of it lies open, so that a glance answers "may she do this?". */
@Component({
  selector: 'app-user-rights',
  imports: [BusyComponent, IconDirective, SectionMessageComponent, SubmitDirective, TextDirective],
  templateUrl: './user-rights.component.html',
  styleUrl: './user-rights.component.css',
  host: { class: 'card rights' },
})
export class UserRightsComponent implements OnInit {
  protected readonly icons = { lockKeyhole: LockKeyhole, save: Save };

  readonly user = input.required<ManagedUser>();
  readonly accounts = input.required<ManagedUsers>();

  protected readonly texts = inject(TranslationService);
  protected readonly permLabel = permLabel;
  protected readonly isAdmin = computed(() => this.user().role === 'ADMIN');

  /** Everything granted, also what no switch shows: it goes back as it came. */
  protected readonly selectedPermissionIds = signal<ReadonlySet<number>>(new Set());
  protected readonly groups = computed(() => {
    const granted = this.selectedPermissionIds();
    return permissionGroups
      .map(({ label, icon, keys }) => {
        // Going by the keys keeps the order of the table, whatever order the server sent. Keys
        // without a right drop out.
        const permissions = keys.flatMap((key) =>
          this.accounts()
            .allPermissions()
            .filter((permission) => permission.key === key),
        );
        const held = permissions.filter(({ id }) => granted.has(id)).length;
        // An empty group would count as full, 0 of 0, but the filter below removes it.
        return { label, icon, permissions, held, isFull: held === permissions.length };
      })
      .filter(({ permissions }) => permissions.length > 0);
  });
  /** Each right is a field of its own. */
  private readonly edit = new RecordEdit<ManagedUser, Record<number, boolean>>({
    // Both `read` and `typed` give a record from id to on or off, so that the two can be compared
    // right by right.
    read: ({ permissions }) => this.switches(new Set(permissions.map(({ id }) => id))),
    typed: () => this.switches(this.selectedPermissionIds()),
    show: ({ permissions }, typed) => {
      // Only an explicit false takes a right away; an id that `typed` does not know stays. If the
      // record holds 1, 2 and 5 and `typed` is 1 on, 2 off, 3 on, then 1 and 5 are held, 1 and 3
      // added, and the result is 1, 5 and 3.
      const held = permissions.map(({ id }) => id).filter((id) => typed[id] !== false);
      // Object keys are strings; as such they would not match the numeric ids in the set.
      const added = Object.keys(typed).map(Number);
      this.selectedPermissionIds.set(new Set([...held, ...added.filter((id) => typed[id])]));
    },
    names: {},
  });
  protected readonly saving = new SectionSaving(this.selectedPermissionIds, this.edit);

  protected readonly showPwdForm = signal(false);
  protected readonly password = signal('');
  protected readonly again = signal('');
  protected readonly passwordSaving = new SectionSaving(() => this.password());

  ngOnInit(): void {
    // Required inputs cannot be read before they are set, so this waits for `ngOnInit` instead of
    // running in the constructor.
    this.edit.begin(this.user(), this.accounts().present(this.user()));
    this.saving.keep();
  }

  /** Grants them, or takes them back when all of them are granted. */
  protected toggle(ids: number[]): void {
    // Works on a copy, since changing the set inside the signal would go unnoticed.
    const granted = new Set(this.selectedPermissionIds());
    // With 1 granted, toggling 1 and 2 grants both; toggling them again takes both back. A single
    // id simply flips.
    const takesBack = ids.every((id) => granted.has(id));
    for (const id of ids) {
      if (takesBack) granted.delete(id);
      else granted.add(id);
    }
    this.selectedPermissionIds.set(granted);
  }

  protected toggleGroup(permissions: { id: number }[]): void {
    this.toggle(permissions.map(({ id }) => id));
  }

  /**
   * Covers every known right and also held ones that are not among them. With 1, 2, 3 known and 2,
   * 9 held it gives 1 off, 2 on, 3 off, 9 on. An id in both lists ends up as one entry.
   */
  private switches(held: ReadonlySet<number>): Record<number, boolean> {
    const all = this.accounts().allPermissions();
    return Object.fromEntries(
      [...all.map(({ id }) => id), ...held].map((id) => [id, held.has(id)]),
    );
  }

  protected saveUserPermissions(): void {
    // Taken once, so the callback below saves to the account for which saving was asked.
    const user = this.user();
    this.saving.save(
      this.edit.save((revision) =>
        this.accounts().updatePermissions(user, [...this.selectedPermissionIds()], revision),
      ),
      'userPermissionsSaved',
      'userPermissionsError',
    );
  }

  protected changeUserPassword(): void {
    // A second submit while the first is under way is dropped before it can change the message.
    if (this.passwordSaving.busy()) return;
    const fault = newPasswordFault(this.password(), this.again());
    if (fault) {
      this.passwordSaving.refuse(fault);
      return;
    }
    this.passwordSaving.save(
      this.accounts().changePassword(this.user(), this.password()),
      'passwordChanged',
      (error) => {
        // Status 403 gets a text of its own; every other failure gets the general one.
        const isMaster = (error as HttpErrorResponse).status === 403;
        return this.texts.instant(isMaster ? 'passwordForbiddenMaster' : 'passwordChangeError');
      },
      () => {
        this.password.set('');
        this.again.set('');
      },
    );
  }
}
