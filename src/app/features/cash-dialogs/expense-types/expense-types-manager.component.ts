/*
 * Lets the user add, rename and delete the shop's own expense types in one dialog. A name is
 * checked here first, against the built-in types and the shop's own; only then does the request go
 * out through `send`, which turns a refusal by the server into a text. The form, the row being
 * edited and the question before deleting are changed only after a successful reply, so a failure
 * leaves what was typed. Callers hear of new and changed names through the outputs.
 */
import { Component, inject, output, signal } from '@angular/core';
import { Pencil, Plus, Trash2 } from 'lucide';
import type { Observable } from 'rxjs';

import { ExpenseCategoryService } from '../../../core/data/expense-category.service';
import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { errorText } from '../../../core/server/error-text';
import {
  BUILT_IN_EXPENSE_CATEGORIES,
  EXPENSE_TYPE_ICONS,
} from '../../../core/data/expense-categories';
import type { ExpenseCategory } from '../../../core/records/cash';
import { PermissionsService } from '../../../core/session/permissions.service';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../ui/field/field.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { fieldsForm, RecordEdit } from '../../../ui/form/record-edit';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { InlineQuestionComponent } from '../../../ui/inline-question/inline-question.component';
import { TypeIconChoiceComponent } from './type-icon-choice.component';
import { LONGEST_TYPE_NAME, normalizedTypeName, typeNameProblem } from './type-name';

/**
 * Keyed by the codes the server refuses with. Partial, so that an unlisted code gives undefined
 * and `serverError` falls back to its general text.
 */
const refusals: Partial<Record<string, TextKey>> = {
  EXPENSE_TYPE_NAME_TAKEN: 'expenseTypeNameTaken',
  EXPENSE_TYPE_NAME_TOO_LONG: 'expenseTypeNameTooLong',
  EXPENSE_TYPE_NAME_REQUIRED: 'expenseTypeNameRequired',
};

/** The shop's own expense types: everybody may add one, few may change them. */
@Component({
  selector: 'app-expense-types-manager',
  imports: [
    BannerComponent,
    BusyComponent,
    DialogComponent,
    FieldComponent,
    FocusSoonDirective,
    IconDirective,
    InlineQuestionComponent,
    SubmitDirective,
    TextDirective,
    TypeIconChoiceComponent,
  ],
  templateUrl: './expense-types-manager.component.html',
  styleUrl: './expense-types-manager.component.css',
})
export class ExpenseTypesManagerComponent {
  protected readonly icons = { pencil: Pencil, plus: Plus, trash2: Trash2 };

  /** The name of a type that has just been created. */
  readonly added = output<string>();
  /**
   * Carries both names, so that a listener that holds a type by its name can follow the change.
   */
  readonly renamed = output<{ from: string; to: string }>();
  readonly closed = output();

  protected readonly categories = inject(ExpenseCategoryService);
  private readonly permissions = inject(PermissionsService);
  protected readonly texts = inject(TranslationService);
  protected readonly longestName = LONGEST_TYPE_NAME;

  protected readonly name = signal('');
  protected readonly icon = signal<string>(EXPENSE_TYPE_ICONS[0]);
  protected readonly editingId = signal<number | null>(null);
  protected readonly editName = signal('');
  protected readonly editIcon = signal('');
  /**
   * Ties the name and the icon of a type to the two signals of the edit row. A type without an
   * icon starts with the first one on offer.
   */
  private readonly edit = new RecordEdit(
    fieldsForm(
      ({ name, icon }: ExpenseCategory) => ({ name, icon: icon || EXPENSE_TYPE_ICONS[0] }),
      { name: [this.editName, 'expenseTypeName'], icon: [this.editIcon, 'category'] },
    ),
  );
  protected readonly confirmDeleteId = signal<number | null>(null);
  protected readonly saving = new FormSaving();

  constructor() {
    this.categories.load();
  }

  protected canManage(): boolean {
    return this.permissions.hasPermission('PAGE_EXPENSES');
  }

  /**
   * The name is sent normalized, and the one in the reply is what gets reported. The field is
   * emptied only then; the chosen icon stays for the next type.
   */
  protected add(): void {
    if (this.isRefused(this.name(), null)) return;
    this.send(this.categories.add(normalizedTypeName(this.name()), this.icon()), ({ name }) => {
      this.name.set('');
      this.added.emit(name);
    });
  }

  /**
   * Editing closes an open question about deleting, just as `askToRemove` ends editing, so the two
   * are not open together.
   */
  protected startEdit(type: ExpenseCategory): void {
    this.editingId.set(type.id);
    this.edit.begin(type, this.categories.present(type.id));
    this.confirmDeleteId.set(null);
    this.saving.refuse('');
  }

  protected saveEdit(): void {
    const id = this.editingId();
    if (id === null || this.isRefused(this.editName(), id)) return;
    // Read before sending, because the list may hold the new name by the time the reply is there.
    // It is empty if the type is no longer in the list.
    const from = this.categories.custom().find((type) => type.id === id)?.name ?? '';
    const saving = this.edit.save((revision) =>
      this.categories.update(id, {
        name: normalizedTypeName(this.editName()),
        icon: this.editIcon(),
        revision,
      }),
    );
    this.send(saving, ({ name }) => {
      this.editingId.set(null);
      this.renamed.emit({ from, to: name });
    });
  }

  /**
   * Taking the question back only clears it; editing ends only when the question is asked.
   */
  protected askToRemove({ id }: ExpenseCategory, isAsked: boolean): void {
    this.confirmDeleteId.set(isAsked ? id : null);
    if (isAsked) this.editingId.set(null);
  }

  protected remove(type: ExpenseCategory): void {
    this.send(this.categories.remove(type), () => this.confirmDeleteId.set(null));
  }

  /**
   * The type being edited is left out of the taken names, otherwise changing just its icon, or
   * Fuel to FUEL, would collide with itself. A new type passes null, which excludes none. Besides
   * answering, this shows the problem through `saving`.
   */
  private isRefused(name: string, editingId: number | null): boolean {
    const builtIn = BUILT_IN_EXPENSE_CATEGORIES.map((key) => this.categories.categoryLabel(key));
    const own = this.categories.custom().filter(({ id }) => id !== editingId);
    const problem = typeNameProblem(name, [...builtIn, ...own.map((type) => type.name)]);
    if (problem) this.saving.refuse(this.texts.instant(problem));
    return problem !== null;
  }

  private send<T>(request: Observable<T>, done: (reply: T) => void): void {
    this.saving.send(request, (error) => this.serverError(error), done);
  }

  /**
   * The text of the error serves as the lookup key; anything that is not a listed code ends in the
   * general message, whichever of the three actions failed.
   */
  private serverError(error: unknown): string {
    return this.texts.instant(refusals[errorText(error, '')] ?? 'expenseTypeSaveFailed');
  }
}
