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
