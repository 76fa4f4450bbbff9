import type { TextKey } from '../../../../core/i18n/dictionary';
import type { AccountType, LedgerAccount } from '../../../../core/records/accounting';

/** One class of accounts, in the server's order. */
export interface CoaGroup {
  type: AccountType;
  labelKey: TextKey;
  rows: readonly LedgerAccount[];
}

export interface CoaNode {
  row: LedgerAccount;
  children: CoaNode[];
}

/** A row of the tree as it is drawn. */
export interface CoaRow {
  account: LedgerAccount;
  depth: number;
  /** Null where there is nothing to fold. */
  isOpen: boolean | null;
}

const classes: readonly Pick<CoaGroup, 'type' | 'labelKey'>[] = [
  { type: 'ASSET', labelKey: 'accAssets' },
  { type: 'LIABILITY', labelKey: 'accLiabilities' },
  { type: 'EQUITY', labelKey: 'accEquity' },
  { type: 'REVENUE', labelKey: 'accRevenue' },
  { type: 'EXPENSE', labelKey: 'accExpenses' },
];

/** Classes without accounts are left out; what reduces revenue stands with it. */
export function coaGroups(accounts: readonly LedgerAccount[]): CoaGroup[] {
  const classOf = ({ type }: LedgerAccount) => (type === 'CONTRA_REVENUE' ? 'REVENUE' : type);
  return classes
    .map((group) => ({ ...group, rows: accounts.filter((each) => classOf(each) === group.type) }))
    .filter(({ rows }) => rows.length > 0);
}

/** An account stands under its parent where that is in the same group. */
export function buildCoaTree(rows: readonly LedgerAccount[]): CoaNode[] {
  const nodes = new Map(rows.map((row) => [row.code, { row, children: [] } as CoaNode]));
  const roots: CoaNode[] = [];
  for (const node of nodes.values()) {
    const { code, parentCode } = node.row;
    const parent = parentCode === code ? undefined : nodes.get(parentCode ?? '');
    (parent?.children ?? roots).push(node);
  }
  return roots;
}

/** What is not folded away, from top to bottom. */
export function shownRows(
  nodes: readonly CoaNode[],
  collapsed: ReadonlySet<string>,
  depth = 0,
): CoaRow[] {
  return nodes.flatMap(({ row: account, children }) => {
    const isOpen = children.length > 0 ? !collapsed.has(account.code) : null;
    return [
      { account, depth, isOpen },
      ...(isOpen ? shownRows(children, collapsed, depth + 1) : []),
    ];
  });
}
