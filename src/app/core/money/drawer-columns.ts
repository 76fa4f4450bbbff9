import type { TextKey } from '../i18n/dictionary';
import type { CashDrawerRow } from '../records/cash';

/** An amount in the currency of its row. */
interface DrawerFigure {
  amount: number;
  sign?: '+' | '−';
  tone?: 'up' | 'down' | 'care';
}

interface DrawerColumn {
  label: TextKey;
  hint?: TextKey;
  /** Null where nothing moved. What the row leaves out is 0. */
  figure: (row: Partial<CashDrawerRow>) => DrawerFigure | null;
  /** Comes with the first amount in one of these; without it the column is always there. */
  onlyWith?: (keyof CashDrawerRow)[];
}

/** Less than this is a remainder of the arithmetic, no money. */
const NO_MONEY = 0.0001;

const cameIn = (amount: number): DrawerFigure | null => (amount > 0 ? { amount, sign: '+' } : null);
const wentOut = (amount: number): DrawerFigure | null =>
  amount > 0 ? { amount, sign: '−' } : null;

/** What may go either way. */
function balance(amount: number): DrawerFigure | null {
  if (amount > NO_MONEY) return { amount, sign: '+', tone: 'up' };
  return amount < -NO_MONEY ? { amount: -amount, sign: '−', tone: 'care' } : null;
}

const columns: DrawerColumn[] = [
  { label: 'collected', figure: ({ collected = 0 }) => ({ amount: collected }) },
  { label: 'refunded', figure: ({ refunded = 0 }) => ({ amount: refunded, tone: 'down' }) },
  {
    label: 'cashBookCashFromSales',
    hint: 'cashBookCashFromSalesTooltip',
    figure: ({ collected = 0, refunded = 0 }) => {
      const amount = collected - refunded;
      return amount < -NO_MONEY ? { amount, tone: 'down' } : { amount };
    },
  },
  {
    label: 'paymentsIn',
    hint: 'paymentsInTooltip',
    onlyWith: ['paymentsIn', 'paymentsOut'],
    figure: ({ paymentsIn = 0 }) => cameIn(paymentsIn),
  },
  {
    label: 'paymentsOut',
    hint: 'paymentsOutTooltip',
    onlyWith: ['paymentsIn', 'paymentsOut'],
    figure: ({ paymentsOut = 0 }) => wentOut(paymentsOut),
  },
  {
    label: 'drawerExchange',
    hint: 'drawerExchangeTooltip',
    onlyWith: ['exchangeIn', 'exchangeOut'],
    figure: ({ exchangeIn = 0, exchangeOut = 0 }) => balance(exchangeIn - exchangeOut),
  },
  {
    label: 'drawerBalanceRefunds',
    hint: 'drawerBalanceRefundsTooltip',
    onlyWith: ['clientCashRefunds', 'supplierCashRefunds'],
    figure: ({ clientCashRefunds = 0, supplierCashRefunds = 0 }) =>
      balance(supplierCashRefunds - clientCashRefunds),
  },
  {
    label: 'drawerDeposits',
    hint: 'drawerDepositsTooltip',
    onlyWith: ['deposits', 'withdrawals'],
    figure: ({ deposits = 0 }) => cameIn(deposits),
  },
  {
    label: 'drawerWithdrawals',
    hint: 'drawerWithdrawalsTooltip',
    onlyWith: ['deposits', 'withdrawals'],
    figure: ({ withdrawals = 0 }) => wentOut(withdrawals),
  },
  {
    label: 'cashOut',
    figure: ({ cashOut = 0, assetsBought = 0 }) => wentOut(cashOut - assetsBought),
  },
  {
    label: 'fixedAssetsTitle',
    onlyWith: ['assetsBought'],
    figure: ({ assetsBought = 0 }) => wentOut(assetsBought),
  },
  {
    label: 'purchases',
    // More came back than was paid on a day when goods only went back.
    figure: ({ purchases = 0 }) => (purchases < 0 ? cameIn(-purchases) : wentOut(purchases)),
  },
  {
    label: 'net',
    figure: ({ net = 0, cashOut = 0, purchases = 0, paymentsOut = 0 }) =>
      cashOut > 0 || purchases > 0 || paymentsOut > 0
        ? { amount: net, tone: 'care' }
        : { amount: net },
  },
];

/** The day's cash, one column for each way it moves. Where money is exchanged, that always has its own. */
export function drawerColumns(
  rows: readonly CashDrawerRow[],
  exchangesCurrency: boolean,
): DrawerColumn[] {
  return columns.filter(
    ({ label, onlyWith }) =>
      !onlyWith ||
      (label === 'drawerExchange' && exchangesCurrency) ||
      rows.some((row) => onlyWith.some((field) => Number(row[field]) > 0)),
  );
}
