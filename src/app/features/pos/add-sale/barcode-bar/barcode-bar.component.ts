import {
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { LucideCamera, LucideScanBarcode } from '@lucide/angular';
import { debounceTime } from 'rxjs';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { ListCursor } from '../../../../core/logic/list-cursor';
import { formatQty } from '../../../../core/logic/numbers';
import { isRecipeProduct } from '../../../../core/logic/stock-limits';
import type { ProductLookupItem } from '../../../../core/records/catalogue';
import { physicalKeyChar } from '../../../../core/scanning/physical-keys';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { OnTopDirective } from '../../../../ui/layer/on-top.directive';
import { OutsideDirective } from '../../../../ui/layer/outside.directive';
import { UnderDirective } from '../../../../ui/layer/under.directive';
import { Sale } from '../sale';
import { ScanFocus } from './scan-focus';

/** A scanner is done by then; only somebody who types sees suggestions. */
const SUGGEST_AFTER_MS = 150;
const MIN_SCAN_LENGTH = 8;
const SCANNER_KEY_MS = 50;
/** Shorter texts are typed or pasted by hand. */
const MIN_PASTED_CODE = 3;

/** Where scanned codes arrive, and where the cashier types one, or a name. */
@Component({
  selector: 'app-barcode-bar',
  imports: [AmountComponent, LucideCamera, LucideScanBarcode, OnTopDirective, UnderDirective],
  templateUrl: './barcode-bar.component.html',
  styleUrl: './barcode-bar.component.css',
  hostDirectives: [OutsideDirective],
})
export class BarcodeBarComponent {
  protected readonly sale = inject(Sale);
  protected readonly texts = inject(TranslationService);
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  protected readonly barcodeInput = signal('');
  /** The text once its keys have come to rest. */
  private readonly typed = signal('');
  protected readonly barcodeSuggestions = computed(() =>
    this.barcodeInput() === '' ? [] : this.sale.scanning.suggest(this.typed()),
  );
  protected readonly cursor = new ListCursor(this.barcodeSuggestions);

  /** The same text by its keys: under an Arabic layout, a scanner's letters arrive as Arabic ones. */
  private keys = '';
  private firstKeyAt = 0;
  private lastKeyAt = 0;

  constructor() {
    inject(OutsideDirective).appOutside.subscribe(() => this.clear());
    toObservable(this.barcodeInput)
      .pipe(debounceTime(SUGGEST_AFTER_MS), takeUntilDestroyed())
      .subscribe((text) => {
        this.typed.set(text);
        if (this.isScanWithoutEnter()) this.onBarcodeInputSubmit();
      });
    const focus = new ScanFocus(() => this.field().nativeElement);
    let hadCard = false;
    effect(() => {
      const hasCard = this.sale.result.successSale() !== null;
      if (hadCard && !hasCard) focus.reclaimSoon('saleCompleted');
      hadCard = hasCard;
    });
  }

  protected onBarcodeInputChange(text: string): void {
    this.barcodeInput.set(text);
    this.cursor.clear();
    if (text === '') this.keys = '';
  }

  protected press(event: KeyboardEvent): void {
    if (event.key === 'Enter') {
      event.preventDefault();
      this.onBarcodeInputSubmit();
    } else if (event.key === 'Escape' && this.barcodeInput() !== '') {
      event.preventDefault();
      this.clear();
    } else if (!this.cursor.press(event) && !event.ctrlKey && !event.metaKey) {
      if (this.keys === '') this.firstKeyAt = event.timeStamp;
      this.lastKeyAt = event.timeStamp;
      this.keys += physicalKeyChar(event) ?? '';
    }
  }

  /** Some scanners end without Enter. No hand types a whole code as fast as they do. */
  private isScanWithoutEnter(): boolean {
    const { keys, sale } = this;
    const keyMs = (this.lastKeyAt - this.firstKeyAt) / keys.length;
    return keys.length >= MIN_SCAN_LENGTH && keyMs < SCANNER_KEY_MS && !!sale.scanning.find(keys);
  }

  private onBarcodeInputSubmit(): void {
    const { scanning } = this.sale;
    const text = this.barcodeInput().trim();
    const marked = this.cursor.row();
    const code = [text, this.keys.trim()].find((each) => scanning.find(each));
    // A code that is one goes before a name or a longer code that merely holds it.
    const suggested = code === undefined ? scanning.suggest(text) : [];
    const picked = marked ?? (suggested.length === 1 ? suggested[0]! : null);
    this.clear();
    if (picked) void scanning.addProductFromSuggestion(picked);
    else if (text !== '') void scanning.handleScannedBarcode(code ?? text);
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

  protected stockOf(product: ProductLookupItem): string {
    if (this.sale.scanning.isOutOfStock(product)) return this.texts.instant('outOfStock');
    const isCounted = product.trackStock !== false && !isRecipeProduct(product);
    const quantity = isCounted ? formatQty(product.quantityInStock) : '';
    return `${quantity} ${this.texts.instant('inStock')}`.trim();
  }

  private clear(): void {
    // By hand: a whole scan can come and go between two drawings, and no binding would see it.
    this.field().nativeElement.value = '';
    this.onBarcodeInputChange('');
  }
}
