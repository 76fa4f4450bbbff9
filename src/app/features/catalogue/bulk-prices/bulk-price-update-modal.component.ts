/*
 * Collects a price rule, shows what it would do and then carries it out. Choosing a category or
 * opening with products makes the target find out which currencies are concerned; these, the mode
 * and the amounts form the rule, and buildRequest turns it into a request or null. The preview
 * watches that request, and submit sends the very same one, so a commit is possible only while the
 * preview on screen belongs to the current input. A failure that leaves the outcome open blocks
 * further sending.
 */
import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';
import { Percent, Tag, TriangleAlert } from 'lucide';

import { ProductService } from '../../../core/data/product.service';
import type { TextKey } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type {
  BulkPriceRow,
  BulkPriceUpdateResult,
  Category,
} from '../../../core/records/catalogue';
import type { CurrencyCode } from '../../../core/records/values';
import { errorText } from '../../../core/server/error-text';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { StateComponent } from '../../../ui/state/state.component';
import { PriceAmountComponent } from './price-amount.component';
import { PricePreview } from './price-preview';
import {
  type Adjustments,
  buildRequest,
  type CurrencyKey,
  inputPlan,
  type PriceBasis,
  type PriceMode,
  type PriceRule,
} from './price-rule';
import { PriceTarget } from './price-target';
import { ruleSentence } from './rule-sentence';

/**
 * To the user, setting a price directly is a third source beside cost and current price; in the
 * rule it is a mode, so setSource translates between the two.
 */
type PriceSource = PriceBasis | 'SET_TO';

/** What a price can follow from, with its name and what it means. */
const SOURCES: readonly (readonly [PriceSource, TextKey, TextKey])[] = [
  ['COST', 'bulkPriceBasisCost', 'bulkPriceBasisCostHint'],
  ['CURRENT_PRICE', 'bulkPriceBasisCurrent', 'bulkPriceBasisCurrentHint'],
  ['SET_TO', 'bulkPriceBasisDirect', 'bulkPriceBasisDirectHint'],
];

