import type { CurrencyCode } from '../../../../core/records/values';
import type { Exchange, Standing, UnpaidInvoiceRow } from '../ledger-money';

/** Two decimals in both currencies. */
export function exchange(
  display: CurrencyCode,
  rate: number,
  base: CurrencyCode = 'USD',
): Exchange {
  return { base, display, rate, baseDecimals: 2, displayDecimals: 2 };
}

/** A balance in base; with a native amount it arose in that currency alone. */
export function owes(
  balance: number,
  native?: [number, CurrencyCode],
  balanceMixed = false,
): Standing {
  const [nativeBalanceAmount, nativeBalanceCurrency] = native ?? [null, null];
  const currencyMode = nativeBalanceCurrency ?? 'USD';
  const balanceByCurrency = [{ amount: nativeBalanceAmount ?? balance, currencyMode }];
  return { balance, balanceByCurrency, balanceMixed, nativeBalanceAmount, nativeBalanceCurrency };
}

/** Open since the day of its number. */
export function invoice(
  id: number,
  remaining: number,
  currencyMode: CurrencyCode | null = null,
  currencyRate: number | null = 1,
): UnpaidInvoiceRow {
  const date = `2027-01-0${id}T10:00:00`;
  return { id, date, remaining, totalAmount: 100, paidAmount: 0, currencyMode, currencyRate };
}
