import { drawnText } from './direction';

/** Markup of our own making: it stands in a page as it is. */
export class Markup {
  constructor(private readonly text: string) {}

  toString(): string {
    return this.text;
  }
}

/** What may be inserted into markup. Missing values and `false` leave nothing. */
export type Insert = Markup | string | number | false | null | undefined | readonly Insert[];

const ENTITIES: Readonly<Record<string, string>> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
  '\u00a0': '&nbsp;',
};

/** Text as element or attribute content. `html` does this by itself. */
export function escapeHtml(text: string): string {
  return text.replace(/[&<>"'\u00a0]/g, (character) => ENTITIES[character]);
}

function markupOf(insert: Insert): string {
  if (insert === null || insert === undefined || insert === false) return '';
  if (insert instanceof Markup) return insert.toString();
  return typeof insert === 'object'
    ? insert.map(markupOf).join('')
    : escapeHtml(drawnText(String(insert)));
}

/**
 * Markup with values in it. Texts, whoever typed them, become text and never markup:
 *
 *     html`<td>${item.productName}</td>`
 */
export function html(markup: TemplateStringsArray, ...inserts: Insert[]): Markup {
  return new Markup(String.raw({ raw: markup }, ...inserts.map(markupOf)));
}

/** A style sheet for a page that `html` builds. Texts belong between quotes, which they cannot leave. */
export function css(
  styles: TemplateStringsArray,
  ...inserts: (Markup | string | number)[]
): Markup {
  const parts = inserts.map((insert) =>
    insert instanceof Markup ? insert.toString() : String(insert).replace(/["'\\<\n]/g, cssEscape),
  );
  return new Markup(String.raw({ raw: styles }, ...parts));
}

function cssEscape(character: string): string {
  return `\\${character.charCodeAt(0).toString(16)} `;
}
