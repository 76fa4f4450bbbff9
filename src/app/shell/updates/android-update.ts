import { environment } from '../../../environments/environment';
import { isRecord } from '../../core/text/json';
import { compareVersions } from '../../core/run/mobile-setup';
import type { UpdateStatus } from '../../core/run/shell-bridge';

/** The packages for Android tills lie here, beside the file that names the newest. */
export const DOWNLOAD_ORIGIN = environment.androidDownloads;
export const FEED_URL = `${DOWNLOAD_ORIGIN}latest-android.json`;

export const FIRST_CHECK_DELAY_MS = 10_000;
export const CHECK_INTERVAL_MS = 6 * 3_600_000;

/** The newest package. */
export interface AndroidUpdateFeed {
  version: string;
  url: string;
  /** In both languages, see `splitBilingual`. */
  changelogText: string;
}

/** Null unless the package lies directly under the download origin: the till will install it. */
export function parseFeed(body: unknown): AndroidUpdateFeed | null {
  if (!isRecord(body)) return null;
  const text = (name: keyof AndroidUpdateFeed) => {
    const value = body[name];
    return typeof value === 'string' ? value : '';
  };
  const version = text('version').trim();
  const url = text('url').trim();
  const file = url.startsWith(DOWNLOAD_ORIGIN) ? url.slice(DOWNLOAD_ORIGIN.length) : '';
  const isValid = /^\d+(\.\d+)*$/.test(version) && /^[^/]*\.apk$/i.test(file);
  return isValid ? { version, url, changelogText: text('changelogText') } : null;
}

/** What an answer of the feed means for this till; status 0 is no connection. */
export function feedStatus(answer: {
  status: number;
  body: unknown;
  appVersion: unknown;
  /** Somebody waits for the outcome. */
  manual?: boolean;
}): UpdateStatus {
  const { status, body, appVersion, manual = false } = answer;
  const failed = (message: string, reason: UpdateStatus['reason'] = 'failed'): UpdateStatus => ({
    state: 'error',
    message,
    reason,
    manual,
  });
  if (status === 0) return failed('offline', 'offline');
  if (status !== 200) return failed(`HTTP ${status}`);
  const feed = parseFeed(body);
  if (!feed) return failed('bad feed');
  if (typeof appVersion !== 'string' || !/\d/.test(appVersion)) {
    return failed('unknown own version');
  }
  if (compareVersions(feed.version, appVersion) <= 0) {
    return { state: 'up-to-date', version: appVersion };
  }
  return {
    state: 'available',
    version: feed.version,
    releaseNotes: feed.changelogText || undefined,
  };
}

/** An address that no cache can answer. */
export function feedRequestUrl(now: number): string {
  return `${FEED_URL}?t=${Math.trunc(now) || 0}`;
}
