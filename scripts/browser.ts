import { spawnSync } from 'node:child_process';
import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';

/** Draws no window, which takes a third of the work, but knows no service workers and no second start. */
const windowless = 'chromium-headless-shell';
const whole = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

function onPath(names: string[]): string | undefined {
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

/** A Chromium for the browser tests: the setting CHROMIUM, else the quickest one on the path. */
export function findBrowser(): string | undefined {
  return process.env['CHROMIUM'] || onPath([windowless, ...whole]);
}

/** One as people have it, for tests of what it keeps on the device. */
export function findWholeBrowser(): string | undefined {
  return process.env['CHROMIUM'] || onPath(whole);
}

/** Both, installed first where the machine has none and lets us. */
export function ensureBrowser(): string {
  if (!findWholeBrowser() && process.getuid?.() === 0) {
    console.log('Installing Chromium…');
    const quiet = { stdio: ['ignore', 'ignore', 'inherit'] as ('ignore' | 'inherit')[] };
    spawnSync('apt-get', ['update', '-qq'], quiet);
    spawnSync('apt-get', ['install', '-y', '-qq', 'chromium', 'fonts-noto-core'], quiet);
    // Not every release has it, and the tests pass without.
    spawnSync('apt-get', ['install', '-y', '-qq', windowless], { stdio: 'ignore' });
  }
  const installed = findWholeBrowser() && findBrowser();
  if (installed) return installed;
  throw new Error('No Chromium found. Install one, or name its path in the setting CHROMIUM.');
}
