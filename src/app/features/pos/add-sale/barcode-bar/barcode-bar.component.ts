import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  type ElementRef,
  inject,
  Injector,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { Camera, ScanBarcode } from 'lucide';
import { debounceTime, filter, fromEvent } from 'rxjs';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { isFunctionKey, SCAN_ENDED_MS, TypedKeys } from '../../../../core/scanning/typed-keys';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { ListCursor } from '../../../../ui/list/list-cursor';
import { formatQty } from '../../../../core/numbers/numbers';
import { hasOwnStock } from '../../../../core/goods/stock-limits';
import type { ProductLookupItem } from '../../../../core/records/catalogue';
import { DialogStack } from '../../../../ui/dialog/dialog-stack';
import { OnTopDirective } from '../../../../ui/layer/on-top.directive';
import { OutsideDirective } from '../../../../ui/layer/outside.directive';
import { UnderDirective } from '../../../../ui/layer/under.directive';
import { FoundListComponent } from '../../../../ui/list/found-list/found-list.component';
import { ProductRowComponent } from '../../../../ui/product-row/product-row.component';
import { SaleScreen } from '../sale-screen';
import { ScanFocus } from './scan-focus';

/** Shorter texts are typed or pasted by hand. */
const MIN_PASTED_CODE = 3;

/** Where scanned codes arrive, and where the cashier types one, or a name. */
@Component({
  selector: 'app-barcode-bar',
  imports: [FoundListComponent, IconDirective, OnTopDirective, ProductRowComponent, UnderDirective],
  templateUrl: './barcode-bar.component.html',
  styleUrl: './barcode-bar.component.css',
  hostDirectives: [OutsideDirective],
})
export class BarcodeBarComponent {
  protected readonly icons = { camera: Camera, scanBarcode: ScanBarcode };

  protected readonly sale = inject(SaleScreen);
  protected readonly texts = inject(TranslationService);
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  protected readonly barcodeInput = signal('');
  /** The text once its keys have come to rest. */
  private readonly typed = signal('');
  protected readonly barcodeSuggestions = computed(() =>
    this.barcodeInput() === '' ? [] : this.sale.scanning.suggest(this.typed()),
  );
  protected readonly cursor = new ListCursor(this.barcodeSuggestions, ({ id }) => id);

  private readonly keys = new TypedKeys();

  constructor() {
    inject(OutsideDirective).appOutside.subscribe(() => this.typed.set(''));
    toObservable(this.barcodeInput)
      .pipe(debounceTime(SCAN_ENDED_MS), takeUntilDestroyed())
      .subscribe((text) => this.takeScan() || this.typed.set(text));
    // What was scanned is in the cart before F9 sells that, also when a card has taken the focus since.
    fromEvent<KeyboardEvent>(document, 'keydown', { capture: true })
      .pipe(filter(isFunctionKey), takeUntilDestroyed())
      .subscribe(() => this.takeScan());
    const focus = new ScanFocus(() => this.field().nativeElement);
    const dialogs = inject(DialogStack);
    const currency = inject(CurrencyService);
    const injector = inject(Injector);
    // What opened the last dialog may be gone, and the focus with it. After the dialog has looked for it.
    afterRenderEffect(() => {
      if (!dialogs.isOpen()) afterNextRender(() => focus.reclaimScanFocus('loose'), { injector });
    });
    // Another cart is on the screen, or another currency: the next Enter must not press again what led there.
    // At once: the key that closed the card of a sale may open a line, which then takes the focus.
    afterRenderEffect(() => {
      this.sale.cart.id();
      currency.getModeValue();
      if (!this.sale.result.successSale()) focus.reclaimScanFocus('saleCompleted');
    });
  }

  protected onBarcodeInputChange(text: string): void {
    this.barcodeInput.set(text);
    this.cursor.clear();
  }

  /** Some scanners end without Enter. */
  private takeScan(): boolean {
    const code = this.keys.isScan() ? this.codeAt(this.barcodeInput()) : null;
    const isGoods = code !== null && this.sale.scanning.find(code) !== null;
    if (isGoods) this.onBarcodeInputSubmit();
    return isGoods;
  }

  protected press(event: KeyboardEvent): void {
    if (this.keys.isAfterScan(event)) this.takeScan();
    if (event.key === 'Enter') {
      event.preventDefault();
      this.onBarcodeInputSubmit(event);
    } else if (event.key === 'Escape' && this.barcodeInput() !== '') {
      event.preventDefault();
      this.clear();
    } else if (!this.cursor.press(event)) {
      this.keys.press(event, this.field().nativeElement);
    }
  }

  private onBarcodeInputSubmit(enter?: KeyboardEvent): void {
    const { scanning } = this.sale;
    const text = this.barcodeInput().trim();
    const marked = this.cursor.row();
    const code = this.codeAt(text, enter);
    // A code that is one goes before a name or a longer code that merely holds it.
    const suggested = code === null ? scanning.suggest(text) : [];
    const picked = marked ?? (suggested.length === 1 ? suggested[0]! : null);
    this.clear();
    if (picked) void scanning.addProductFromSuggestion(picked);
    else if (text !== '') void scanning.handleScannedBarcode(code ?? text);
  }

  private codeAt(text: string, enter?: KeyboardEvent): string | null {
    return this.keys.codeAt(text, (code) => this.sale.scanning.find(code) !== null, enter);
  }

  protected onBarcodePaste(event: ClipboardEvent): void {
    const text = event.clipboardData?.getData('text').trim() ?? '';
    if (text.length < MIN_PASTED_CODE) return;
    event.preventDefault();
    this.clear();
    void this.sale.scanning.handleScannedBarcode(text);
  }

  protected pick(product: ProductLookupItem): void {
    this.clear();
    void this.sale.scanning.addProductFromSuggestion(product);
  }

  protected readonly isOutOfStock = (product: ProductLookupItem) =>
    this.sale.scanning.isOutOfStock(product);

  protected stockOf(product: ProductLookupItem): string {
    if (this.isOutOfStock(product)) return this.texts.instant('outOfStock');
    const quantity = hasOwnStock(product) ? formatQty(product.quantityInStock) : '';
    return `${quantity} ${this.texts.instant('inStock')}`.trim();
  }

  private clear(): void {
    // By hand: a whole scan can come and go between two drawings, and no binding would see it.
    this.field().nativeElement.value = '';
    // A touch keyboard presses no keys: the next text must not pass for the last scan.
    this.keys.text = '';
    this.onBarcodeInputChange('');
  }
}
