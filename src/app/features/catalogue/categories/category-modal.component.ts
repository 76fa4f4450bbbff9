/*
 * Shows a form with a name and a description and saves it as a new category or as a change to an
 * existing one. The category input decides which: null creates, a record updates. RecordEdit fills
 * the two signals at the start and supplies the revision when saving, while FormSaving sends the
 * request and runs the callback that emits closed.
 */
import { Component, inject, input, type OnInit, output, signal } from '@angular/core';
import { Shapes, Sparkles } from 'lucide';

import { CategoryService } from '../../../core/data/category.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { Category } from '../../../core/records/catalogue';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FormFootComponent } from '../../../ui/dialog/form-foot.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../ui/field/field.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { fieldsForm, RecordEdit } from '../../../ui/form/record-edit';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';

/**
 * Counted in characters: one is refused, two are enough.
 */
const SHORTEST_NAME = 2;

/** Names a category, new or old. */
@Component({
  selector: 'app-category-modal',
  imports: [
    BannerComponent,
    DialogComponent,
    FieldComponent,
    FocusSoonDirective,
    FormFootComponent,
    IconDirective,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './category-modal.component.html',
  styleUrl: './category-modal.component.css',
})
export class CategoryModalComponent implements OnInit {
  protected readonly icons = { sparkles: Sparkles };

  /** Null for a new one. */
  readonly category = input.required<Category | null>();
  /** The user would rather pick from a ready list. */
  readonly suggested = output();
  readonly closed = output();

  private readonly categories = inject(CategoryService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = Shapes;

  protected readonly name = signal('');
  protected readonly description = signal('');
  protected readonly isTouched = signal(false);
  /**
   * Turns a record into field values and ties them to the signals. A missing name and a null
   * description both become '', so an empty object gives an empty form.
   */
  private readonly edit = new RecordEdit(
    fieldsForm(
      ({ name = '', description }: Partial<Category>) => ({ name, description: description ?? '' }),
      { name: [this.name, 'name'], description: [this.description, 'description'] },
    ),
  );
  protected readonly saving = new FormSaving();

  ngOnInit(): void {
    const category = this.category();
    // Runs here because a required input cannot be read while the component is being constructed.
    // For a new category the && stops at null, so no record is requested by id.
    this.edit.begin(category ?? {}, category && this.categories.getCategoryById(category.id));
  }

  protected isValid(): boolean {
    return this.name().length >= SHORTEST_NAME;
  }

  protected save(): void {
    // Set before the check, so that the form counts as touched even when saving stops there.
    this.isTouched.set(true);
    if (!this.isValid()) return;
    const category = this.category();
    const request = this.edit.save<unknown>((revision) => {
      // An emptied description goes out as null, the reverse of what happens on filling the form.
      // The revision comes from RecordEdit and is part of the body for new and existing categories
      // alike.
      const body = { name: this.name(), description: this.description() || null, revision };
      return category
        ? this.categories.updateCategory(category.id, body)
        : this.categories.createCategory(body);
    });
    // closed is emitted from the callback, not right after sending, so the typed values stay in
    // place while the request is under way.
    this.saving.send(request, this.texts.instant('errorSavingCategory'), () => this.closed.emit());
  }
}
