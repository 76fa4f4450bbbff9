import { mkdtemp, readlink, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import { type BrowserContext, chromium, type Page } from '@playwright/test';

import { findWholeBrowser } from '../../scripts/browser.ts';

/** A device that can lose its power at any moment, and starts again with what was on its disk. */
export class Device {
  private readonly baseURL: string;
  private readonly storePort: number;
  private folder = '';
  private context: BrowserContext | null = null;

  constructor(baseURL: string, storePort: number) {
    this.baseURL = baseURL;
    this.storePort = storePort;
  }

  async start(): Promise<Page> {
    this.folder ||= await mkdtemp(join(tmpdir(), 'device-'));
    this.context = await chromium.launchPersistentContext(this.folder, {
      baseURL: this.baseURL,
      executablePath: findWholeBrowser(),
      viewport: { width: 1366, height: 768 },
      args: [
        `--host-resolver-rules=MAP localhost:8082 127.0.0.1:${this.storePort}`,
        '--disable-gpu',
      ],
    });
    return this.context.pages()[0]!;
  }

  async cutPower(): Promise<void> {
    const closed = new Promise((resolve) => this.context!.once('close', resolve));
    // "host-4711" names the browser's process, which leads a group with all that it has started.
    const owner = await readlink(join(this.folder, 'SingletonLock'));
    process.kill(-Number(owner.split('-').at(-1)), 'SIGKILL');
    await closed;
    this.context = null;
  }

  async scrap(): Promise<void> {
    await this.context?.close();
    await rm(this.folder, { recursive: true, force: true, maxRetries: 5 });
  }
}
