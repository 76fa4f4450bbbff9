/*
 * Backs the table of packagings, in which each row has a cost, a price per list, an opening
 * quantity and a code. The rows belong to the editor's form: the template reads them through
 * computed signals, and each change goes back through the editor's `set`, `setRow`, `update` or
 * `updateRow`. Costs are kept per base unit and worked out for the other rows by their conversion
 * factor. The only state held here is the row that waits for a markup, from the moment the
 * question opens until it is answered.
 */
import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  input,
  signal,
} from '@angular/core';
import { Circle, CircleCheck, Info, LockKeyhole, ScanBarcode, X, Zap } from 'lucide';

import { ClientConfigService } from '../../../../core/config/client-config.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { formatQty, roundTo } from '../../../../core/numbers/numbers';
import type { PriceList } from '../../../../core/records/catalogue';
import type { CurrencyCode } from '../../../../core/records/values';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { LatinDigitsDirective } from '../../../../ui/form/latin-digits.directive';
import { TextDirective } from '../../../../ui/form/text.directive';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { OtherCurrencyComponent } from '../../../../ui/other-currency/other-currency.component';
import { hasInvalidBarcodeChars } from '../barcode/barcode-chars';
import type { BarcodeEntry } from '../barcode/barcode-entry';
import { addPackagingRow, removePackagingRow, setDefaultPackaging } from '../form-changes';
import type { ProductEditor } from '../product-editor';
import { factorOf, type PackagingRow, priceOn, withPriceOn } from '../product-form';
import { withAreaPrice } from './area-prices';
import { MarkupQuestionComponent } from './markup-question.component';
import { costOfOne, markedUp, packagingCost } from './packaging-cost';

/** In what forms the product is sold, and what each costs, sells for and begins with. */
@Component({
  selector: 'app-packaging-levels',
  imports: [
    AmountComponent,
    BusyComponent,
    IconDirective,
    LatinDigitsDirective,
    MarkupQuestionComponent,
    NumberDirective,
    OtherCurrencyComponent,
    TextDirective,
  ],
  templateUrl: './levels.component.html',
  styleUrls: ['../section.css', './levels.component.css', './levels-cards.css'],
  host: { '[class.is-recipe]': 'editor().isRecipeMode()' },
})
export class PackagingLevelsComponent {
  protected readonly icons = {
    circle: Circle,
    circleCheck: CircleCheck,
    info: Info,
    lockKeyhole: LockKeyhole,
    scanBarcode: ScanBarcode,
    x: X,
    zap: Zap,
  };

  readonly editor = input.required<ProductEditor>();
  readonly barcodes = input.required<BarcodeEntry>();

  protected readonly texts = inject(TranslationService);
  private readonly injector = inject(Injector);
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly money = inject(CurrencyService);
  protected readonly hasPricingCurrencies =
    inject(ClientConfigService).isFeatureEnabled('multiCurrencyPricing');
  protected readonly baseCurrency = this.money.getBaseCurrency();
  /**
   * The counterpart of the base currency: SYP for a shop that counts in USD, and USD for any
   * other.
   */
  protected readonly otherCurrency: CurrencyCode = this.baseCurrency === 'USD' ? 'SYP' : 'USD';

  protected readonly form = computed(() => this.editor().form());
  protected readonly unit = computed(() => this.texts.unitLabel(this.form().baseUnit) || '—');
  protected readonly currency = computed(() => this.editor().effectivePricingCurrency());
  /** The one that everybody pays first, the special ones after it; the short forms know only that one. */
  protected readonly priceLists = computed(() => this.editor().pricedLists());
  /** The row that is to be priced by a markup. */
  protected readonly markedUpRow = signal<PackagingRow | null>(null);

  /**
   * A template reaches only members of its class, so the imported functions are passed on as
   * fields.
   */
  protected readonly priceOn = priceOn;
  protected readonly factorOf = factorOf;
  protected readonly quantity = formatQty;
  protected readonly hasInvalidChars = hasInvalidBarcodeChars;

  protected listName(list: PriceList): string {
    return this.texts.language() === 'ar' ? list.nameAr : list.nameEn;
  }

  protected cost(row: PackagingRow): number {
    return packagingCost(row, this.editor().costPrice());
  }

  protected costText(row: PackagingRow): string {
    return this.money.formatInCurrency(this.cost(row), this.currency());
  }

