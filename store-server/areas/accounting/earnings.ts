/*
 * Hands earnings of closed years that have no owner to one partner. The amount may not exceed what
 * account 3200 holds without a shareholder; it is then stored as an allocation and posted from
 * 3200 to the partner's capital in 3150. The debit names no shareholder either, so the next call
 * finds that much less available.
 */
import type { RetainedEarningsAllocationRequest } from '../../../src/app/core/records/equity';
import { currency, num, numFrom, optional, record, text } from '../../fields.ts';
import { addEntry } from '../../journals.ts';
import { credit, debit } from '../../ledger-lines.ts';
import { cents, denomination, exact, toBase } from '../../money.ts';
import { conflict } from '../../refusals.ts';
import { find, route } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';

/** Earnings of closed years that were given to a partner later. */
export interface StoredAllocation {
  id: number;
  partnerId: number;
  /** In base. */
  amount: number;
  /**
   * Null when the note is missing or blank.
   */
  notes: string | null;
  date: string;
}

/** Earnings of closed years that belong to no partner. */
export const unallocatedEarnings = (data: StoreData): number =>
  exact(-data.ledger.total('turnover', { accountCode: '3200', shareholderId: null }));

export function allocateEarnings(
  shop: Shop,
  partnerId: number,
  request: RetainedEarningsAllocationRequest,
): void {
  const { data, now } = shop;
  const partner = find(data.partners, partnerId, 'Partner');
  const money = denomination(data, request.currencyMode, request.currencyRate);
  // From here on everything is in base, whatever currency the request came in.
  const wanted = toBase(data, request.amount, money);
  // The ledger counts debits less credits, so credits of 40.005 come back as −40.005 and are
  // turned round.
  const available = unallocatedEarnings(data);
  // The screens show cents; whoever gives away all that they show gives away all there is.
  if (cents(wanted) > cents(available)) {
    // After losses the sum can be below 0; the message then says 0.
    throw conflict({
      en: `Only ${Math.max(cents(available), 0)} of the earnings are unallocated.`,
      ar: `الأرباح غير الموزعة: ${Math.max(cents(available), 0)} فقط.`,
    });
  }
  // Rounding lets a request exceed the earnings by part of a cent. With 40.005 available, 40.01
  // passes the check and 40.005 is moved, so the account ends at 0 and not below.
  const amount = Math.min(wanted, available);
  const allocation: StoredAllocation = {
    id: newId(data, 'allocation'),
    partnerId: partner.id,
    amount,
    notes: request.notes?.trim() || null,
    date: now,
  };
  data.allocations.push(allocation);
  addEntry(shop, `allocation:${allocation.id}`, {
    referenceType: 'SHAREHOLDER_RETAINED_EARNINGS_ALLOCATION',
    referenceId: allocation.id,
    lines: [
      debit('3200', amount, 'RetainedEarningsAllocationOut'),
      credit('3150', amount, 'RetainedEarningsAllocationIn', { shareholderId: partner.id }),
    ],
  });
}

export const earningsRoutes = [
  route(
    'POST',
    '/accounting/shareholders/:id/retained-earnings-allocation',
    {
      needs: ['ADMIN'],
      body: record<RetainedEarningsAllocationRequest>({
        amount: numFrom(0.01),
        currencyMode: currency,
        currencyRate: num,
        notes: optional(text),
      }),
    },
    (shop, call) => allocateEarnings(shop, call.id, call.body),
  ),
];
