/*
 * Checks the help articles against the application's source read as plain text, without starting
 * the application. Regular expressions gather the route paths from the routing module and the help
 * marks from the other sources, while the articles are imported at run time. The tests then
 * compare the two sides by collecting whatever does not fit, so a failure names the articles or
 * routes concerned.
 */
import { globSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

import { expect, it } from 'vitest';

interface Target {
  route?: string;
  highlight?: string;
}

interface Article extends Target {
  id: string;
  permission?: string;
  pages?: string[];
  stepLinks?: (Target | null)[];
  ar: Text;
  en: Text;
}

interface Text {
  q: string;
  steps: string[];
  tip?: string;
}

const app = fileURLToPath(new URL('../src/app/', import.meta.url));

// Imported by address: the application's own check looks after its types.
const file = new URL('../src/app/features/help/help-articles.ts', import.meta.url);
const { HELP_ARTICLES } = (await import(file.href)) as { HELP_ARTICLES: Article[] };

/**
 * The help feature is left out, so that an article's own words cannot prove that a permission or
 * mark exists.
 */
const source = globSync('**/*.{ts,html}', { cwd: app })
  .filter((name) => !name.includes('features/help') && !name.endsWith('.test.ts'))
  .map((name) => readFileSync(join(app, name), 'utf8'))
  .join('\n');

/**
 * Collects the first group of each match; the pattern needs the g flag, or `matchAll` throws.
 */
function found(pattern: RegExp, text = source): Set<string> {
  return new Set([...text.matchAll(pattern)].map((match) => match[1]!));
}

const routes = found(
  /(?:path: |[pP]age\()'([^']+)'/g,
  readFileSync(join(app, 'app-routing.module.ts'), 'utf8'),
);
// Stands for every address that is no page.
routes.delete('**');
const marks = found(/(?:data-help="|'data-help': '|importHelp=")([\w-]+)/g);
// A bound mark holds an expression, so its quoted words are taken: "open ? 'a' : 'b'" gives a and
// b.
for (const choice of found(/\[attr\.data-help\]="([^"]+)"/g)) {
  for (const mark of found(/'([\w-]+)'/g, choice)) marks.add(mark);
}
for (const tab of found(/tab: '(\w+)'/g)) marks.add(`settings-${tab}`);

it('leads only to pages and controls that there are', () => {
  const lost = HELP_ARTICLES.flatMap(({ id, route, highlight, pages = [], stepLinks = [] }) => {
    // A null stands for a step without a link and becomes an empty target, which adds neither a
    // path nor a mark.
    const targets = [{ route, highlight }, ...stepLinks.map((link) => link ?? {})];
    const paths = [...pages, ...targets.flatMap((target) => target.route ?? [])];
    return [
      ...paths.filter((path) => !routes.has(path.slice(1))),
      ...targets.flatMap((target) => target.highlight ?? []).filter((mark) => !marks.has(mark)),
    ].map((name) => `${id}: ${name}`);
  });
  expect(lost).toEqual([]);
});

it('has something to suggest on every page', () => {
  const pages = HELP_ARTICLES.flatMap((article) => article.pages ?? []);
  // The closing slashes make whole segments match: the page "/sale" covers "sale/new" but not
  // "sales".
  const isCovered = (route: string) =>
    pages.some((page) => `/${route}/`.startsWith(`${page}/`)) ||
    ['login', 'mobile-setup', 'add-sale', 'add-purchase'].includes(route);
  expect([...routes].filter((route) => !isCovered(route))).toEqual([]);
});

it('names only texts, permissions and steps that there are, alike in both languages', () => {
  const faults = HELP_ARTICLES.filter(({ ar, en, permission, stepLinks }) => {
    const texts = [ar, en].flatMap(({ q, steps, tip = '' }) => [q, ...steps, tip]);
    // A tip must be there in both languages or in neither, and `stepLinks`, when given, needs one
    // entry for each step.
    return (
      texts.some((text) => /[{}]/.test(text)) ||
      ar.steps.length !== en.steps.length ||
      !ar.tip !== !en.tip ||
      (permission && !source.includes(`'${permission}'`)) ||
      (stepLinks && stepLinks.length !== ar.steps.length)
    );
  });
  expect(faults.map(({ id }) => id)).toEqual([]);
  expect(new Set(HELP_ARTICLES.map(({ id }) => id)).size).toBe(HELP_ARTICLES.length);
});
