/*
 * Checks how a page's host name becomes the API base of its store, and what happens when it is no
 * store's name. The table feeds `deriveApiHost` directly; the later tests go through
 * `resolveApiBaseUrl` and the text shown for a refused address. Expected addresses are built from
 * `SUFFIX`, so they follow the domain if it changes.
 */
import { deriveApiHost, resolveApiBaseUrl, SUFFIX, unrecognisedHostMessage } from './api-host';

/**
 * The longest label the pattern takes: one first character, up to 30 in the middle and one last.
 * One more "a" must give null.
 */
const longest = 'a'.repeat(32);

describe('the server of a hosted store', () => {
  it.each([
    ['a store', `tea-house2${SUFFIX}`, `https://tea-house2-api${SUFFIX}`],
    ['capitals and a final dot', `Tea${SUFFIX}.`, `https://tea-api${SUFFIX}`],
    ['the longest label', `${longest}${SUFFIX}`, `https://${longest}-api${SUFFIX}`],
    ['a single letter', `a${SUFFIX}`, `https://a-api${SUFFIX}`],
    ['a label too long', `${longest}a${SUFFIX}`, null],
    ['a dash at the start', `-tea${SUFFIX}`, null],
    ['a dash at the end', `tea-${SUFFIX}`, null],
    ['two levels', `a.b${SUFFIX}`, null],
    ['the domain itself', SUFFIX.slice(1), null],
    ['only the suffix', SUFFIX, null],
    ['two final dots', `tea${SUFFIX}..`, null],
    ['another domain behind it', `tea${SUFFIX}.evil.test`, null],
    ['no text', undefined, null],
  ])('%s', (_, hostname, expected) => {
    expect(deriveApiHost(hostname)).toBe(expected);
  });

  it('falls back only in a build that is not hosted', () => {
    const page = { hostname: '192.168.1.20', fallbackUrl: 'http://192.168.1.20:8082' };
    expect(resolveApiBaseUrl({ ...page, hosted: false })).toBe('http://192.168.1.20:8082');
    expect(() => resolveApiBaseUrl({ ...page, hosted: true })).toThrow(
      'Cannot determine API host: unrecognised hostname "192.168.1.20" for a hosted build',
    );
    // A store's name wins over `fallbackUrl` even in a build that is not hosted.
    const store = { ...page, hostname: `tea${SUFFIX}` };
    expect(resolveApiBaseUrl({ ...store, hosted: false })).toBe(`https://tea-api${SUFFIX}`);
  });

  // Blanks are trimmed first, so a name of blanks only counts as none.
  it.each([
    [' shop.test ', '"shop.test"'],
    ['  ', '"(no hostname)"'],
    [null, '"(no hostname)"'],
  ])('names the refused address %j', (hostname, shown) => {
    const paragraphs = unrecognisedHostMessage(hostname).split('\n\n');
    expect(paragraphs).toHaveLength(4);
    expect(paragraphs[1]).toContain(`opened at ${shown},`);
  });
});
