import { environment } from '../../../environments/environment';
import { resolveApiBaseUrl } from './api-host';
import { androidPlugins, shellBridge } from './shell-bridge';
import { showUnrecognisedHostPage } from './unrecognised-host-page';

/** "pos" is a till, "full" the whole application. */
export type AppMode = 'full' | 'pos';
export type PlatformKind = 'android' | 'desktop' | 'browser';

let simulatedPosMode = false;

/**
 * The store server's address, without a trailing "/". Throws, under a page that explains it, when a
 * hosted build was opened at an address that is no store's.
 */
export function currentApiBaseUrl(): string {
  const fromShell = shellBridge()?.apiBaseUrl;
  if (fromShell) return withoutTrailingSlash(fromShell);
  const { hostname } = location;
  try {
    const { hosted, apiUrl } = environment;
    return withoutTrailingSlash(resolveApiBaseUrl({ hostname, hosted, fallbackUrl: apiUrl }));
  } catch (error) {
    showUnrecognisedHostPage(hostname);
    throw error;
  }
}

/** The full address of a path that begins with "/api". */
export function absoluteApiUrl(path: string): string {
  return currentApiBaseUrl() + path;
}

export function appMode(): AppMode {
  const bridge = shellBridge();
  const isTill = bridge ? bridge.mode === 'pos' : simulatedPosMode;
  return isTill ? 'pos' : 'full';
}

/** Makes a browser without a shell behave as a till, until the page is loaded again. */
export function setSimulatedPosMode(on: boolean): void {
  simulatedPosMode = on;
}

export function platformKind(): PlatformKind {
  const bridge = shellBridge();
  if (!bridge) return 'browser';
  return bridge.platform === 'android' ? 'android' : 'desktop';
}

/** The name under which this till's sales are recorded; may be empty. */
export function bridgeTerminalName(): string {
  return shellBridge()?.terminalName ?? '';
}

/** True inside the Android shell, also before its bridge has been made. */
export function isAndroidNativeShell(): boolean {
  return androidPlugins() !== undefined;
}

export function isDevBuild(): boolean {
  return environment.development;
}

/** Loads the whole page anew, so that start-up runs again from its first step. */
export function reloadApp(): void {
  location.reload();
}

function withoutTrailingSlash(url: string): string {
  return url.replace(/\/$/, '');
}
