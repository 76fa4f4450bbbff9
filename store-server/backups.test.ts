import { mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import { expect, it, onTestFinished, vi } from 'vitest';

import { Backups } from './backups.ts';
import { Caller, openStore } from './support/caller.ts';

function newFolder(): string {
  const folder = mkdtempSync(join(tmpdir(), 'store-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  return folder;
}

it('has made a copy when it answers, and none gives way to another', async () => {
  const folder = newFolder();
  const admin = await openStore({ dataFile: join(folder, 'store.db') });
  expect(await admin.get('/backup-settings')).toMatchObject({
    usingDefault: true,
    resolvedDirectory: join(folder, 'backups'),
    lastBackupAt: null,
  });

  const backupDirectory = join(folder, 'usb');
  // The folder does not exist yet: saving the setting creates it and takes the first copy before
  // the reply.
  const made = {
    backupDirectory,
    backupCheckNote: null,
    lastBackupAt: expect.stringContaining(admin.today()),
    lastBackupSizeBytes: expect.any(Number),
  };
  // Saving the same folder again makes a second copy beside the first.
  for (const count of [1, 2]) {
    expect(await admin.put('/backup-settings', { backupDirectory })).toMatchObject(made);
    expect(readdirSync(backupDirectory)).toHaveLength(count);
  }
  expect(await admin.get('/backup-settings')).toMatchObject(made);

  writeFileSync(join(folder, 'file'), '');
  // The first is no whole path; the second is a file, where no folder can be made.
  for (const wrong of ['backups', join(folder, 'file')]) {
    const reply = await admin.send('PUT', '/backup-settings', { backupDirectory: wrong });
    expect(reply.status, wrong).toBe(400);
  }
});

it('does not take the copies of another store for its own', async () => {
  const folder = newFolder();
  const backupDirectory = join(folder, 'usb');
  const old = await openStore({ dataFile: join(folder, 'old.db') });
  await old.put('/backup-settings', { backupDirectory });
  // The shop moves to another computer, and the old one is still on.
  const moved = await openStore({ dataFile: join(folder, 'new.db') });
  await moved.upload('/admin/database/restore', await old.download('/admin/database/export'));
  // The restored data brought the old store's sign-in along, so its token opens the new store.
  const owner = new Caller(moved.store, old.token);
  // The chosen folder came with the data too, but file names carry a mark made from the data
  // file's path. The copy of old.db is therefore not counted for new.db.
  expect(await owner.get('/backup-settings')).toMatchObject({
    backupDirectory,
    lastBackupAt: null,
  });
});

it('says what is wrong with the copies, and tries again', async () => {
  const folder = newFolder();
  const chosen = join(folder, 'usb');
  const pack = vi.fn(async (file: string) => writeFileSync(file, 'copy'));
  // With endless room, no note about a nearly full disk gets in the way of the others.
  let room = Infinity;
  const backups = new Backups(
    join(folder, 'store.db'),
    pack,
    () => undefined,
    async () => room,
  );
  const isNoted = async (words: string) =>
    expect(await backups.note(chosen)).toMatchObject({ en: expect.stringContaining(words) });

  await isNoted('folder could not be found');
  // The try fails, and no folder is made in place of the missing one.
  await backups.takeIfDue(chosen);
  expect(readdirSync(folder)).toEqual([]);

  mkdirSync(chosen);
  pack.mockRejectedValueOnce(Object.assign(new Error(), { code: 'ENOSPC' }));
  // The failure above has started a pause, which holds back takeIfDue but not take.
  await backups.take(chosen);
  await isNoted('the disk is full');

  // Asked from within the packing, the only time at which the note says that a copy is running.
  pack.mockImplementationOnce(async (file) => {
    await isNoted('still being made');
    writeFileSync(file, 'copy');
  });
  await backups.take(chosen);
  expect(await backups.note(chosen)).toBeNull();
  // Today's copy is there, so no second one is made.
  await backups.takeIfDue(chosen);
  expect(readdirSync(chosen)).toHaveLength(1);

  // Room for 16 bytes and a last copy of 4 leave 4 more, fewer than the 10 from which on the note
  // is silent.
  room = 4 * 'copy'.length;
  await isNoted('still fit: 4');
});

it('plays a cloud drive only where that was asked for, and reports no copy that is not there', async () => {
  const folder = newFolder();
  const admin = await openStore({ dataFile: join(folder, 'store.db') });
  const drive = '/backup/google-drive';
  // Without the variable set below there is no drive to connect to.
  expect((await admin.send('POST', `${drive}/connect`)).status).toBe(409);

  vi.stubEnv('STORE_DRIVE', 'sample');
  onTestFinished(() => void vi.unstubAllEnvs());
  const { consentUrl } = await admin.post(`${drive}/connect`);
  expect(await admin.post(`${drive}/backup-now`)).toMatchObject({ success: false });
  const page = await (await fetch(consentUrl)).text();
  expect(page).toContain('Nothing leaves this computer.');
  // A wrong code must not connect; only the unchanged address does.
  await fetch(consentUrl.replace('code=', 'code=x'), { method: 'POST' });
  expect(await admin.get(`${drive}/status`)).toMatchObject({ connected: false });
  await fetch(consentUrl, { method: 'POST' });
  expect(await admin.get(`${drive}/status`)).toMatchObject({
    connected: true,
    lastBackupStatus: null,
  });

  expect(await admin.post(`${drive}/backup-now`)).toMatchObject({ success: true });
  expect(readdirSync(join(folder, 'sample-drive'))).toHaveLength(1);
  expect(await admin.get(`${drive}/status`)).toMatchObject({ lastBackupStatus: 'SUCCESS' });
  await admin.post(`${drive}/disconnect`);
  expect(await admin.get(`${drive}/status`)).toMatchObject({ connected: false });
});
