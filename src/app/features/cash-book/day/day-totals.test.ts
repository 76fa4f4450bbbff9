/*
 * Checks how cancelled and returned sales count, first in the totals of a day and then in the
 * sales by product. Both tests pass the shown sales along with all of them, since a hidden
 * reversal still has to be found.
 */
import { TestBed } from '@angular/core/testing';

import { CurrencyService } from '../../../core/money/currency.service';
import type { Sale } from '../../../core/records/sales';
import { prepareShop } from '../../../shell/testing/open-screen';
import { documentTotals } from './day-totals';
import { isPhantomReversal } from './reversal-pairs';
import { salesByProductGrouped } from './sales-by-product';

const sale = (id: number, totalAmount: number, more: Partial<Sale> = {}) =>
  ({
    id,
    type: 'SALE',
    status: 'ACTIVE',
    currencyMode: 'USD',
    totalAmount,
    items: [],
    ...more,
  }) as Sale;
/**
 * `status` is that of the sale taken back; the return itself stays active. 'CANCELLED' makes it a
 * reversal, 'ACTIVE' an ordinary return.
 */
const takenBack = (id: number, totalAmount: number, of: number, status: Sale['status']) =>
  sale(id, totalAmount, { type: 'RETURN', originalSaleId: of, originalSaleStatus: status });

const cancelled = sale(41, 100, { status: 'CANCELLED' });

// An undefined total means no entry at all, while 0 is an entry that adds up to 0. With a part
// returned and the rest cancelled, sale 41 keeps 100 - 70 = 30 and return 43 takes off 30.
it.each<[string, Sale[], number[], number | undefined]>([
  ['cancelled the same day', [takenBack(42, 100, 41, 'CANCELLED'), cancelled], [41], undefined],
  ['cancelled on a later day', [cancelled], [41], 100],
  ['the later day', [takenBack(42, 100, 41, 'CANCELLED')], [42], -100],
  ['a part returned', [takenBack(43, 30, 41, 'ACTIVE'), sale(41, 100)], [43, 41], 70],
  [
    'a part returned and the rest cancelled',
    [takenBack(44, 70, 41, 'CANCELLED'), takenBack(43, 30, 41, 'ACTIVE'), cancelled],
    [43, 41],
    0,
  ],
  [
    'a part returned, the rest cancelled on a later day',
    [takenBack(43, 30, 41, 'ACTIVE'), cancelled],
    [43, 41],
    70,
  ],
])('sales of a day: %s', (_, all, listed, total) => {
  // Hides a reversal only when its sale is in the list too; alone on the later day it stays and
  // counts -100.
  const shown = all.filter((each) => !isPhantomReversal(each, all, 'originalSaleId'));
  expect(shown.map(({ id }) => id)).toEqual(listed);
  expect(documentTotals(shown, all, 'originalSaleId', 'USD')).toEqual(
    total === undefined ? [] : [{ currency: 'USD', total }],
  );
});

it('adds up what was sold by name, each sale in its own currency', () => {
  prepareShop();
  const line = (productName: string, quantity: number, totalPrice: number) =>
    ({ productName, customName: null, quantity, totalPrice }) as Sale['items'][number];
  const inPounds = { currencyMode: 'SYP', currencyRate: 15000 } as const;
  // Tea is sold and undone within the list: 4 - 4 leaves nothing, so no row for it is expected.
  const mistake = sale(5, 8, { status: 'CANCELLED', items: [line('Tea', 4, 8)] });
  const reversal = { ...takenBack(6, 8, 5, 'CANCELLED'), items: mistake.items };
  const all = [
    sale(1, 9, {
      items: [line('Cola', 1, 2), line('Cola', 3, 6), line('Ayran', 4, 2)],
      discountAmount: 1,
    }),
    sale(2, 30000, { ...inPounds, items: [line('Cola', 1, 2)] }),
    { ...takenBack(3, 2, 1, 'ACTIVE'), items: [line('Ayran', 4, 2)] },
    mistake,
    reversal,
  ];
  const shown = all.filter((each) => each !== reversal);
  const groups = salesByProductGrouped(TestBed.inject(CurrencyService), shown, all);
  // Cola's two lines make 1 + 3 = 4 sold and 2 + 6 = 8 in revenue, and `saleCount` counts both
  // lines. Returned Ayran keeps its revenue, so 8 + 2 = 10, less the discount of 1, gives 9.
  expect(groups).toMatchObject([
    { currency: 'SYP', rows: [{ name: 'Cola', revenue: 30000 }], netRevenue: 30000 },
    {
      currency: 'USD',
      rows: [
        { name: 'Cola', quantitySold: 4, saleCount: 2, revenue: 8 },
        { name: 'Ayran', quantitySold: 4, returnedQuantity: 4, returnCount: 1 },
      ],
      totalRevenue: 10,
      discounts: 1,
      netRevenue: 9,
    },
  ]);
});
