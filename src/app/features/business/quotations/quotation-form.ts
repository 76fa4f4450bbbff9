import { computed, signal } from '@angular/core';

import { ProductIndex } from '../../../core/goods/product-index';
import { resolvePackaging } from '../../../core/goods/packagings';
import type { TextKey } from '../../../core/i18n/dictionary';
import type { CurrencyService } from '../../../core/money/currency.service';
import { roundTo } from '../../../core/numbers/numbers';
import type { Client } from '../../../core/records/accounts';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import type { QuotationItemRequest, QuotationRequest } from '../../../core/records/quotations';
import type { CurrencyCode } from '../../../core/records/values';

const PRODUCTS_OFFERED = 10;

interface TypedPrice {
  amount: number | null;
  currency: CurrencyCode;
}

/** One line of an offer while it is typed: goods of the shop, or whatever else is written. */
export class OfferLine {
  /** What the field shows. */
  readonly productSearch = signal('');
  readonly product = signal<ProductLookupItem | null>(null);
  readonly quantity = signal<number | null>(1);
  /** As typed, which a switch to the other currency and back must not change; null: the product's price. */
  readonly typedPrice = signal<TypedPrice | null>(null);

  /** Kept until it can be another: with many products, each key would search for all lines. */
  readonly productResults = computed(() => this.search(this));

  readonly description = computed(() => this.product()?.name ?? this.productSearch().trim());

  readonly unit = computed(() => {
    const product = this.product();
    return resolvePackaging(product)?.name ?? product?.baseUnit;
  });

  constructor(private readonly search: (line: OfferLine) => ProductLookupItem[]) {}

  isBlank(): boolean {
    return !this.description();
  }

  toRequest(unitPrice: number | null): QuotationItemRequest {
    const product = this.product();
    return {
      ...(product && { productId: product.id }),
      description: this.description(),
      quantity: this.quantity()!,
      unitPrice,
    };
  }
}

/** A price offer while it is typed, in the display currency. */
export class QuotationForm {
  readonly clientName = signal('');
  readonly client = signal<Client | null>(null);
  readonly clientPhone = signal('');
  readonly lines = signal<readonly OfferLine[]>([this.newLine()]);
  readonly validityDate = signal('');
  readonly notes = signal('');

  private readonly goods = signal(new ProductIndex([]));

  readonly formGrandTotal = computed(() =>
    roundTo(
      this.lines().reduce((total, line) => total + this.itemTotal(line), 0),
      2,
    ),
  );

  constructor(private readonly money: CurrencyService) {}

  // The client

  selectClient(client: Client): void {
    this.client.set(client);
    this.clientName.set(client.name);
    this.clientPhone.set(client.phoneNumber ?? '');
  }

  /** The phone stays: it may belong to whoever is typed next. */
  clearClient(): void {
    this.client.set(null);
    this.clientName.set('');
  }

  /** An offer for a client keeps his name, whatever was searched for since. */
  leaveClient(): void {
    const client = this.client();
    if (client) this.clientName.set(client.name);
  }

  // The lines

  setProducts(products: readonly ProductLookupItem[]): void {
    this.goods.set(new ProductIndex(products));
  }

  addItem(): OfferLine {
    const line = this.newLine();
    this.lines.update((lines) => [...lines, line]);
    return line;
  }

  removeItem(line: OfferLine): void {
    this.lines.update((lines) =>
      lines.length > 1 ? lines.filter((each) => each !== line) : lines,
    );
  }

  private newLine(): OfferLine {
    return new OfferLine((line) => this.productResults(line));
  }

  /** Each product is offered for one line only. */
  private productResults(line: OfferLine): ProductLookupItem[] {
    const taken = this.lines().map((each) => (each === line ? null : each.product()));
    // With the chosen name in the field all others would be hidden.
    const text = line.product()?.name === line.productSearch() ? '' : line.productSearch();
    return this.goods()
      .search(text, 'name', 'barcode')
      .filter((product) => !taken.some((each) => each?.id === product.id))
      .slice(0, PRODUCTS_OFFERED);
  }

