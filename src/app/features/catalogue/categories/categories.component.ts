/*
 * Shows the shop's categories as a searchable, sortable list and handles adding, editing,
 * suggesting and deleting them. The whole list is loaded when the component is created and again
 * after changes, while signals hold the filters and which dialog is open. A deletion runs from the
 * pending category through the confirmation and the PIN to the request, and a refusal is turned
 * into a text for the user.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { ArrowDown, ArrowUp, Pencil, Plus, Search, Sparkles, Trash2 } from 'lucide';

import { CategoryService } from '../../../core/data/category.service';
import { dateText } from '../../../core/days/days';
import { catalogueTexts } from '../../../core/i18n/catalogue-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { formatQty } from '../../../core/numbers/numbers';
import { PinService } from '../../../core/pin/pin.service';
import type { Category } from '../../../core/records/catalogue';
import type { ApiError } from '../../../core/records/server';
import { errorText, takePresent } from '../../../core/server/error-text';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { ConfirmDialogComponent } from '../../../ui/confirm/confirm-dialog.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { TextDirective } from '../../../ui/form/text.directive';
import { PageHelpBannerComponent } from '../../../ui/help-banner/page-help-banner.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { ListFrameComponent } from '../../../ui/list/list-frame/list-frame.component';
import { WholeList } from '../../../ui/list/whole-list';
import { CategoryModalComponent } from './category-modal.component';
import { type CategorySortBy, filterCategories, isProtected } from './category-rules';
import { SuggestCategoriesComponent } from './suggest-categories.component';

// Runs when the module is loaded, so these texts are registered before the component is created
// and asks for them.
addTexts(catalogueTexts);

/** The groups that the shop's goods are sorted into. */
@Component({
  selector: 'app-categories',
  imports: [
    BusyComponent,
    CategoryModalComponent,
    ConfirmDialogComponent,
    FieldComponent,
    IconDirective,
    ListFrameComponent,
    PageHelpBannerComponent,
    SuggestCategoriesComponent,
    TextDirective,
  ],
  templateUrl: './categories.component.html',
  styleUrls: ['../suggestion-card.css', './categories.component.css'],
})
export class CategoriesComponent {
  protected readonly icons = {
    arrowDown: ArrowDown,
    arrowUp: ArrowUp,
    pencil: Pencil,
    plus: Plus,
    search: Search,
    sparkles: Sparkles,
    trash2: Trash2,
  };

  private readonly categoryService = inject(CategoryService);
  private readonly pin = inject(PinService);
  protected readonly texts = inject(TranslationService);

  protected readonly searchQuery = signal('');
  /**
   * Typed as a plain string and cast where the list is filtered, so the compiler does not notice a
   * value that filterCategories does not know.
   */
  protected readonly sortBy = signal<string>('name');
  protected readonly sortOrder = signal<'asc' | 'desc'>('asc');

  protected readonly deleting = new FormSaving({ inList: true });
  protected readonly error = signal('');
  /**
   * The first function fetches all categories, the second narrows and orders them by the three
   * signals above, so search and sorting cover the whole list and not one page.
   */
  protected readonly list = new WholeList(
    () => this.categoryService.getAllCategories(),
    (categories) =>
      filterCategories(
        categories,
        this.searchQuery(),
        this.sortBy() as CategorySortBy,
        this.sortOrder(),
      ),
  );
  /** The shop has sorted nothing yet. */
  protected readonly isNew = computed(
    () => this.list.loadedOnce() && this.list.all().every(isProtected),
  );

  /** What the dialog holds while it is open: a category to edit, or none for a new one. */
  protected readonly modal = signal<{ category: Category | null } | null>(null);
  protected readonly showSuggestModal = signal(false);
  /**
   * Set while the confirmation is open; null means that nothing is waiting for an answer.
   */
  protected readonly categoryPendingDelete = signal<Category | null>(null);
  protected readonly deletingId = signal<number | null>(null);

  protected readonly isProtected = isProtected;
  protected readonly formatQty = formatQty;

  constructor() {
    this.list.load();
  }

  protected reload(): void {
    this.error.set('');
    this.list.load();
  }

  protected toggleSortOrder(): void {
    this.sortOrder.update((order) => (order === 'asc' ? 'desc' : 'asc'));
  }

  protected clearFilters(): void {
    this.searchQuery.set('');
    this.sortBy.set('name');
    this.sortOrder.set('asc');
  }

  protected formatDate({ createdAt }: Category): string {
    return dateText(createdAt, 'date', '-');
  }

  /**
   * Reloads however the dialog was closed, saved or not, and clears an earlier error as well.
   */
  protected closeModal(): void {
    this.modal.set(null);
    this.reload();
  }

  protected openSuggestions(): void {
    // The edit dialog gives way first, so the two are not open together.
    this.modal.set(null);
    this.showSuggestModal.set(true);
  }

  /** Some may have been created even if others were not. */
  protected closeSuggestions(failure: string | null): void {
    this.showSuggestModal.set(false);
    // Null leaves list and error as they are. Any string, even an empty one, reloads the list and
    // becomes the error text.
    if (failure === null) return;
    this.list.load();
    this.error.set(failure);
  }

  protected async answerDelete(isMeant: boolean): Promise<void> {
    const category = this.categoryPendingDelete();
    // Emptied before the PIN is awaited: the confirmation closes at once, and a second answer
    // finds no category and stops.
    this.categoryPendingDelete.set(null);
    if (!isMeant || !category) return;
    try {
      await this.pin.requirePin('pinRequiredDeleteCategory');
    } catch {
      // A rejected PIN request ends the deletion quietly: nothing is sent, and an earlier error
      // stays in place.
      return;
    }
    this.error.set('');
    this.deletingId.set(category.id);
    // The revision is the one the category had when its deletion was asked for, not one fetched
    // after the PIN.
    this.deleting.send(
      this.categoryService
        .deleteCategory(category.id, category.revision)
        .pipe(takePresent(() => this.list.load())),
      (failure) => this.deleteRefusal(failure),
      () => this.reload(),
    );
  }

  private deleteRefusal(failure: unknown): string {
    // The failure may have no body, or one without a code, as when the network is down; both get
    // the general text.
    const { error } = failure as { error?: Partial<ApiError> | null };
    if (error?.code !== 'CATEGORY_HAS_STOCKED_PRODUCTS') {
      return errorText(failure, this.texts.instant('errorDeletingCategory'));
    }
    // A missing count leaves its place blank. With 3 products affected and 0 uncounted, the
    // sentence stands alone; with 1 uncounted, the second sentence follows it.
    const blocked = fillText(this.texts.instant('categoryDeleteBlockedStock'), {
      count: error.affectedProductCount ?? '',
    });
    // Without tracking there is nothing to adjust.
    return error.uncountedProductCount
      ? `${blocked} ${this.texts.instant('categoryDeleteBlockedUncounted')}`
      : blocked;
  }
}
