import type { ProductLookupItem } from '../../core/records/catalogue';
import type { Purchase } from '../../core/records/purchases';
import type { LabelPrintItem } from '../../printing/labels/label-page';

/** A label for each packaging that was bought; goods without a barcode have none. */
export function barcodeItemsFor(
  { items }: Purchase,
  productOf: (id: number) => ProductLookupItem | null,
): LabelPrintItem[] {
  return (items ?? []).flatMap(({ productId, productName: name, packaging, quantity }) => {
    const barcode = packaging?.barcode || productOf(productId)?.barcode;
    return barcode
      ? [{ productId, name, barcode, quantity: Math.max(Math.round(quantity), 1) }]
      : [];
  });
}
