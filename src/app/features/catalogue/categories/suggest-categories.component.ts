/*
 * Offers the ready-made categories of a shop type as editable rows and creates the chosen ones.
 * Choosing a type fills the rows with what the shop lacks; the user then renames, adds, removes or
 * unticks rows. create() cleans the remaining names, sends them one by one and emits the outcome
 * through closed. The existing categories come in as an input and are compared by normalised name,
 * both when rows are offered and again when they are created.
 */
import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';
import { Plus, Sparkles, X } from 'lucide';
import { catchError, concatMap, from, map, of, toArray } from 'rxjs';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { CategoryService } from '../../../core/data/category.service';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { Category } from '../../../core/records/catalogue';
import type { BilingualName } from '../../../shell/navigation/shop-profiles';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import {
  BUSINESS_TYPE_PRESETS,
  businessType,
  cleanName,
  normalizeBusinessType,
  normalizeName,
} from './business-types';

/**
 * Rows are replaced, never changed in place, and are told apart by object identity, because two of
 * them may carry the same name or none.
 */
interface SuggestionRow {
  name: string;
  selected: boolean;
}

/** A new shop takes over the categories that most shops of its kind have. */
@Component({
  selector: 'app-suggest-categories',
  imports: [BusyComponent, DialogComponent, FieldComponent, IconDirective, TextDirective],
  templateUrl: './suggest-categories.component.html',
  styleUrl: '../suggestions.css',
})
export class SuggestCategoriesComponent implements OnInit {
  protected readonly icons = { plus: Plus, x: X };

  readonly categories = input.required<readonly Category[]>();
  /** After creating: what could not be created, or nothing; null when nothing was tried. */
  readonly closed = output<string | null>();

  private readonly service = inject(CategoryService);
  private readonly config = inject(ClientConfigService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = Sparkles;
  protected readonly types = BUSINESS_TYPE_PRESETS;

  protected readonly shopType = signal('general');
  protected readonly rows = signal<readonly SuggestionRow[]>([]);
  protected readonly skippedCount = signal(0);
  protected readonly creating = signal(false);
  /**
   * A ticked row with a blank name, such as one just added, does not count.
   */
  protected readonly selectedCount = computed(
    () => this.rows().filter(({ selected, name }) => selected && name.trim()).length,
  );

  ngOnInit(): void {
    // The configured type may be written in another way than the presets, so it is normalised
    // before it is looked up.
    this.chooseType(normalizeBusinessType(this.config.get().storeType));
  }

  /**
   * Replaces all rows, so edits made under the previous type are gone. If a type has 10 categories
   * and the shop has 1 of them, 9 rows appear, all ticked, and skippedCount is 1.
   */
  protected chooseType(type: string): void {
    this.shopType.set(type);
    const existing = this.existingNames();
    const { categories } = businessType(type);
    // Either name is enough to count as existing, so a category created under its Arabic name is
    // not offered again in English.
    const missing = categories.filter(
      ({ ar, en }) => !existing.has(normalizeName(ar)) && !existing.has(normalizeName(en)),
    );
    this.rows.set(missing.map((name) => ({ name: this.inLanguage(name), selected: true })));
    this.skippedCount.set(categories.length - missing.length);
  }

  protected inLanguage(name: BilingualName): string {
    return name[this.texts.language()];
  }

  protected text(key: 'suggestCategoriesCreate' | 'suggestCategoriesSkipped', count: number) {
    return fillText(this.texts.instant(key), { count });
  }

  protected change(row: SuggestionRow, change: Partial<SuggestionRow>): void {
    // Only the very object that is in the list matches, and it is replaced by a copy. A row kept
    // from before a change therefore no longer matches anything.
    this.rows.update((rows) => rows.map((each) => (each === row ? { ...row, ...change } : each)));
  }

  protected remove(row: SuggestionRow): void {
    this.rows.update((rows) => rows.filter((each) => each !== row));
  }

  protected addRow(): void {
    this.rows.update((rows) => [...rows, { name: '', selected: true }]);
  }

  protected toggleAll(): void {
    // One unticked row is enough to tick them all: with 2 of 3 ticked, all 3 become ticked, and
    // the next call clears them.
    const selected = !this.rows().every((row) => row.selected);
    this.rows.update((rows) => rows.map((row) => ({ ...row, selected })));
  }

  /**
   * A created name answers '' and a failed one answers with itself, so filtering out the empty
   * answers leaves the failures: ['Canned Food', ''] becomes ['Canned Food']. The error is caught
   * inside each request; caught further out, the first failure would end the run and the later
   * names would not be sent.
   */
  protected create(): void {
    const names = this.newNames();
    // Keeps a second press from sending the list again, and does nothing when no usable name is
    // left.
    if (this.creating() || !names.length) return;
    this.creating.set(true);
    // One after the other, so that they stand in the order of the list.
    from(names)
      .pipe(
        concatMap((name) =>
          this.service.createCategory({ name }).pipe(
            map(() => ''),
            catchError(() => of(name)),
          ),
        ),
        toArray(),
      )
      .subscribe((answers) => this.closed.emit(this.failureText(answers.filter(Boolean))));
  }

  /**
   * Picks the names to send, in row order. Unticked rows, names shorter than two characters after
   * cleaning and names already taken are dropped by returning an empty array.
   */
  private newNames(): string[] {
    const taken = this.existingNames();
    return this.rows().flatMap((row) => {
      const name = cleanName(row.name);
      const key = normalizeName(name);
      if (!row.selected || name.length < 2 || taken.has(key)) return [];
      // Marks the name as taken for the rows below, so of two rows with the same key only the
      // first is created.
      taken.add(key);
      return name;
    });
  }

  /**
   * Builds a new set on each call, so newNames() may add to it without affecting later calls.
   */
  private existingNames(): Set<string> {
    return new Set(this.categories().map(({ name }) => normalizeName(name)));
  }

  /**
   * Returns '' when nothing failed, which the receiver of closed must tell apart from null.
   */
  private failureText(names: readonly string[]): string {
    if (!names.length) return '';
    const comma = this.texts.language() === 'ar' ? '، ' : ', ';
    return `${this.texts.instant('suggestCategoriesSomeFailed')} ${names.join(comma)}`;
  }
}
