import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { globSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { gzipSync } from 'node:zlib';

const root = fileURLToPath(new URL('..', import.meta.url));
const sources = ['src/**/*', 'public/**/*', '*.json', 'scripts/build.ts'];

/** What a till on a slow line waits for before it shows anything. */
const firstScreenLimit = 300_000;

/** `gallery` is what a shop gets and the page with all shared pieces, for its tests. */
const folders = { production: 'dist/app', hosted: 'dist/hosted', gallery: 'dist/gallery' };
export type BuildName = keyof typeof folders;

/** Builds the application unless nothing has changed since; returns its folder. */
export function buildApp(name: BuildName = 'production'): string {
  const folder = join(root, folders[name]);
  const marker = join(root, 'dist', `${name}.sources`);
  const present = fingerprint();
  if (read(marker) === present && read(join(folder, 'index.html'))) return folder;

  const build = spawnSync('ng', ['build', '--configuration', name], {
    cwd: root,
    stdio: 'inherit',
    shell: process.platform === 'win32',
  });
  if (build.status !== 0) throw new Error(`The ${name} build failed.`);
  checkFirstScreen(folder);
  writeFileSync(marker, present);
  return folder;
}

function checkFirstScreen(folder: string): void {
  const page = readFileSync(join(folder, 'index.html'), 'utf8');
  const files = new Set(
    [...page.matchAll(/(?:src|href)="([^"]+\.(?:js|css))"/g)].map((match) => match[1]!),
  );
  const bytes = [...files].reduce(
    (sum, file) => sum + gzipSync(readFileSync(join(folder, file))).length,
    0,
  );
  const size = `${Math.round(bytes / 1000)} kB`;
  if (bytes > firstScreenLimit) {
    throw new Error(
      `The first screen needs ${size} of compressed script and styles; 300 kB is the limit.`,
    );
  }
  console.log(`First screen: ${size} of compressed script and styles.`);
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
