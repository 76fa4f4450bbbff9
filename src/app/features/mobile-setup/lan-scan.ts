import { handshakeVerdict } from '../../core/run/mobile-setup';

/** The ports that a store server may listen on. */
export const SCAN_PORTS = [8080, 8081, 8082, 8083, 8084];
/** Probes that are on their way together. */
export const SCAN_CONCURRENCY = 32;
export const PROBE_TIMEOUT_MS = 600;

export interface ScanTarget {
  host: string;
  port: number;
}

/** What stands at an address; "notTavro" is also nothing at all. */
export type ProbeOutcome = 'ready' | 'serverTooOld' | 'notTavro';

export interface ScanHit extends ScanTarget {
  outcome: Exclude<ProbeOutcome, 'notTavro'>;
}

/** One of the phone's own addresses, as the Android shell reports it. */
export interface LocalAddress {
  ip?: unknown;
  iface?: unknown;
}

/** The first three numbers of an IPv4 address; null for anything else. */
export function subnetOf(address: unknown): string | null {
  if (typeof address !== 'string') return null;
  const parts = address.trim().split('.');
  const isAddress =
    parts.length === 4 && parts.every((part) => /^\d{1,3}$/.test(part) && Number(part) <= 255);
  return isAddress ? parts.slice(0, 3).join('.') : null;
}

function isPrivate(address: unknown): address is string {
  const [first, second] = subnetOf(address)?.split('.').map(Number) ?? [];
  return (
    first === 10 ||
    (first === 172 && second! >= 16 && second! <= 31) ||
    (first === 192 && second === 168)
  );
}

/** Mobile data and tunnels have private addresses too, but the neighbours there are strangers. */
const strangersNetwork = /^(v4-)?(rmnet|ccmni|pdp|ppp|wwan|clat|tun|tap|wg)/i;

/** The phone's address in the shop's network, the one on the Wi-Fi first. */
export function pickLocalIp(addresses: unknown): string | null {
  if (!Array.isArray(addresses)) return null;
  const own = (addresses as (LocalAddress | null)[]).flatMap((address) => {
    const iface = typeof address?.iface === 'string' ? address.iface : '';
    const isOwn = isPrivate(address?.ip) && !strangersNetwork.test(iface);
    return isOwn ? [{ ip: address!.ip as string, iface }] : [];
  });
  const onWifi = own.find(({ iface }) => /^wlan/i.test(iface));
  return (onWifi ?? own[0])?.ip ?? null;
}

/** Whom to ask, in this order: the saved server, then all neighbours on the first port, on the next … */
export function scanPlan({
  selfIp,
  ports = SCAN_PORTS,
  saved,
}: {
  selfIp: string | null;
  ports?: readonly number[];
  saved?: { host: string; port: number | string } | null;
}): ScanTarget[] {
  const plan = new Map<string, ScanTarget>();
  const add = (host: string, port: number) => {
    const key = `${host}:${port}`;
    if (!plan.has(key)) plan.set(key, { host, port });
  };
  const savedHost = typeof saved?.host === 'string' ? saved.host.trim() : '';
  if (savedHost && Number(saved!.port)) add(savedHost, Number(saved!.port));

  const subnet = subnetOf(selfIp);
  if (!subnet) return [...plan.values()];
  const self = Number(selfIp!.trim().split('.')[3]);
  for (const port of ports) {
    for (let neighbour = 1; neighbour <= 254; neighbour++) {
      if (neighbour !== self) add(`${subnet}.${neighbour}`, port);
    }
  }
  return [...plan.values()];
}

export function probeOutcome(status: number, body: unknown): ProbeOutcome {
  const { reason } = handshakeVerdict({ status, body });
  if (reason === 'ok') return 'ready';
  return reason === 'serverTooOld' ? reason : 'notTavro';
}

/** The first hit that is ready, else the first. */
export function pickBest(hits: readonly ScanHit[]): ScanHit | null {
  return hits.find(({ outcome }) => outcome === 'ready') ?? hits[0] ?? null;
}

/** Asks batch by batch and ends with the first batch in which a store server answers. */
export async function runScan(
  plan: readonly ScanTarget[],
  probe: (target: ScanTarget) => Promise<ProbeOutcome>,
  {
    concurrency = SCAN_CONCURRENCY,
    onProgress,
    isCancelled,
  }: {
    concurrency?: number;
    onProgress?: (done: number, total: number) => void;
    isCancelled?: () => boolean;
  } = {},
): Promise<ScanHit | null> {
  const size = Math.max(1, concurrency);
  for (let start = 0; start < plan.length; start += size) {
    if (isCancelled?.()) return null;
    const batch = plan.slice(start, start + size);
    const outcomes = await Promise.all(
      batch.map((target) => probe(target).catch((): ProbeOutcome => 'notTavro')),
    );
    onProgress?.(start + batch.length, plan.length);
    const hits = batch.flatMap((target, at) => {
      const outcome = outcomes[at]!;
      return outcome === 'notTavro' ? [] : [{ ...target, outcome }];
    });
    const best = pickBest(hits);
    if (best) return best;
  }
  return null;
}
