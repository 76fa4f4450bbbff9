/*
 * Lets a browser read a barcode through a fake camera that plays a film of a sample label. The
 * film is made and the gallery application served once before the test, and the browser is told to
 * play the very path that was written to. The test then goes from blocked camera access through a
 * first scan to price checking, and ends back at the button that opened the dialog.
 */
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import { buildApp } from '../scripts/build.ts';
import { serveApp, type ServedApp } from '../scripts/serve-app.ts';
import { expectAccessible } from './support/accessibility.ts';
import { filmLabel } from './support/film.ts';
import { startIn } from './support/people.ts';
import { sampleLabels } from './support/sample-pages.ts';
import { expect, test } from './support/shop.ts';

const code = '6210001004128';
/**
 * The process id keeps runs that go on side by side from writing to the same film.
 */
const video = join(tmpdir(), `camera-${process.pid}.mjpeg`);

test.use({
  viewport: { width: 390, height: 844 },
  browserArgs: ['--use-fake-device-for-media-stream', `--use-file-for-fake-video-capture=${video}`],
});

let app: ServedApp;

test.beforeAll(async () => {
  await filmLabel(video, sampleLabels()[0]!.page);
  // Port 0 leaves the choice to the system; the number it picked is read from app.port below.
  app = await serveApp(buildApp('gallery'), 0);
});
test.afterAll(() => app.stop());

test('a phone reads the label that the shop has printed', async ({ page, context }) => {
  test.slow();
  const asked: string[] = [];
  // Listening starts before the first page is loaded, so the comparison of hosts further down
  // covers the loading as well.
  page.on('request', (request) => asked.push(new URL(request.url()).hostname));
  await startIn(page, 'en');
  await page.addInitScript(() => localStorage.setItem('tavro.cameraScan.keepScanning', 'true'));
  await page.goto(`http://localhost:${app.port}/#/gallery`);
  const open = page.getByRole('button', { name: 'Scan with camera' });
  const camera = page.getByRole('dialog');
  await open.click();

  // No permission has been given yet, so the refusal comes first, and the same dialog has to
  // recover once access is granted.
  await expect(camera).toContainText('Camera access blocked');
  await context.grantPermissions(['camera']);
  await camera.getByRole('button', { name: 'Try Again' }).click();
  // The first picture waits for the reader to load.
  await expect(camera).toContainText('Added to sale');
  // Asks for presence and not for visibility, as a status meant for screen readers need not be
  // seen.
  await expect(page.getByRole('status').filter({ hasText: code })).toBeAttached();
  // A till may reach its server and nothing beyond: the reader comes with the application.
  expect(new Set(asked)).toEqual(new Set(['localhost']));

  await camera.getByRole('radio', { name: 'Price check' }).press('Space');
  await expect(camera).toContainText('Price check only, not added');
  await expect(camera.getByRole('checkbox')).toBeHidden();
  await expectAccessible(page, '[role=dialog]');

  await page.keyboard.press('Escape');
  await expect(camera).toBeHidden();
  await expect(open).toBeFocused();
});
