/*
 * Answers the search in the journal by account, dates and kind of document. The query becomes a
 * filter on the ledger, the table picks out the page, and each entry on it is reshaped for the
 * client with the names of its accounts added.
 */
import type { JournalEntry } from '../../../src/app/core/records/accounting';
import type { PagedResult } from '../../../src/app/core/records/server';
import type { LedgerEntry, LedgerPiece } from '../../ledger-lines.ts';
import { pagedTable, type Query } from '../../routes.ts';
import type { StoreData } from '../../state.ts';
import type { Wanted } from '../../table.ts';
import { accounts, accountWith, isOfResult, openResult, parentOf, type Account } from './chart.ts';

function entryReply(entry: LedgerEntry): JournalEntry {
  // Names the three fields only to keep them out of `fields`, and so out of the reply.
  const { currencyMode: _, currencyRate: __, document: ___, lines, ...fields } = entry;
  return {
    ...fields,
    lines: lines.map((line) => {
      const { accountCode, debitAmount, creditAmount, descriptionKey, description } = line;
      const { nameAr, nameEn } = accountWith(accountCode);
      return {
        accountCode,
        accountNameAr: nameAr,
        accountNameEn: nameEn,
        debitAmount,
        creditAmount,
        description: description ?? null,
        descriptionKey: descriptionKey ? `journal${descriptionKey}` : null,
        descriptionParam: line.descriptionParam ?? null,
      };
    }),
  };
}

/** The lines on an account, on those below it, or on one partner's part of it. */
function linesOn(code: string): Wanted<LedgerPiece> {
  // `3150-2` means account 3150, limited to partner 2; a code without a dash has no partner.
  const [accountCode = '', partner] = code.split('-');
  if (partner !== undefined) {
    return { accountCode, shareholderId: Number(partner) || null };
  }
  // A parent's code also brings in its direct children, and `openResult` stands for the accounts
  // that make up the result.
  const isMeant = (each: Account) =>
    code === openResult ? isOfResult(each) : each.code === code || parentOf(each.code) === code;
  return { accountCode: accounts.filter(isMeant).map((each) => each.code) };
}

/** Newest first; the entries of one payment were written together and stay so. */
export function journal(data: StoreData, query: Query): PagedResult<JournalEntry> {
  const code = query.text('accountCode');
  // Without an account code the spread adds nothing, and lines on every account qualify.
  const wanted: Wanted<LedgerPiece> = {
    ...(code && linesOn(code)),
    entryDate: query.span('from', 'to'),
    referenceType: query.text('referenceType') ?? undefined,
  };
  const order = { by: 'entryDate', direction: 'desc' } as const;
  return pagedTable(data.ledger, wanted, order, query, 25, entryReply);
}
