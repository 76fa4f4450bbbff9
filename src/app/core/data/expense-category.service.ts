import { inject, Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BehaviorSubject, map, type Observable, tap } from 'rxjs';

import { TranslationService } from '../i18n/translation.service';
import {
  EXPENSE_CATEGORY_ICONS,
  EXPENSE_TYPE_ICONS,
  operatingCategories,
} from './expense-categories';
import type { ExpenseCategory, ExpenseCategoryRequest } from '../records/cash';
import type { Revised } from '../records/server';
import { ApiService } from '../server/api.service';
import { path } from './request';

const UNKNOWN_CATEGORY_ICON = '💸';

/** The expense types that the shop added itself, in one list for all screens. */
@Service()
export class ExpenseCategoryService {
  private readonly api = inject(ApiService);
  private readonly translation = inject(TranslationService);

  private readonly customSubject = new BehaviorSubject<readonly ExpenseCategory[]>([]);
  readonly changes = this.customSubject.asObservable();
  readonly custom = toSignal(this.changes, { requireSync: true });

  private loaded = false;

  /** Screens call this when they open; the server is asked once, and again after a failure. */
  load(force = false): void {
    if (this.loaded && !force) return;
    this.loaded = true;
    this.api.get<ExpenseCategory[] | null>('/expense-categories').subscribe({
      next: (types) => this.customSubject.next(types ?? []),
      error: () => (this.loaded = false),
    });
  }

  add(name: string, icon?: string | null): Observable<ExpenseCategory> {
    const body: ExpenseCategoryRequest = { name, icon: icon ?? null };
    return this.api
      .post<ExpenseCategory>('/expense-categories', body)
      .pipe(tap((added) => this.customSubject.next([...this.custom(), added])));
  }

  /** The type as the server has it now. */
  present(id: number): Observable<ExpenseCategory | undefined> {
    return this.api
      .get<ExpenseCategory[]>('/expense-categories')
      .pipe(map((types) => types.find((type) => type.id === id)));
  }

  update(id: number, body: ExpenseCategoryRequest & Revised): Observable<ExpenseCategory> {
    return this.api.put<ExpenseCategory>(path`/expense-categories/${id}`, { id, ...body }).pipe(
      tap({
        next: (saved) =>
          this.customSubject.next(this.custom().map((type) => (type.id === id ? saved : type))),
        error: () => this.load(true),
      }),
    );
  }

  remove({ id, revision }: Pick<ExpenseCategory, 'id' | 'revision'>): Observable<void> {
    return this.api.delete<void>(path`/expense-categories/${id}${{ revision }}`).pipe(
      tap({
        next: () => this.customSubject.next(this.custom().filter((type) => type.id !== id)),
        error: () => this.load(true),
      }),
    );
  }

  /** The icon of the shop's own type of exactly this name; nothing for any other category. */
  iconFor(name: string): string | undefined {
    const type = this.custom().find((custom) => custom.name === name);
    return type && (type.icon || EXPENSE_TYPE_ICONS[0]);
  }

  /** Categories for a new expense of the business, in the order in which they are offered. */
  operatingCategories(): string[] {
    return operatingCategories(this.custom().map((type) => type.name));
  }

  /** The category as people read it; the shop's own types are called what they were called. */
  categoryLabel(category: string): string {
    const key = `expenseCat${category}`;
    const label = this.translation.translate(key);
    return label === key ? category : label;
  }

  categoryIcon(category: string): string {
    return EXPENSE_CATEGORY_ICONS[category] ?? this.iconFor(category) ?? UNKNOWN_CATEGORY_ICON;
  }
}
