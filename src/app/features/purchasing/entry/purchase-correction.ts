/*
 * Translates between a posted purchase, the fields of a correction and the entry screen. One
 * function reads the fields from the record, another collects them from the screen in the same
 * shape, and a third puts a record on the screen with typed values laid over it. Lines and extra
 * costs carry their recorded ids through all this, so that they can be matched again when the
 * record has changed meanwhile. The order within the third matters, because currency and rate are
 * derived from signals that it sets itself.
 */
import type { Purchase } from '../../../core/records/purchases';
import type { DiscountType } from '../../../core/records/values';
import type { RecordForm } from '../../../ui/form/record-edit';
import { localMinute } from './local-minute';
import { newLine, type PurchaseLine } from './purchase-lines';
import { recordedCost } from './purchase-money';
import type { PurchaseScreen } from './purchase-screen';
import { type ExtraCost, extraCost } from './purchase-totals';

type EnteredLine = Pick<
  PurchaseLine,
  'productId' | 'packagingId' | 'quantity' | 'costPerItem' | 'expiryDate'
> & {
  /** Of the line that it corrects. */
  recordedId: number | null;
};

interface PurchaseFields {
  supplierId: number | null;
  notes: string;
  purchaseDate: string;
  rate: number | null;
  lines: EnteredLine[];
  discount: { type: DiscountType; value: number | null };
  extraCosts: Omit<ExtraCost, 'key'>[];
  /** Never typed here, but another one may have agreed on it. */
  total: number;
}

/**
 * Drops what only the screen needs, such as the line's own id; recordedId stays null for a line
 * added during the correction.
 */
const entered = (line: PurchaseLine): EnteredLine => ({
  productId: line.productId,
  packagingId: line.packagingId,
  quantity: line.quantity,
  costPerItem: line.costPerItem,
  expiryDate: line.expiryDate,
  recordedId: line.recorded?.id ?? null,
});

/** The entry of a purchase as the form of one that is posted, and that others may correct as well. */
export function purchaseForm(screen: PurchaseScreen): RecordForm<Purchase, PurchaseFields> {
  const { lines, totals, currency, goods, supplier } = screen;

  // Costs are turned from the recorded money into the currency that the product is typed in. The
  // recorded part keeps both the stored cost and the displayed one, and an empty expiry date
  // becomes null.
  const recordedLines = (purchase: Purchase): PurchaseLine[] => {
    const money = currency.recordedMoney(purchase);
    return purchase.items.map((item) => {
      const typedIn = currency.typedIn(goods.product(item.productId));
      const displayCost = recordedCost(item.costPerItem, typedIn, money);
      const { id, productId, productName, quantity, costPerItem, packaging } = item;
      const expiryDate = item.expiryDate || null;
      return newLine({
        productId,
        quantity,
        costPerItem: displayCost,
        packagingId: packaging?.id ?? null,
        expiryDate,
        recorded: { id, productName, quantity, costPerItem, displayCost, expiryDate },
      });
    });
  };

  // Three of an item at 2.5 read "Name × 3 · 2.5"; an unknown product shows as a dash, empty
  // numbers as 0.
  const lineText = ({ productId, quantity, costPerItem }: EnteredLine) =>
    `${goods.product(productId)?.name ?? '—'} × ${quantity ?? 0} · ${costPerItem ?? 0}`;

  return {
    read: (purchase) => ({
      supplierId: purchase.supplierId,
      notes: purchase.notes ?? '',
      purchaseDate: localMinute(purchase.purchaseDate),
      rate: purchase.currencyRate ?? null,
      lines: recordedLines(purchase).map(entered),
      discount: {
        type: purchase.discountType ?? 'NONE',
        value: purchase.discountValue ?? null,
      },
      extraCosts: (purchase.extraCosts ?? []).map(({ id, label, amount }) => ({
        id: id ?? undefined,
        label,
        amount: Number(amount),
      })),
      total: purchase.totalAmount,
    }),
    // Needs a posted purchase in editSource. Blank lines are left out, and the total is copied
    // from that purchase, not summed from the lines.
    typed: () => ({
      supplierId: supplier.supplierId(),
      notes: screen.notes(),
      purchaseDate: screen.editPurchaseDateTimeInput(),
      rate: currency.editRateInput(),
      lines: lines.filled().map(entered),
      discount: { type: totals.discountType(), value: totals.discountValue() },
      extraCosts: totals.extraCosts().map(({ id, label, amount }) => ({ id, label, amount })),
      total: screen.editSource()!.totalAmount,
    }),
    show: (purchase, typed) => {
      // Whoever was about to confirm looks at the new sums first.
      screen.showConfirm.set(false);
      screen.payment.reset();
      // Comes before recordedLines() below, which asks for the currency that each product is typed
      // in, and that depends on this source.
      screen.editSource.set(purchase);
      screen.notes.set(typed.notes ?? purchase.notes ?? '');
      screen.editPurchaseDateTimeInput.set(
        typed.purchaseDate ?? localMinute(purchase.purchaseDate),
      );
      // Undefined means that nothing was typed, while null is a supplier deliberately left empty,
      // so ?? would not do here.
      const supplierId = typed.supplierId === undefined ? purchase.supplierId : typed.supplierId;
      if (supplierId !== supplier.supplierId()) supplier.take(supplierId);
      // What it came to is read off the lines as they were recorded, at their own rate.
      const recorded = recordedLines(purchase);
      currency.editRateInput.set(purchase.currencyRate ?? null);
      lines.restore(recorded);
      totals.take(purchase);

      // Typed values go on only after the recorded ones were taken. A typed null clears the field,
      // and the recorded rate counts again.
      if (typed.rate !== undefined) currency.editRateInput.set(typed.rate);
      if (typed.discount) {
        totals.discountType.set(typed.discount.type);
        totals.discountValue.set(typed.discount.value);
      }
      // A typed cost keeps its id only if the purchase still has it: with 4 and 5 recorded, a
      // typed 4 stays 4, while a typed 7 loses its id and stands as a new cost. The result is also
      // written back into the typed object that the caller passed in.
      const costIds = (purchase.extraCosts ?? []).map(({ id }) => id);
      typed.extraCosts &&= typed.extraCosts.map(({ id, ...cost }) =>
        costIds.includes(id) ? { id, ...cost } : cost,
      );
      if (typed.extraCosts) totals.extraCosts.set(typed.extraCosts.map(extraCost));
      // The recorded lines restored above then stay as they are.
      if (!typed.lines) return;
      // Ties each typed line to what is recorded now, not to what it was typed against; one whose
      // recorded line is gone becomes a new line.
      const byId = new Map(recorded.map((line) => [line.recorded!.id, line.recorded]));
      lines.restore(
        typed.lines.map(({ recordedId, ...line }) =>
          newLine({ ...line, recorded: byId.get(recordedId ?? 0) ?? null }),
        ),
      );
    },
    names: {
      supplierId: [
        'supplier',
        (id) => supplier.suppliers().find((each) => each.id === id)?.name ?? '',
      ],
      notes: 'notes',
      purchaseDate: ['date', (time) => time.replace('T', ' ')],
      rate: 'currencyRate',
      lines: ['items', (typed) => typed.map(lineText)],
      discount: ['discount', ({ type, value }) => (type === 'NONE' ? '' : String(value ?? ''))],
      extraCosts: [
        'extraCostsTitle',
        (costs) => costs.map(({ label, amount }) => `${label} ${amount ?? ''}`),
      ],
      total: 'grandTotal',
    },
    hasSums: true,
  };
}
