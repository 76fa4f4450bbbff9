/*
 * Edits the ingredient rows of the product form that the editor holds. The component keeps no copy
 * of the rows: an action builds a new list, hands it to `editor().set`, and the computed values
 * follow from the form. The products to choose from are kept in the editor too and are fetched
 * only when it has none yet. Rows are matched by `key`, because a row that is not saved has no id.
 */
import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  type OnInit,
  signal,
} from '@angular/core';
import { Plus, X } from 'lucide';

import { ProductService } from '../../../../core/data/product.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { formatQty } from '../../../../core/numbers/numbers';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { TextDirective } from '../../../../ui/form/text.directive';
import type { ProductEditor } from '../product-editor';
import {
  chooseIngredient,
  chooseUnit,
  type Ingredient,
  type IngredientRow,
  newIngredientRow,
  recipeUnitOptions,
  typeQuantity,
} from './ingredient-rows';

/** What a recipe is made of. */
@Component({
  selector: 'app-recipe',
  imports: [IconDirective, NumberDirective, TextDirective],
  templateUrl: './recipe.component.html',
  styleUrls: ['../section.css', './recipe.component.css'],
})
export class RecipeComponent implements OnInit {
  protected readonly icons = { plus: Plus, x: X };

  readonly editor = input.required<ProductEditor>();

  protected readonly texts = inject(TranslationService);
  protected readonly formatQty = formatQty;
  private readonly injector = inject(Injector);
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly products = inject(ProductService);

  protected readonly loadingIngredientCatalog = signal(false);
  protected readonly form = computed(() => this.editor().form());
  protected readonly unit = computed(
    () => this.texts.unitLabel(this.form().baseUnit) || this.texts.instant('piece'),
  );
  private readonly catalog = computed(() => [
    ...(this.editor().ingredientCatalog()?.values() ?? []),
  ]);

  /**
   * The catalogue outlives this component in the editor, so a later instance with the same editor
   * finds it and sends no second request.
   */
  ngOnInit(): void {
    if (this.editor().ingredientCatalog()) return;
    const ownId = this.editor().product()?.id;
    this.loadingIngredientCatalog.set(true);
    this.products.getRawMaterialsForLookup().subscribe({
      next: (products) => {
        this.loadingIngredientCatalog.set(false);
        // A product cannot be its own ingredient. Goods without tracked stock are left out unless
        // they are recipes, and only an explicit `false` counts as untracked.
        const usable = products.filter(
          ({ id, system, trackStock, recipe }) =>
            id !== ownId && !system && (trackStock !== false || recipe),
        );
        this.editor().ingredientCatalog.set(new Map(usable.map((each) => [each.id, each])));
      },
      error: () => this.loadingIngredientCatalog.set(false),
    });
  }

  protected ingredientOf({ ingredientProductId }: IngredientRow): Ingredient | undefined {
    return this.editor()
      .ingredientCatalog()
      ?.get(ingredientProductId ?? 0);
  }

  /** Each ingredient stands in one row only. */
  protected ingredientOptionsForRow(row: IngredientRow): Ingredient[] {
    // This row puts `false` into the set, which equals no id. Its own product is let through
    // separately, or its select would lose the current choice if another row held the same one.
    const others = new Set(
      this.form().ingredients.map((each) => each.key !== row.key && each.ingredientProductId),
    );
    return this.catalog().filter(({ id }) => id === row.ingredientProductId || !others.has(id));
  }

  protected ingredientOptionLabel({ name, recipe }: Ingredient): string {
    return recipe ? `${name} (${this.texts.instant('productTypeRecipe')})` : name;
  }

  protected unitsOf(row: IngredientRow): string[] {
    return recipeUnitOptions(this.ingredientOf(row)).map(({ unit }) => unit);
  }

  /** What is saved reads differently from what was typed. */
  protected isInOtherUnit(row: IngredientRow): boolean {
    // 250 typed in g for an ingredient kept in kg gives true; a row without a chosen unit is in
    // the base unit already and gives false.
    const baseUnit = this.ingredientOf(row)?.baseUnit;
    return !!baseUnit && !!row.quantity && !!row.displayUnit && row.displayUnit !== baseUnit;
  }

  /**
   * The id arrives as text, but the catalogue is keyed by numbers, so without the conversion the
   * lookup would find nothing.
   */
  protected choose(row: IngredientRow, id: string): void {
    this.change(row, (now) => chooseIngredient(now, Number(id)));
  }

  protected type(row: IngredientRow, quantity: number | null): void {
    this.change(row, (now) => typeQuantity(now, quantity, this.ingredientOf(now)));
  }

  protected measure(row: IngredientRow, unit: string): void {
    this.change(row, (now) => chooseUnit(now, unit, this.ingredientOf(now)));
  }

  /**
   * Works on the row as the form holds it now, found by key, and not on the `row` passed in, which
   * may be older. The other rows stay the same objects.
   */
  private change(row: IngredientRow, change: (now: IngredientRow) => IngredientRow): void {
    const ingredients = this.form().ingredients.map((now) =>
      now.key === row.key ? change(now) : now,
    );
    this.editor().set({ ingredients });
  }

  protected add(): void {
    this.editor().set({ ingredients: [...this.form().ingredients, newIngredientRow()] });
    const added = () => this.host.querySelector<HTMLElement>('tbody tr:last-child select');
    // The new row's select is not in the page until the next render, so it is looked up inside the
    // callback. The injector is handed over because a click handler runs outside an injection
    // context.
    afterNextRender(() => added()?.focus(), { injector: this.injector });
  }

  protected remove(row: IngredientRow): void {
    const ingredients = this.form().ingredients.filter(({ key }) => key !== row.key);
    // The last row cannot be removed: the list is set only while something is left in it.
    if (ingredients.length) this.editor().set({ ingredients });
  }
}
