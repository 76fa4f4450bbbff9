import { isFull, timeStamp } from '../files/disk.ts';
import { badRequest, conflict, notFound, Refusal } from '../refusals.ts';
import { Download, LargeDownload, route } from '../routes.ts';

const admin = { needs: ['ADMIN' as const], whole: true };

/** Whoever has asked can make room on a full disk, and hears of it. */
async function withRoom<Result>(work: () => Promise<Result>): Promise<Result> {
  try {
    return await work();
  } catch (error) {
    if (!isFull(error)) throw error;
    throw conflict({
      en: 'There is not enough room on the disk of the store computer. Nothing was changed.',
      ar: 'لا يوجد مكان كافٍ على قرص حاسوب المحل. لم يتغيّر شيء.',
    });
  }
}

export const databaseRoutes = [
  route('GET', '/admin/database/export', admin, async (_shop, { store }) => {
    const { content, size } = await withRoom(() => store.export());
    return new LargeDownload(`tavro-backup-${timeStamp()}.zip`, 'application/zip', content, size);
  }),

  route('GET', '/admin/database/export-log', { needs: ['PAGE_SETTINGS'] }, (_shop, { store }) => {
    const log = store.log();
    if (!log) throw notFound('Log file');
    return new Download(`tavro-backend-log-${timeStamp()}.log`, 'text/plain', log);
  }),

  route('POST', '/admin/database/restore', admin, async (_shop, { store, saveFile }) => {
    try {
      await withRoom(() => store.restore(saveFile));
    } catch (error) {
      if (error instanceof Refusal) throw error;
      throw badRequest({
        en: 'This is no backup of a store, or it is damaged. Nothing was changed.',
        ar: 'هذا الملف ليس نسخة احتياطية، أو أنه تالف. لم يتغيّر شيء.',
      });
    }
  }),

  route('POST', '/admin/database/reset', admin, async (_shop, { store, query }) => {
    await withRoom(() => store.reset(!query.flag('skipDemoReseed')));
  }),
];
