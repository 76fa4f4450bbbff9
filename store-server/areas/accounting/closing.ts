/*
 * Closes a business year by bringing its result accounts to 0 and passing the net income on to the
 * partners. Preview and closing both start from closingOf, so they refuse the same years and work
 * with the same amounts. Only closeYear goes on to post the entry and add the year to closedYears.
 * That list makes years close in order, because closingOf insists on the earliest open year that
 * has entries.
 */
import type {
  PeriodClosePreview,
  PeriodCloseResult,
} from '../../../src/app/core/records/accounting';
import { addEntry } from '../../journals.ts';
import { credit, type LedgerLine } from '../../ledger-lines.ts';
import { cents, exact, round, sum } from '../../money.ts';
import { badRequest, conflict } from '../../refusals.ts';
import { today, type Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import { days, Span } from '../../table.ts';
import { accounts, isOfResult, turnoverIn, type Account } from './chart.ts';
import { sharesOn, type StoredPartner } from './partners.ts';

interface Share {
  partner: StoredPartner;
  ownershipPercentage: number;
  /**
   * Below 0 when the year ended with a loss.
   */
  amount: number;
}

/** What closing a year moves. */
interface Closing {
  /** Accounts that have something to be brought to 0, with their debits less credits. */
  open: { account: Account; turnover: number }[];
  /**
   * Above 0 for a profit, below 0 for a loss.
   */
  netIncome: number;
  shares: Share[];
  /** The part of the result that nobody holds a share in. */
  rest: number;
}

function closingOf(shop: Shop, year: number): Closing {
  const { data } = shop;
  if (!Number.isInteger(year) || year < 1)
    throw badRequest({ en: 'Which year is to be closed?', ar: 'اختر السنة المراد إقفالها.' });
  // The current year is refused too: on any day of 2026, 2025 is the latest that can be closed.
  if (year >= Number(today(shop).slice(0, 4))) {
    throw badRequest({ en: `The year ${year} has not ended yet.`, ar: `لم تنتهِ سنة ${year} بعد.` });
  }
  if (data.closedYears.includes(year))
    throw conflict({ en: `The year ${year} is already closed.`, ar: `سنة ${year} مقفلة من قبل.` });
  const period = days(`${year}-01-01`, `${year}-12-31`);
  if (!data.ledger.has({ entryDate: period })) {
    throw conflict({
      en: `Nothing was recorded in the year ${year}.`,
      ar: `لا توجد قيود في سنة ${year}.`,
    });
  }
  // Has to follow the two checks above. They make sure that there is an open year with entries,
  // without which the search would run out of entries and fail.
  const first = earliestOpenYear(data);
  if (first < year) {
    throw conflict({ en: `Close the year ${first} first.`, ar: `أقفل سنة ${first} أولاً.` });
  }
  const turnover = turnoverIn(data, period);
  const open = accounts
    .filter(isOfResult)
    .map((account) => ({ account, turnover: turnover.of(account.code) }))
    .filter((each) => each.turnover !== 0);
  // Turnovers are debits less credits, so the sign is turned: sales of −1000 and costs of 600 add
  // up to −400, a net income of 400.
  const netIncome = exact(-sum(open, (each) => each.turnover));
  return { open, netIncome, ...split(shop, year, netIncome) };
}

/** Of those with entries; there is one. */
function earliestOpenYear(data: StoreData): number {
  const oldest = { by: 'entryDate', direction: 'asc', skip: 0, take: 1 } as const;
  let year = 0;
  do {
    // Dates are compared as text, hence the four digits. With 2023 closed and entries in 2023 and
    // 2025, the first round finds 2023, the second looks from 2024 on and finds 2025.
    const later = new Span(String(year + 1).padStart(4, '0'), null);
    const [entry] = data.ledger.part({ entryDate: later }, oldest);
    year = Number(entry!.entryDate.slice(0, 4));
  } while (data.closedYears.includes(year));
  return year;
}

/** Whoever owned the business when the year ended has earned its result. */
function split(shop: Shop, year: number, netIncome: number): Pick<Closing, 'shares' | 'rest'> {
  const { data } = shop;
  const held = sharesOn(data, `${year}-12-31`);
  // If nobody held a share at the end of the year, those who hold one today take their place.
  const holders = held.length > 0 ? held : sharesOn(data, today(shop));
  let rest = netIncome;
  const shares = holders.map(({ partner, ownershipPercentage }): Share => {
    // Each share is rounded to cents, and the rest keeps track of what has not been given out. For
    // 100.01 at 33.33, 33.33 and 33.34 percent that is 33.33, 33.33 and 33.34, which leaves 0.01.
    const amount = cents((netIncome * ownershipPercentage) / 100);
    rest = exact(rest - amount);
    return { partner, ownershipPercentage, amount };
  });
  // Where everything has an owner, the last one takes what rounding leaves.
  const last = shares.at(-1);
  // Rounded, because percentages with decimals may not add up to exactly 100.
  const isWhole =
    round(
      sum(shares, (share) => share.ownershipPercentage),
      2,
    ) === 100;
  // With only 60 percent held, a net income of 1000 leaves a rest of 400 that stays without an
  // owner.
  if (!last || !isWhole) return { shares, rest };
  // Changes the object inside shares. In the example above the last share becomes 33.35.
  last.amount = exact(last.amount + rest);
  return { shares, rest: 0 };
}

export function previewClosing(shop: Shop, year: number): PeriodClosePreview {
  const { open, netIncome, shares } = closingOf(shop, year);
  return {
    fiscalYear: year,
    accountLines: open.map(({ account, turnover }) => ({
      accountCode: account.code,
      accountName: account.nameEn,
      balance: Math.abs(turnover),
      side: turnover > 0 ? 'DEBIT' : 'CREDIT',
    })),
    netIncome,
    shareholderShares: shares.map(({ partner, ownershipPercentage, amount }) => ({
      name: partner.name,
      ownershipPercentage,
      shareAmount: amount,
    })),
  };
}

const closingKeys: Partial<Record<Account['type'], string>> = {
  REVENUE: 'CloseRevenue',
  CONTRA_REVENUE: 'CloseContraRevenue',
  EXPENSE: 'CloseExpense',
};

/** Ends a year for good: its result moves to the owners, and nothing in it changes any more. */
export function closeYear(shop: Shop, year: number): PeriodCloseResult {
  const { data, now } = shop;
  const { open, netIncome, shares, rest } = closingOf(shop, year);
  const result = netIncome < 0 ? 'NetLoss' : 'NetIncome';
  const descriptionParam = String(year);
  // Crediting each account with its turnover brings it to 0. Those credits add up to minus the net
  // income, the shares and the rest to plus the net income, so the entry balances. The rest is
  // credited without a shareholder.
  addEntry(shop, `closing:${year}`, {
    entryDate: `${year}-12-31`,
    referenceType: 'PERIOD_CLOSE',
    referenceId: year,
    lines: [
      ...open.map(({ account, turnover }) =>
        credit(account.code, turnover, closingKeys[account.type]),
      ),
      ...shares.map(({ partner, amount }): LedgerLine =>
        credit('3200', amount, `${result}ShareForYear`, {
          descriptionParam,
          shareholderId: partner.id,
        }),
      ),
      credit('3200', rest, `${result}ForYear`, { descriptionParam }),
    ],
  });
  // Comes after the entry, so the year stays open if posting throws.
  data.closedYears.push(year);
  const closedAt = now.slice(0, 16).replace('T', ' ');
  return { fiscalYear: year, closedAt, netIncomeTransferred: netIncome };
}
