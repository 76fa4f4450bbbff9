import { inject } from '@angular/core';
import { BehaviorSubject, firstValueFrom, type Observable, timeout } from 'rxjs';

import { ClientConfigService } from '../core/config/client-config.service';
import { TranslationService } from '../core/i18n/translation.service';
import { CurrencyService } from '../core/money/currency.service';
import { NotificationService } from '../core/notifications/notification.service';
import type { ReceiptSettings } from '../core/records/settings';
import { platformKind } from '../core/run/run-settings';
import { shellBridge } from '../core/run/shell-bridge';
import { InvoiceSettingsService } from '../core/settings/invoice-settings.service';
import { KitchenPrinterSettingsService } from '../core/settings/kitchen-printer-settings.service';
import { ReceiptSettingsService } from '../core/settings/receipt-settings.service';
import { DocumentFrame } from './document-frame';
import { loadLogo, RASTER_DATA_URL } from './logo';
import { isPageSize, isThermalWidth, pageSizeName, printableWidthMm } from './paper';
import { openPrintWindow } from './print-window';

/** A receipt goes out on default paper rather than keep a customer waiting for the server. */
const SERVER_PATIENCE_MS = 3000;

const DEFAULT_WIDTH_MM = 80;

/** One document, laid out for the paper that the shop uses. */
interface Layouts {
  roll(widthMm: number): string | Promise<string>;
  page(widthMm: number): string | Promise<string>;
}

interface PrintOptions {
  /** Shown first, whatever the shop has chosen. */
  forcePreview?: boolean;
  /** May a roll come out without anybody having seen it? */
  silent?: boolean;
}

/** How a page that is laid out reaches the shop's paper: by the desktop shell's printers or a print window. */
export abstract class WaysToPaper extends DocumentFrame {
  private readonly receiptSettingsService = inject(ReceiptSettingsService);
  private readonly kitchenPrinterSettingsService = inject(KitchenPrinterSettingsService);
  private readonly notificationService = inject(NotificationService);

  private busyCount = 0;
  /** One answer serves a whole job: a server that is away holds a receipt up only once. */
  private settingsOfJob: Promise<ReceiptSettings | null> | null = null;
  private readonly busySubject = new BehaviorSubject(false);
  /** True while a document is being prepared or printed. */
  readonly busy$ = this.busySubject.asObservable();

  constructor() {
    super(
      inject(ClientConfigService),
      inject(InvoiceSettingsService),
      inject(TranslationService),
      inject(CurrencyService),
    );
  }

  /** Android tills do not print. */
  get available(): boolean {
    return platformKind() !== 'android';
  }

  /** Does paper come out at once, without a look at the document first. */
  printWithoutPreviewEnabled(): Promise<boolean> {
    return this.skipPreview();
  }

  async skipPreview(): Promise<boolean> {
    const settings = await this.receiptSettings();
    if (!settings) return false;
    return settings.printWithoutPreview ?? isThermalWidth(settings.widthMm ?? DEFAULT_WIDTH_MM);
  }

  async resolveLogoDataUrl(): Promise<string | null> {
    const logo = (await this.receiptSettings())?.logo?.trim() ?? '';
    if (RASTER_DATA_URL.test(logo)) return logo;
    // Paper is white: the light logo would leave a gap where a picture should be.
    return loadLogo(this.clientConfigService.get().logo.dark);
  }

  private receiptSettings(): Promise<ReceiptSettings | null> {
    if (!this.busyCount) return answerOf(this.receiptSettingsService.get());
    return (this.settingsOfJob ??= answerOf(this.receiptSettingsService.get()));
  }

  /** Lays a document out for the shop's paper and prints it there. */
  protected async printDocument(
    name: string,
    layouts: Layouts,
    { forcePreview = false, silent = true }: PrintOptions = {},
  ): Promise<boolean> {
    if (!this.available) return false;
    return this.attempt(name, async () => {
      const widthMm = await this.paperWidthMm();
      if (isPageSize(widthMm)) {
        return this.printA4(await layouts.page(widthMm), widthMm, forcePreview);
      }
      const page = await layouts.roll(widthMm);
      const isPrinted = silent
        ? await this.printThermal(page, widthMm, forcePreview)
        : !(await this.skipPreview()) && (await this.previewThermal(page, widthMm));
      return isPrinted || this.printViaPopup(page);
    });
  }

