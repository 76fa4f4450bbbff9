import type { AccountImportResult } from '../../../src/app/core/records/accounts';
import { readSheet, writeSheet, type Cell } from '../../files/spreadsheet.ts';
import { badRequest, Refusal } from '../../refusals.ts';
import { route, type Download, type Right, type Route } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import { activeAccounts, createAccount } from './accounts.ts';
import { accountsOf, type Side } from './data.ts';

const columns: Record<Side, string[]> = {
  client: ['Name', 'Phone Number', 'Address', 'Balance', 'Date Created'],
  supplier: ['Name', 'Phone Number', 'Address', 'Notes', 'Balance', 'Date Created'],
};

function exportAccounts(data: StoreData, side: Side): Download {
  const rows = activeAccounts(data, side).map((account): Cell[] => [
    account.name,
    account.phoneNumber,
    account.address,
    ...(side === 'supplier' ? [account.notes] : []),
    account.standing.balance,
    account.createdAt.slice(0, 10),
  ]);
  return writeSheet(`${side}s.xlsx`, columns[side], rows);
}

/** Names that are known already are skipped; a bad row is named and stops no other. */
function importAccounts(shop: Shop, side: Side, file: Uint8Array): AccountImportResult {
  const result = { created: 0, skipped: 0, errors: 0 };
  const errorMessages: string[] = [];
  for (const { line, cells } of readSheet(file)) {
    const name = cells['Name'] ?? '';
    const isKnown = ({ name: other }: { name: string }) =>
      other.toLowerCase() === name.toLowerCase();
    try {
      if (!name) throw badRequest('the name is missing.');
      if (accountsOf(shop.data, side).some((each) => !each.deleted && isKnown(each))) {
        result.skipped++;
        continue;
      }
      createAccount(shop, side, {
        name,
        phoneNumber: cells['Phone Number'],
        address: cells['Address'],
        notes: cells['Notes'],
      });
      result.created++;
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      result.errors++;
      errorMessages.push(`Row ${line} (${name || '?'}): ${error.message}`);
    }
  }
  return { ...result, errorMessages };
}

const needs: Right[] = ['PAGE_CLIENTS', 'PAGE_SUPPLIERS'];

const routesOf = (side: Side): Route[] => [
  route('GET', `/${side}s/export-excel`, { needs }, ({ data }) => exportAccounts(data, side)),
  route('POST', `/${side}s/import-excel`, { needs, upload: true }, (shop, { file }) =>
    importAccounts(shop, side, file),
  ),
];

export const accountFileRoutes = [...routesOf('client'), ...routesOf('supplier')];
