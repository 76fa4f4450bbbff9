import { computed, inject, linkedSignal, type Signal, signal, untracked } from '@angular/core';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { isSquareMetreUnit } from '../../../core/goods/area-goods';
import { convert } from '../../../core/money/conversion';
import { CurrencyService } from '../../../core/money/currency.service';
import { roundTo } from '../../../core/numbers/numbers';
import type { Category, PriceList, Product } from '../../../core/records/catalogue';
import type { CurrencyCode } from '../../../core/records/values';
import { BASE_UNITS, WEIGHT_UNITS } from '../base-units';
import { filterSelectableCategories, shortFormCategory } from './basics/categories';
import { changeForm, changePricingCurrency, changeRow } from './form-changes';
import {
  formOfProduct,
  newProductForm,
  openingTotal,
  type PackagingRow,
  type ProductForm,
  type ShopMoney,
} from './product-form';
import { type Ingredient, newIngredientRow } from './recipe/ingredient-rows';
import { recipeCost } from './recipe/recipe-cost';
import { type Fault, formFaults } from './saving/form-faults';

export type DialogMode = 'add' | 'edit' | 'quick-add';
/** "service" and "goods" are short forms for shops that sell little else. */
export type DialogVariant = 'full' | 'service' | 'goods';

/** How the dialog was opened. */
export interface DialogInputs {
  mode: Signal<DialogMode>;
  variant: Signal<DialogVariant>;
  product: Signal<Product | null>;
  categories: Signal<readonly Category[]>;
  barcodeEnabled: Signal<boolean>;
  defaultName: Signal<string>;
  initialBarcode: Signal<string>;
}

/** Every shop has a default price list, so its column stands there from the start. */
const LIST_TO_COME: PriceList = {
  id: 0,
  nameEn: '',
  nameAr: '',
  description: null,
  isDefault: true,
  system: true,
};

/** A line that came between pressing and letting go would move the pressed button away. */
const TOUCHED_AFTER_MS = 200;

/** The product in hand: what is typed, and what follows from it and from how the dialog was opened. */
export class ProductEditor {
  private readonly money = inject(CurrencyService);
  private readonly config = inject(ClientConfigService);

  readonly isEditMode = computed(() => this.dialog.mode() === 'edit');
  readonly isServiceForm = computed(() => this.dialog.variant() === 'service');
  readonly isShortForm = computed(() => this.dialog.variant() !== 'full');
  readonly barcodeEnabled = computed(() => this.dialog.barcodeEnabled());
  readonly hasRecipesBomFeature = computed(
    () => this.config.isFeatureEnabled('productRecipes') && !this.isShortForm(),
  );

  private readonly stored = signal<Product | null>(null);
  /** As it is stored by now; null for a new one. */
  readonly product = computed(() =>
    this.isEditMode() ? (this.stored() ?? this.dialog.product()) : null,
  );
  private readonly typed = linkedSignal<ProductForm>(() => this.begin());

  /** Categories that the host did not hand in; none while they load. */
  readonly ownCategories = signal<readonly Category[] | null>(null);
  readonly loadingCategories = computed(
    () => !this.dialog.categories().length && !this.ownCategories(),
  );
  readonly localCategories = computed(() => {
    const given = this.dialog.categories();
    return filterSelectableCategories(given.length ? given : (this.ownCategories() ?? []));
  });
  /** Taken as long as nobody chooses another one. */
  private readonly presetCategory = computed(() => {
    const categories = this.localCategories();
    if (this.isShortForm() && !this.isEditMode()) return shortFormCategory(categories);
    return this.ownCategories() && categories.length === 1 ? categories[0] : undefined;
  });

  readonly form = computed<ProductForm>(() => {
    const typed = this.typed();
    return { ...typed, categoryId: typed.categoryId ?? this.presetCategory()?.id ?? null };
  });

  /** None while they load. */
  readonly priceLists = signal<readonly PriceList[] | null>(null);
  /** What the user can type a price for: the list that everybody pays first, the others after it. */
  readonly pricedLists = computed(() => {
    const lists = this.priceLists() ?? [LIST_TO_COME];
    const retail = lists.find((list) => list.isDefault);
    const others = this.isShortForm() ? [] : lists.filter((list) => !list.isDefault);
    return retail ? [retail, ...others] : others;
  });
  /** The prices of a stored product are on their way. */
  readonly loadingTierPrices = signal(false);

  /** What can go into a recipe; none until it is loaded. */
  readonly ingredientCatalog = signal<ReadonlyMap<number, Ingredient> | null>(null);

  readonly isRecipeMode = computed(
    () => this.hasRecipesBomFeature() && this.form().productType === 'RECIPE',
  );
  /** What goods on hand have cost changes only together with an entry in the books. */
  readonly isCostLockedByStock = computed(() => {
    const product = this.product();
    return (
      !!product &&
      !this.isRecipeMode() &&
      product.quantityInStock > 0 &&
      !product.openingStockCorrectable
    );
  });
  readonly isCostTyped = computed(() => !this.isRecipeMode() && !this.isCostLockedByStock());
  readonly canAddPackaging = computed(() => !this.isRecipeMode() || this.form().makeToStock);
  readonly isAreaProduct = computed(() => isSquareMetreUnit(this.form().baseUnit));
  readonly availableBaseUnits = computed(() => (this.form().weighed ? WEIGHT_UNITS : BASE_UNITS));

