import { Service } from '@angular/core';

import { askHandshake } from '../../core/run/ask-handshake';
import { androidPlugins } from '../../core/run/shell-bridge';
import {
  pickLocalIp,
  PROBE_TIMEOUT_MS,
  type ProbeOutcome,
  probeOutcome,
  runScan,
  type ScanHit,
  scanPlan,
  type ScanTarget,
} from './lan-scan';

export type ScanResult =
  | { status: 'unsupported' | 'noNetwork' | 'cancelled' }
  | { status: 'found'; hit: ScanHit }
  | { status: 'notFound'; scanned: number };

/** Finds the shop computer on the network that the phone is in. */
@Service()
export class NetworkScanService {
  private running?: AbortController;

  /** Only the Android shell tells a page which network it is in. */
  isSupported(): boolean {
    return !!androidPlugins()?.LocalNetwork;
  }

  async localIp(): Promise<string | null> {
    try {
      const reply = await androidPlugins()?.LocalNetwork?.getLocalAddresses();
      return pickLocalIp(reply?.addresses);
    } catch {
      return null;
    }
  }

  /** Ends a scan that still runs. */
  async scan({
    saved,
    onProgress,
  }: {
    saved?: ScanTarget | null;
    onProgress?: (done: number, total: number) => void;
  } = {}): Promise<ScanResult> {
    this.cancel();
    const { signal } = (this.running = new AbortController());
    if (!this.isSupported()) return { status: 'unsupported' };
    const plan = scanPlan({ selfIp: await this.localIp(), saved });
    if (!plan.length) return { status: 'noNetwork' };

    const isCancelled = () => signal.aborted;
    const hit = await runScan(plan, (target) => this.probe(target), { onProgress, isCancelled });
    if (hit) return { status: 'found', hit };
    return isCancelled() ? { status: 'cancelled' } : { status: 'notFound', scanned: plan.length };
  }

  /** The running scan stops before its next batch. */
  cancel(): void {
    this.running?.abort();
  }

  async probe({ host, port }: ScanTarget): Promise<ProbeOutcome> {
    const { status, body } = await askHandshake(`http://${host}:${port}`, PROBE_TIMEOUT_MS);
    return probeOutcome(status, body);
  }
}
