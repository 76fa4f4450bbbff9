import { localTime } from '../money.ts';
import { unzip, zipAside } from '../files/zip.ts';
import { badRequest, notFound } from '../refusals.ts';
import { Download, route } from '../routes.ts';

/** The one file in a backup. */
const content = 'store.db';

/** As much as a .zip can hold. */
const largestImage = 2 ** 32 - 1;

/** 20270131_090507 */
const stamp = (): string =>
  localTime(new Date()).slice(0, 19).replace(/[-:]/g, '').replace('T', '_');

/** A backup as people download it and bring it back. */
export const packBackup = (image: Uint8Array): Promise<Buffer> => zipAside({ [content]: image });

function unpackBackup(file: Uint8Array): Uint8Array {
  try {
    const image = unzip(file, [content], largestImage)[content];
    if (image) return image;
  } catch {
    // Said below.
  }
  throw badRequest('This is no backup of a store.');
}

export const databaseRoutes = [
  route('GET', '/admin/database/export', { needs: ['PAGE_SETTINGS'] }, async (_shop, { store }) => {
    const name = `tavro-backup-${stamp()}.zip`;
    return new Download(name, 'application/zip', await packBackup(await store.copy()));
  }),

  route('GET', '/admin/database/export-log', { needs: ['PAGE_SETTINGS'] }, (_shop, { store }) => {
    const log = store.log();
    if (!log) throw notFound('Log file');
    return new Download(`tavro-backend-log-${stamp()}.log`, 'text/plain', log);
  }),

  route(
    'POST',
    '/admin/database/restore',
    { needs: ['ADMIN'], upload: true, largestFile: 200, whole: true },
    (_shop, { store, file }) => {
      const image = unpackBackup(file);
      try {
        store.replace(image);
      } catch {
        throw badRequest('This backup cannot be read.');
      }
    },
  ),

  route(
    'POST',
    '/admin/database/reset',
    { needs: ['ADMIN'], whole: true },
    (_shop, { store, query }) => store.replace(store.beginning(!query.flag('skipDemoReseed'))),
  ),
];
