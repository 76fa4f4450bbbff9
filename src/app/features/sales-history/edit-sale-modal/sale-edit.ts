import { computed, signal } from '@angular/core';

import { resolvePackaging } from '../../../core/goods/packagings';
import type { CurrencyService } from '../../../core/money/currency.service';
import { roundTo } from '../../../core/numbers/numbers';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import type { Sale, SaleEditItem, SaleEditRequest, SaleItem } from '../../../core/records/sales';
import type { DiscountType } from '../../../core/records/values';
import { type RatedAmount, RatedAmounts } from './rated-amounts';

/** Quantities and prices that differ by no more are the same. */
const SAME = 1e-6;
/** So are amounts that read the same. */
const SAME_AMOUNT = 0.005;
const SERVER_DECIMALS = 2;

export interface EditLine {
  /** Tells the lines apart; those of the sale have their own number, new ones a negative. */
  key: number;
  /** The line as it was sold; null for a new one. */
  sold: SaleItem | null;
  productId: number | null;
  packagingId: number | null;
  unit: string | null;
  quantity: number | null;
  price: RatedAmount | null;
}

/** What the user can change; what belongs together is one value. */
export interface SaleEditFields {
  lines: readonly EditLine[];
  discount: { type: DiscountType; value: number | null };
  rate: number | null;
  /** Null while the total follows from the lines. */
  amountToCharge: number | null;
  /** Null while all is paid, whatever that comes to. */
  paid: { amount: number | null } | null;
}

/** A posted sale while it is being corrected: its lines, its discount and what is paid for it. */
export class SaleEdit {
  readonly amounts: RatedAmounts;
  readonly lines = signal<readonly EditLine[]>([]);
  /** They can only be left as they are. */
  readonly lockedLines: readonly SaleItem[];

  readonly discountType = signal<DiscountType>('NONE');
  /** Of a percentage only the number counts. */
  private readonly discount = signal<RatedAmount | null>(null);
  /** The total as the user rounded it; null while it follows from the lines. */
  private readonly charge = signal<RatedAmount | null>(null);
  /** Null is an empty field and means "in full". */
  private readonly paid = signal<RatedAmount | null>(null);
  /** A sale that is paid in full stays so while its lines change. */
  private paidFollows = false;
  private newLines = 0;
  /** The recorded total before anything of it was forgiven. */
  private readonly recordedTotal: number;

  constructor(
    private readonly sale: Sale,
    private readonly currency: CurrencyService,
  ) {
    const base = currency.getBaseCurrency();
    const code = sale.currencyMode ?? currency.getModeValue();
    this.amounts = new RatedAmounts({
      base,
      currency: code,
      decimals: currency.decimalPlaces(code),
      rate: sale.currencyRate ?? currency.getEffectiveRate(),
    });
    const items = sale.items ?? [];
    this.lockedLines = items.filter(({ editLocked }) => editLocked);
    this.lines.set(items.filter(({ editLocked }) => !editLocked).map(lineOf));
    this.discountType.set(sale.discountType ?? 'NONE');
    this.discount.set(this.amounts.enter(sale.discountValue ?? 0));
    this.recordedTotal =
      sale.settlementDiscountAmount > 0
        ? this.amounts.typed(sale.baseAmount + sale.settlementDiscountAmount)
        : sale.totalAmount;
    this.setPaidAmount(sale.paidAmountDisplay ?? sale.totalAmount);
  }

  fields(): SaleEditFields {
    return {
      lines: this.lines(),
      discount: { type: this.discountType(), value: this.discountValue() },
      rate: this.amounts.rateInput(),
      amountToCharge: this.amountToCharge(),
      paid: this.paidFollows ? null : { amount: this.paidAmount() },
    };
  }

  /** Puts what was typed over the sale as it was before over the sale as it is now. */
  take({ lines, discount, rate, amountToCharge, paid }: Partial<SaleEditFields>): void {
    if (rate !== undefined) this.setRate(rate);
    if (lines) {
      // What was sold may have changed as well, and the total follows from the difference.
      const present = new Map(this.sale.items?.map((item) => [item.id, item]));
      this.lines.set(
        lines.map((line) => ({ ...line, sold: present.get(line.sold?.id ?? 0) ?? line.sold })),
      );
      this.newLines = Math.max(0, ...lines.map(({ key }) => -key));
      this.followTotal();
    }
    if (discount) {
      this.discountType.set(discount.type);
      this.setDiscountValue(discount.value);
    }
    if (amountToCharge !== undefined) this.setAmountToCharge(amountToCharge);
    if (paid !== undefined) this.setPaidAmount(paid?.amount ?? this.total());
  }

