/*
 * Lets the user choose a recipe and a number of batches, shows what they yield and consume, and
 * sends the order. The products are fetched as soon as the dialog is made. The chosen id and the
 * typed number are the two sources from which the computed signals derive yield, total,
 * consumption and validity. `submit` reads the same signals, so what is sent is what was shown.
 */
import { Component, computed, inject, output, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { CookingPot } from 'lucide';
import { catchError, map, of } from 'rxjs';

import { ManufacturingService } from '../../../core/data/manufacturing.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { formatQty } from '../../../core/numbers/numbers';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FormFootComponent } from '../../../ui/dialog/form-foot.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../ui/field/field.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { TextDirective } from '../../../ui/form/text.directive';
import { NumberDirective } from '../../../ui/number/number.directive';
import { consumption, recipeYield, totalProduced } from './production';

/**
 * Not enough on its own: totals are rounded to three places, so 0.0001 batches with a yield of 1
 * come to 0, and `submit` stops there.
 */
const FEWEST_BATCHES = 0.0001;

/** Makes batches of a recipe, and shows beforehand what that takes out of stock. */
@Component({
  selector: 'app-manufacturing-modal',
  imports: [
    BannerComponent,
    DialogComponent,
    FieldComponent,
    FocusSoonDirective,
    FormFootComponent,
    NumberDirective,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './manufacturing-modal.component.html',
  styleUrl: './manufacturing-modal.component.css',
})
export class ManufacturingModalComponent {
  readonly closed = output();
  readonly saved = output();

  private readonly manufacturing = inject(ManufacturingService);
  protected readonly texts = inject(TranslationService);
  protected readonly formatQty = formatQty;
  protected readonly icon = CookingPot;
  protected readonly saving = new FormSaving();

  /**
   * Stands before `products` on purpose: `toSignal` subscribes at once, and a request that fails
   * right away would need this signal already.
   */
  protected readonly loadFailed = signal(false);
  /** Undefined while they are on their way. */
  protected readonly products = toSignal(
    this.manufacturing.getManufacturableProducts().pipe(
      map((products) => products ?? []),
      catchError(() => {
        // The empty list ends the waiting state, and this flag tells a failed request from a shop
        // without recipes.
        this.loadFailed.set(true);
        return of([]);
      }),
    ),
  );
  /**
   * Kept as text, with the empty text for no choice, which is why the ids are turned into texts
   * before they are compared.
   */
  protected readonly productId = signal('');
  protected readonly typedBatches = signal<number | null>(1);
  protected readonly isTouched = signal(false);

  protected readonly selectedProduct = computed(
    () => this.products()?.find(({ id }) => String(id) === this.productId()) ?? null,
  );
  /**
   * An emptied field (null) and a negative number both count as 0 batches, which consume nothing
   * and are not valid.
   */
  protected readonly batches = computed(() => Math.max(this.typedBatches() ?? 0, 0));
  protected readonly recipeYield = computed(() => recipeYield(this.selectedProduct()));
  protected readonly totalProduced = computed(() =>
    totalProduced(this.selectedProduct(), this.batches()),
  );
  protected readonly consumption = computed(() =>
    consumption(this.selectedProduct(), this.batches()),
  );
  /**
   * Only a warning. It is no part of `isValid`, so a short ingredient does not keep the order from
   * being sent; the server decides.
   */
  protected readonly hasShortage = computed(() => this.consumption().some(({ short }) => short));
  protected readonly isValid = computed(
    () => this.selectedProduct() !== null && this.batches() >= FEWEST_BATCHES,
  );

  protected submit(): void {
    this.isTouched.set(true);
    const product = this.selectedProduct();
    const quantityProduced = this.totalProduced();
    if (!product || !this.isValid() || quantityProduced <= 0) return;
    // The server is told units of the product, not batches: 3 batches with a yield of 12 are sent
    // as 36. `saved` is emitted only once the request has succeeded.
    this.saving.send(
      this.manufacturing.createOrder({ productId: product.id, quantityProduced }),
      this.texts.instant('manufacturingSaveFailed'),
      () => this.saved.emit(),
    );
  }
}
