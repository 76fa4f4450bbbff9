interface Coded {
  barcode?: string | null;
}

/** What the matcher reads of a product; both the full record and the light one have it. */
export interface CodedProduct extends Coded {
  packagings?: readonly Coded[] | null;
}

type PackagingOf<P extends CodedProduct> = NonNullable<P['packagings']>[number];

/** The product behind a code. */
export interface BarcodeMatch<P extends CodedProduct> {
  product: P;
  /** The packaging whose own barcode it was; null for the product's. */
  packaging: PackagingOf<P> | null;
  /** Found only after separators were taken out of both codes. */
  loose: boolean;
}

export function normalizeBarcode(text: string | null | undefined): string {
  return (text ?? '').trim().toLowerCase();
}

/** The code without separators: labels print "ABC-123" where the catalogue may hold "abc 123". */
export function looseBarcode(text: string | null | undefined): string {
  return normalizeBarcode(text).replace(/[-_/.\\\s]/g, '');
}

/**
 * Finds what was scanned or typed. A product's own barcode wins over a packaging's, an exact code
 * over a loose one, and a loose code counts only when a single product or packaging has it: better
 * "not found" than the wrong goods.
 */
export function findProductByBarcode<P extends CodedProduct>(
  products: readonly P[],
  code: string | null | undefined,
): BarcodeMatch<P> | null {
  const key = normalizeBarcode(code);
  if (!key) return null;

  const product = products.find((candidate) => normalizeBarcode(candidate.barcode) === key);
  if (product) return { product, packaging: null, loose: false };

  for (const product of products) {
    const packaging = product.packagings?.find(({ barcode }) => normalizeBarcode(barcode) === key);
    if (packaging) return { product, packaging, loose: false };
  }
  return findLoosely(products, looseBarcode(code));
}

function findLoosely<P extends CodedProduct>(
  products: readonly P[],
  key: string,
): BarcodeMatch<P> | null {
  if (!key) return null;
  const matches: BarcodeMatch<P>[] = [];
  for (const product of products) {
    if (looseBarcode(product.barcode) === key) {
      matches.push({ product, packaging: null, loose: true });
    }
    for (const packaging of product.packagings ?? []) {
      if (looseBarcode(packaging.barcode) === key)
        matches.push({ product, packaging, loose: true });
    }
  }
  return matches.length === 1 ? matches[0]! : null;
}

/** The codes of a long list, each product under its codes without separators. */
export class BarcodeIndex<P extends CodedProduct> {
  /** Hardly any code belongs to several products, and lists of one would fill the memory. */
  private readonly products = new Map<string, P | P[]>();

  constructor(products: readonly P[]) {
    for (const product of products) {
      this.add(product, product.barcode);
      for (const { barcode } of product.packagings ?? []) this.add(product, barcode);
    }
  }

  /** As `findProductByBarcode` finds it in the whole list. */
  find(code: string): BarcodeMatch<P> | null {
    return findProductByBarcode(this.sharing(code), code);
  }

  /** The products that have this code, separators aside. */
  sharing(code: string): readonly P[] {
    return together(this.products.get(looseBarcode(code)) ?? []);
  }

  private add(product: P, barcode: string | null | undefined): void {
    if (!barcode) return;
    const key = looseBarcode(barcode);
    const others = this.products.get(key);
    if (!others) this.products.set(key, product);
    else if (!together(others).includes(product)) {
      this.products.set(key, [...together(others), product]);
    }
  }
}

function together<P>(products: P | P[]): P[] {
  return Array.isArray(products) ? products : [products];
}