  // The lines

  addLine(): void {
    const line: EditLine = {
      key: -++this.newLines,
      sold: null,
      productId: null,
      packagingId: null,
      unit: null,
      quantity: 1,
      price: this.amounts.enter(0),
    };
    this.lines.update((lines) => [...lines, line]);
    this.followTotal();
  }

  removeLine(line: EditLine): void {
    this.lines.update((lines) => lines.filter(({ key }) => key !== line.key));
    this.followTotal();
  }

  setQuantity(line: EditLine, quantity: number | null): void {
    this.change(line, { quantity });
  }

  /** The price that the field showed before is the recorded one, whatever decimals it hides. */
  setPrice(line: EditLine, price: number | null): void {
    const recorded = line.sold && { base: line.sold.priceAtSale };
    const isRecorded = recorded && price === this.amounts.shown(recorded);
    const entered = price === null ? null : this.amounts.enter(price);
    this.change(line, { price: isRecorded ? recorded : entered });
  }

  selectProductForLine(line: EditLine, product: ProductLookupItem): void {
    const packaging = resolvePackaging(product);
    const { retailPrice, priceCurrency } = packaging ?? {};
    this.change(line, {
      productId: product.id,
      packagingId: packaging?.id ?? null,
      unit: packaging?.name ?? product.baseUnit,
      price: { base: this.currency.pricingToBase(retailPrice ?? 0, priceCurrency) },
    });
  }

  private change(line: EditLine, change: Partial<EditLine>): void {
    this.lines.update((lines) =>
      lines.map((other) => (other.key === line.key ? { ...other, ...change } : other)),
    );
    this.followTotal();
  }

  readonly areLinesComplete = computed(() =>
    this.lines().every(
      ({ productId, quantity, price }) =>
        productId !== null && (quantity ?? 0) >= 0.001 && price !== null && price.base >= 0,
    ),
  );

  /** Goods or prices differ from what was sold. */
  readonly linesTouched = computed(() => {
    const lines = this.lines();
    const count = (this.sale.items ?? []).length - this.lockedLines.length;
    return lines.length !== count || lines.some(isTouched);
  });

  // The total

  setDiscountType(type: DiscountType): void {
    this.discountType.set(type);
    this.followTotal();
  }

  setDiscountValue(value: number | null): void {
    this.discount.set(value === null ? null : this.amounts.enter(value));
    this.followTotal();
  }

  /** Percent, or an amount in the sale's currency. */
  readonly discountValue = computed(() => {
    const discount = this.discount();
    if (!discount) return null;
    return this.discountType() === 'FIXED'
      ? this.amounts.shown(discount)
      : (discount.entered?.amount ?? null);
  });

  private readonly exactTotal = computed(() => {
    const { amounts } = this;
    const worth = (quantity: number, price: RatedAmount) => quantity * amounts.exact(price);
    const subtotal =
      this.lines().reduce(
        (sum, { quantity, price }) => sum + (price ? worth(quantity ?? 0, price) : 0),
        0,
      ) +
      this.lockedLines.reduce(
        (sum, { quantity, priceAtSale }) => sum + worth(quantity, { base: priceAtSale }),
        0,
      );
    const value = Math.max(this.discountValue() ?? 0, 0);
    const discounts: Record<DiscountType, number> = {
      NONE: 0,
      PERCENTAGE: (subtotal * value) / 100,
      FIXED: value,
    };
    return subtotal - Math.min(discounts[this.discountType()], subtotal);
  });
  readonly computedTotal = computed(() => this.amounts.round(this.exactTotal()));

