/*
 * Takes a product form from the submit button to the server. `submit` looks for faults, repeated
 * ingredients and odd prices, in that order, and stops at the first that turns something up. Odd
 * prices put the save on hold until `answerPricingOutliers` is called; without them it goes on at
 * once. `proceedToSave` then lets the record supply the revision, `send` builds the request from
 * the form, and `refusal` words a failure. The fields call `inject`, so an instance must be
 * created in an injection context.
 */
import { computed, inject, signal } from '@angular/core';
import type { Observable } from 'rxjs';

import { PriceListService } from '../../../../core/data/price-list.service';
import { ProductService } from '../../../../core/data/product.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { NotificationService } from '../../../../core/notifications/notification.service';
import type { Product, ProductUpsertRequest } from '../../../../core/records/catalogue';
import type { ApiError } from '../../../../core/records/server';
import { DUPLICATE_BARCODE, errorText } from '../../../../core/server/error-text';
import { FormSaving } from '../../../../ui/form/form-saving';
import type { RecordEdit } from '../../../../ui/form/record-edit';
import type { ProductEditor } from '../product-editor';
import type { PricedProduct } from '../stored-product';
import { buildValidationErrorMessage } from './form-faults';
import { type OpeningStock, openingCorrection, openingStockOf } from './opening-correction';
import { priceChanges } from './price-changes';
import { detectPricingOutliers, type PricingOutlier } from './price-warnings';
import { saveProduct } from './save-product';
import { buildUpsertRequest } from './upsert-request';

