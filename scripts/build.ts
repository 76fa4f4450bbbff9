import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import {
  globSync,
  mkdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

import { type BuildStats, compressedBytes, missingTexts, Pieces } from './pieces.ts';

const root = fileURLToPath(new URL('..', import.meta.url));
const sources = ['src/**/*', 'public/**/*', '*.json', 'scripts/{build,pieces}.ts'];

/** What a till on a slow line waits for before it can sell. */
const tillLimit = 300_000;

/** `gallery` is what a shop gets and the page with all shared pieces, for its tests. */
const folders = { production: 'dist/app', hosted: 'dist/hosted', gallery: 'dist/gallery' };
export type BuildName = keyof typeof folders;

/** Builds the application unless nothing has changed since; returns its folder. */
export function buildApp(name: BuildName = 'production'): string {
  const folder = join(root, folders[name]);
  const marker = join(root, 'dist', `${name}.sources`);
  const present = fingerprint();
  const isBuilt = () => read(marker) === present && !!read(join(folder, 'index.html'));
  if (!isBuilt()) {
    alone(join(root, 'dist', `${name}.lock`), () => {
      if (!isBuilt()) build(name, folder);
      writeFileSync(marker, present);
    });
  }
  return folder;
}

/** Several tests may want the same build at once: one of them makes it, the others wait. */
function alone(lock: string, work: () => void): void {
  mkdirSync(dirname(lock), { recursive: true });
  for (;;) {
    try {
      writeFileSync(lock, String(process.pid), { flag: 'wx' });
      break;
    } catch {
      // Whoever was stopped in the middle has left it behind.
      if (!isRunning(Number(read(lock)))) rmSync(lock, { force: true });
      Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 200);
    }
  }
  try {
    work();
  } finally {
    rmSync(lock, { force: true });
  }
}

function isRunning(processId: number): boolean {
  try {
    return process.kill(processId, 0);
  } catch {
    return false;
  }
}

function build(name: BuildName, folder: string): void {
  const build = spawnSync('ng', ['build', '--stats-json', '--configuration', name], {
    cwd: root,
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  if (build.status !== 0) throw new Error(`The ${name} build failed.`);
  check(folder, name);
}

function check(folder: string, name: BuildName): void {
  const report = join(root, 'dist', `${name}.stats.json`);
  // Written beside what a shop gets, but not for it.
  renameSync(join(folder, 'browser-stats.json'), report);
  const pieces = new Pieces(JSON.parse(readFileSync(report, 'utf8')) as BuildStats);

  const page = readFileSync(join(folder, 'index.html'), 'utf8');
  const styles = [...page.matchAll(/href="([^"]+\.css)"/g)].map((match) => match[1]!);
  const bytes = compressedBytes(folder, new Set([...styles, ...pieces.start]));
  const size = `${Math.round(bytes / 1000)} kB`;
  // No shop gets the gallery, and its pieces weigh on its till.
  if (bytes > tillLimit && name !== 'gallery') {
    throw new Error(`The till needs ${size} of compressed script and styles; 300 kB is the limit.`);
  }
  console.log(`The till: ${size} of compressed script and styles.`);

  const missing = missingTexts(pieces);
  if (missing.length) {
    throw new Error(
      [
        'Some pages would show keys in place of texts. Let the page call `addTexts` with the area,',
        'or move a text that many pages share, or whose key also names a field, to core-texts.ts.',
        ...missing,
      ].join('\n'),
    );
  }
}

function fingerprint(): string {
  const hash = createHash('sha256');
  for (const file of globSync(sources, { cwd: root }).sort()) {
    const path = join(root, file);
    if (statSync(path).isFile()) hash.update(file).update(readFileSync(path));
  }
  return hash.digest('hex');
}

function read(file: string): string {
  try {
    return readFileSync(file, 'utf8');
  } catch {
    return '';
  }
}

if (import.meta.main) {
  try {
    buildApp(process.argv[2] as BuildName | undefined);
  } catch (error) {
    console.error((error as Error).message);
    process.exit(1);
  }
}