/** Changes the prices of many products by one rule; only what its preview shows is done. */
@Component({
  selector: 'app-bulk-price-update-modal',
  imports: [
    BannerComponent,
    BusyComponent,
    DialogComponent,
    FieldComponent,
    IconDirective,
    PriceAmountComponent,
    StateComponent,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './bulk-price-update-modal.component.html',
  styleUrl: './bulk-price-update-modal.component.css',
})
export class BulkPriceUpdateModalComponent implements OnInit {
  protected readonly icons = { triangleAlert: TriangleAlert };

  readonly categories = input.required<readonly Category[]>();
  /** Without any, a category is chosen here. */
  readonly preselectedProductIds = input<readonly number[]>([]);
  readonly closed = output();
  readonly saved = output<BulkPriceUpdateResult>();

  private readonly products = inject(ProductService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = Percent;
  protected readonly tag = Tag;
  protected readonly sources = SOURCES;

  protected readonly target = new PriceTarget();
  protected readonly categoryId = signal('');
  private readonly basis = signal<PriceBasis>('COST');
  protected readonly mode = signal<PriceMode>('PERCENTAGE');
  /** The mode to go back to from direct prices. */
  private lastAdjustmentMode: PriceMode = 'PERCENTAGE';
  protected readonly amount = signal<number | null>(null);
  protected readonly adjustmentValues = signal<Adjustments>({});

  /**
   * While prices are set directly the basis is hidden but kept.
   */
  protected readonly source = computed<PriceSource>(() =>
    this.mode() === 'SET_TO' ? 'SET_TO' : this.basis(),
  );
  protected readonly plan = computed(() =>
    inputPlan(this.basis(), this.mode(), this.target.currencyKeys()),
  );
  /**
   * One object for both the request and the sentence that describes it, so the two cannot tell of
   * different rules. With no category chosen, Number('') is 0 and becomes null.
   */
  private readonly rule = computed<PriceRule>(() => ({
    categoryId: Number(this.categoryId()) || null,
    productIds: this.preselectedProductIds(),
    basis: this.basis(),
    mode: this.mode(),
    currencyKeys: this.target.currencyKeys(),
    amount: this.amount(),
    adjustmentValues: this.adjustmentValues(),
  }));
  /**
   * Null while the rule cannot be sent yet; then there is neither a preview nor a commit. It has
   * to be declared before the preview, which takes it as an argument when the fields are set up.
   */
  private readonly request = computed(() => buildRequest(this.rule()));
  protected readonly result = new PricePreview(this.request);

  protected readonly hasSelection = computed(() => this.preselectedProductIds().length > 0);
  protected readonly targetReady = computed(() => this.target.currencyKeys().length > 0);
  /**
   * Said only after something was chosen and its scan ended without an error; otherwise the
   * message would flash while the currencies are still loading.
   */
  protected readonly isNothingFound = computed(
    () =>
      (this.hasSelection() || !!this.categoryId()) &&
      !this.target.loadingCurrencies() &&
      !this.target.error() &&
      !this.targetReady(),
  );
  protected readonly echo = computed(() =>
    ruleSentence(
      this.rule(),
      (key) => this.texts.instant(key),
      (key) => this.codeOf(key) ?? '',
    ),
  );

  protected readonly saving = new FormSaving();
  /** Nobody knows whether the prices have changed, so nothing may be sent again. */
  protected readonly commitUnknown = signal(false);
  /**
   * The preview is null as soon as the input differs from what was asked, so the number of rows
   * falls to 0 and the button is off until the new answer comes. A preview that would update 0
   * rows cannot be committed either.
   */
  protected readonly canCommit = computed(
    () =>
      !this.saving.busy() &&
      !this.commitUnknown() &&
      (this.result.preview()?.priceRowsToUpdate ?? 0) > 0,
  );

  /**
   * Inputs have their values from here on; in the constructor the selection would still be empty.
   */
  ngOnInit(): void {
    if (this.hasSelection()) this.target.scanSelection(this.preselectedProductIds());
  }

  protected chooseCategory(id: string): void {
    this.categoryId.set(id);
    // Amounts are typed for the currencies of a category, so those of the former one must not
    // carry over.
    this.clearAmounts();
    this.saving.refuse('');
    this.target.scanCategory(Number(id));
  }

  /**
   * Switching to direct prices and back restores the former mode: from FIXED to SET_TO and then to
   * COST gives FIXED on the cost again.
   */
  protected setSource(source: PriceSource): void {
    if (source === 'SET_TO') {
      // Choosing SET_TO twice must not store SET_TO itself as the mode to go back to, or the other
      // sources would no longer lead out of it.
      if (this.mode() !== 'SET_TO') this.lastAdjustmentMode = this.mode();
      this.setMode('SET_TO');
    } else {
      if (this.mode() === 'SET_TO') this.setMode(this.lastAdjustmentMode);
      this.basis.set(source);
    }
  }

  /** A price is no change, and the other way round. */
  protected setMode(mode: PriceMode): void {
    // Compared before the mode is set, as it needs the old one. Going from PERCENTAGE to FIXED
    // keeps the numbers, going from FIXED to SET_TO clears them.
    if ((mode === 'SET_TO') !== (this.mode() === 'SET_TO')) this.clearAmounts();
    this.mode.set(mode);
  }

  protected setAdjustment(key: CurrencyKey, value: number | null): void {
    // A new object each time, since a signal takes the same object for no change and the request
    // would not be built again.
    this.adjustmentValues.update((values) => ({ ...values, [key]: value }));
  }

  protected submit(): void {
    const request = this.request();
    // Checked here too, so that a submit by another way than the button, such as the Enter key,
    // sends nothing without a matching preview.
    if (!request || !this.canCommit()) return;
    this.saving.send(
      this.products.bulkPriceUpdate(request),
      (error) => this.refusal(error),
      (result) => this.saved.emit(result),
    );
  }

  /**
   * BASE stands for whatever the base currency is at the moment; other keys are currency codes
   * already, and null passes through.
   */
  protected codeOf(key: CurrencyKey | null): CurrencyCode | null {
    return key === 'BASE' ? this.money.getBaseCurrency() : key;
  }

  protected text(key: TextKey, values: Record<string, string | number>): string {
    return fillText(this.texts.instant(key), values);
  }

  protected rowLabel({ productName, packagingName }: BulkPriceRow): string {
    return packagingName ? `${productName} (${this.texts.unitLabel(packagingName)})` : productName;
  }

  protected price(value: number | null, { currency }: BulkPriceRow): string {
    return this.money.formatInCurrency(value, currency ?? this.money.getBaseCurrency());
  }

  private clearAmounts(): void {
    this.amount.set(null);
    this.adjustmentValues.set({});
  }

  private refusal(error: unknown): string {
    const { status = 0 } = error as { status?: number };
    // A status from 400 to 499 means that the server turned the request down, so it may be sent
    // again: 409, for instance. A timeout (408), a 500 or an error without a status, taken as 0,
    // leaves open whether prices have changed.
    const isRefused = status >= 400 && status < 500 && status !== 408;
    // Once true it stays so for this dialog: submit is blocked by it, and no other path sets it
    // back.
    this.commitUnknown.set(!isRefused);
    if (!isRefused) return this.texts.instant('bulkPriceCommitUnknown');
    return errorText(error, this.texts.instant('bulkPriceUpdateFailed'));
  }
}
