/*
 * Tries backup, restore, reset and shutdown on real store servers, mostly through their HTTP
 * routes and partly by looking at the files they leave. Tests that need files work in a temporary
 * folder of their own. Several copy the data file at a chosen moment and open a second store on
 * the copy, which shows what a restart after a power cut would find. Client names tell the states
 * of a store apart, and client ids show whether a number was given twice.
 */
import fs, {
  copyFileSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { syncBuiltinESMExports } from 'node:module';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';

import { expect, it, onTestFinished, vi } from 'vitest';

import { unpackFile } from '../files/large-zip.ts';
import { unzip, zip } from '../files/zip.ts';
import { startStore } from '../store.ts';
import { Caller, openStore } from '../support/caller.ts';

/** What else happens when a file gets its next name. */
function afterRename(then: () => void): void {
  // Kept so that the real function can be called and put back.
  const { renameSync } = fs;
  const change = (to: typeof renameSync) => {
    fs.renameSync = to;
    // Carries the replaced function over to modules that imported renameSync by name; without it
    // they would go on calling the real one.
    syncBuiltinESMExports();
  };
  // The real function is put back first, so this happens for one rename only. The callback runs
  // after the rename, when the file already has its new name.
  change((from, to) => {
    change(renameSync);
    renameSync(from, to);
    then();
  });
}

function newFolder(): string {
  // A folder for each call, removed when the test ends, whether it passed or failed.
  const folder = mkdtempSync(join(tmpdir(), 'store-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  return folder;
}

const addClient = (admin: Caller, name: string) => admin.post('/clients', { name });
const clients = async (admin: Caller) =>
  (await admin.get('/clients')).map(({ name }: { name: string }) => name);
const takeBackup = (admin: Caller) => admin.download('/admin/database/export');
const restore = (admin: Caller, file: Uint8Array) =>
  admin.upload('/admin/database/restore', new Uint8Array(file));

it('brings a store back to its backup, keeps what was there, and gives no number twice', async () => {
  const folder = newFolder();
  const admin = await openStore({ dataFile: join(folder, 'store.db') });
  await addClient(admin, 'هدى');
  const backup = await takeBackup(admin);
  const { id: latest } = await addClient(admin, 'سامر');
  expect((await restore(admin, backup)).status).toBe(200);
  expect(await clients(admin)).toEqual(['هدى']);
  // The second client was added after the backup, so the restored data do not know its id. The
  // next client must still get a higher one.
  expect((await addClient(admin, 'ليلى')).id).toBe(latest + 1);

  // Another one must not cost the only copy of what was there first.
  expect((await restore(admin, backup)).status).toBe(200);
  // Log and lock files are beside the point here.
  const kept = readdirSync(folder).filter((name) => !/log|lock/.test(name));
  expect(kept).toEqual([
    expect.stringMatching(/^store-before-\d{8}_\d{6}\.db$/),
    expect.stringMatching(/^store-before-\d{8}_\d{6}\.db$/),
    'store.db',
    'store.db-wal',
  ]);
  // The first name belongs to the first restore, when both clients were still there. It is copied
  // without a write-ahead log, so the kept file has to be complete by itself.
  copyFileSync(join(folder, kept[0]!), join(folder, 'first.db'));
  const first = await openStore({ dataFile: join(folder, 'first.db') });
  expect(await clients(first)).toEqual(['هدى', 'سامر']);
});

it('gives no number twice either when the power fails as a backup takes its place', async () => {
  const folder = newFolder();
  const dataFile = join(folder, 'store.db');
  const admin = await openStore({ dataFile });
  const backup = await takeBackup(admin);
  const { id: latest } = await addClient(admin, 'سامر');
  const cut = join(folder, 'cut.db');
  // Copies the data file right after the first rename, as a power cut at that moment would leave
  // it. No log is copied with it, so the highest number given must already stand in the file
  // itself.
  afterRename(() => copyFileSync(dataFile, cut));
  expect((await restore(admin, backup)).status).toBe(200);
  expect((await addClient(await openStore({ dataFile: cut }), 'ليلى')).id).toBe(latest + 1);
});

it('leaves everything as it is when the backup is none, or the caller no administrator', async () => {
  const admin = await openStore();
  await addClient(admin, 'هدى');
  const backup = await takeBackup(admin);
  // The right to the settings page is not enough for export, restore or reset.
  const manager = await admin.withRights('PAGE_SETTINGS');
  expect((await manager.send('GET', '/admin/database/export')).status).toBe(403);
  expect((await restore(manager, backup)).status).toBe(403);
  expect((await manager.send('POST', '/admin/database/reset')).status).toBe(403);

  const notes = new TextEncoder().encode('notes');
  const data = unzip(backup)['store.db']!;
  // Overwrites 4096 bytes in the middle and leaves the beginning intact, so a look at the file
  // header would not be enough to refuse it.
  const damaged = data.slice().fill(7, data.length / 2, data.length / 2 + 4096);
  const files = {
    'no archive': notes,
    'an archive with something else': zip({ 'notes.txt': notes }),
    'notes by that name': zip({ 'store.db': notes }),
    'half a file': backup.subarray(0, backup.length / 2),
    'a database that was damaged before': zip({ 'store.db': damaged }),
  };
  for (const [what, file] of Object.entries(files)) {
    expect((await restore(admin, file)).status, what).toBe(400);
  }
  // None of the refused files, and none of the manager's attempts, may have touched the data.
  expect(await clients(admin)).toEqual(['هدى']);
});

it('takes nothing wrong out of a backup with one wrong bit, wherever it is', async () => {
  const folder = newFolder();
  const backup = await takeBackup(await openStore());
  const [archive, data] = [join(folder, 'backup.zip'), join(folder, 'store.db')];
  const unpack = async (file: Uint8Array) => {
    writeFileSync(archive, file);
    await unpackFile(archive, 'store.db', data);
    return readFileSync(data);
  };
  const last = backup.length - 1;
  // The first hundred places are spread over the file: if last were 10300, they would be 0, 100,
  // 200 and so on up to 9900. The second hundred are the first 40 bytes and the last 60.
  const places = [
    ...Array.from({ length: 100 }, (_, part) => Math.floor((last * part) / 103)),
    // What stands around the content.
    ...Array.from({ length: 100 }, (_, at) => (at < 40 ? at : last - at + 40)),
  ];
  // The undamaged backup has to unpack first. Below, a refusal counts as a pass, so an unpacker
  // that refused everything would go unnoticed without this check.
  const whole = await unpack(backup);
  expect(whole.subarray(0, 6).toString()).toBe('SQLite');
  // A damaged archive may be refused or may still give the right content. What fails the test is
  // wrong content handed out as good.
  for (const [index, place] of places.entries()) {
    const damaged = backup.slice();
    // Goes through the eight bits in turn: index 0 flips the lowest, index 7 the highest.
    damaged[place]! ^= 1 << (index % 8);
    // One in a thousand changes nothing: the same letters are copied from another place.
    const read = await unpack(damaged).catch(() => whole);
    expect(read.equals(whole), `byte ${place}`).toBe(true);
  }
});

it('copies one store or the other while all data are replaced', async () => {
  const folder = newFolder();
  const admin = await openStore({ dataFile: join(folder, 'store.db') });
  const backup = await takeBackup(admin);
  await addClient(admin, 'هدى');
  // Not awaited, so that the first copy is asked for while the restore is under way. The second is
  // asked for once it has finished.
  const replaced = restore(admin, backup);
  const copies = [takeBackup(admin), replaced.then(() => takeBackup(admin))];
  expect((await replaced).status).toBe(200);
  // Both copies are complete before the first is restored, so the checks do not disturb them.
  for (const copy of await Promise.all(copies)) {
    expect((await restore(admin, copy)).status).toBe(200);
    // The store before had one client, the backup has none. A copy may hold either state, but not
    // a mixture.
    expect([[], ['هدى']]).toContainEqual(await clients(admin));
  }
});

it('begins anew with an administrator, new numbers and without a log', async () => {
  const admin = await openStore();
  const backup = await takeBackup(admin);
  const { id: first } = await addClient(admin, 'هدى');
  const { id: latest } = await addClient(admin, 'ليلى');
  await admin.post('/admin/database/reset?skipDemoReseed=true');
  const again = await admin.signIn('admin', 'admin1234');
  expect(await clients(again)).toEqual([]);
  expect((await again.send('GET', '/admin/database/export-log')).status).toBe(404);
  // After a reset the ids start over, so this client gets the one that the first client had.
  expect((await addClient(again, 'سامر')).id).toBe(first);

  // It was a mistake: papers with the numbers from before are in people's hands.
  await restore(again, backup);
  // The highest id from before the reset is in neither the backup nor the reset store, yet it
  // still counts. If the first two clients had 1 and 2, the reset store gives 1 again, and after
  // the restore the next is 3.
  expect((await addClient(admin, 'ريم')).id).toBe(latest + 1);
});

it('leaves a running store alone when it is started a second time', async () => {
  const dataFile = join(newFolder(), 'store.db');
  await openStore({ dataFile });
  // Stands for work that the running store has not finished. A second start must be refused before
  // it clears such leftovers away.
  const running = `${dataFile}-unfinished-1`;
  mkdirSync(running);
  await expect(openStore({ dataFile })).rejects.toThrow('Another store server is running');
  expect(existsSync(running)).toBe(true);
});

it('gives up what it is copying and bringing back when it is told to stop, and leaves nothing of it', async () => {
  const folder = newFolder();
  // Started directly, because the test needs the store itself to stop it. Port 0 lets the system
  // choose a free one.
  const store = await startStore({ port: 0, dataFile: join(folder, 'store.db'), start: 'sample' });
  const admin = await new Caller(store, '').signIn('admin', 'admin1234');
  const backup = await takeBackup(admin);
  // Keeps the output quiet and records it: stopping in the middle of work must not be reported as
  // an error.
  const trace = vi.spyOn(console, 'error').mockReturnValue();
  // Stopping may cut these requests off. allSettled accepts that and handles their rejections from
  // the start.
  const ended = Promise.allSettled([
    restore(admin, backup),
    admin.put('/backup-settings'),
    takeBackup(admin),
  ]);
  // Gives the requests time to get under way, so that the stop meets work in progress.
  await sleep(50);
  await store.stop();
  expect(trace).not.toHaveBeenCalled();
  // Looks into subfolders too, since unfinished copies may lie deeper.
  const left = readdirSync(folder, { recursive: true }).map(String);
  expect(left.filter((name) => /unfinished|wal|part/.test(name))).toEqual([]);
  await ended;
});

it('takes a copy that was put in the place of a killed server’s data for itself', async () => {
  const folder = newFolder();
  const admin = await openStore({ dataFile: join(folder, 'store.db') });
  const backup = await takeBackup(admin);
  await addClient(admin, 'هدى');
  // As a power cut would leave it: the newest changes lie in the log.
  const files = ['store.db', 'store.db-wal'];
  // Both folders get the data file with its log while the store is still open, so nothing has been
  // tidied up by closing it.
  const [cut, unpacked] = ['cut', 'unpacked'].map((name) => {
    mkdirSync(join(folder, name));
    for (const file of files) copyFileSync(join(folder, file), join(folder, name, file));
    return join(folder, name, 'store.db');
  }) as [string, string];
  expect(await clients(await openStore({ dataFile: cut }))).toEqual(['هدى']);
  // Replaces the data file alone and leaves the old log beside it. Its changes belong to other
  // data, so the client recorded there must not appear.
  writeFileSync(unpacked, unzip(backup)['store.db']!);
  expect(await clients(await openStore({ dataFile: unpacked }))).toEqual([]);
});
