/*
 * Serves the two routes that show and change the folder for backups. Both reply with the same
 * record, put together from the chosen folder and what the store's backups report about it. A
 * change is checked first, then stored, then followed by a backup, so the reply can already show
 * the new copy.
 */
import { setTimeout as sleep } from 'node:timers/promises';

import type { BackupSettings } from '../../src/app/core/records/settings';
import { optional, record, text } from '../fields.ts';
import { badRequest } from '../refusals.ts';
import { route, signedIn, type Call } from '../routes.ts';

export interface BackupData {
  /** Null: beside the data. */
  backupFolder: { chosen: string | null };
}

export const noBackups = (): BackupData => ({ backupFolder: { chosen: null } });

/** The page gives up after a minute. */
const longestWaitMs = 30_000;

async function settings(
  { chosen }: BackupData['backupFolder'],
  { store: { backups }, language }: Pick<Call, 'store' | 'language'>,
): Promise<BackupSettings> {
  const last = await backups?.last(chosen);
  const note = await backups?.note(chosen);
  return {
    backupDirectory: chosen,
    usingDefault: chosen === null,
    resolvedDirectory: backups?.folder(chosen) ?? '',
    backupCheckNote: note?.[language] ?? null,
    locationLocked: false,
    lastBackupAt: last?.at ?? null,
    lastBackupSizeBytes: last?.sizeBytes ?? null,
  };
}

const body = record({ backupDirectory: optional(text) });

export const backupRoutes = [
  route('GET', '/backup-settings', signedIn, ({ data }, call) => settings(data.backupFolder, call)),

  route('PUT', '/backup-settings', { needs: ['ADMIN'], body, whole: true }, async (_shop, call) => {
    // Blank input such as "  " trims to "" and becomes null, so clearing the field goes back to
    // the default.
    const chosen = call.body.backupDirectory?.trim() || null;
    const { backups } = call.store;
    try {
      // A store without a data file keeps nothing, and no copies either.
      await backups!.check(backups!.folder(chosen));
    } catch {
      throw badRequest({
        en: 'No backup can be written to this folder.',
        ar: 'لا يمكن حفظ نسخة احتياطية في هذا المجلد.',
      });
    }
    // Comes after the check, so a refused folder leaves the earlier choice in place.
    call.change(({ data }) => {
      data.backupFolder = { chosen };
    });
    // Race doesn't cancel the loser: a slow backup runs on after the reply. With ref false the
    // timer doesn't keep the process alive.
    await Promise.race([backups!.take(chosen), sleep(longestWaitMs, undefined, { ref: false })]);
    return settings({ chosen }, call);
  }),
];
