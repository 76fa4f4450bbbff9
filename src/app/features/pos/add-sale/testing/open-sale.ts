import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';

import type { FeatureName } from '../../../../core/config/client-config';
import { CurrencyService } from '../../../../core/money/currency.service';
import type { ProductLookupItem, ProductPackaging } from '../../../../core/records/catalogue';
import type { CurrencyCode } from '../../../../core/records/values';
import { ConnectionStatusService } from '../../../../core/server/connection-status.service';
import { FakeApi } from '../../../../core/testing/fake-api';
import { provideShop } from '../../../../shell/testing/shop';
import { SaleScreen } from '../sale-screen';
import type { CartLine } from '../sale-cart';

type Goods = Omit<Partial<ProductLookupItem>, 'packagings'> & {
  id: number;
  /** Of one piece, in the base currency. */
  price?: number;
  packagings?: Partial<ProductPackaging>[];
};

/** A product in pieces, with 10 of them in stock; packaging ids are ten times the product's. */
export function goods({ id, price = 1, packagings = [], ...fields }: Goods): ProductLookupItem {
  const piece = { name: 'piece', conversionFactor: 1, isDefault: true, retailPrice: price };
  const plain = {
    name: `goods ${id}`,
    barcode: `62100${id}`,
    baseUnit: 'piece',
    costPrice: 0,
    quantityInStock: 10,
    trackStock: true,
    recipeIngredients: [],
  };
  return {
    id,
    ...plain,
    ...fields,
    packagings: [piece, ...packagings].map((level, index) => ({
      id: id * 10 + index,
      isDefault: false,
      barcode: null,
      priceCurrency: null,
      ...level,
    })),
  } as ProductLookupItem;
}

interface SaleOptions {
  products: ProductLookupItem[];
  features?: FeatureName[];
  /** What the shop keeps its books in, and what the cashier sees. */
  base?: CurrencyCode;
  display?: CurrencyCode;
  /** Pounds per dollar; null for a device that knows none. */
  rate?: number | null;
}

/** The areas of a sale screen that has its products. */
export async function openSale({
  products,
  features = ['fractionalQuantity', 'clientLedger'],
  base = 'USD',
  display = base,
  rate = 15_000,
}: SaleOptions): Promise<{ sale: SaleScreen; api: FakeApi }> {
  const api = new FakeApi();
  const connection = {
    status$: of(),
    getCurrentStatus: () => ({ isOnline: true }),
    updatePendingSyncCount: () => undefined,
  };
  TestBed.configureTestingModule({
    providers: [
      provideShop({ features }),
      api.provider,
      { provide: ConnectionStatusService, useValue: connection },
      SaleScreen,
    ],
  });
  localStorage.setItem('currency_rate', String(rate ?? ''));
  const currency = TestBed.inject(CurrencyService);
  currency.initFromConfig(base, true, { SYP: 0 });
  currency.setMode(display);
  const sale = TestBed.inject(SaleScreen);
  const loaded = sale.catalogue.loadProducts();
  await answer(api, 'GET /products/stock-changes', { serverTime: 1, changes: [] });
  await answer(api, 'GET /products/lookup', products);
  await loaded;
  return { sale, api };
}

/** Answers, and lets what waits for the answer go on. */
export async function answer(api: FakeApi, request: string, reply: unknown): Promise<void> {
  api.answer(request, reply);
  await new Promise((resolve) => setTimeout(resolve));
}

/** Puts goods on a line of their own. */
export function addLine(
  sale: SaleScreen,
  productId: number,
  fields: Partial<CartLine> = {},
): CartLine {
  const line = sale.cart.firstEmptyLine() ?? sale.cart.addLine();
  sale.lines.selectProduct(line.id, sale.catalogue.product(productId)!);
  sale.cart.changeLine(line.id, fields);
  return sale.cart.line(line.id)!;
}
