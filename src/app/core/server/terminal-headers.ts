export const HEADER = 'X-Tavro-Terminal';
export const KIND_HEADER = 'X-Tavro-Terminal-Kind';
export const ENCODING_HEADER = 'X-Tavro-Terminal-Encoding';
export const PERCENT = 'percent';

/** The headers by which a till names itself to the server; none for a till without a name. */
export function terminalHeaders(terminal: {
  terminalName?: unknown;
  platform?: unknown;
}): Record<string, string> {
  const name = typeof terminal.terminalName === 'string' ? terminal.terminalName.trim() : '';
  if (!name) return {};
  const kind = terminal.platform === 'android' ? 'mobile' : 'pc';
  // A header holds Latin-1 on one line at most; browsers refuse a request with any other.
  if (/^[^\0\r\n\u0100-\uffff]*$/.test(name)) return { [HEADER]: name, [KIND_HEADER]: kind };
  return {
    // Half of a split character cannot be encoded, and must not keep the till from selling.
    [HEADER]: encodeURIComponent(name.replace(/\p{Surrogate}/gu, '\ufffd')),
    [KIND_HEADER]: kind,
    [ENCODING_HEADER]: PERCENT,
  };
}
