/**
 * The domain of hosted stores: a store's page lives at its label followed by it, its server at the
 * label, "-api" and the same.
 */
export const SUFFIX = '.example.com';

const storeLabel = /^[a-z0-9](?:[a-z0-9-]{0,30}[a-z0-9])?$/;

/** The API base of the hosted store whose page has this host name; null for any other address. */
export function deriveApiHost(hostname: unknown): string | null {
  if (typeof hostname !== 'string') return null;
  const name = hostname.toLowerCase().replace(/\.$/, '');
  if (!name.endsWith(SUFFIX)) return null;
  const label = name.slice(0, -SUFFIX.length);
  return storeLabel.test(label) ? `https://${label}-api${SUFFIX}` : null;
}

/**
 * The API base for a page without a shell. A hosted build that does not know its address fails:
 * any guess could show one shop another shop's data.
 */
export function resolveApiBaseUrl(page: {
  hostname: string;
  hosted: boolean;
  fallbackUrl: string;
}): string {
  const derived = deriveApiHost(page.hostname);
  if (derived) return derived;
  if (page.hosted) {
    throw new Error(
      `Cannot determine API host: unrecognised hostname "${page.hostname}" for a hosted build`,
    );
  }
  return page.fallbackUrl;
}

/** What a hosted build says at an address that is no store's: four paragraphs. */
export function unrecognisedHostMessage(hostname: unknown): string {
  const name = (typeof hostname === 'string' && hostname.trim()) || '(no hostname)';
  return [
    'Tavro is not configured for this address.',
    `This page was opened at "${name}", which is not a Tavro store address.`,
    `A hosted store is always reached at its own address, in the form store${SUFFIX} - open the link for the store you want.`,
    "Nothing was loaded and no store was contacted. This build refuses to guess which store it belongs to, because guessing would mean showing one shop another shop's data. This is that refusal working - it is NOT a failed deployment.",
  ].join('\n\n');
}
