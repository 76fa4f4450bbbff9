import { readFile } from 'node:fs/promises';

import type { ClientConfigFile, FeatureName } from '../src/app/core/config/client-config';

interface TradeConfig {
  storeType: string;
  /** Modules beside those of a grocery. */
  with?: readonly FeatureName[];
  /** Modules of a grocery that it has no use for. */
  without?: readonly FeatureName[];
}

const onShelves: readonly FeatureName[] = [
  'batchStocktake',
  'bulkPriceUpdate',
  'fractionalQuantity',
  'itemLedger',
  'scaleBarcodes',
];

/** The kinds of shop that the application can be looked at as. */
const trades = {
  grocery: { storeType: 'supermarket' },
  cafe: {
    storeType: 'cafe',
    with: ['kitchenPrinter', 'productRecipes', 'quickPickCards', 'tableOrders'],
    without: onShelves,
  },
  barber: { storeType: 'barber', with: ['commissions', 'quickPickCards'], without: onShelves },
  gym: { storeType: 'gym', with: ['quickPickCards', 'subscriptions'], without: onShelves },
  repair: {
    storeType: 'electronics',
    with: ['deviceRepair', 'quotation'],
    without: ['fractionalQuantity', 'scaleBarcodes'],
  },
  everything: {
    storeType: 'general',
    with: [
      'accounting',
      'commissions',
      'consignment',
      'deviceRepair',
      'fixedAssets',
      'kitchenPrinter',
      'manufacturing',
      'productRecipes',
      'quickPickCards',
      'quotation',
      'shareholders',
      'subscriptions',
      'tableOrders',
    ],
  },
} satisfies Record<string, TradeConfig>;

export type Trade = keyof typeof trades;

export const tradeNames = Object.keys(trades) as Trade[];

/** The configuration file that ships is a grocery's; this is what it would be in another trade. */
export async function configOf(trade: Trade, shippedFile: string): Promise<ClientConfigFile> {
  const shipped = JSON.parse(await readFile(shippedFile, 'utf8')) as ClientConfigFile;
  const { storeType, with: more = [], without = [] }: TradeConfig = trades[trade];
  const features = { ...shipped.features };
  for (const name of more) features[name] = true;
  for (const name of without) features[name] = false;
  return { ...shipped, storeType, features };
}