  /** What choosing it would fill in; null while that needs a rate and none is known. */
  priceOf(product: ProductLookupItem): number | null {
    const { retailPrice = 0, priceCurrency = null } = resolvePackaging(product) ?? {};
    const { money } = this;
    if (!money.isUsable(priceCurrency ?? money.getBaseCurrency())) return null;
    return this.inCoins(money.productPriceToDisplay(retailPrice ?? 0, priceCurrency));
  }

  /** In the display currency. */
  unitPrice(line: OfferLine): number | null {
    const typed = line.typedPrice();
    const product = line.product();
    if (!typed) return product ? this.priceOf(product) : 0;
    const { amount, currency } = typed;
    if (!amount || currency === this.money.getModeValue()) return amount;
    return this.inCoins(this.money.productPriceToDisplay(amount, currency));
  }

  typePrice(line: OfferLine, amount: number | null): void {
    line.typedPrice.set({ amount, currency: this.money.getModeValue() });
  }

  selectProduct(line: OfferLine, product: ProductLookupItem): void {
    if (this.priceOf(product) === null) return;
    line.product.set(product);
    line.productSearch.set(product.name);
    line.typedPrice.set(null);
  }

  /** The description goes on from the name, and the price stays. */
  clearProduct(line: OfferLine): void {
    this.typePrice(line, this.unitPrice(line));
    line.product.set(null);
  }

  /** Paper and screen agree: a chosen product keeps its name, whatever was searched for since. */
  leaveLine(line: OfferLine): void {
    const product = line.product();
    if (product) line.productSearch.set(product.name);
  }

  /** From the scanner, wherever the focus is: one more of it. */
  takeCode(code: string): void {
    const product = this.goods().findByCode(code)?.product;
    if (!product) return;
    const there = this.lines().find((line) => line.product()?.id === product.id);
    if (there) there.quantity.set(roundTo((there.quantity() ?? 0) + 1, 3));
    else this.selectProduct(this.lines().find((line) => line.isBlank()) ?? this.addItem(), product);
  }

  /** A code in the field of a line is no description: it counts as scanned. False for anything else. */
  takeTypedCode(line: OfferLine): boolean {
    const code = line.productSearch();
    if (!this.goods().findByCode(code)) return false;
    line.productSearch.set(line.product()?.name ?? '');
    this.takeCode(code);
    return true;
  }

  // Money

  /** To the cent in pounds too, as on the paper. */
  itemTotal(line: OfferLine): number {
    return roundTo((line.quantity() ?? 0) * (this.unitPrice(line) ?? 0), 2);
  }

  /** What is worth less than the smallest coin is not free. */
  private inCoins(price: number): number {
    const decimals = this.money.decimalPlaces(this.money.getModeValue());
    return roundTo(price, decimals) || this.money.roundForBaseStorage(price);
  }

  // The result

  /** What is missing; null when the offer can be made. */
  fault(): TextKey | null {
    for (const line of this.lines()) {
      if (line.isBlank()) return 'quotationItemNeedDesc';
      if (!((line.quantity() ?? 0) > 0)) return 'quotationItemNeedQty';
      if ((this.unitPrice(line) ?? 0) < 0) return 'quotationItemNeedPrice';
    }
    return null;
  }

  /** What is empty is left out. */
  toRequest(): QuotationRequest {
    const client = this.client();
    const texts = {
      clientName: (client?.name ?? this.clientName()).trim(),
      clientPhone: this.clientPhone().trim(),
      validityDate: this.validityDate(),
      notes: this.notes().trim(),
    };
    return {
      ...(client && { clientId: client.id }),
      ...Object.fromEntries(Object.entries(texts).filter(([, text]) => text)),
      currencyMode: this.money.getModeValue(),
      currencyRate: this.money.getEffectiveRate(),
      items: this.lines().map((line) => line.toRequest(this.unitPrice(line))),
    };
  }
}
