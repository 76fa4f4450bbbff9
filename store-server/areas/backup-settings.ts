import type { BackupSettings } from '../../src/app/core/records/settings';
import { optional, record, text } from '../fields.ts';
import { badRequest } from '../refusals.ts';
import { route, signedIn, type WholeStore } from '../routes.ts';
import type { StoreData } from '../state.ts';

export interface BackupData {
  /** Null: beside the data. */
  backupFolder: { chosen: string | null };
}

export const noBackups = (): BackupData => ({ backupFolder: { chosen: null } });

function settings({ backupFolder }: StoreData, { backups }: WholeStore): BackupSettings {
  const { chosen } = backupFolder;
  const last = backups?.last(chosen) ?? null;
  return {
    backupDirectory: chosen,
    usingDefault: chosen === null,
    resolvedDirectory: backups?.folder(chosen) ?? '',
    backupCheckNote: null,
    locationLocked: false,
    lastBackupAt: last?.at ?? null,
    lastBackupSizeBytes: last?.sizeBytes ?? null,
  };
}

export const backupRoutes = [
  route('GET', '/backup-settings', signedIn, ({ data }, { store }) => settings(data, store)),

  route(
    'PUT',
    '/backup-settings',
    { needs: ['ADMIN'], body: record({ backupDirectory: optional(text) }) },
    ({ data }, { body, store }) => {
      const chosen = body.backupDirectory?.trim() || null;
      const { backups } = store;
      try {
        // A store without a data file keeps nothing, and no copies either.
        backups!.check(backups!.folder(chosen));
      } catch {
        throw badRequest('No backup can be written to this folder.');
      }
      data.backupFolder = { chosen };
      // Once this change is kept.
      setImmediate(() => backups!.take(chosen));
      return settings(data, store);
    },
  ),
];
