import type { ScaleReading, ShellBridge, UpdateStatus } from './app/core/run/shell-bridge';

/** Something handed to the shell for paper, or for a PDF file. */
export interface PrintJob {
  /** The member of the bridge that took it. */
  by: keyof ShellBridge;
  page: string;
  details: unknown[];
}

/** The other side of the bridge: what the shell's own windows and devices would do. */
export interface StandInShell {
  /** Oldest first; to be looked at under "/stand-in-shell/jobs". */
  readonly printed: PrintJob[];
  /** Members that say no from now on. */
  readonly refused: Set<string>;
  askForPin(): Promise<boolean>;
  unlockManagerMode(): void;
  update(status: UpdateStatus): void;
  weigh(reading: ScaleReading): void;
  unplugScale(): void;
}

declare global {
  interface Window {
    standInShell?: StandInShell;
  }
}

/**
 * Plays the desktop shell where there is none, for development and tests: "?shell" in the address
 * makes the page the shop's main computer, "?shell=till" a locked till, and
 * "&refuse=printSilent,printPreview" a shell whose printers say no. The console then has
 * `standInShell` for the rest.
 *
 * The function is sent to the page as text: it uses nothing outside itself.
 */
export function placeStandInShell(): void {
  const address = new URLSearchParams(location.search);
  const role = address.get('shell');
  if (role === null) return;

  const printed: PrintJob[] = [];
  const refused = new Set((address.get('refuse') ?? '').split(','));
  const pinAnswers = new Map<string, (granted: boolean) => void>();
  let hearPinRequest: (requestId: string) => void = () => undefined;
  let hearUnlock = () => undefined as void;
  let hearUpdate: (status: UpdateStatus) => void = () => undefined;
  let hearWeight: (reading: ScaleReading) => void = () => undefined;
  let hearScaleError = () => undefined as void;
  let lastUpdate: UpdateStatus | null = null;

  const post = (path: string, body: unknown) =>
    fetch(`stand-in-shell/${path}`, { method: 'POST', body: JSON.stringify(body) });

  const take = async (by: keyof ShellBridge, page: string, ...details: unknown[]) => {
    const job = { by, page, details };
    printed.push(job);
    await post('jobs', job);
    return !refused.has(by);
  };

  const makePdf = async (page: string) => {
    const reply = await post('pdf', { page });
    return reply.ok ? new Uint8Array(await reply.arrayBuffer()) : null;
  };

  const update = (status: UpdateStatus) => {
    lastUpdate = status;
    hearUpdate(status);
  };

  window.tavro = {
    mode: role === 'till' ? 'pos' : 'full',
    platform: 'desktop',
    terminalName: role === 'till' ? 'Till 2' : '',
    appVersion: '3.0.1',
    signalPainted: () => undefined,

    isUpdateSupported: async () => !refused.has('isUpdateSupported'),
    onUpdateStatus: (listener) => (hearUpdate = listener),
    getUpdateStatus: async () => lastUpdate,
    checkForUpdate: async () => update({ state: 'available', version: '3.1.0', manual: true }),
    downloadUpdate: async () => update({ state: 'downloaded', version: '3.1.0' }),
    installUpdate: async () => location.reload(),

    onRequestPin: (listener) => (hearPinRequest = listener),
    reportPinResult: (requestId, granted) => pinAnswers.get(requestId)?.(granted),
    onUnlockManagerModeRequest: (listener) => (hearUnlock = listener),

    printSilent: (page, ...details) => take('printSilent', page, ...details),
    printPreview: (page, options) => take('printPreview', page, options),
    printWithDialog: (page) => take('printWithDialog', page),
    saveAsPdf: (page, size) => take('saveAsPdf', page, size),
    renderPdf: async (page) => ((await take('renderPdf', page)) ? makePdf(page) : null),
    printLabels: (page, options) => take('printLabels', page, options),
    getPrinters: async () => ['Receipts 80 mm', 'Kitchen', 'Labels 40×30'],

    selectBackupFolder: async () => (refused.has('selectBackupFolder') ? '' : 'D:\\Backups'),
    openBackupFolder: async () =>
      refused.has('openBackupFolder') ? { ok: false, reason: 'not-found' } : { ok: true },

    scaleListPorts: async () => ['COM3', 'COM4'],
    scaleConnect: async () => !refused.has('scaleConnect'),
    scaleDisconnect: async () => undefined,
    onScaleWeight: (listener) => (hearWeight = listener),
    onScaleError: (listener) => (hearScaleError = listener),

    isFullscreen: async () => document.fullscreenElement !== null,
    toggleFullscreen: async () => {
      const leave = document.fullscreenElement !== null;
      await (leave ? document.exitFullscreen() : document.documentElement.requestFullscreen());
      return !leave;
    },
  };

  window.standInShell = {
    printed,
    refused,
    askForPin: () =>
      new Promise((resolve) => {
        const requestId = String(pinAnswers.size + 1);
        pinAnswers.set(requestId, resolve);
        hearPinRequest(requestId);
      }),
    unlockManagerMode: () => hearUnlock(),
    update,
    weigh: (reading) => hearWeight(reading),
    unplugScale: () => hearScaleError(),
  };
}
