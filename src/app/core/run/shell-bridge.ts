/** One report of an update source: the desktop shell, or the check of the Android feed. */
export interface UpdateStatus {
  state: 'available' | 'downloading' | 'downloaded' | 'up-to-date' | 'error';
  version?: string;
  /** Download progress, 0 to 100. */
  percent?: number;
  releaseNotes?: string;
  /** With "error": the user had asked for the check. */
  manual?: boolean;
  reason?: 'offline' | 'failed';
  message?: string;
}

/** Captions of the buttons that the shell's own preview shows. */
interface PreviewLabels {
  print: string;
  close: string;
}

export type PrintPreviewOptions =
  | { thermalWidthMm: number; deviceName?: string; labels: PreviewLabels }
  | { pageSize: 'A4' | 'A5' };

export interface LabelPrintOptions {
  output: string;
  labelWidthMm: number;
  labelHeightMm: number;
  rollWidthMm: number;
  gapMm: number;
  deviceName?: string;
  preview: boolean;
  labels: PreviewLabels;
}

export interface ScaleReading {
  value: number;
  /** False while the weight still moves. */
  stable: boolean;
  unit: string;
}

/**
 * What the shell around the page offers. A browser has none of it, the Android shell only the first
 * four, and shells of different age differ: look for a member before each use.
 */
export interface ShellBridge {
  apiBaseUrl?: string;
  mode?: string;
  platform?: string;
  terminalName?: string;

  appVersion?: string;
  signalPainted?(): void;

  isUpdateSupported?(): Promise<boolean>;
  onUpdateStatus?(listener: (status: UpdateStatus) => void): void;
  getUpdateStatus?(): Promise<UpdateStatus | null>;
  checkForUpdate?(): Promise<void>;
  downloadUpdate?(): Promise<void>;
  /** Restarts the application. */
  installUpdate?(): Promise<void>;

  onRequestPin?(listener: (requestId: string) => void): void;
  reportPinResult?(requestId: string, granted: boolean): void;
  onUnlockManagerModeRequest?(listener: () => void): void;

  /** Without a device name the default printer prints. */
  printSilent?(html: string, deviceName?: string, widthMm?: number): Promise<boolean>;
  printPreview?(html: string, options: PrintPreviewOptions): Promise<boolean>;
  printWithDialog?(html: string): Promise<boolean>;
  saveAsPdf?(html: string, size: 'A4' | 'A5'): Promise<boolean>;
  renderPdf?(html: string): Promise<Uint8Array<ArrayBuffer> | null>;
  printLabels?(html: string, options: LabelPrintOptions): Promise<unknown>;
  getPrinters?(): Promise<string[]>;

  /** The chosen path, empty when the user cancelled. */
  selectBackupFolder?(): Promise<string | null>;
  openBackupFolder?(path: string): Promise<{ ok: boolean; reason?: string }>;

  scaleListPorts?(): Promise<string[]>;
  scaleConnect?(settings: { comPort: string; baudRate: number }): Promise<boolean>;
  scaleDisconnect?(): Promise<void>;
  onScaleWeight?(listener: (reading: ScaleReading) => void): void;
  onScaleError?(listener: () => void): void;

  isFullscreen?(): Promise<boolean>;
  /** Answers with the new state. */
  toggleFullscreen?(): Promise<boolean>;
}

/** The native operations that the Android shell places on its page before anything runs there. */
export interface AndroidPlugins {
  AppUpdate?: { openDownload(download: { url: string }): Promise<void> };
  LocalNetwork?: { getLocalAddresses(): Promise<{ addresses?: { ip: string; iface: string }[] }> };
}

declare global {
  interface Window {
    tavro?: ShellBridge;
    tavroAndroid?: AndroidPlugins;
  }
}

/** The bridge as it stands now; undefined in a browser. */
export function shellBridge(): ShellBridge | undefined {
  return window.tavro;
}

export function androidPlugins(): AndroidPlugins | undefined {
  return window.tavroAndroid;
}