  readonly showOpeningQty = computed(() => {
    if (this.isServiceForm() || !this.form().trackStock) return false;
    if (this.isRecipeMode() && !this.form().makeToStock) return false;
    return this.dialog.mode() === 'add' || !!this.product()?.openingStockCorrectable;
  });
  readonly showOpeningStockExpiry = computed(
    () => this.showOpeningQty() && this.openingTotal() > 0,
  );
  readonly openingTotal = computed(() => openingTotal(this.form()));

  readonly effectivePricingCurrency = computed(
    () => this.form().pricingCurrency ?? this.money.getBaseCurrency(),
  );
  readonly calculatedRecipeCost = computed(() => {
    const { ingredients, recipeYield } = this.form();
    const catalog = this.ingredientCatalog();
    if (!catalog) return this.product()?.costPrice ?? 0;
    const currency = this.effectivePricingCurrency();
    return recipeCost(ingredients, recipeYield, catalog, currency, this.shopMoney());
  });
  /** Of one base unit, whoever worked it out. */
  readonly costPrice = computed(() => {
    if (this.isRecipeMode()) return this.calculatedRecipeCost();
    const product = this.product();
    if (!product || !this.isCostLockedByStock()) return this.form().costPrice ?? 0;
    const { baseCurrency, rate } = this.shopMoney();
    const stored = product.pricingCurrency ?? baseCurrency;
    return roundTo(convert(product.costPrice, stored, this.effectivePricingCurrency(), rate), 6);
  });

  /** What the server said about a code that another product has, and the codes it was asked for. */
  private readonly refusedCodes = signal<{ codes: string; text: string } | null>(null);
  private readonly codes = computed(() =>
    [this.form().barcode, ...this.form().packagings.map((row) => row.barcode)].join('\n'),
  );
  /** Until one of the codes is changed. */
  readonly barcodeError = computed(() => {
    const refused = this.refusedCodes();
    return refused?.codes === this.codes() ? refused.text : null;
  });

  readonly faults = computed(() =>
    formFaults(this.form(), {
      barcodeEnabled: this.barcodeEnabled(),
      isRecipeMode: this.isRecipeMode(),
      isCostTyped: this.isCostTyped(),
      isBarcodeTaken: this.barcodeError() !== null,
    }),
  );
  private readonly touched = signal<ReadonlySet<string>>(new Set());
  /** The user has tried to save: every fault shows. */
  readonly isSubmitted = signal(false);

  constructor(private readonly dialog: DialogInputs) {}

  private begin(): ProductForm {
    const product = this.product();
    if (product)
      return formOfProduct(
        product,
        untracked(() => this.shopMoney()),
      );
    return newProductForm({
      name: this.dialog.defaultName(),
      barcode: this.dialog.initialBarcode(),
      trackStock: !this.isServiceForm(),
      costPrice: this.isServiceForm() ? 0 : null,
    });
  }

  /** The product is another one by now, and this is how the form shows it. */
  take(product: Product, form: ProductForm): void {
    this.stored.set(product);
    this.typed.set(form);
  }

  shopMoney(): ShopMoney {
    return { baseCurrency: this.money.getBaseCurrency(), rate: this.money.getRateValue() };
  }

  update(change: (form: ProductForm) => ProductForm): void {
    this.typed.update(change);
  }

  set(change: Partial<ProductForm>): void {
    this.update((form) => changeForm(form, change));
  }

  setRow(row: PackagingRow, change: Partial<PackagingRow>): void {
    this.updateRow(row, (now) => ({ ...now, ...change }));
  }

  /** Quick fingers are ahead of the screen: what it shows of the row may be old. */
  updateRow(row: PackagingRow, change: (now: PackagingRow) => PackagingRow): void {
    this.update((form) => changeRow(form, row.key, change));
  }

  setPricingCurrency(currency: CurrencyCode | null): void {
    this.update((form) => changePricingCurrency(form, currency, this.shopMoney()));
  }

  onProductTypeChange(productType: ProductForm['productType']): void {
    if (productType === this.form().productType) return;
    const { ingredients, packagings } = this.form();
    if (productType === 'STANDARD') {
      this.set({ productType });
      return;
    }
    const isNew = !this.isEditMode();
    this.set({
      productType,
      ingredients: ingredients.length ? ingredients : [newIngredientRow()],
      packagings: isNew
        ? packagings.map((row, index) => ({ ...row, openingQuantity: index ? null : 0 }))
        : packagings,
    });
  }

  refuseBarcode(text: string | null): void {
    this.refusedCodes.set(text === null ? null : { codes: this.codes(), text });
  }

  /** The user has left a field. */
  touch(field: Fault['field'], row?: number): void {
    setTimeout(
      () => this.touched.update((touched) => new Set(touched).add(nameOf(field, row))),
      TOUCHED_AFTER_MS,
    );
  }

  /** Whether the field is wrong and the user is to see it. */
  isWrong(field: Fault['field'], row?: number): boolean {
    const isSeen = this.isSubmitted() || this.touched().has(nameOf(field, row));
    return isSeen && this.faults().some((fault) => fault.field === field && fault.row === row);
  }
}

const nameOf = (field: Fault['field'], row = 0) => `${field} ${row}`;
