import type { ProductLookupItem, ProductPackaging } from '../records/catalogue';
import { foldText } from '../text/fold-text';
import { BarcodeIndex } from './barcode-match';
import { basePackaging } from './packagings';
import { parseScaleBarcode, type ScaleBarcode, type ScaleBarcodeSettings } from './scale-barcode';

/** The goods that a code stands for. */
export interface CodedGoods {
  product: ProductLookupItem;
  /**
   * The one whose code it is. A product's own code means its base unit, a scanned bottle is no box:
   * null where that is no packaging of its own.
   */
  packaging: ProductPackaging | null;
  /** What the scale printed, for goods that were weighed. */
  label: ScaleBarcode | null;
}

type SearchedField = 'name' | 'barcode' | 'categoryName' | 'id';

/** Finds products by code and by text, also among twenty thousand. */
export class ProductIndex {
  constructor(
    readonly products: readonly ProductLookupItem[],
    private readonly tables = new Tables(products),
  ) {}

  /** For the same products in the same order with newer stock: nothing is prepared anew. */
  withStock(products: readonly ProductLookupItem[]): ProductIndex {
    return products === this.products ? this : new ProductIndex(products, this.tables);
  }

  product(id: number | null): ProductLookupItem | null {
    const position = id === null ? undefined : this.tables.positions.get(id);
    return position === undefined ? null : this.products[position]!;
  }

  /** A label of the scale goes before a barcode that happens to look like one. */
  findByCode(code: string, scale?: ScaleBarcodeSettings): CodedGoods | null {
    const label = scale ? parseScaleBarcode(code, scale) : null;
    const weighed = label && this.weighedProduct(label);
    if (weighed) return { product: weighed, packaging: basePackaging(weighed), label };

    const match = this.tables.barcodes.find(code);
    const product = match && this.product(match.product.id);
    if (!product) return null;
    return { product, packaging: match.packaging ?? basePackaging(product), label: null };
  }

  /** Its barcode is the scale's code, digit for digit. */
  private weighedProduct({ plu }: ScaleBarcode): ProductLookupItem | null {
    const found = this.tables.barcodes
      .sharing(plu)
      .find(({ weighed, barcode }) => weighed && barcode === plu);
    return found ? this.product(found.id) : null;
  }

  /**
   * Products that hold the text in one of the fields (in any, when none is named), in the order of the
   * list; all of them for an empty text. What carries free-priced lines is no goods to pick.
   */
  search(query: string, ...fields: SearchedField[]): ProductLookupItem[] {
    const text = foldText(query);
    const texts = this.tables.texts(fields);
    return this.products.filter(
      ({ system }, position) => !system && texts[position]!.includes(text),
    );
  }
}

/** What finding needs, each made when it is first asked for. */
class Tables {
  private madePositions?: ReadonlyMap<number, number>;
  private madeBarcodes?: BarcodeIndex<ProductLookupItem>;
  private readonly madeTexts = new Map<string, readonly string[]>();

  constructor(private readonly products: readonly ProductLookupItem[]) {}

  get positions(): ReadonlyMap<number, number> {
    return (this.madePositions ??= new Map(
      this.products.map(({ id }, position) => [id, position]),
    ));
  }

  get barcodes(): BarcodeIndex<ProductLookupItem> {
    return (this.madeBarcodes ??= new BarcodeIndex(this.products));
  }

  texts(fields: readonly SearchedField[]): readonly string[] {
    const made = this.madeTexts.get(fields.join());
    if (made) return made;
    const texts = this.products.map((product) => {
      const { name, id, barcode, categoryName } = product;
      const parts = fields.length
        ? fields.map((field) => product[field])
        : [name, id, barcode, categoryName];
      return foldText(parts.join('\n'));
    });
    this.madeTexts.set(fields.join(), texts);
    return texts;
  }
}
