import { signal } from '@angular/core';

import type { TranslationService } from '../../../core/i18n/translation.service';
import type { Product, ProductLookupItem, ProductPackaging } from '../../../core/records/catalogue';
import { TimedText } from '../../../ui/timed-text/timed-text';
import type { PurchaseGoods } from '../purchase-goods.service';
import type { Placed, PurchaseFilling } from './purchase-filling';
import type { PurchaseLine, PurchaseLines } from './purchase-lines';

const MESSAGE_MS = 2500;

/** Goods that are not in the catalogue yet, as the dialog for them opens. */
interface NewProduct {
  name: string;
  barcode: string;
  /** The line that they are for; null for a scan. */
  lineId: number | null;
}

/** Brings scanned, picked and newly made goods onto the lines, and says so. */
export class PurchaseScanning {
  readonly scanMessage = new TimedText<'ok' | 'warn'>();
  readonly newProduct = signal<NewProduct | null>(null);

  constructor(
    private readonly lines: PurchaseLines,
    private readonly goods: PurchaseGoods,
    private readonly filling: PurchaseFilling,
    private readonly texts: TranslationService,
  ) {}

  /** `lineId` is the line that the code was scanned for; without one it goes where it fits. */
  async handleScan(code: string, lineId: number | null = null): Promise<PurchaseLine | null> {
    // What can't be looked up must not be made anew.
    await this.goods.firstLoaded();
    if (!this.goods.isLoaded()) {
      this.scanMessage.show(this.texts.instant('productsNotLoadedYet'), 'warn', MESSAGE_MS);
      return null;
    }
    const found = this.goods.findByCode(code);
    if (!found) {
      this.newProduct.set({ name: '', barcode: code, lineId });
      return null;
    }
    const { product, packaging } = found;
    const isOwn = !packaging || !packaging.barcode || product.barcode === code;
    const unit = isOwn ? '' : ` — ${this.texts.unitLabel(packaging.name)}`;
    const placed = this.place(lineId, product, packaging);
    this.say(product.name + unit, placed);
    return placed.line;
  }

  /** Goods picked in the search of a line, which has them from then on, or another one. */
  pickProduct(
    lineId: number,
    product: ProductLookupItem,
    packaging?: ProductPackaging | null,
  ): PurchaseLine {
    const placed = this.filling.pick(lineId, product, packaging);
    if (placed.isMerged) this.say(product.name, placed);
    return placed.line;
  }

  /** The dialog's own record is taken: a list that comes later need not have it yet. */
  onProductCreated(created: Product): PurchaseLine {
    const lineId = this.newProduct()?.lineId ?? null;
    this.newProduct.set(null);
    const product = this.goods.add(created);
    const placed = this.place(lineId, product);
    this.say(product.name, placed);
    return placed.line;
  }

  private place(
    lineId: number | null,
    product: ProductLookupItem,
    packaging?: ProductPackaging | null,
  ): Placed {
    return this.lines.line(lineId)
      ? this.filling.pick(lineId!, product, packaging)
      : this.filling.addOrMerge(product, packaging);
  }

  /** Of goods that were there, with their quantity: that is selected now, and the next digit replaces it. */
  private say(name: string, { line, isMerged }: Placed): void {
    const text = isMerged
      ? `${this.texts.instant('itemAlreadyAdded')}: ${name} (${line.quantity})`
      : `✓ ${name}`;
    this.scanMessage.show(text, 'ok', MESSAGE_MS);
  }
}
