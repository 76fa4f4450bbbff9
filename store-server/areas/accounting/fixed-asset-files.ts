/*
 * Carries the asset register out to a spreadsheet and back in. The export writes a row for each
 * asset under the titles in `columns`; the import looks its cells up by those same titles, so a
 * list that was exported can be read again. Each imported row passes the check that also guards
 * the POST route and is then booked by `addAsset`, which gives it the same ledger entries as an
 * asset typed in by hand.
 */
import type { FixedAssetImportResult } from '../../../src/app/core/records/fixed-assets';
import { writeSheet } from '../../files/spreadsheet.ts';
import { amountIn, importSheet, textIn, type Importer } from '../../importing.ts';
import { addDays, baseCurrency, sharedRate } from '../../money.ts';
import { route, type Download, type Right } from '../../routes.ts';
import type { StoreData } from '../../state.ts';
import { addAsset, assetRequest, bookValue, chargedSoFar, newestAssets } from './fixed-assets.ts';

const columns = [
  'Name',
  'Category',
  'Purchase date',
  'Cost',
  'Currency',
  'Exchange rate',
  'Useful life (months)',
  'Residual value',
  'Already owned',
  'Status',
  'Depreciation so far',
  'Book value',
];

function exportAssets(data: StoreData): Download {
  // The values stand in the order of `columns`, so a title and its value have to move together.
  const rows = newestAssets(data).map((asset) => [
    asset.name,
    asset.category,
    asset.purchaseDate,
    asset.purchaseCost,
    asset.currencyMode,
    asset.currencyRate,
    asset.usefulLifeMonths,
    asset.residualValue,
    asset.openingBalance ? 'Yes' : 'No',
    asset.disposal ? 'Disposed' : 'Active',
    chargedSoFar(asset),
    bookValue(asset),
  ]);
  return writeSheet('fixed-assets.xlsx', columns, rows);
}

/** Office programs keep a typed date as the number of its day. */
const dayOf = (cell: string): string =>
  /^\d{1,7}(\.\d+)?$/.test(cell) ? addDays('1899-12-30', Math.trunc(Number(cell))) : cell;

/** What is known, or no longer the shop's, is left out. */
const assets: Importer = {
  needed: ['Name', 'Purchase date', 'Cost'],
  // The row function checks a row first and hands back the booking as a function; null means that
  // the row is skipped.
  begin(shop, { assets: known }) {
    const { data } = shop;
    return (row) => {
      const cell = (column: string) => textIn(row, column);
      const currencyMode = cell('Currency').toUpperCase() || baseCurrency(data);
      const request = assetRequest(
        {
          name: cell('Name'),
          category: cell('Category'),
          purchaseDate: dayOf(cell('Purchase date')),
          amount: amountIn(row, 'Cost'),
          usefulLifeMonths: amountIn(row, 'Useful life (months)'),
          residualValue: amountIn(row, 'Residual value'),
          // A list of what a shop has takes nothing out of its drawer unless it says so.
          openingBalance: cell('Already owned').toLowerCase() !== 'no',
          currencyMode,
          currencyRate: amountIn(row, 'Exchange rate') ?? sharedRate(data).rate ?? 0,
        },
        'row',
      );
      // Cost and category play no part here: a second asset of the same name, bought on the same
      // day as a known one, is skipped.
      const isKnown = known.some(
        ({ name, purchaseDate }) =>
          purchaseDate === request.purchaseDate &&
          name.toLowerCase() === request.name.toLowerCase(),
      );
      // `addAsset` would enter a disposed asset as one still in use.
      if (isKnown || cell('Status').toLowerCase() === 'disposed') return null;
      return () => void addAsset(shop, request);
    };
  },
};

const needs: Right[] = ['ADMIN'];

export const assetFileRoutes = [
  route('GET', '/fixed-assets/export-excel', { needs }, ({ data }) => exportAssets(data)),
  route(
    'POST',
    '/fixed-assets/import-excel',
    { needs, upload: true, whole: true },
    async (_shop, call): Promise<FixedAssetImportResult> =>
      (await importSheet(call, assets)).result,
  ),
];
