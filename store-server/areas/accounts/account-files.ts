/*
 * Sends the accounts of one side out as a spreadsheet and takes such a sheet back in, behind one
 * export and one import route per side. Import first gathers the names and phone numbers of the
 * active accounts, then handles rows one at a time against them: a row is skipped, refused, or
 * answered with a function that creates the account.
 */
import type { AccountImportResult } from '../../../src/app/core/records/accounts';
import { latinDigits } from '../../../src/app/core/numbers/latin-digits.ts';
import { filledText } from '../../fields.ts';
import { writeSheet, type Cell } from '../../files/spreadsheet.ts';
import { importSheet, textIn, type Importer } from '../../importing.ts';
import { conflict } from '../../refusals.ts';
import { route, type Download, type Right, type Route } from '../../routes.ts';
import type { StoreData } from '../../state.ts';
import { activeAccounts, checkAccount, createAccount, type IsTaken } from './accounts.ts';
import type { Side, StoredAccount } from './data.ts';

const columns: Record<Side, string[]> = {
  client: ['Name', 'Phone Number', 'Address', 'Balance', 'Date Created'],
  supplier: ['Name', 'Phone Number', 'Address', 'Notes', 'Balance', 'Date Created'],
};

function exportAccounts(data: StoreData, side: Side): Download {
  // Cells must stand in the order of `columns[side]`; the notes are spread in only for suppliers,
  // whose headings have that column too.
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

/** Names that are known already are skipped. */
const importer = (side: Side): Importer => ({
  needed: ['Name'],
  begin(shop, before) {
    const taken = { name: new Set<string>(), phoneNumber: new Set<string>() };
    const note = ({ name, phoneNumber }: Pick<StoredAccount, 'name' | 'phoneNumber'>) => {
      taken.name.add(name.toLowerCase());
      if (phoneNumber) taken.phoneNumber.add(phoneNumber);
    };
    activeAccounts(before, side).forEach(note);
    const isTaken: IsTaken = (field, text) => taken[field].has(text.toLowerCase());
    return (row) => {
      // The exported balance is not read back, so an imported account begins with no opening
      // balance.
      const request = {
        name: filledText(textIn(row, 'Name'), 'Name'),
        phoneNumber: latinDigits(textIn(row, 'Phone Number')),
        address: textIn(row, 'Address'),
        notes: textIn(row, 'Notes'),
      };
      // The name is tested before the phone number, so a row whose name and number are both known
      // is skipped rather than reported as an error.
      if (isTaken('name', request.name)) return null;
      if (isTaken('phoneNumber', request.phoneNumber)) {
        throw conflict({
          en: `The phone number ${request.phoneNumber} already belongs to somebody.`,
          ar: `رقم الهاتف ${request.phoneNumber} مسجّل لحساب آخر.`,
        });
      }
      checkAccount(side, request, isTaken);
      // The sets learn of the account once it is created, so a row read after that with the same
      // name counts as known.
      return () => note(createAccount(shop, side, request, isTaken));
    };
  },
});

const needs: Right[] = ['PAGE_CLIENTS', 'PAGE_SUPPLIERS'];

const routesOf = (side: Side): Route[] => [
  route('GET', `/${side}s/export-excel`, { needs }, ({ data }) => exportAccounts(data, side)),
  route(
    'POST',
    `/${side}s/import-excel`,
    { needs, upload: true, whole: true },
    async (_shop, call): Promise<AccountImportResult> =>
      (await importSheet(call, importer(side))).result,
  ),
];

export const accountFileRoutes = [...routesOf('client'), ...routesOf('supplier')];
