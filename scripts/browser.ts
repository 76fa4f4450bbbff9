import { spawnSync } from 'node:child_process';
import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';

/** The first draws no window at all, which takes a third of the work. */
const names = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
];

function onPath(): string | undefined {
  for (const name of names) {
    for (const folder of (process.env['PATH'] ?? '').split(delimiter)) {
      const file = join(folder, name);
      try {
        accessSync(file, constants.X_OK);
        return file;
      } catch {
        // Not here; the next folder may have it.
      }
    }
  }
  return undefined;
}

/** A Chromium for the browser tests: the setting CHROMIUM, else the first one on the path. */
export function findBrowser(): string | undefined {
  return process.env['CHROMIUM'] || onPath();
}

/** The same, installed first where the machine has none and lets us. */
export function ensureBrowser(): string {
  const found = findBrowser();
  if (found) return found;
  if (process.getuid?.() === 0) {
    console.log('Installing Chromium…');
    const quiet = { stdio: ['ignore', 'ignore', 'inherit'] as ('ignore' | 'inherit')[] };
    spawnSync('apt-get', ['update', '-qq'], quiet);
    // Not every release has the first.
    for (const browser of names.slice(0, 2)) {
      spawnSync('apt-get', ['install', '-y', '-qq', browser, 'fonts-noto-core'], quiet);
      if (findBrowser()) break;
    }
  }
  const installed = findBrowser();
  if (installed) return installed;
  throw new Error('No Chromium found. Install one, or name its path in the setting CHROMIUM.');
}
