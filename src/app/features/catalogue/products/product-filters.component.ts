/*
 * Gives the filter bar of the products page its choices, texts, icons and categories. Search,
 * filters and order are kept in the `ProductList` handed in; what this component holds itself is
 * whether the filters are unfolded. Scanning is passed on to the parent through `scan`.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { ArrowDown, ArrowUp, Camera, ChevronDown, Search, SlidersHorizontal } from 'lucide';

import { ClientConfigService } from '../../../core/config/client-config.service';
import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import type {
  Category,
  ProductRecipeFilter,
  ProductSortBy,
  ProductStockFilter,
} from '../../../core/records/catalogue';
import { CameraScannerService } from '../../../core/scanning/camera-scanner.service';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import type { ProductList } from './product-list';

/** The value of each choice and its text. */
type Choices<Value> = readonly (readonly [Value, TextKey])[];

/**
 * The type checks each value and text key, but not that the choices are complete: a new
 * `ProductStockFilter` has to be added here by hand.
 */
const STOCK_FILTERS: Choices<ProductStockFilter> = [
  ['all', 'all'],
  ['inStock', 'inStock'],
  ['lowStock', 'lowStock'],
  ['outOfStock', 'outOfStock'],
];
const RECIPE_FILTERS: Choices<ProductRecipeFilter> = [
  ['all', 'all'],
  ['recipe', 'productTypeRecipe'],
  ['nonRecipe', 'productTypeRegular'],
];
/**
 * Sorting by `id` is offered to people as "newest".
 */
const SORT_KEYS: Choices<ProductSortBy> = [
  ['id', 'productSortNewest'],
  ['name', 'name'],
  ['price', 'price'],
  ['stock', 'stock'],
  ['category', 'category'],
];

/** Search, filters and order of the products page. */
@Component({
  selector: 'app-product-filters',
  imports: [FieldComponent, IconDirective, TextDirective],
  templateUrl: './product-filters.component.html',
  styleUrl: './product-filters.component.css',
  host: { class: 'card' },
})
export class ProductFiltersComponent {
  /**
   * Fields, because a template reaches members of its component but not imports.
   */
  protected readonly icons = {
    arrowDown: ArrowDown,
    arrowUp: ArrowUp,
    camera: Camera,
    chevronDown: ChevronDown,
    search: Search,
    slidersHorizontal: SlidersHorizontal,
  };

  readonly list = input.required<ProductList>();
  readonly categories = input.required<readonly Category[]>();
  /**
   * Carries no value; it just tells the parent that a scan is wanted.
   */
  readonly scan = output();

  protected readonly texts = inject(TranslationService);
  protected readonly config = inject(ClientConfigService);
  protected readonly camera = inject(CameraScannerService);
  /**
   * The constants above are put on the instance for the template, and shared by all instances.
   */
  protected readonly stockFilters = STOCK_FILTERS;
  protected readonly recipeFilters = RECIPE_FILTERS;
  protected readonly sortKeys = SORT_KEYS;

  /**
   * Starts folded each time the component is created.
   */
  protected readonly filtersOpen = signal(false);
  /**
   * A category without a count adds 0, so counts of 4, none and 3 make 7. It is worked out from
   * the categories and does not change with the filters.
   */
  protected readonly totalCategorizedProductCount = computed(() =>
    this.categories().reduce((total, { productCount }) => total + (productCount || 0), 0),
  );
}
