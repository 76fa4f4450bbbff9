export interface StockData {
  stocktakes: StoredStocktake[];
  manufactured: StoredManufacture[];
}

export const noStock = (): StockData => ({ stocktakes: [], manufactured: [] });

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
    /** What sales and purchases, corrected since, have shown of the difference; by their names. */
    explained?: Record<string, number>;
  }[];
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
