import type { TextKey } from '../i18n/dictionary';
import { deriveApiHost, SUFFIX } from './api-host';

/** The port of a shop computer whose address names none. */
export const DEFAULT_PORT = 8080;

export type ServerScheme = 'http' | 'https';

export type ServerAddress =
  | { ok: true; host: string; port: number; scheme: ServerScheme; apiBaseUrl: string }
  | { ok: false; reason: 'emptyHost' | 'badHost' | 'badPort' };

/** Turns what somebody typed as a server's address into one that can be called. */
export function normaliseServerInput(input: {
  host: unknown;
  port?: number | string | null;
  scheme?: string | null;
}): ServerAddress {
  let rest = typeof input.host === 'string' ? input.host.trim() : '';
  if (!rest) return { ok: false, reason: 'emptyHost' };

  const prefix = /^(https?):\/\//i.exec(rest);
  const typedScheme = prefix?.[1]?.toLowerCase() as ServerScheme | undefined;
  let scheme = typedScheme ?? (input.scheme === 'https' ? 'https' : 'http');
  rest = rest.slice(prefix?.[0].length ?? 0).replace(/\/+$/, '');
  if (rest.includes('/')) return { ok: false, reason: 'badHost' };

  const colon = rest.lastIndexOf(':');
  const typedHost = colon < 0 ? rest : rest.slice(0, colon);
  const typedPort = colon < 0 ? '' : rest.slice(colon + 1).trim();
  if (!/^[a-z0-9._-]+$/i.test(typedHost)) return { ok: false, reason: 'badHost' };

  const storeHost = hostedServer(typedHost);
  if (storeHost) scheme = 'https';

  // The port field keeps what an earlier address needed; a store's link brings its own port.
  const portFieldIsStale =
    typedScheme === 'https' ||
    (storeHost !== null && (typedScheme === 'http' || input.scheme !== 'https'));
  const portField = portFieldIsStale ? '' : String(input.port ?? '').trim();
  const portText = portField || typedPort || (scheme === 'https' ? '443' : String(DEFAULT_PORT));
  const port = Number(portText);
  if (!/^\d+$/.test(portText) || port < 1 || port > 65535) return { ok: false, reason: 'badPort' };

  const host = storeHost ?? typedHost;
  return { ok: true, host, port, scheme, apiBaseUrl: `${scheme}://${host}:${port}` };
}

/** The server behind a hosted store's page or server name; null for any other host. */
function hostedServer(typedHost: string): string | null {
  const host = typedHost.toLowerCase().replace(/\.+$/, '');
  if (host.endsWith(`-api${SUFFIX}`)) return host;
  return deriveApiHost(host)?.replace('https://', '') ?? null;
}

/** What a store server answers to a till that asks whether it may work against it. */
export interface PosHandshakeReply {
  reachable: boolean;
  /** Servers from before there were phone tills leave it out. */
  mobileEnabled?: boolean;
  /** The oldest application that the server accepts. */
  minAppVersion?: string | null;
}

const verdicts = {
  ok: 'mobileSetupConnected',
  unreachable: 'mobileSetupUnreachable',
  badResponse: 'mobileSetupBadResponse',
  serverTooOld: 'mobileSetupServerTooOld',
  appTooOld: 'mobileSetupAppTooOld',
} as const satisfies Record<string, TextKey>;

export interface HandshakeVerdict {
  ok: boolean;
  reason: keyof typeof verdicts;
  /** The key of the text that tells the user. */
  message: TextKey;
}

/** Judges the answer to a terminal handshake; status 0 means that none came. */
export function handshakeVerdict(answer?: {
  status?: number;
  body?: unknown;
  appVersion?: unknown;
}): HandshakeVerdict {
  const reason = judge(answer?.status, answer?.body, answer?.appVersion);
  return { ok: reason === 'ok', reason, message: verdicts[reason] };
}

function judge(status: unknown, body: unknown, appVersion: unknown): keyof typeof verdicts {
  if (status !== 200) return 'unreachable';
  // Anything may answer at a mistyped address, so no field can be taken for granted.
  const reply = body as Record<keyof PosHandshakeReply, unknown> | null | undefined;
  if (reply?.reachable !== true) return 'badResponse';
  if (typeof reply.mobileEnabled !== 'boolean') return 'serverTooOld';
  const oldest = reply.minAppVersion;
  const versionsKnown =
    typeof oldest === 'string' && typeof appVersion === 'string' && /\d/.test(appVersion);
  return versionsKnown && oldest && compareVersions(appVersion, oldest) < 0 ? 'appTooOld' : 'ok';
}

/** Compares dotted versions by their numbers: 1.10 is newer than 1.9, and 1.2 is 1.2.0. */
export function compareVersions(
  a: string | null | undefined,
  b: string | null | undefined,
): -1 | 0 | 1 {
  const [left, right] = [a, b].map((version) =>
    String(version ?? '')
      .split('.')
      .map((part) => Number.parseInt(part, 10) || 0),
  ) as [number[], number[]];
  for (let i = 0; i < Math.max(left.length, right.length); i++) {
    const difference = (left[i] ?? 0) - (right[i] ?? 0);
    if (difference) return difference < 0 ? -1 : 1;
  }
  return 0;
}

/** Only a sale that never left the till can be sent again unasked; any other may be booked already. */
export function mayAutoRetrySale(state: { phase?: string }): boolean {
  return state.phase === 'notSent';
}

/** The key of the text that says why the camera cannot scan here; null when nothing stands in its way. */
export function scanBlockerMessageKey(reason: string | null | undefined): TextKey | null {
  if (!reason) return null;
  if (reason === 'insecureContext') return 'cameraScanNeedsHttps';
  return reason === 'noCameraApi' ? 'cameraScanUnsupportedBrowser' : 'cameraScanMobileOnly';
}

/** A server's address as a short name: host and port. */
export function serverLabel(url: unknown): string {
  if (typeof url !== 'string') return '';
  return url
    .trim()
    .replace(/^.*?:\/\//, '')
    .replace(/\/+$/, '');
}