  /** Nothing has changed that the recorded total was made from, so it stands, rounded as it was. */
  private readonly isTotalRecorded = computed(
    () =>
      !this.linesTouched() &&
      this.discountType() === (this.sale.discountType ?? 'NONE') &&
      (this.discountType() === 'NONE' || this.discountValue() === (this.sale.discountValue ?? 0)) &&
      this.amounts.rate() === (this.sale.currencyRate ?? this.amounts.rate()),
  );
  /** What is charged unless the user rounds it. */
  readonly usualTotal = computed(() =>
    this.isTotalRecorded() ? this.recordedTotal : this.computedTotal(),
  );
  readonly amountToCharge = computed(() => {
    const charge = this.charge();
    return charge && this.amounts.shown(charge);
  });
  readonly total = computed(() => this.amountToCharge() ?? this.usualTotal());
  /** By how much the user rounded the total; 0 for nothing worth a word. */
  readonly rounding = computed(() => {
    const difference = (this.amountToCharge() ?? this.computedTotal()) - this.computedTotal();
    return Math.abs(difference) < SAME_AMOUNT ? 0 : difference;
  });

  setAmountToCharge(amount: number | null): void {
    this.charge.set(amount === null ? null : this.amounts.enter(amount));
  }

  /**
   * The server reckons to the cent. Where a shop shows whole pounds, it would otherwise book a few piastres
   * more or less than the customer was told and has paid.
   */
  private roundedTotal(): number | null {
    const total = this.computedTotal();
    const isRounded = roundTo(this.exactTotal(), SERVER_DECIMALS) !== total;
    return isRounded && !this.isTotalRecorded() ? total : null;
  }

  // The payment

  readonly paidAmount = computed(() => {
    const paid = this.paid();
    return paid && this.amounts.shown(paid);
  });
  /** What is left to pay, in the sale's currency; what was written off stays so. */
  readonly shortfall = computed(() => {
    const unpaid = this.total() - Math.max(this.paidAmount() ?? this.total(), 0);
    const writtenOff = this.amounts.exact({ base: this.sale.writtenOffAmount ?? 0 });
    return Math.max(this.amounts.round(unpaid - writtenOff), 0);
  });

  /** What was paid beyond the total. */
  readonly surplus = computed(() =>
    Math.max(this.amounts.round((this.paidAmount() ?? 0) - this.total()), 0),
  );

  setPaidAmount(amount: number | null): void {
    this.paid.set(amount === null ? null : this.amounts.enter(amount));
    this.paidFollows = amount !== null && Math.abs(amount - this.total()) < SAME_AMOUNT;
  }

  setRate(rate: number | null): void {
    this.amounts.setRate(rate);
    this.followTotal();
  }

  private followTotal(): void {
    if (this.paidFollows) this.paid.set(this.amounts.enter(this.total()));
  }

  // The request

  /** What of it stands in this class; the rest is the dialog's. */
  request(): Omit<
    SaleEditRequest,
    'clientId' | 'saleDate' | 'notes' | 'settleRemainderAsDiscount'
  > {
    const discountType = this.discountType();
    const paidAmount = this.paidAmount();
    const amountToCharge = this.amountToCharge() ?? this.roundedTotal();
    return {
      currencyMode: this.sale.currencyMode ?? this.currency.getModeValue(),
      currencyRate: this.amounts.rate(),
      discountType,
      ...(discountType !== 'NONE' && { discountValue: this.discountValue() ?? 0 }),
      ...(paidAmount !== null && { paidAmount }),
      ...(amountToCharge !== null && { amountToCharge }),
      items: [...this.lines(), ...this.lockedLines.map(lineOf)].map((line) => this.sent(line)),
    };
  }

  private sent({ sold, productId, packagingId, quantity, price }: EditLine): SaleEditItem {
    // Somebody may have taken the line out of the sale meanwhile.
    const isThere = (this.sale.items ?? []).some(({ id }) => id === sold?.id);
    return {
      ...(sold && isThere && { id: sold.id }),
      productId: productId ?? 0,
      quantity: quantity ?? 0,
      unitPrice: price?.base ?? 0,
      ...(packagingId !== null && { packagingId }),
      ...(sold?.customName && { customName: sold.customName }),
    };
  }
}

function lineOf(sold: SaleItem): EditLine {
  const { id, productId, packaging, baseUnit, quantity, priceAtSale } = sold;
  return {
    key: id,
    sold,
    productId,
    packagingId: packaging?.id ?? null,
    unit: packaging?.name ?? baseUnit,
    quantity,
    price: { base: priceAtSale },
  };
}

function isTouched({ sold, quantity, price }: EditLine): boolean {
  if (!sold) return true;
  return (
    Math.abs((quantity ?? 0) - sold.quantity) > SAME ||
    Math.abs((price?.base ?? 0) - sold.priceAtSale) > SAME
  );
}