/** From the press on the button to the saved product: what is missing, what looks wrong, what the server says. */
export class ProductSaving {
  private readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);
  private readonly products = inject(ProductService);
  private readonly priceLists = inject(PriceListService);
  private readonly notifications = inject(NotificationService);
  private readonly saving = new FormSaving();

  readonly busy = this.saving.busy;
  /** What the barcode field says already. */
  private readonly saidAtBarcode = signal('');
  /** Must be read before anything else. */
  readonly error = computed(() => {
    const error = this.saving.error();
    return error === this.saidAtBarcode() ? '' : error;
  });
  /** Prices that wait for a second look. */
  readonly pricingOutliers = signal<readonly PricingOutlier[]>([]);
  /**
   * Keeps a second submit out while the question about prices is open; nothing has been sent by
   * then.
   */
  private isAsking = false;
  /** What the opening stock is by now, when its correction went through and the product did not. */
  private corrected: { of: Product; opening: OpeningStock } | null = null;

  constructor(
    private readonly editor: ProductEditor,
    private readonly record: Pick<RecordEdit<PricedProduct, object>, 'save'>,
    private readonly saved: (product: Product) => void,
  ) {}

  submit(): void {
    const { editor, texts } = this;
    if (this.busy() || this.isAsking) return;
    // Set before the checks, so it holds for a refused form too.
    editor.isSubmitted.set(true);
    const form = editor.form();
    const faults = editor.faults();
    if (faults.length) {
      this.saving.refuse(buildValidationErrorMessage(faults, form, (key) => texts.instant(key)));
      return;
    }
    const ingredients = form.ingredients.map((row) => row.ingredientProductId);
    // A set drops repeats: the ids 7, 9, 7 leave two for three rows, so one ingredient stands
    // twice.
    if (editor.isRecipeMode() && new Set(ingredients).size < ingredients.length) {
      this.saving.refuse(texts.instant('productRecipeDuplicateIngredient'));
      return;
    }
    const outliers = editor.isServiceForm()
      ? []
      : detectPricingOutliers(form, editor.costPrice(), editor.pricedLists());
    if (outliers.length) {
      this.isAsking = true;
      this.pricingOutliers.set(outliers);
    } else {
      this.proceedToSave();
    }
  }

  /** The user has looked at the prices again. */
  answerPricingOutliers(saveAnyway: boolean): void {
    // Cleared whatever the answer is, so that after going back the user can submit again.
    this.isAsking = false;
    this.pricingOutliers.set([]);
    if (saveAnyway) this.proceedToSave();
  }

  /**
   * A cost locked by stock is sent as the product has it stored. A new product has no stored cost,
   * so the editor's is taken.
   */
  private request(): ProductUpsertRequest {
    const { editor } = this;
    const product = editor.product();
    return buildUpsertRequest(editor.form(), {
      isRecipeMode: editor.isRecipeMode(),
      costPrice: product && editor.isCostLockedByStock() ? product.costPrice : editor.costPrice(),
      showOpeningQty: editor.showOpeningQty(),
      hiddenRecipe: editor.hasRecipesBomFeature() ? null : product,
    });
  }

  closeError(): void {
    this.saving.refuse('');
  }

  private proceedToSave(): void {
    // Drops the refusal of an earlier try, so the barcode field does not go on showing it during
    // this one.
    this.editor.refuseBarcode(null);
    this.saving.send(
      this.record.save((revision) => this.send(revision)),
      (error) => this.refusal(error),
      this.saved,
    );
  }

  /** What stands in the form, under the product as it is by now. */
  private send(revision: number | undefined): Observable<Product> {
    const request = { ...this.request(), revision };
    // Form, currency and price lists are read now and kept for `priceChanges`, which runs later
    // with the saved product. Edits made in the meantime do not slip into the prices.
    const form = this.editor.form();
    const product = this.editor.product();
    // Null for a new product, which therefore gets no correction.
    const opening = product && this.openingStock(product, request);
    const currency = this.editor.effectivePricingCurrency();
    const lists = this.editor.pricedLists();
    const correction =
      opening && openingCorrection(product, this.stored(product), opening, this.rate());
    return saveProduct(
      {
        id: product?.id ?? null,
        request,
        correction: correction && { ...correction, revision },
        // Remembered so that a retry after a failed save compares with the corrected stock and
        // does not ask for the same correction again.
        corrected: () => (this.corrected = opening && { of: product, opening }),
        // New packagings have no id in the form, so their prices need the ids of the saved
        // product.
        priceChanges: (saved) => priceChanges(form, saved, lists, currency),
        pricesFailed: () =>
          this.notifications.showToast(this.texts.instant('productPricesNotSaved'), 'critical'),
      },
      this.products,
      this.priceLists,
    );
  }

  private stored(product: Product): OpeningStock {
    // Compared by identity: as soon as the editor holds another product object, the remembered
    // stock no longer counts and that product's own figures do.
    return this.corrected?.of === product ? this.corrected.opening : openingStockOf(product);
  }

  /**
   * What the form does not offer for typing falls back to the stored value, so it cannot look like
   * a change and set off a correction.
   */
  private openingStock(product: Product, request: ProductUpsertRequest): OpeningStock {
    const { editor } = this;
    const stored = this.stored(product);
    return {
      // A recipe's cost moves with its ingredients, and nobody has typed it.
      costPrice: editor.isRecipeMode() ? stored.costPrice : request.costPrice,
      quantity: editor.showOpeningQty() ? editor.openingTotal() : stored.quantity,
      expiryDate: editor.form().openingStockExpiryDate,
    };
  }

  /** For goods in the other currency the server takes its own. */
  private rate(): number | null {
    // A rate of zero is sent as null as well.
    return this.editor.form().pricingCurrency ? null : this.money.getRateValue() || null;
  }

  private refusal(error: unknown): string {
    // An error without a body leaves the code undefined and the message empty, and so ends in the
    // general text.
    const { code, message = '' } = (error as { error?: Partial<ApiError> }).error ?? {};
    if (code === 'CIRCULAR_DEPENDENCY' || /circular/i.test(message)) {
      return this.texts.instant('circularDependencyError');
    }
    const text = errorText(error, this.texts.instant('errorSavingProduct'));
    if (DUPLICATE_BARCODE.test(message) && this.editor.barcodeEnabled()) {
      // The same text goes to the barcode field and back to the caller. `saidAtBarcode` lets
      // `error` recognise it and stay empty, so the user does not read it twice.
      this.editor.refuseBarcode(text);
      this.saidAtBarcode.set(text);
    }
    return text;
  }
}
