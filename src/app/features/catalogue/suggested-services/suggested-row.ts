/*
 * Holds one offered service as signals that the dialog can change, on top of what NewProduct
 * keeps, and picks the category that created services go to.
 */
import { computed, signal } from '@angular/core';

import type { Category } from '../../../core/records/catalogue';
import { cleanName, normalizeName } from '../categories/business-types';
import { NewProduct } from '../new-product';

/** A service that is offered to the shop. */
export class SuggestedRow extends NewProduct {
  readonly selected = signal(true);
  readonly name = signal('');
  /** In the display currency. */
  readonly price = signal<number | null>(null);

  readonly cleanName = computed(() => cleanName(this.name()));
  readonly isWanted = computed(() => this.selected() && this.cleanName().length >= 2);

  constructor(name: string) {
    super();
    this.name.set(name);
  }
}

const UNCATEGORISED = ['غير مصنف', 'uncategorized', 'uncategorised'];

/**
 * A name that stands for unsorted goods wins, then the first category without "system" in its
 * name. A list that holds only "System / نظام" gives undefined, and the caller has to create a
 * category.
 */
export const uncategorisedCategory = (categories: readonly Category[]): Category | undefined =>
  categories.find(({ name }) => UNCATEGORISED.includes(normalizeName(name))) ??
  categories.find(({ name }) => !name.toLowerCase().includes('system'));
