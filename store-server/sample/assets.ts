/*
 * Gives the shop its fixed assets in three happenings: buying them early last year, disposing of
 * one 20 days ago, and running depreciation for the month before the current one. The disposal
 * picks its asset by position, so it depends on the order in which the first happening adds them.
 */
import { addAsset, dispose, runDepreciation } from '../areas/accounting/fixed-assets.ts';
import { addDays } from '../money.ts';
import type { Happening } from './diary.ts';

/** What the shop is furnished with. */
export function assetsDiary(today: string): Happening[] {
  const lastYear = Number(today.slice(0, 4)) - 1;
  const inDollars = { currencyMode: 'USD', currencyRate: 1 } as const;
  // The day before the first of this month: for 2024-03-15 that is 2024-02-29.
  const month = addDays(`${today.slice(0, 8)}01`, -1);
  return [
    {
      at: `${lastYear}-02-03T10:00:00`,
      run: (shop) => {
        const purchaseDate = shop.now.slice(0, 10);
        // 19,650 pounds at 131 make 150 dollars.
        addAsset(shop, {
          name: 'رفوف ومناضد',
          category: 'Furniture',
          purchaseDate,
          amount: 19_650,
          usefulLifeMonths: 84,
          currencyMode: 'SYP',
          currencyRate: 131,
        });
        // Bought the year before the others, hence entered as an opening balance; 800 of its 2,600
        // is kept as residual value.
        addAsset(shop, {
          ...inDollars,
          name: 'سيارة توصيل',
          category: 'Vehicle',
          purchaseDate: `${lastYear - 1}-11-10`,
          amount: 2600,
          usefulLifeMonths: 96,
          residualValue: 800,
          openingBalance: true,
        });
        addAsset(shop, {
          ...inDollars,
          name: 'صندوق محاسبة قديم',
          category: 'Electronics',
          purchaseDate,
          amount: 180,
          usefulLifeMonths: 36,
        });
        // It never loses its worth.
        addAsset(shop, {
          ...inDollars,
          name: 'خزنة حديدية',
          category: 'تجهيزات أمان',
          purchaseDate,
          amount: 90,
          usefulLifeMonths: 120,
          residualValue: 90,
        });
      },
    },
    {
      at: `${addDays(today, -20)}T12:30:00`,
      // Index 2 is the old cash register, the third one added above. Another asset put before it
      // would be disposed of instead.
      run: (shop) =>
        dispose(shop, shop.data.assets[2]!, {
          disposalDate: shop.now.slice(0, 10),
          disposalProceeds: 60,
        }),
    },
    { at: `${month}T19:00:00`, run: (shop) => void runDepreciation(shop, month) },
  ];
}
