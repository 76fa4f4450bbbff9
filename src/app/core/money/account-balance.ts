import { roundTo } from '../numbers/numbers';
import type { Account } from '../records/accounts';
import type { CurrencyCode } from '../records/values';
import { convert } from './conversion';

/** The currency that a balance is wanted in, the books' own, and pounds per dollar. */
interface Wanted {
  currency: CurrencyCode;
  base: CurrencyCode;
  rate: number;
}

type Balance = Pick<Account, 'balance'> & Partial<Pick<Account, 'balanceByCurrency'>>;

/**
 * What is owed on an account, as a sale or a purchase counts it: what is kept in its currency counts in
 * full, whatever that is worth by now. Below 0 it is a credit.
 */
export function balanceIn(
  { balance, balanceByCurrency }: Balance,
  { currency, base, rate }: Wanted,
): number {
  if (currency === base || !balanceByCurrency) return convert(balance, base, currency, rate);
  return balanceByCurrency.reduce(
    (sum, { amount, currencyMode }) => sum + convert(amount, currencyMode, currency, rate),
    0,
  );
}

/** The same of a credit that the server has just told, in base; the account may be older. */
export function creditIn(credit: number, account: Balance | null, wanted: Wanted): number {
  const isCurrent = !!account && roundTo(account.balance + credit, 2) === 0;
  return isCurrent
    ? Math.max(-balanceIn(account, wanted), 0)
    : convert(credit, wanted.base, wanted.currency, wanted.rate);
}
