import { amountText } from '../../src/app/core/money/amount-text.ts';
import type { CurrencyCode } from '../../src/app/core/records/values';
import type { AuditLogEntry } from '../../src/app/core/records/sales';
import { paged, route } from '../routes.ts';
import type { Shop } from '../shop.ts';
import { newId } from '../state.ts';
import { Table } from '../table.ts';

export interface AuditData {
  audit: Table<StoredAuditEntry>;
}

interface StoredAuditEntry extends AuditLogEntry {
  id: number;
  entityType: 'Sale';
  entityId: number;
}

export const noAudit = (): AuditData => ({
  audit: new Table<StoredAuditEntry>({ by: ['entityId'], also: ['entityType'] }),
});

/** A sum as the page shows it: that puts neither commas nor a currency to what it gets. */
export const auditedSum = (amount: number, currency: CurrencyCode): string =>
  amountText(amount, currency, currency === 'USD' ? 2 : 0, false);

/** Remembers who did what to a sale. The page colours an entry by words inside `action`. */
export function auditSale(
  { data, now: createdAt, user }: Shop,
  entityId: number,
  action: string,
  snapshot: AuditLogEntry['snapshot'],
): void {
  const { username } = user;
  const id = newId(data, 'audit');
  data.audit.append({ id, entityType: 'Sale', entityId, createdAt, username, action, snapshot });
}

export const auditRoutes = [
  route('GET', '/audit-logs', { needs: ['ADMIN'] }, ({ data }, { query }) => {
    const entityId = query.num('entityId') ?? 0;
    const entries = data.audit.where({ entityId, entityType: query.text('entityType') as 'Sale' });
    return paged(
      entries.reverse(),
      query,
      20,
      ({ id: _, entityType: __, entityId: ___, ...entry }): AuditLogEntry => entry,
    );
  }),
];
