/*
 * Keeps the partners, their shares over time and the reading of their capital from the ledger.
 * Share changes pass through setShare, which writes the periods that sharesOn later searches for a
 * given day. Capital is never stored with a partner: it is summed from ledger lines whenever a
 * reply is built, and blanked for users without the accounting right. The whole roster is saved at
 * once, because the limit of 100 percent concerns all active partners together.
 */
import type {
  OwnershipPeriod,
  Shareholder,
  ShareholderRosterRow,
} from '../../../src/app/core/records/equity';
import { bool, id, list, numFrom, optional, record, text } from '../../fields.ts';
import type { LedgerEntry } from '../../ledger-lines.ts';
import { addDays, baseCurrency, cents, fromBase, round, sum } from '../../money.ts';
import { badRequest } from '../../refusals.ts';
import { Edited } from '../../revisions.ts';
import { find, route, type Query } from '../../routes.ts';
import { today, type Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { mayDo } from '../permissions.ts';
import type { StoredAllocation } from './earnings.ts';

export interface PartnerData {
  partners: StoredPartner[];
  allocations: StoredAllocation[];
}

export interface StoredPartner {
  id: number;
  name: string;
  /**
   * The share as last entered, kept while the partner is inactive. What counted on a given day
   * stands in the periods, where an inactive partner has 0.
   */
  ownershipPercentage: number;
  active: boolean;
  /** Newest first. */
  periods: OwnershipPeriod[];
}

export const noPartners = (): PartnerData => ({ partners: [], allocations: [] });

/** The partner's capital, and his share in the earnings of closed years. */
const capitalAccounts = ['3150', '3200'];

export interface CapitalMovement {
  entry: LedgerEntry;
  /** Above 0 it raised the capital. */
  base: number;
}

/** The days of a statement; a missing end is open. */
export const wholeDays = (query: Query): [from: string, to: string] => [
  query.day('from') ?? '',
  query.day('to') ?? '~',
];

/**
 * An entry can hold lines of other partners and accounts, so its lines are filtered again. Each
 * matching line is one movement, and an entry may therefore appear more than once. A credit of 100
 * gives 100, a debit of 30 gives -30.
 */
export const capitalMovements = (data: StoreData, partnerId: number): CapitalMovement[] =>
  data.ledger
    .where({ shareholderId: partnerId })
    .flatMap((entry) =>
      entry.lines
        .filter(
          (line) => line.shareholderId === partnerId && capitalAccounts.includes(line.accountCode),
        )
        .map((line) => ({ entry, base: line.creditAmount - line.debitAmount })),
    );

function capitalOf(data: StoreData, partnerId: number) {
  const movements = capitalMovements(data, partnerId);
  const currencies = new Set(
    movements.map(({ entry }) => entry.currencyMode ?? baseCurrency(data)),
  );
  // A currency is named when there is exactly one. A partner without movements has none and still
  // is not mixed; with two or more there is no native amount, and the mixed flag says why.
  const [currency] = currencies.size === 1 ? currencies : [];
  // Each movement is converted at the rate of its own entry, or 1 where none was noted, so a later
  // rate leaves the native amount as it was.
  const native = currency
    ? sum(movements, ({ entry, base }) =>
        fromBase(data, base, { currencyMode: currency, currencyRate: entry.currencyRate ?? 1 }),
      )
    : null;
  return {
    capitalBalance: sum(movements, ({ base }) => base),
    nativeCapitalBalanceAmount: native === null ? null : cents(native),
    nativeCapitalBalanceCurrency: currency ?? null,
    capitalBalanceMixed: currencies.size > 1,
  };
}

const hiddenCapital = {
  capitalBalance: null,
  nativeCapitalBalanceAmount: null,
  nativeCapitalBalanceCurrency: null,
  capitalBalanceMixed: false,
};

function partnerReply({ data, user }: Shop, partner: StoredPartner): Shareholder {
  const { id, name, ownershipPercentage, active } = partner;
  // The ledger is not read at all for a user who may not see the capital.
  const capital = mayDo(user, ['PAGE_ACCOUNTING']) ? capitalOf(data, id) : hiddenCapital;
  return { id, name, ownershipPercentage, active, ...capital };
}

const roster = (shop: Shop): Shareholder[] =>
  shop.data.partners.map((partner) => partnerReply(shop, partner));

/** Begins a new ownership period when the partner's share or activity differs from before. */
function setShare(shop: Shop, partner: StoredPartner, share: number, active: boolean): void {
  const day = today(shop);
  const [present, ...earlier] = partner.periods;
  partner.ownershipPercentage = share;
  partner.active = active;
  const ownershipPercentage = active ? share : 0;
  // Saving an unchanged roster adds no periods. The fields above are set first because the entered
  // share of an inactive partner can change while his period stays at 0.
  if (present?.ownershipPercentage === ownershipPercentage) return;
  // Several changes on one day are one.
  const before =
    !present || present.validFrom === day
      ? earlier
      : [{ ...present, validTo: addDays(day, -1) }, ...earlier];
  // A share of 100 held since 2025-03-01 and changed to 60 on 2025-12-31 ends on 2025-12-30, and
  // the new period goes in front with an open end. A period begun the same day is replaced
  // instead.
  partner.periods = [{ ownershipPercentage, validFrom: day, validTo: null }, ...before];
}

/** Who held a share when a day ended, and how much of the business it was. */
export const sharesOn = (
  data: StoreData,
  day: string,
): { partner: StoredPartner; ownershipPercentage: number }[] =>
  data.partners.flatMap((partner) => {
    // Periods stand newest first, so the first one begun by that day is the one that held when it
    // ended. Reversing the order would find the oldest share.
    const held = partner.periods.find(({ validFrom }) => validFrom <= day);
    const ownershipPercentage = held?.ownershipPercentage ?? 0;
    return ownershipPercentage > 0 ? [{ partner, ownershipPercentage }] : [];
  });

/**
 * Does not add up the shares: saveRoster has done so before, and the default owner is added when
 * nobody is active.
 */
export function addPartner(shop: Shop, name: string, share: number, active = true): StoredPartner {
  const partner: StoredPartner = {
    id: newId(shop.data, 'partner'),
    name,
    ownershipPercentage: share,
    active,
    periods: [],
  };
  // The list of periods is still empty here, so this writes the first one, with 0 for an inactive
  // partner.
  setShare(shop, partner, share, active);
  shop.data.partners.push(partner);
  return partner;
}

/** The rows need not be the whole roster: inactive partners missing from them stay as they are. */
export function saveRoster(shop: Shop, rows: ShareholderRosterRow[]): void {
  // Names, total and ids are all checked before the first change, so a refused roster leaves the
  // partners untouched.
  const { data } = shop;
  if (rows.some((row) => !row.name.trim()))
    throw badRequest({ en: 'Every partner needs a name.', ar: 'أدخل اسم كل شريك.' });
  const shares = sum(rows, (row) => (row.active ? row.ownershipPercentage : 0));
  // Three shares of 33.334 make 100.002, which rounds to 100 and passes. Less than 100 is accepted
  // too.
  if (round(shares, 2) > 100)
    throw badRequest({
      en: 'The shares add up to more than 100 percent.',
      ar: 'مجموع الحصص أكثر من 100%.',
    });
  // Runs parallel to the rows and is read by index below; a row without an id leaves an empty
  // place, which means a new partner.
  const named = rows.map((row) => row.id && find(data.partners, row.id, 'Partner'));

  // Who was there at the end of a year has earned a share of it, whenever that year is closed.
  const hasEarned = ({ periods }: StoredPartner) =>
    periods.some(({ validFrom }) => validFrom.slice(0, 4) < today(shop).slice(0, 4));
  // Active partners missing from the rows leave. This has to come before the rows are applied, or
  // partners just added would count as missing and be removed again.
  for (const partner of data.partners.filter((each) => each.active && !named.includes(each))) {
    // Whoever held a period from an earlier year or moved money is switched off but kept, since
    // sharesOn and the ledger still refer to him. Others go together with their history.
    if (hasEarned(partner) || capitalMovements(data, partner.id).length > 0) {
      setShare(shop, partner, partner.ownershipPercentage, false);
    } else {
      data.partners = data.partners.filter((each) => each !== partner);
    }
  }
  rows.forEach(({ name, ownershipPercentage, active }, index) => {
    const partner = named[index];
    if (!partner) return void addPartner(shop, name, ownershipPercentage, active);
    partner.name = name;
    return setShare(shop, partner, ownershipPercentage, active);
  });
}

/** Their shares belong together, so there is one revision for all partners. */
const partners = new Edited('partners', { read: roster, param: null });

const rosterRow = record<ShareholderRosterRow>({
  id: optional(id),
  // Kept character for character: a wizard finds its new partner by the name.
  name: text,
  ownershipPercentage: numFrom(0, 100),
  active: bool,
});

export const partnerRoutes = [
  route('GET', '/accounting/shareholders', { gives: partners }, roster),
  route(
    'PUT',
    '/accounting/shareholders',
    { needs: ['ADMIN'], body: list(rosterRow), gives: partners, edits: partners },
    (shop, call) => {
      saveRoster(shop, call.body);
      return roster(shop);
    },
  ),
  route(
    'POST',
    '/accounting/shareholders/default-owner',
    { needs: ['PAGE_ACCOUNTING'] },
    (shop) => {
      // Partners who are all inactive do not count as an owner, so a new one is added beside them.
      const owner = shop.data.partners.find((partner) => partner.active);
      return partnerReply(shop, owner ?? addPartner(shop, 'Owner', 100));
    },
  ),
  route(
    'GET',
    '/accounting/shareholders/:id/ownership-history',
    { needs: ['ADMIN'] },
    ({ data }, call) => find(data.partners, call.id, 'Partner').periods,
  ),
];
