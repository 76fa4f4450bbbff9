/*
 * Wraps the server's product requests: lookups, the paged catalogue, edits, price and cost
 * changes, stock polling and Excel files. It holds no products itself; each call returns the
 * server's reply as an observable. Creating, updating and deleting, bulk price updates, cost
 * adjustments and opening stock corrections are handed to CatalogueChanges on their way.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type {
  BulkPricePreview,
  BulkPriceUpdateRequest,
  BulkPriceUpdateResult,
  Product,
  ProductImportResult,
  ProductKind,
  ProductLookupItem,
  ProductRecipeFilter,
  ProductSortBy,
  ProductStockFilter,
  ProductUpsertRequest,
  SellingPriceRequest,
  SkuReply,
  SkuRequest,
  StockChangeFeed,
} from '../records/catalogue';
import type { PagedResult, Revised } from '../records/server';
import type { CostAdjustmentRequest, OpeningStockCorrectionRequest } from '../records/stock';
import { ApiService } from '../server/api.service';
import { CatalogueChanges } from './catalogue-changes';
import { fileForm, path } from './request';

/** A short answer, asked for every few seconds. */
const STOCK_PATIENCE_MS = 10_000;

/** The shop's goods and services. */
@Service()
export class ProductService {
  private readonly api = inject(ApiService);
  /**
   * Injected and not built here, so that product edits, packaging prices and manufacturing orders
   * go through the same service.
   */
  private readonly changes = inject(CatalogueChanges);

  getAllProducts(): Observable<Product[]> {
    return this.api.get('/products/all');
  }

  /** For the selling screens. */
  getProductsForLookup(): Observable<ProductLookupItem[]> {
    // The whole list comes in one reply without pages, hence the flag for a long request.
    return this.api.get('/products/lookup', { isLong: true });
  }

  /** For the back office. */
  getProductsCatalogForLookup(): Observable<ProductLookupItem[]> {
    return this.api.get('/products/lookup/catalog', { isLong: true });
  }

  getRawMaterialsForLookup(): Observable<ProductLookupItem[]> {
    return this.api.get('/products/raw-materials');
  }

  /** Without a cursor the reply only brings the first one. */
  getStockChanges(since?: number | null): Observable<StockChangeFeed> {
    // Pass the cursor of the last reply to get what came after it. The timeout of ten seconds is
    // set for this call alone, since a poll that hangs is worth less than the next one.
    return this.api.get(path`/products/stock-changes${{ since }}`, { timeout: STOCK_PATIENCE_MS });
  }

  /**
   * Pages count from 0. Without further arguments this gives the first ten products by descending
   * id.
   */
  getProducts(
    page = 0,
    size = 10,
    search?: string | null,
    categoryId?: number | null,
    stockFilter?: ProductStockFilter | null,
    sortBy: ProductSortBy = 'id',
    sortOrder: 'asc' | 'desc' = 'desc',
    recipeFilter?: ProductRecipeFilter | null,
    kind?: ProductKind | null,
  ): Observable<PagedResult<Product>> {
    // Turns choices that mean "no filter" into null. A search of only spaces becomes null, but "
    // tea " is sent with its spaces, as trimming serves only for the test. The choice "all" of the
    // stock and recipe filters becomes null too, so the server is not sent it as a value.
    const query = {
      page,
      size,
      search: search?.trim() ? search : null,
      categoryId,
      stockFilter: stockFilter === 'all' ? null : stockFilter,
      recipeFilter: recipeFilter === 'all' ? null : recipeFilter,
      kind,
      sortBy,
      sortOrder,
    };
    return this.api.get(path`/products${query}`);
  }

  getProductById(id: number): Observable<Product> {
    return this.api.get(path`/products/${id}`);
  }

  getProductByBarcode(code: string): Observable<Product> {
    return this.api.get(path`/products/by-barcode/${code}`);
  }

  createProduct(body: ProductUpsertRequest): Observable<Product> {
    return this.changes.tell(this.api.post('/products', body));
  }

  updateProduct(id: number, body: ProductUpsertRequest & Revised): Observable<Product> {
    return this.changes.tell(this.api.put(path`/products/${id}`, body));
  }

  deleteProduct(id: number, revision?: number): Observable<void> {
    // The revision goes into the query and is optional; updates carry theirs in the body.
    return this.changes.tell(this.api.delete(path`/products/${id}${{ revision }}`));
  }

  /**
   * Not reported as a change to the catalogue: the reply only brings a SKU to the caller.
   */
  generateSku(body: SkuRequest): Observable<SkuReply> {
    return this.api.post('/products/generate-sku', body);
  }

  /**
   * Takes the same body as the real update, so a screen can send exactly what it previewed. Being
   * a preview, it does not go through CatalogueChanges.
   */
  bulkPricePreview(body: BulkPriceUpdateRequest): Observable<BulkPricePreview> {
    return this.api.post('/products/bulk-price-update/preview', body);
  }

  bulkPriceUpdate(body: BulkPriceUpdateRequest): Observable<BulkPriceUpdateResult> {
    return this.changes.tell(this.api.post('/products/bulk-price-update', body));
  }

  exportExcel(): Observable<Blob> {
    return this.api.getBlob('/products/export-excel');
  }

  /** Weighed goods for the shop's scale. */
  exportScalePlu(): Observable<Blob> {
    return this.api.getBlob('/products/export-scale-plu');
  }

  /**
   * The file is sent as form data, and the result of the import comes back in the reply.
   */
  importExcel(file: File): Observable<ProductImportResult> {
    return this.api.postFormData('/products/import-excel', fileForm(file));
  }

  adjustCost(id: number, body: CostAdjustmentRequest): Observable<void> {
    return this.changes.tell(this.api.post(path`/products/${id}/adjust-cost`, body));
  }

  adjustSellingPrice(id: number, body: SellingPriceRequest): Observable<void> {
    return this.api.post(path`/products/${id}/adjust-price`, body);
  }

  /**
   * Needs the product's revision in the body along with the correction.
   */
  correctOpeningStock(id: number, body: OpeningStockCorrectionRequest & Revised): Observable<void> {
    return this.changes.tell(this.api.post(path`/products/${id}/correct-opening-stock`, body));
  }

  /** The stock at cost, in the base currency. */
  getInventoryValue(): Observable<number> {
    return this.api.get('/dashboard/inventory-value');
  }
}
