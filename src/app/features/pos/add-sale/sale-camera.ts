import { computed, inject, signal } from '@angular/core';

import type { TranslationService } from '../../../core/i18n/translation.service';
import { formatQty } from '../../../core/numbers/numbers';
import { resolvePackaging } from '../../../core/goods/packagings';
import { hasOwnStock } from '../../../core/goods/stock-limits';
import type { ProductLookupItem, ProductPackaging } from '../../../core/records/catalogue';
import { CameraScannerService } from '../../../core/scanning/camera-scanner.service';
import type { ScanResultCard } from '../../../ui/barcode-camera/barcode-camera-modal.component';
import type { SalePrices } from './sale-prices';
import type { SaleScanning } from './sale-scanning';

/** What turns the codes into goods. */
type CodeTaker = Pick<SaleScanning, 'find' | 'handleScannedBarcode' | 'message' | 'tellNotFound'> &
  Partial<Pick<SaleScanning, 'earlierRefusal'>>;

/** The camera of a phone in place of a hand scanner: it sells, or only tells the price. */
export class SaleCamera {
  private readonly scanner = inject(CameraScannerService);

  readonly showCameraScanner = signal(false);
  /** What the last scan has found. */
  readonly scanResultCard = signal<ScanResultCard | null>(null);
  /** The code that waits for the product list or for the newest stock. */
  private awaitedCode: string | null = null;

  /** There is room for one: a refusal matters more than the goods after it. */
  readonly message = computed(() => {
    const { message, earlierRefusal } = this.scanning;
    return earlierRefusal?.text() && message.tone() === 'ok' ? earlierRefusal : message;
  });

  constructor(
    private readonly scanning: CodeTaker,
    private readonly prices: Pick<SalePrices, 'catalogPriceForPackaging' | 'formatCurrency'>,
    private readonly texts: TranslationService,
  ) {}

  get cameraScanAvailable(): boolean {
    return this.scanner.available;
  }

  /** Why a till with a camera can't use it. */
  cameraScanBlockedReason(): string {
    const { blocker } = this.scanner;
    return blocker ? this.texts.instant(this.scanner.blockerMessageKey(blocker)) : '';
  }

  openCameraScanner(): void {
    if (this.cameraScanAvailable) this.showCameraScanner.set(true);
  }

  closeCameraScanner(): void {
    this.showCameraScanner.set(false);
    this.scanResultCard.set(null);
  }

  async onCameraScan(code: string): Promise<void> {
    const { priceCheckOnly, keepScanning } = this.scanner;
    if (priceCheckOnly) {
      const card = this.buildScanResultCard(code, false);
      this.scanResultCard.set(card);
      if (card) this.scanning.message.clear();
      else this.scanning.tellNotFound(code);
      return;
    }
    // Still in view, it comes again and again until it is answered.
    if (!keepScanning && code === this.awaitedCode) return;
    this.awaitedCode = code;
    const isAdded = await this.scanning.handleScannedBarcode(code);
    this.awaitedCode = null;
    if (isAdded && !keepScanning) this.closeCameraScanner();
    else if (this.showCameraScanner()) {
      this.scanResultCard.set(this.buildScanResultCard(code, isAdded));
    }
  }

  private buildScanResultCard(code: string, added: boolean): ScanResultCard | null {
    const goods = this.scanning.find(code);
    if (!goods) return null;
    const { product } = goods;
    const packaging = goods.packaging ?? resolvePackaging(product);
    const price = this.prices.catalogPriceForPackaging(packaging);
    const isCounted = hasOwnStock(product);
    const inStock = !isCounted || product.quantityInStock > 0;
    const checked = this.scanner.priceCheckOnly ? this.texts.instant('scanPriceCheckOnly') : null;
    return {
      name: product.name,
      price: price > 0 ? this.prices.formatCurrency(price) : null,
      unit: this.unitOf(product, packaging),
      stock: isCounted ? this.stockText(product) : null,
      inStock,
      added,
      note: added ? this.texts.instant('scanAddedToSale') : checked,
    };
  }

  /** Of the price; goods that are sold in one way only need none. */
  private unitOf(product: ProductLookupItem, packaging: ProductPackaging | null): string | null {
    if (product.weighed) return `/ ${this.baseUnitLabel(product)}`;
    return product.packagings.length > 1 && packaging?.name
      ? `/ ${this.texts.unitLabel(packaging.name)}`
      : null;
  }

  private stockText(product: ProductLookupItem): string {
    const { quantityInStock } = product;
    if (quantityInStock <= 0) return this.texts.instant('outOfStock');
    const quantity = `${formatQty(quantityInStock)} ${this.baseUnitLabel(product)}`;
    return `${this.texts.instant('inStock')}: ${quantity}`;
  }

  private baseUnitLabel({ baseUnit }: ProductLookupItem): string {
    return this.texts.unitLabel(baseUnit) || this.texts.instant('piece');
  }
}
