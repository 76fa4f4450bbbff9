import type { AuditLogEntry } from '../../src/app/core/records/sales';
import { paged, route } from '../routes.ts';
import type { Shop } from '../shop.ts';

export interface AuditData {
  audit: StoredAuditEntry[];
}

interface StoredAuditEntry extends AuditLogEntry {
  entityType: 'Sale';
  entityId: number;
}

export const noAudit = (): AuditData => ({ audit: [] });

/** Remembers who did what to a sale. The page colours an entry by words inside `action`. */
export function auditSale(
  { data, now, user }: Shop,
  entityId: number,
  action: string,
  snapshot: AuditLogEntry['snapshot'],
): void {
  const { username } = user;
  data.audit.push({ entityType: 'Sale', entityId, createdAt: now, username, action, snapshot });
}

export const auditRoutes = [
  route('GET', '/audit-logs', { needs: ['ADMIN'] }, ({ data }, { query }) => {
    const entries = data.audit.filter(
      (each) =>
        each.entityType === query.text('entityType') && each.entityId === query.num('entityId'),
    );
    return paged(
      entries.toReversed(),
      query,
      20,
      ({ entityType: _, entityId: __, ...entry }): AuditLogEntry => entry,
    );
  }),
];
