import { isRecord, parseJson } from '../text/json';
import { normaliseServerInput, type ServerScheme } from './mobile-setup';
import { deviceStorage } from '../storage/device-storage';
import { isAndroidNativeShell } from './run-settings';
import { shellBridge } from './shell-bridge';

export const TERMINAL_CONFIG_KEY = 'tavro_terminal_config';

/** The server that an Android till works against, as saved on the device. */
export interface TerminalConfig {
  /** Host name or address alone: no scheme, port or path. */
  host: string;
  port: number;
  scheme: ServerScheme;
  /** The name under which the till's sales are recorded; may be empty. */
  terminalName: string;
}

export function readTerminalConfig(): TerminalConfig | null {
  const stored = parseJson(deviceStorage.read(TERMINAL_CONFIG_KEY));
  if (!isRecord(stored)) return null;
  const { host, port, scheme, terminalName } = stored;
  if (typeof host !== 'string' || typeof port !== 'number') return null;
  return {
    host,
    port,
    scheme: scheme === 'https' ? 'https' : 'http',
    terminalName: typeof terminalName === 'string' ? terminalName : '',
  };
}

/** False when the device refuses to store it. */
export function writeTerminalConfig(config: TerminalConfig): boolean {
  return deviceStorage.write(TERMINAL_CONFIG_KEY, JSON.stringify(config));
}

/**
 * Gives the Android shell's page its bridge, made from the saved server. Runs before the application
 * starts; whatever it finds there later holds for the whole run.
 */
export function installAndroidBridgeShim(): void {
  if (!isAndroidNativeShell() || shellBridge()) return;
  const config = readTerminalConfig();
  const address = config && normaliseServerInput(config);
  window.tavro = {
    apiBaseUrl: address?.ok ? address.apiBaseUrl : '',
    mode: 'pos',
    platform: 'android',
    terminalName: config?.terminalName ?? '',
  };
}