  protected async paperWidthMm(): Promise<number> {
    const settings = await this.receiptSettings();
    return printableWidthMm(settings?.widthMm ?? DEFAULT_WIDTH_MM);
  }

  protected attempt(name: string, job: () => Promise<boolean>): Promise<boolean> {
    return this.withBusy(async () => {
      try {
        return await job();
      } catch (error) {
        console.error(`ReceiptPrintService.${name} failed`, error);
        return false;
      }
    });
  }

  async withBusy<T>(job: () => Promise<T>): Promise<T> {
    this.busyCount++;
    this.busySubject.next(true);
    this.settingsOfJob = null;
    try {
      return await job();
    } finally {
      this.busyCount--;
      if (!this.busyCount) this.busySubject.next(false);
    }
  }

  // Ways to paper. Shells of different age differ, so each member is looked for before its use.

  /** Prints on the roll as the shop has chosen; false leaves the print window to the caller. */
  async printThermal(page: string, widthMm: number, forcePreview = false): Promise<boolean> {
    if (forcePreview || !(await this.skipPreview())) {
      return (await this.previewThermal(page, widthMm)) || this.printViaPopup(page);
    }
    return this.printSilentlyOrWarn(page, widthMm);
  }

  /** Tells the cashier why a print window opens, where the shell should have printed by itself. */
  protected async printSilentlyOrWarn(page: string, widthMm?: number): Promise<boolean> {
    if (await this.trySilentPrint(page, widthMm)) return true;
    if (shellBridge()?.printSilent) {
      this.notificationService.showToast(this.text('kitchenPrinterFailedFallback'), 'warning');
    }
    return false;
  }

  async previewThermal(page: string, widthMm: number): Promise<boolean> {
    const { deviceName } = this.kitchenPrinterSettingsService.get();
    try {
      const printed = await shellBridge()?.printPreview?.(page, {
        thermalWidthMm: widthMm,
        ...(deviceName && { deviceName }),
        labels: { print: this.text('print'), close: this.text('close') },
      });
      return printed ?? false;
    } catch (error) {
      console.error('ReceiptPrintService.previewThermal — printPreview threw', error);
      return false;
    }
  }

  /** On the kitchen's printer when one is named, else or when it fails on the default one. */
  async trySilentPrint(page: string, widthMm?: number): Promise<boolean> {
    const { deviceName } = this.kitchenPrinterSettingsService.get();
    for (const device of deviceName ? [deviceName, undefined] : [undefined]) {
      try {
        if (await shellBridge()?.printSilent?.(page, device, widthMm)) return true;
      } catch {
        // Switched off or gone; the next way may work.
      }
    }
    return false;
  }

  async printA4(page: string, pageWidthMm = 210, forcePreview = false): Promise<boolean> {
    const withPreview = forcePreview || !(await this.skipPreview());
    const shell = shellBridge();
    if (withPreview && shell?.printPreview) {
      try {
        return await shell.printPreview(page, { pageSize: pageSizeName(pageWidthMm) });
      } catch (error) {
        console.error(
          'ReceiptPrintService.printA4 — printPreview threw, falling back to the print dialog',
          error,
        );
      }
    }
    if (shell?.printWithDialog) {
      try {
        return await shell.printWithDialog(page);
      } catch (error) {
        console.error(
          'ReceiptPrintService.printA4 — printWithDialog threw, falling back to popup',
          error,
        );
      }
    }
    return this.printViaPopup(page);
  }

  async saveA4AsPdf(page: string, pageWidthMm = 210): Promise<boolean> {
    const shell = shellBridge();
    if (shell?.saveAsPdf) {
      try {
        return await shell.saveAsPdf(page, pageSizeName(pageWidthMm));
      } catch (error) {
        console.error(
          'ReceiptPrintService.saveA4AsPdf — saveAsPdf threw, falling back to popup',
          error,
        );
      }
    }
    return this.printViaPopup(page);
  }

  printViaPopup(page: string): boolean {
    return openPrintWindow(page);
  }
}

/** What the server says in time, or null. */
export async function answerOf<T>(answer: Observable<T>): Promise<T | null> {
  try {
    return await firstValueFrom(answer.pipe(timeout(SERVER_PATIENCE_MS)));
  } catch {
    return null;
  }
}
