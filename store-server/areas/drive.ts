import type { GoogleDriveStatus } from '../../src/app/core/records/settings';
import { conflict } from '../refusals.ts';
import { anyone, Download, route } from '../routes.ts';
import type { Shop } from '../shop.ts';

export interface DriveData {
  /** Null while no account is linked. */
  drive: { lastUploadAt: string | null } | null;
}

export const noDrive = (): DriveData => ({ drive: null });

/** With STORE_DRIVE=sample a cloud drive is played: everything can be tried, and nothing is uploaded. */
const isPlayed = (): boolean => process.env['STORE_DRIVE'] === 'sample';

function mustBePlayed(): void {
  if (!isPlayed())
    throw conflict({
      en: 'This store server has no cloud drive.',
      ar: 'لا يوجد تخزين سحابي على هذا الخادم.',
    });
}

const path = '/backup/google-drive';
const admin = { needs: ['ADMIN' as const] };

export const driveRoutes = [
  route('GET', `${path}/status`, admin, ({ data: { drive } }): GoogleDriveStatus => {
    const lastBackupAt = drive?.lastUploadAt ?? null;
    return {
      connected: isPlayed() && drive !== null,
      accountEmail: drive && 'played@drive.example',
      lastBackupAt,
      lastBackupStatus: lastBackupAt === null ? null : 'SUCCESS',
      reconnectNeeded: false,
      reconnectMessage: null,
      lastErrorMessage: null,
    };
  }),

  route('POST', `${path}/connect`, admin, ({ data }, { port }) => {
    mustBePlayed();
    data.drive = { lastUploadAt: null };
    return { consentUrl: `http://localhost:${port}/api${path}/consent` };
  }),

  route(
    'GET',
    `${path}/consent`,
    anyone,
    () =>
      new Download(
        null,
        'text/html; charset=utf-8',
        '<!doctype html><title>Drive</title><p>This drive is played. Nothing leaves this computer.</p>',
      ),
  ),

  route('POST', `${path}/disconnect`, admin, ({ data }) => {
    data.drive = null;
  }),

  route('POST', `${path}/backup-now`, admin, ({ data, now }: Shop) => {
    mustBePlayed();
    data.drive = { lastUploadAt: now };
    return { success: true, message: 'This drive is played: nothing was uploaded.' };
  }),
];
