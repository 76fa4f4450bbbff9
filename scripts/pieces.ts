import { globSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { gzipSync } from 'node:zlib';

const root = fileURLToPath(new URL('..', import.meta.url));
const textFolder = 'src/app/core/i18n/';

/** What the build tells of its files, as far as it is asked. */
export interface BuildStats {
  outputs: Record<
    string,
    {
      entryPoint?: string;
      imports: { path: string; kind: string }[];
      inputs: Record<string, unknown>;
    }
  >;
}

/** What loads together when the application starts, a page opens or a dialog appears. */
export class Pieces {
  private readonly outputs: BuildStats['outputs'];
  /** The script files that are there before anything shows: with the till, which most people open first. */
  readonly start: Set<string>;

  constructor({ outputs }: BuildStats) {
    this.outputs = outputs;
    this.start = this.withImports(this.fileOf('src/main.ts'));
  }

  /** The names of all pieces that load by themselves. */
  get entries(): string[] {
    return Object.values(this.outputs).flatMap(({ entryPoint = '' }) =>
      /^src\/app\/.*(?<!worker)\.ts$/.test(entryPoint) ? [entryPoint] : [],
    );
  }

  /** The script files that the application and this piece need. */
  filesFor(entry: string): Set<string> {
    return new Set([...this.start, ...this.withImports(this.fileOf(entry))]);
  }

  sourcesFor(entry: string): string[] {
    return [...this.filesFor(entry)].flatMap((file) => Object.keys(this.outputs[file]!.inputs));
  }

  private fileOf(entry: string): string {
    const file = Object.keys(this.outputs).find(
      (name) => name.endsWith('.js') && this.outputs[name]!.entryPoint === entry,
    );
    if (!file) throw new Error(`The build holds no ${entry}.`);
    return file;
  }

  private withImports(file: string, found = new Set<string>()): Set<string> {
    if (found.has(file)) return found;
    found.add(file);
    for (const { path, kind } of this.outputs[file]!.imports) {
      if (kind === 'import-statement' && path in this.outputs) this.withImports(path, found);
    }
    return found;
  }
}

export function compressedBytes(folder: string, files: Iterable<string>): number {
  return [...files].reduce(
    (sum, file) => sum + gzipSync(readFileSync(join(folder, file))).length,
    0,
  );
}

/** Texts that a page shows although nothing brings them: people would read their keys. */
export function missingTexts(pieces: Pieces): string[] {
  const areaOf = textAreas();
  const missing = pieces.entries.flatMap((entry) => {
    const sources = pieces.sourcesFor(entry).filter((source) => source.startsWith('src/app/'));
    return sources
      .filter((source) => !source.startsWith(textFolder))
      .flatMap((source) => wordsIn(source).map((key) => ({ key, source, area: areaOf.get(key) })))
      .filter(({ area }) => area && !sources.includes(area))
      .map(
        ({ key, source, area }) =>
          `${source} shows "${key}" of ${area}; ${entry} does not bring it.`,
      );
  });
  return [...new Set(missing)];
}

/** The file that holds each text. */
function textAreas(): Map<string, string> {
  const files = globSync(`${textFolder}*-texts.ts`, { cwd: root });
  return new Map(
    files.flatMap((file) => {
      const texts = readFileSync(join(root, file), 'utf8').matchAll(/^ {2}(\w+): \{/gm);
      return [...texts].map(([, key]) => [key!, file.replaceAll('\\', '/')] as const);
    }),
  );
}

/** What stands in quotes in a source and its template: every text is asked for in this way. */
function wordsIn(source: string): string[] {
  const code = readFileSync(join(root, source), 'utf8');
  const template = /templateUrl: '(.+?)'/.exec(code)?.[1];
  const page = template ? readFileSync(join(root, dirname(source), template), 'utf8') : '';
  return [...new Set([...(code + page).matchAll(/(['"`])(\w+)\1/g)].map((match) => match[2]!))];
}
