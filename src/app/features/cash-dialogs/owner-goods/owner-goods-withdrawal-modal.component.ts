import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  inject,
  Injector,
  input,
  type OnInit,
  output,
  signal,
  untracked,
  viewChildren,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { PackageMinus, Plus } from 'lucide';
import { filter } from 'rxjs';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { StockAdjustmentService } from '../../../core/data/stock-adjustment.service';
import { cashDialogsTexts } from '../../../core/i18n/cash-dialogs-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { formatQty, roundTo } from '../../../core/numbers/numbers';
import { PostingSteps } from '../../../ui/posting/posting-steps';
import { TimedText } from '../../../ui/timed-text/timed-text';
import { CurrencyService } from '../../../core/money/currency.service';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import { BarcodeScannerService } from '../../../core/scanning/barcode-scanner.service';
import { asName } from '../../../core/text/direction';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { type Fact, FactsComponent } from '../../../ui/facts/facts.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { NotesFieldComponent } from '../../../ui/posting/notes-field.component';
import { OwnerChoice } from '../owner-choice/owner-choice';
import { OwnerPickerComponent } from '../owner-choice/owner-picker.component';
import { PostingDialogComponent } from '../../../ui/posting/posting-dialog.component';
import { ProductRowComponent } from '../../../ui/product-row/product-row.component';
import { ProductSearchComponent } from '../../../ui/product-search/product-search.component';
import { GoodsCatalogue } from './goods-catalogue';
import { GoodsLineComponent } from './goods-line.component';
import {
  GoodsLines,
  isChargedLater,
  isPickable,
  lineValue,
  missingCostOf,
  type OwnerGoodsLine,
  quantityOf,
} from './goods-lines';
import { GoodsSearch } from './goods-search';

addTexts(cashDialogsTexts);

const MESSAGE_MS = 2600;

/** Records goods that an owner takes from the shop, at cost and off the owner's capital. */
@Component({
  selector: 'app-owner-goods-withdrawal-modal',
  imports: [
    AmountComponent,
    FactsComponent,
    GoodsLineComponent,
    IconDirective,
    NotesFieldComponent,
    OwnerPickerComponent,
    PostingDialogComponent,
    ProductRowComponent,
    ProductSearchComponent,
  ],
  templateUrl: './owner-goods-withdrawal-modal.component.html',
  styleUrl: './owner-goods-withdrawal-modal.component.css',
})
export class OwnerGoodsWithdrawalModalComponent implements OnInit {
  /** To begin with. */
  readonly product = input<ProductLookupItem | null>(null);
  readonly saved = output();
  readonly closed = output();

