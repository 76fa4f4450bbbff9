/*
 * Exports, restores and resets the whole database for administrators, and hands out the log to
 * those with the settings right. The work is done by the store; these routes name the downloads
 * and turn failures into answers.
 */
import { isFull, timeStamp } from '../files/disk.ts';
import { badRequest, notFound, Refusal } from '../refusals.ts';
import { Download, LargeDownload, route } from '../routes.ts';

const admin = { needs: ['ADMIN' as const], whole: true };

export const databaseRoutes = [
  route('GET', '/admin/database/export', admin, async (_shop, { store }) => {
    const { content, size } = await store.export();
    return new LargeDownload(`tavro-backup-${timeStamp()}.zip`, 'application/zip', content, size);
  }),

  route('GET', '/admin/database/export-log', { needs: ['PAGE_SETTINGS'] }, (_shop, { store }) => {
    const log = store.log();
    if (!log) throw notFound('Log file');
    return new Download(`tavro-backend-log-${timeStamp()}.log`, 'text/plain', log);
  }),

  route('POST', '/admin/database/restore', admin, async (_shop, { store, saveFile }) => {
    try {
      await store.restore(saveFile);
    } catch (error) {
      // A refusal has its own words, and a full disk is no fault of the file. Other errors are put
      // down to the backup.
      if (error instanceof Refusal || isFull(error)) throw error;
      throw badRequest({
        en: 'This is no backup of a store, or it is damaged. Nothing was changed.',
        ar: 'هذا الملف ليس نسخة احتياطية، أو أنه تالف. لم يتغيّر شيء.',
      });
    }
  }),

  route('POST', '/admin/database/reset', admin, async (_shop, { store, query }) => {
    // The flag is turned round: without it, reset is called with true.
    await store.reset(!query.flag('skipDemoReseed'));
  }),
];
