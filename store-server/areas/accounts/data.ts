import { wordsOf } from '../../../src/app/core/text/search-text.ts';
import type { AdjustmentDirection, AdjustmentType } from '../../../src/app/core/records/accounts';
import type { CurrencyCode } from '../../../src/app/core/records/values';
import { isNothing, type Denomination } from '../../money.ts';
import { notFound } from '../../refusals.ts';
import { byId, type StoreData } from '../../state.ts';
import { Table } from '../../table.ts';
import type { Standing } from './balances.ts';

export interface AccountsData {
  clients: StoredAccount[];
  suppliers: StoredAccount[];
  payments: Table<StoredPayment, PaymentPiece>;
  adjustments: Table<StoredAdjustment, StoredAdjustment & { settledId: number | null }>;
}

export const noAccounts = (): AccountsData => ({
  clients: [],
  suppliers: [],
  payments: new Table<StoredPayment, PaymentPiece>({
    by: ['partyId', 'invoiceId', 'receiptNumber', 'date', 'place'],
    also: ['side', 'cancelled', 'baseAmount', 'words'],
    extra: ({ id, date, receiptNumber, notes }) => ({
      // Within a receipt as it was recorded, so the later ones come first when read from the end.
      place: `${date} ${receiptNumber.padStart(12, '0')} ${String(1e12 - id).padStart(13, '0')}`,
      words: wordsOf(receiptNumber, notes),
    }),
  }),
  adjustments: new Table({
    by: ['partyId', 'settledId', 'date'],
    also: ['side', 'cashRefund'],
    pieces: ({ settles, ...adjustment }) =>
      (settles.length > 0 ? settles : [{ invoiceId: null }]).map(({ invoiceId: settledId }) => ({
        ...adjustment,
        settles,
        settledId,
      })),
  }),
});

/** Clients and suppliers work alike; only the direction of the debt differs. */
export type Side = 'client' | 'supplier';

/** One account: whose it is, and its id there. */
export interface Party {
  side: Side;
  id: number;
}

export interface StoredAccount {
  id: number;
  name: string;
  phoneNumber: string | null;
  address: string | null;
  preferredCurrency: CurrencyCode | null;
  /** Clients only. */
  priceListId: number | null;
  /** Suppliers only. */
  notes: string | null;
  createdAt: string;
  /** Gone from every list; past documents still name it. */
  deleted: boolean;
  standing: Standing;
  /** In base: what earlier versions left of a debt that was settled in the other currency. */
  oldDifference?: number;
}

export interface StoredPayment extends Denomination {
  id: number;
  receiptNumber: string;
  /** Shared by the records of one receipt that paid several invoices. */
  paymentGroupId: string | null;
  side: Side;
  partyId: number;
  cancelled: boolean;
  cancelReason: string | null;
  totalAmount: number;
  baseAmount: number;
  date: string;
  notes: string | null;
  username: string;
  /** The invoice it is tied to, and how much of that it paid: in base, and in the invoice's currency. */
  invoiceId: number | null;
  settled: number;
  settledNative: number;
}

/** Lists show the newest `place` first, and a search looks through `words`. */
export type PaymentPiece = StoredPayment & { place: string; words: string };

export interface StoredAdjustment {
  id: number;
  side: Side;
  partyId: number;
  type: AdjustmentType;
  direction: AdjustmentDirection;
  /** Size in base. */
  amount: number;
  /** As entered; an exchange difference has no amount in another currency. */
  displayAmount: number | null;
  currencyMode: CurrencyCode | null;
  date: string;
  note: string | null;
  cashRefund: boolean;
  /** The invoice that was cleared by it; a difference booked on the whole account is tied to none. */
  invoiceId: number | null;
  /** What it took off open invoices, in base. */
  settles: { invoiceId: number; amount: number }[];
}

/** What an account is found by. */
export const accountTexts = ({ name, phoneNumber }: StoredAccount) => [name, phoneNumber];

export const accountsOf = (data: StoreData, side: Side): StoredAccount[] =>
  side === 'client' ? data.clients : data.suppliers;

/** The account, deleted ones included: past documents still name them. */
export const accountOf = (data: StoreData, { side, id }: Party): StoredAccount =>
  byId(accountsOf(data, side), id)!;

/**
 * An account that is in use, or a 404. Earlier versions deleted people who owed something: they can still
 * pay it.
 */
export function findAccount(data: StoreData, { side, id }: Party): StoredAccount {
  const account = byId(accountsOf(data, side), id);
  if (!account || (account.deleted && isNothing(account.standing.balance)))
    throw notFound(side === 'client' ? 'Client' : 'Supplier');
  return account;
}

/** The direction that raises what is owed on an account; the other one lowers it. */
export const raising: Record<Side, AdjustmentDirection> = { client: 'DEBIT', supplier: 'CREDIT' };
export const lowering: Record<Side, AdjustmentDirection> = { client: 'CREDIT', supplier: 'DEBIT' };
