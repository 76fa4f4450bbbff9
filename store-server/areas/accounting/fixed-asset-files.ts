import type { FixedAssetImportResult } from '../../../src/app/core/records/fixed-assets';
import { readSheet, writeSheet, type SheetRow } from '../../files/spreadsheet.ts';
import { addDays, baseCurrency, sharedRate } from '../../money.ts';
import { Refusal } from '../../refusals.ts';
import { route, type Download, type Right } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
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

const numberOf = (cell: string | undefined): number | null => (cell ? Number(cell) : null);

/** Adds the asset of one row; false where it is known, or no longer the shop's. */
function importRow(shop: Shop, { cells }: SheetRow): boolean {
  const { data } = shop;
  const cell = (column: string) => cells[column] ?? '';
  const currencyMode = cell('Currency').toUpperCase() || baseCurrency(data);
  const request = assetRequest(
    {
      name: cell('Name'),
      category: cell('Category'),
      purchaseDate: dayOf(cell('Purchase date')),
      amount: numberOf(cell('Cost')),
      usefulLifeMonths: numberOf(cell('Useful life (months)')),
      residualValue: numberOf(cell('Residual value')),
      // A list of what a shop has takes nothing out of its drawer unless it says so.
      openingBalance: cell('Already owned').toLowerCase() !== 'no',
      currencyMode,
      currencyRate: numberOf(cell('Exchange rate')) ?? sharedRate(data).rate ?? 0,
    },
    'row',
  );
  const isKnown = data.assets.some(
    ({ name, purchaseDate }) =>
      purchaseDate === request.purchaseDate && name.toLowerCase() === request.name.toLowerCase(),
  );
  if (isKnown || cell('Status').toLowerCase() === 'disposed') return false;
  addAsset(shop, request);
  return true;
}

/** A bad row is named and stops no other. */
function importAssets(shop: Shop, file: Uint8Array): FixedAssetImportResult {
  const result = { created: 0, skipped: 0, errors: 0 };
  const errorMessages: string[] = [];
  for (const row of readSheet(file)) {
    try {
      result[importRow(shop, row) ? 'created' : 'skipped']++;
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      result.errors++;
      errorMessages.push(`Row ${row.line} (${row.cells['Name'] || '?'}): ${error.message}`);
    }
  }
  return { ...result, errorMessages };
}

const needs: Right[] = ['ADMIN'];

export const assetFileRoutes = [
  route('GET', '/fixed-assets/export-excel', { needs }, ({ data }) => exportAssets(data)),
  route('POST', '/fixed-assets/import-excel', { needs, upload: true }, (shop, { file }) =>
    importAssets(shop, file),
  ),
];
