import {
  Barcode,
  ClipboardPen,
  Coins,
  History,
  type IconNode,
  PackagePlus,
  PackageX,
  Trash2,
} from 'lucide';

import type { TextKey } from '../../../core/i18n/dictionary';
import type { Product } from '../../../core/records/catalogue';
import type { LabelPrintItem } from '../../../printing/labels/label-page';

/** Who asks, and in which shop. */
export interface ActionContext {
  isAdmin: boolean;
  barcode: boolean;
}

interface ActionEntry {
  /** Also the key of its text. */
  id: TextKey;
  icon: IconNode;
  /** What the supervisor is asked for first. */
  pinTitleKey?: TextKey;
  isOffered: (product: Product, context: ActionContext) => boolean;
}

const isCounted = ({ trackStock }: Product) => trackStock !== false;

const ACTIONS = [
  {
    id: 'adjustStock',
    icon: PackagePlus,
    pinTitleKey: 'pinRequiredStockAdj',
    isOffered: (product) => isCounted(product) && !product.openingStockCorrectable,
  },
  {
    id: 'recordSpoilage',
    icon: PackageX,
    pinTitleKey: 'pinRequiredStockAdj',
    isOffered: isCounted,
  },
  {
    id: 'correctOpeningQuantity',
    icon: ClipboardPen,
    pinTitleKey: 'pinRequiredOpeningStockCorrection',
    isOffered: (product, { isAdmin }) => isAdmin && isCounted(product) && !product.recipe,
  },
  {
    id: 'adjustCostTitle',
    icon: Coins,
    isOffered: ({ recipe, quantityInStock, openingStockCorrectable }) =>
      !recipe && quantityInStock > 0 && !openingStockCorrectable,
  },
  {
    id: 'printBarcodes',
    icon: Barcode,
    isOffered: (product, { barcode }) => barcode && productBarcodeItemsFor(product).length > 0,
  },
  { id: 'viewHistory', icon: History, isOffered: () => true },
  {
    id: 'deleteProduct',
    icon: Trash2,
    pinTitleKey: 'pinRequiredDeleteProduct',
    isOffered: (_, { isAdmin }) => isAdmin,
  },
] as const satisfies readonly ActionEntry[];

export type ProductActionId = (typeof ACTIONS)[number]['id'];
export type ProductAction = ActionEntry & { id: ProductActionId };

/** Something that is to be done with a product. */
export interface ProductTask {
  action: ProductAction;
  product: Product;
}

/** What the row of a product offers besides editing it. */
export function productActions(product: Product, context: ActionContext): ProductAction[] {
  return ACTIONS.filter(({ isOffered }) => isOffered(product, context));
}

/** One label for the product, and one for each other packaging with a code of its own. */
export function productBarcodeItemsFor({
  id,
  name,
  barcode,
  packagings,
}: Product): LabelPrintItem[] {
  const label = (text: string, code: string | null) =>
    code ? [{ productId: id, name: text, barcode: code, quantity: 1 }] : [];
  return [
    ...label(name, barcode),
    ...packagings.flatMap((packaging) =>
      packaging.isDefault ? [] : label(`${name} — ${packaging.name}`, packaging.barcode),
    ),
  ];
}
