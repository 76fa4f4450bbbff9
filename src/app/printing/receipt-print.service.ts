import { inject, Service } from '@angular/core';
import { BehaviorSubject, firstValueFrom, type Observable, timeout } from 'rxjs';

import { ClientConfigService } from '../core/config/client-config.service';
import { ClientService } from '../core/data/client.service';
import { SupplierService } from '../core/data/supplier.service';
import { TranslationService } from '../core/i18n/translation.service';
import { CurrencyService } from '../core/money/currency.service';
import { NotificationService } from '../core/notifications/notification.service';
import type { Purchase } from '../core/records/purchases';
import type { ReceiptSettings } from '../core/records/settings';
import { platformKind } from '../core/run/run-settings';
import { shellBridge } from '../core/run/shell-bridge';
import { InvoiceSettingsService } from '../core/settings/invoice-settings.service';
import { KitchenPrinterSettingsService } from '../core/settings/kitchen-printer-settings.service';
import { ReceiptSettingsService } from '../core/settings/receipt-settings.service';
import type { AccountStatementPrint } from './account-statement';
import type { CashBookDetailedSummary, CashBookSummary, SummaryMode } from './cash-book-summary';
import { DocumentFrame } from './document-frame';
import { buildKitchenTicketHtml, type KitchenTicketLine } from './kitchen-ticket';
import { loadLogo, RASTER_DATA_URL } from './logo';
import { isPageSize, isThermalWidth, pageSizeName, printableWidthMm } from './paper';
import { openPrintWindow } from './document-window';
import type { PrintableSale, SaleReceiptOptions } from './sale-figures';
import { buildSaleA4Html } from './sale-invoice';
import { buildHtml } from './sale-receipt';
import type { StocktakeSheetPrint } from './stocktake-sheet';

/** A receipt goes out on default paper rather than keep a customer waiting for the server. */
const SERVER_PATIENCE_MS = 3000;

const DEFAULT_WIDTH_MM = 80;

const officePapers = () => import('./office-papers');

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

/**
 * The one way to paper: lays a document out for the shop's paper and hands it to the desktop shell's
 * printers or, without them, to a print window. Operations answer whether the page went out and
 * never fail.
 */
@Service()
export class ReceiptPrintService extends DocumentFrame {
  private readonly receiptSettingsService = inject(ReceiptSettingsService);
  private readonly kitchenPrinterSettingsService = inject(KitchenPrinterSettingsService);
  private readonly notificationService = inject(NotificationService);
  private readonly clientService = inject(ClientService);
  private readonly supplierService = inject(SupplierService);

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

  // Documents

  print(sale: PrintableSale, options: SaleReceiptOptions = {}): Promise<boolean> {
    return this.printDocument('print', {
      roll: async (widthMm) =>
        buildHtml(this, sale, options, widthMm, await this.resolveLogoDataUrl()),
      page: (widthMm) => this.saleInvoice(sale, options, widthMm),
    });
  }

  saveSaleAsPdf(sale: PrintableSale, options: SaleReceiptOptions = {}): Promise<boolean> {
    return this.attempt('saveSaleAsPdf', async () =>
      this.saveA4AsPdf(await this.saleInvoice(sale, options)),
    );
  }

  /** The invoice as a file to look at; null where only the store server can make one. */
  async renderSaleInvoicePdf(
    sale: PrintableSale,
    options: SaleReceiptOptions = {},
  ): Promise<Blob | null> {
    if (!shellBridge()?.renderPdf) return null;
    return this.withBusy(async () => {
      try {
        const page = await this.saleInvoice(sale, options);
        const bytes = await shellBridge()?.renderPdf?.(page);
        return bytes ? new Blob([bytes], { type: 'application/pdf' }) : null;
      } catch (error) {
        console.error(
          'ReceiptPrintService.renderSaleInvoicePdf — falling back to the backend PDF',
          error,
        );
        return null;
      }
    });
  }

  private async saleInvoice(
    sale: PrintableSale,
    options: SaleReceiptOptions,
    widthMm = 210,
  ): Promise<string> {
    const [logo, balance] = await Promise.all([
      this.resolveLogoDataUrl(),
      sale.clientId ? this.fetchClientBalanceBase(sale.clientId) : null,
    ]);
    return buildSaleA4Html(this, sale, options, logo, balance, widthMm);
  }

  /** Goods received are looked at before they are signed for: their receipt never prints silently. */
  printPurchase(purchase: Purchase): Promise<boolean> {
    return this.printDocument(
      'printPurchase',
      {
        roll: async (widthMm) => {
          const { buildPurchaseHtml } = await officePapers();
          return buildPurchaseHtml(this, purchase, widthMm, await this.resolveLogoDataUrl());
        },
        page: (widthMm) => this.purchaseInvoice(purchase, widthMm),
      },
      { silent: false },
    );
  }

