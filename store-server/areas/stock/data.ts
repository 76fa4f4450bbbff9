export interface StockData {
  stocktakes: StoredStocktake[];
  manufactured: StoredManufacture[];
  mistakes: StoredMistake[];
}

export const noStock = (): StockData => ({ stocktakes: [], manufactured: [], mistakes: [] });

export interface StoredStocktake {
  id: number;
  status: 'OPEN' | 'APPROVED' | 'CANCELLED';
  openedAt: string;
  openedBy: string;
  closedAt: string | null;
  approvedBy: string | null;
  note: string | null;
  /** By the name of the product, in base units. */
  items: {
    productId: number;
    expectedQty: number;
    actualQty: number | null;
    liveQtyAtApproval: number | null;
    /** By the store's clock. Counts of earlier versions lack it. */
    countedAt?: string;
    /** Missing, but sold since the count, so that nothing was left to be taken off. */
    unbooked?: number;
  }[];
}

/** A sale or purchase was entered, corrected or cancelled as a mistake after its goods had been counted. */
export interface StoredMistake {
  id: number;
  invoice: string;
  productId: number;
  /** What that changed in the stock. */
  quantity: number;
  /** The first and the last stocktake that had counted the product by then. */
  since: number;
  until: number;
  /** The one that had seen it already. Without one, goods have truly come or gone. */
  seenBy?: number;
  /** The one that must have seen it, unless an earlier one had. */
  sureBy?: number;
  /** When an invoice was corrected during a stocktake, whose approval judges it. */
  waitsSince?: string;
  /** All that an invoice moved which was made before the count and entered later. */
  isLate?: boolean;
}

export interface StoredManufacture {
  id: number;
  productId: number;
  quantityProduced: number;
  /** In base. */
  unitCost: number;
  date: string;
  username: string;
}