  protected otherCostText(row: PackagingRow): string {
    // This is the counterpart of the pricing currency, which may differ from the base currency
    // that `otherCurrency` starts from.
    const other = this.currency() === 'USD' ? 'SYP' : 'USD';
    const cost = this.money.productPriceToCurrency(this.cost(row), this.currency(), other);
    return this.money.formatInCurrency(cost, other);
  }

  /** What the field of the base unit holds. */
  protected baseCost(): number | null {
    // A typed cost may be null, so a field that was emptied stays empty; otherwise the editor's
    // own cost is shown.
    return this.editor().isCostTyped() ? this.form().costPrice : this.editor().costPrice();
  }

  /** Whoever knows what a box cost types that; the cost of a piece follows. */
  protected setCost(row: PackagingRow, isBase: boolean, cost: number | null): void {
    // The base unit takes any value, null included. Boxes keep their typed cost, but it no longer
    // matches a changed base cost, so packagingCost works theirs out anew.
    if (isBase) {
      this.editor().set({ costPrice: cost });
    } else if (cost !== null && cost >= 0) {
      // Both values are needed: a box of 3 typed as 10 gives a base cost of 3.333333, and the kept
      // 10 saves the field from showing 9.999999. An empty or negative cost of a box changes
      // nothing.
      this.editor().setRow(row, { packagingCostTyped: cost });
      this.editor().set({ costPrice: costOfOne(row, cost) });
    }
  }

  protected setPrice(row: PackagingRow, list: PriceList, amount: number | null): void {
    // The price is changed on the row as it is now, not on the one the template passed in.
    // `stored` is kept, and `isConverted: false` marks the amount as typed, so that a later change
    // of the pricing currency leaves the number alone.
    this.editor().updateRow(row, (now) => {
      const { stored } = priceOn(now, list);
      return withPriceOn(now, list, { amount, stored, isConverted: false });
    });
  }

  protected applyMarginPrice(percent: number | null): void {
    // The row is read before the signal is cleared, and the signal is cleared for a cancelled
    // question too, so that the question goes away in either case.
    const row = this.markedUpRow();
    this.markedUpRow.set(null);
    const retail = this.priceLists().find(({ isDefault }) => isDefault);
    if (!row || !retail || percent === null) return;
    // A cost of 9.84 at 20 per cent gives 11.81 for the default list. Without a cost the result is
    // null and the old price stays.
    const price = markedUp(this.cost(row), percent);
    if (price !== null) this.setPrice(row, retail, price);
  }

  protected applyAreaPrice(row: PackagingRow): void {
    // Replaces even a typed price: at 5 per square metre a box of 1.44 becomes 7.2. The amount is
    // also noted as `areaAutoPrice`, so the box follows the base price again from then on. With no
    // base price or factor the row stays as it is.
    this.editor().updateRow(row, (now) => withAreaPrice(this.form(), now));
  }

  /** Nobody has fewer than none. */
  protected setOpening(row: PackagingRow, isBase: boolean, quantity: number | null): void {
    // A negative quantity is emptied, except in the base unit's row while it is the only one:
    // there -2 is kept, but with a box added, a newly typed -2 becomes null.
    const isOnly = isBase && this.form().packagings.length === 1;
    const isNone = quantity !== null && quantity < 0 && !isOnly;
    this.editor().setRow(row, { openingQuantity: isNone ? null : quantity });
  }

  /** What the opening stock of one row comes to in base units. */
  protected sum(row: PackagingRow): string {
    const factor = factorOf(row);
    // An empty quantity counts as 0. With a factor of 12, a quantity of 2.5 comes to 30; rounding
    // to three places removes the residue of floating-point products.
    const total = roundTo((row.openingQuantity ?? 0) * factor, 3);
    return `× ${factor} = ${formatQty(total)}`;
  }

  protected add(): void {
    this.editor().update(addPackagingRow);
    const added = () => this.host.querySelector<HTMLElement>('tbody tr:last-child input');
    // The new row is not in the DOM until the next rendering, so looking for its input at once
    // would find the row above. The injector is passed because a click handler runs outside an
    // injection context.
    afterNextRender(() => added()?.focus(), { injector: this.injector });
  }

  protected remove(row: PackagingRow): void {
    // Rows are matched by key, and removePackagingRow always keeps the first one, so the base unit
    // cannot be removed this way.
    this.editor().update((form) => removePackagingRow(form, row.key));
  }

  protected makeDefault(row: PackagingRow): void {
    // Exactly the row with this key is flagged among the packagings after the first. The key of
    // the base unit therefore clears the flag on all of them.
    this.editor().update((form) => setDefaultPackaging(form, row.key));
  }
}
