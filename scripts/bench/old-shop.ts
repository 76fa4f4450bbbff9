/*
 * Fills a data file with the history of a shop by calling the store server's own functions,
 * without a server or requests. One change sets up the shop with its goods and clients on the day
 * before the first sales; then the sales follow in batches, each dated so that they spread evenly
 * up to today. What is sold to whom follows from the number of the sale, so the same count gives
 * the same trade.
 */
import { rmSync } from 'node:fs';

import { createAccount } from '../../store-server/areas/accounts/accounts.ts';
import { recordPayment } from '../../store-server/areas/accounts/paying.ts';
import { createProduct } from '../../store-server/areas/catalogue/product-saving.ts';
import { setPrice } from '../../store-server/areas/catalogue/price-lists.ts';
import { recordSale } from '../../store-server/areas/sales/selling.ts';
import { blankData, newStore } from '../../store-server/areas/index.ts';
import { addDays, localTime } from '../../store-server/money.ts';
import type { Shop } from '../../store-server/shop.ts';
import { State } from '../../store-server/state.ts';

const products = 2000;
const clients = 300;
const linesOfSale = 3;
const daysOpen = 3 * 365;
/** Recorded together, for speed. */
const batch = 25;

/** Writes the data file of a shop that has made so many sales over three years. */
export function writeShop(file: string, sales: number): void {
  rmSync(file, { force: true });
  const state = State.open(file, blankData(), () => newStore().image());
  const today = localTime(new Date()).slice(0, 10);
  // One change of the state for each call, made as the first user at noon of the given day, so the
  // records carry that day and not the present one.
  const at = (day: string, work: (shop: Shop) => void) =>
    state.change((data) => work({ data, user: data.users[0]!, now: `${day}T12:00:00` }));

  at(addDays(today, -daysOpen - 1), (shop) => {
    shop.data.setup = { ...shop.data.setup, completed: true, baseCurrency: 'USD' };
    shop.data.exchangeRate = 140;
    for (let index = 0; index < products; index++) addGoods(shop, index);
    for (let index = 0; index < clients; index++) {
      createAccount(shop, 'client', {
        name: `زبون ${index}`,
        phoneNumber: `09${55_000_000 + index}`,
      });
    }
  });
  for (let first = 0; first < sales; first += batch) {
    // With 50,000 sales, the first batch falls 1095 days ago and the last one today. With none,
    // the loop does not run and nothing is divided by zero.
    const daysAgo = daysOpen - Math.floor(((first + batch) / sales) * daysOpen);
    at(addDays(today, -daysAgo), (shop) => {
      for (let index = first; index < Math.min(first + batch, sales); index++) sell(shop, index);
    });
  }
  state.close();
}

function addGoods(shop: Shop, index: number): void {
  // A million of each is more than the 300,000 pieces that 50,000 sales take altogether, so
  // nothing runs out.
  const { packagings } = createProduct(shop, {
    name: `بضاعة ${index}`,
    categoryId: 1,
    costPrice: 1,
    openingQuantity: 1_000_000,
    baseUnit: 'قطعة',
    packagings: [{ name: 'قطعة', conversionFactor: 1, isDefault: true }],
    barcode: `6299${String(index).padStart(9, '0')}`,
  });
  setPrice(shop, 1, { packagingId: packagings[0]!.id, price: 2 });
}

/** Every tenth sale goes on a client's account, who pays most of it later. */
function sell(shop: Shop, index: number): void {
  // Sale 0 goes to client 1, sale 10 to client 2, sale 2990 to client 300, and sale 3000 to client
  // 1 again. This counts on clients numbered from 1.
  const clientId = index % 10 === 0 ? 1 + ((index / 10) % clients) : null;
  const money = { currencyMode: 'USD', currencyRate: 1 } as const;
  // One, two and three pieces at 2 each make 12, paid at once or left on the account. Sale 0 takes
  // products 2, 15 and 28; the ids are expected to run from 2.
  recordSale(shop, {
    ...money,
    clientId,
    items: Array.from({ length: linesOfSale }, (_, line) => ({
      productId: 2 + ((index * 7 + line * 13) % products),
      quantity: 1 + line,
      unitPrice: 2,
    })),
    paidAmount: clientId ? 0 : 12,
    discountType: 'NONE',
  });
  if (clientId && index % 20 === 0) {
    recordPayment(
      shop,
      { side: 'client', id: clientId },
      { ...money, type: 'IN', totalAmount: 20 },
    );
  }
}