  savePurchaseAsPdf(purchase: Purchase): Promise<boolean> {
    return this.attempt('savePurchaseAsPdf', async () =>
      this.saveA4AsPdf(await this.purchaseInvoice(purchase)),
    );
  }

  private async purchaseInvoice(purchase: Purchase, widthMm = 210): Promise<string> {
    const [{ buildPurchaseA4Html }, logo, balance] = await Promise.all([
      officePapers(),
      this.resolveLogoDataUrl(),
      purchase.supplierId ? this.fetchSupplierBalanceBase(purchase.supplierId) : null,
    ]);
    return buildPurchaseA4Html(this, purchase, logo, widthMm, balance);
  }

  printAccountStatement(statement: AccountStatementPrint): Promise<boolean> {
    return this.printDocument(
      'printAccountStatement',
      {
        roll: async (widthMm) => {
          const { buildAccountStatementHtml } = await officePapers();
          return buildAccountStatementHtml(this, statement, widthMm);
        },
        page: async (widthMm) => {
          const { buildAccountStatementA4Html } = await officePapers();
          const logo = await this.resolveLogoDataUrl();
          return buildAccountStatementA4Html(this, statement, logo, widthMm);
        },
      },
      { forcePreview: true },
    );
  }

  printStocktakeSheet(sheet: StocktakeSheetPrint): Promise<boolean> {
    return this.printDocument(
      'printStocktakeSheet',
      {
        roll: async (widthMm) => {
          const { buildStocktakeSheetHtml } = await officePapers();
          return buildStocktakeSheetHtml(this, sheet, widthMm);
        },
        page: async (widthMm) => {
          const { buildStocktakeSheetA4Html } = await officePapers();
          const logo = await this.resolveLogoDataUrl();
          return buildStocktakeSheetA4Html(this, sheet, logo, widthMm);
        },
      },
      { forcePreview: true },
    );
  }

  printDetailedSummary(summary: CashBookDetailedSummary): Promise<boolean> {
    return this.printSummary('printDetailedSummary', summary, 'detailed');
  }

  printSimpleSummary(summary: CashBookSummary): Promise<boolean> {
    const withoutDetails = { ...summary, expenses: [], expensesTotals: [], salesByProduct: [] };
    return this.printSummary('printSimpleSummary', withoutDetails, 'simple');
  }

  private printSummary(
    name: string,
    summary: CashBookDetailedSummary,
    mode: SummaryMode,
  ): Promise<boolean> {
    return this.printDocument(name, {
      roll: async (widthMm) => {
        const { buildDetailedSummaryHtml } = await officePapers();
        return buildDetailedSummaryHtml(this, summary, widthMm, mode);
      },
      page: async (widthMm) => {
        const { buildDetailedSummaryA4Html } = await officePapers();
        const logo = await this.resolveLogoDataUrl();
        return buildDetailedSummaryA4Html(this, summary, logo, mode, widthMm);
      },
    });
  }

  /** Straight onto the kitchen's printer: nobody there looks at a preview. */
  async printKitchenTicket(
    tableLabel: string,
    items: KitchenTicketLine[],
    orderId?: number | null,
  ): Promise<boolean> {
    if (!this.available) return false;
    return this.attempt('printKitchenTicket', async () => {
      const widthMm = await this.paperWidthMm();
      const page = buildKitchenTicketHtml(this, tableLabel, items, widthMm, orderId);
      const rollWidthMm = isPageSize(widthMm) ? undefined : widthMm;
      return (await this.printSilentlyOrWarn(page, rollWidthMm)) || this.printViaPopup(page);
    });
  }

  // What a job needs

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

  async fetchClientBalanceBase(clientId: number): Promise<number | null> {
    return (await answerOf(this.clientService.getClientById(clientId)))?.balance ?? null;
  }

  async fetchSupplierBalanceBase(supplierId: number): Promise<number | null> {
    return (await answerOf(this.supplierService.getById(supplierId)))?.balance ?? null;
  }

  private receiptSettings(): Promise<ReceiptSettings | null> {
    if (!this.busyCount) return answerOf(this.receiptSettingsService.get());
    return (this.settingsOfJob ??= answerOf(this.receiptSettingsService.get()));
  }

  // Jobs

  /** Lays a document out for the shop's paper and prints it there. */
  private async printDocument(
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

  private async paperWidthMm(): Promise<number> {
    const settings = await this.receiptSettings();
    return printableWidthMm(settings?.widthMm ?? DEFAULT_WIDTH_MM);
  }

  private attempt(name: string, job: () => Promise<boolean>): Promise<boolean> {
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
  private async printSilentlyOrWarn(page: string, widthMm?: number): Promise<boolean> {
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
async function answerOf<T>(answer: Observable<T>): Promise<T | null> {
  try {
    return await firstValueFrom(answer.pipe(timeout(SERVER_PATIENCE_MS)));
  } catch {
    return null;
  }
}
