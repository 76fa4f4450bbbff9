/*
 * Checks what html and css make of inserted values, the style sheet by letting the browser parse
 * it.
 */
import { css, html, type Insert } from './html';

it.each<[string, Insert, string]>([
  ['markup', '<b>&</b>', '<p>&lt;b&gt;&amp;&lt;/b&gt;</p>'],
  ['quotes', `"a' `, '<p>&quot;a&#39; </p>'],
  ['a no-break space', 'a\u00a0b', '<p>a&nbsp;b</p>'],
  ['zero', 0, '<p>0</p>'],
  ['nothing', [null, undefined, false], '<p></p>'],
  ['markup of our own among texts', [html`<i>${'<'}</i>`, '<'], '<p><i>&lt;</i>&lt;</p>'],
])('inserts %s', (_, insert, expected) => {
  expect(String(html`<p>${insert}</p>`)).toBe(expected);
});

it('keeps a text in a style sheet between its quotes', () => {
  const text = `'"\\</style>`;
  const sheet = document.createElement('style');
  sheet.innerHTML = String(css`
    p::after {
      content: '${text}';
    }
  `);
  document.head.append(sheet);
  const rule = sheet.sheet?.cssRules[0] as CSSStyleRule;
  // The browser returns the content in double quotes with quote and backslash escaped, which for
  // this text is just what JSON.stringify writes.
  expect(rule.style.content).toBe(JSON.stringify(text));
});