  private readonly adjustments = inject(StockAdjustmentService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  private readonly injector = inject(Injector);
  protected readonly icon = PackageMinus;
  protected readonly icons = { plus: Plus };
  protected readonly barcodeEnabled = inject(ClientConfigService).isFeatureEnabled('barcode');

  protected readonly choice = new OwnerChoice(this.texts.instant('errorLoadingWithdrawProfit'));
  protected readonly catalogue = new GoodsCatalogue();
  protected readonly goods = new GoodsLines();
  protected readonly search = new GoodsSearch(this.catalogue, this.goods);
  protected readonly notes = signal('');
  protected readonly scanMessage = new TimedText<'ok' | 'warn' | 'bad'>();
  protected readonly posting = new PostingSteps<void>({
    saved: () => this.saved.emit(),
    closed: () => this.closed.emit(),
  });

  private readonly rows = viewChildren(GoodsLineComponent);

  protected readonly error = computed(() => {
    if (this.catalogue.failed()) return this.texts.instant('errorLoadingProducts');
    return this.goods.lacksRate()
      ? this.texts.instant('exchangeRateNotSetError')
      : this.choice.error();
  });

  /** The form is on the screen, and no question. */
  protected readonly isCollecting = computed(
    () => this.choice.isOver() && this.posting.view() === 'form',
  );

  constructor() {
    inject(BarcodeScannerService)
      .scanned.pipe(
        filter(() => this.barcodeEnabled),
        takeUntilDestroyed(),
      )
      .subscribe(({ barcode }) => this.handleScannedBarcode(barcode));
    // How much of them is the first question for goods that were there before the form.
    afterRenderEffect(() => {
      if (this.choice.isOver()) untracked(() => this.goOnWith(this.goods.lines()[0]?.product));
    });
  }

  ngOnInit(): void {
    const product = this.product();
    if (product) this.goods.add(product, null);
  }

  protected readonly canSubmit = () => this.choice.isSettled() && this.goods.canSubmit();

  // Collecting goods

  protected readonly isCode = (text: string) => this.catalogue.findByCode(text) !== null;

  /** How much there is, or why none of it can be taken. */
  protected stockOf(product: ProductLookupItem): string {
    const { quantityInStock } = product;
    if (isPickable(product)) return this.withUnit(product, quantityInStock);
    return this.texts.instant(quantityInStock > 0 ? 'noCostPrice' : 'outOfStock');
  }

  private withUnit({ baseUnit }: ProductLookupItem, quantity: number): string {
    return `${formatQty(quantity)} ${this.texts.unitLabel(baseUnit || 'piece')}`;
  }

  protected addProduct(product: ProductLookupItem): void {
    if (!isPickable(product)) return;
    this.goods.add(product, 1);
    this.goOnWith(product);
  }

  protected handleScannedBarcode(code: string): void {
    const match = this.catalogue.findByCode(code);
    if (match) this.takeScanned(match.product, match.packaging?.conversionFactor || 1);
    else this.say('bad', `${this.texts.instant('productNotFoundByBarcode')}: ${code}`);
    this.goOnWith(match?.product);
  }

  private takeScanned(product: ProductLookupItem, step: number): void {
    const { id, name, quantityInStock } = product;
    const line = this.goods.of(id);
    const quantity = roundTo((line ? quantityOf(line) : 0) + step, 6);
    if (missingCostOf(product)) {
      this.say('bad', `${asName(name)} — ${this.texts.instant('ownerWithdrawalNeedsCostPrice')}`);
    } else if (line && quantity > quantityInStock) {
      this.say('warn', `${this.texts.instant('exceedsAvailableStock')}: ${name}`);
    } else if (quantityInStock <= 0) {
      this.say('warn', `${this.texts.instant('outOfStock')}: ${name}`);
    } else {
      if (line) this.goods.setQuantity(id, quantity);
      else this.goods.add(product, quantity);
      this.say(
        'ok',
        line ? `${name} × ${quantity}` : `${this.texts.instant('productFoundByBarcode')}: ${name}`,
      );
    }
  }

  /** What is typed next is the quantity of these goods; where there are none, it looks for others. */
  private goOnWith(product: ProductLookupItem | undefined): void {
    if (!this.isCollecting()) return;
    if (!product || !this.goods.of(product.id)) return this.search.open();
    this.search.closeDropdown();
    afterNextRender(
      () =>
        this.rows()
          .find((row) => row.line().product.id === product.id)
          ?.focusQuantity(),
      { injector: this.injector },
    );
  }

  private say(tone: 'ok' | 'warn' | 'bad', text: string): void {
    this.scanMessage.show(text, tone, MESSAGE_MS);
  }

  protected removeLine(productId: number): void {
    this.goods.remove(productId);
    if (this.goods.lines().length === 0) this.search.open();
  }

  // What it costs the owner

  /** With the base currency behind it, where another one is shown. */
  protected readonly totalText = computed(() => {
    const total = this.goods.totalCapitalReductionBase();
    const shown = `−${this.money.format(total)}`;
    return this.money.isDisplayingInBase() ? shown : `${shown} (${this.money.formatBase(total)})`;
  });

  protected amountOf(line: OwnerGoodsLine): string {
    return this.withUnit(line.product, quantityOf(line));
  }

  protected valueOf(line: OwnerGoodsLine): string {
    if (isChargedLater(line.product)) return '—';
    return `−${this.money.formatProductPrice(lineValue(line), line.product.pricingCurrency)}`;
  }

  protected facts(): Fact[] {
    const { choice, texts } = this;
    return [
      {
        label: texts.instant('takenBy'),
        value: choice.hasMultiplePartners() ? (choice.owner()?.name ?? null) : null,
      },
      { label: texts.instant('capitalReduction'), value: this.totalText() },
      { label: texts.instant('notes'), value: this.notes() || null },
    ];
  }

  protected confirmAndSave(): void {
    const owner = this.choice.owner();
    if (!owner || !this.goods.canSubmit()) return;
    const request = this.adjustments.createOwnerWithdrawal({
      shareholderId: owner.id,
      note: this.notes().trim() || undefined,
      currencyRate: this.money.getRateValue(),
      items: this.goods.lines().map((line) => ({
        productId: line.product.id,
        quantityChange: -quantityOf(line),
      })),
    });
    this.posting.send(request, this.texts.instant('errorRecordingOwnerGoodsWithdrawal'));
  }
}
