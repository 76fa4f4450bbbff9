import { inject } from '@angular/core';

import type { SaleCatalogue } from '../../../core/goods/sale-catalogue';
import type { TranslationService } from '../../../core/i18n/translation.service';
import type { CodedGoods } from '../../../core/goods/product-index';
import { CurrencyService } from '../../../core/money/currency.service';
import { TimedText } from '../../../ui/timed-text/timed-text';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import { newLine, type SaleCart } from './sale-cart';
import type { Refusal, SaleLines } from './sale-lines';
import type { SalePrices } from './sale-prices';
import type { SaleStock } from './sale-stock';

const MESSAGE_MS = 5000;
const MAX_SUGGESTIONS = 8;
/** Most lists are there before anybody can read. */
const LOADING_SHOWS_MS = 1000;

/** What is scanned while the products are on their way waits for them; it does not go without a word. */
export async function productsAreThere(
  catalogue: Pick<SaleCatalogue, 'failed' | 'firstLoaded'>,
  message: TimedText,
  notYet: string,
  tellNotYet: () => void,
): Promise<boolean> {
  const patience = setTimeout(tellNotYet, LOADING_SHOWS_MS);
  await catalogue.firstLoaded();
  clearTimeout(patience);
  if (catalogue.failed()) tellNotYet();
  else if (message.text() === notYet) message.clear();
  return !catalogue.failed();
}

/** Turns codes into goods in the cart, and says what became of each. */
export class SaleScanning {
  readonly message = new TimedText<'ok' | 'warn' | 'bad'>();
  /** Goods that were refused just before: unread, they would leave the shop unpaid. */
  readonly earlierRefusal = new TimedText<'warn' | 'bad'>();
  private readonly currency = inject(CurrencyService);
  /** Stands for the line that is yet to come. */
  private readonly nextLine = newLine();

  constructor(
    private readonly cart: SaleCart,
    private readonly catalogue: SaleCatalogue,
    private readonly stock: SaleStock,
    private readonly lines: SaleLines,
    private readonly prices: SalePrices,
    private readonly texts: TranslationService,
  ) {}

  /** True when this scan has put goods into the cart. */
  async handleScannedBarcode(code: string): Promise<boolean> {
    const notYet = this.texts.instant('productsNotLoadedYet');
    const tell = () => this.tell('warn', notYet);
    if (!(await productsAreThere(this.catalogue, this.message, notYet, tell))) return false;
    const goods = this.find(code);
    if (!goods) {
      this.tellNotFound(code);
      return false;
    }
    const { product, packaging, label } = goods;
    const refusal = await (label
      ? this.lines.addLabelledPack(product, label)
      : this.lines.addProduct(product, packaging ?? undefined));
    this.tellOutcome(product, refusal, label !== null);
    return !refusal;
  }

  /** Goods picked from the suggestions. */
  async addProductFromSuggestion(product: ProductLookupItem): Promise<void> {
    this.tellOutcome(product, await this.lines.addProduct(product));
  }

  /** Goods picked in the search of a line. False when they are not on it. */
  putOnLine(lineId: number, product: ProductLookupItem): boolean {
    const hasRate = this.prices.hasRateFor(product);
    if (!hasRate) this.tellOutcome(product, 'noExchangeRateYet');
    return hasRate && this.lines.selectProduct(lineId, product);
  }

  find(code: string): CodedGoods | null {
    return this.catalogue.findByCode(code);
  }

  /** Goods whose name or barcode holds the text, first those that are there. */
  suggest(text: string): ProductLookupItem[] {
    const inStock: ProductLookupItem[] = [];
    const outOfStock: ProductLookupItem[] = [];
    if (!text.trim()) return inStock;
    // Not by number or category: half a barcode must not find them.
    for (const product of this.catalogue.search(text, 'name', 'barcode')) {
      (this.isOutOfStock(product) ? outOfStock : inStock).push(product);
      if (inStock.length === MAX_SUGGESTIONS) break;
    }
    return [...inStock, ...outOfStock].slice(0, MAX_SUGGESTIONS);
  }

  /** Nothing is left of it beside what the cart holds. */
  isOutOfStock(product: ProductLookupItem): boolean {
    return this.stock.isProductOutOfStock(this.nextLine, product);
  }

  tellNotFound(code: string): void {
    this.tell('bad', `${this.texts.instant('productNotFoundByBarcode')}: ${code}`);
  }

  private tellOutcome(
    { name }: ProductLookupItem,
    refusal: Refusal | null,
    isWeighed = false,
  ): void {
    if (refusal === 'noExchangeRateYet') void this.currency.refreshSharedRate();
    if (refusal) {
      this.tell('warn', `${this.texts.instant(refusal)}: ${name}`);
      return;
    }
    const lineId = this.lines.lastFilled()?.lineId;
    const quantity = this.cart.lines().find(({ id }) => id === lineId)?.quantity ?? 1;
    const found = `${this.texts.instant('productFoundByBarcode')}: ${name}`;
    if (isWeighed) this.tell('ok', `${name} — ${quantity} كغ`);
    else this.tell('ok', quantity > 1 ? `${found} (${quantity})` : found);
  }

  private tell(tone: 'ok' | 'warn' | 'bad', text: string): void {
    const [earlier, earlierTone] = [this.message.text(), this.message.tone()];
    if (earlier && earlier !== text && earlierTone && earlierTone !== 'ok') {
      this.earlierRefusal.show(earlier, earlierTone, MESSAGE_MS);
    }
    this.message.show(text, tone, MESSAGE_MS);
  }
}
