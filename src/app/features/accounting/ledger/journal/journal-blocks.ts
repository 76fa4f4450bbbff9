import type { JournalEntry, JournalLine } from '../../../../core/records/accounting';
import { roundTo } from '../../../../core/numbers/numbers';

export interface JournalBlockRow {
  entry: JournalEntry;
  line: JournalLine;
  isFirstLine: boolean;
}

/** An entry as it is drawn, or those of one payment that settled several invoices, folded into a receipt. */
export interface JournalBlock {
  key: string;
  /** A second entry has joined. */
  merged: boolean;
  entries: JournalEntry[];
  rows: JournalBlockRow[];
  receiptNumber: string | null;
  referenceType: string;
  entryDate: string;
  reversed: boolean;
  totalDebit: number;
  totalCredit: number;
  invoices: { saleId: number | null; purchaseId: number | null }[];
}

function keyOf({ id, paymentGroupId, status }: JournalEntry): string {
  return paymentGroupId ? `${paymentGroupId}|${status}` : `entry-${id}`;
}

function startBlock(entry: JournalEntry): JournalBlock {
  return {
    key: keyOf(entry),
    merged: false,
    entries: [],
    rows: [],
    receiptNumber: entry.receiptNumber ?? null,
    referenceType: entry.referenceType,
    entryDate: entry.entryDate,
    reversed: entry.status === 'REVERSED',
    totalDebit: 0,
    totalCredit: 0,
    invoices: [],
  };
}

function pushEntryInto(block: JournalBlock, entry: JournalEntry): void {
  const { settledSaleId: saleId = null, settledPurchaseId: purchaseId = null, lines } = entry;
  block.merged = block.entries.length > 0;
  block.entries.push(entry);
  lines.forEach((line, index) => {
    block.rows.push({ entry, line, isFirstLine: index === 0 });
    block.totalDebit = roundTo(block.totalDebit + (line.debitAmount ?? 0), 6);
    block.totalCredit = roundTo(block.totalCredit + (line.creditAmount ?? 0), 6);
  });
  if (saleId || purchaseId) block.invoices.push({ saleId, purchaseId });
}

/** Only neighbours on one page join, and only while both are valid or both reversed. */
export function buildJournalBlocks(entries: readonly JournalEntry[]): JournalBlock[] {
  const blocks: JournalBlock[] = [];
  for (const entry of entries) {
    let block = blocks.at(-1);
    if (block?.key !== keyOf(entry)) {
      block = startBlock(entry);
      blocks.push(block);
    }
    pushEntryInto(block!, entry);
  }
  return blocks;
}

/** What was paid beyond the invoices has an entry too, and is none of them. */
export const invoicesCovered = ({ invoices, entries }: JournalBlock): number =>
  invoices.length || entries.length;

/** "#12، #15" */
export function receiptInvoiceLabel({ invoices }: JournalBlock): string {
  return invoices.map(({ saleId, purchaseId }) => `#${saleId ?? purchaseId}`).join('، ');
}

/** Whether a line stands on the account that is shown, or on one below it. */
export function isOnAccount({ accountCode }: JournalLine, shown: string): boolean {
  // The result that is not closed yet is made of all that was earned and spent.
  if (shown === '3299') return /^[45]/.test(accountCode);
  const [account] = shown.split('-');
  return shown.endsWith('000') ? accountCode[0] === shown[0] : accountCode === account;
}
