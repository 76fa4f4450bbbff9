/*
 * Turns sales, purchases, statements, count sheets, cash-book summaries and kitchen orders into
 * HTML pages and sends them to paper, or invoices into a PDF. Apart from the kitchen ticket, a
 * print method hands `printDocument` one builder for a roll and one for a page; the inherited code
 * calls the fitting one with the paper width and picks the way out. The builders get the service
 * itself as their frame. An invoice is laid out by the same private method whether it is printed
 * or saved, with the account's balance fetched at that moment.
 */
import { inject, Service } from '@angular/core';

import { ClientService } from '../core/data/client.service';
import { SupplierService } from '../core/data/supplier.service';
import { balanceIn } from '../core/money/account-balance';
import { convert } from '../core/money/conversion';
import type { Account } from '../core/records/accounts';
import type { Purchase } from '../core/records/purchases';
import type { Denomination } from '../core/records/values';
import { shellBridge } from '../core/run/shell-bridge';
import type { AccountStatementPrint } from './account-statement';
import type { CashBookDetailedSummary, CashBookSummary, SummaryMode } from './cash-book-summary';
import { buildKitchenTicketHtml, type KitchenTicketLine } from './kitchen-ticket';
import { isPageSize } from './paper';
import type { PrintableSale, SaleReceiptOptions } from './sale-figures';
import { buildSaleA4Html } from './sale-invoice';
import { buildHtml } from './sale-receipt';
import type { StocktakeSheetPrint } from './stocktake-sheet';
import { answerOf, WaysToPaper } from './ways-to-paper';

/**
 * Loaded when one of these papers is first needed and kept by the module system after that; the
 * sale and kitchen builders are imported at once.
 */
const officePapers = () => import('./office-papers');

/**
 * Prints what the shop gives out: each document on the paper that the shop uses. Operations answer whether
 * the page went out and never fail.
 */
@Service()
export class ReceiptPrintService extends WaysToPaper {
  private readonly clientService = inject(ClientService);
  private readonly supplierService = inject(SupplierService);

  print(sale: PrintableSale, options: SaleReceiptOptions = {}): Promise<boolean> {
    return this.printDocument('print', {
      // The roll receipt is given no balance; only the page version asks for the client's.
      roll: async (widthMm) =>
        buildHtml(this, sale, options, widthMm, await this.resolveLogoDataUrl()),
      page: (widthMm) => this.saleInvoice(sale, options, widthMm),
    });
  }

  saveSaleAsPdf(sale: PrintableSale, options: SaleReceiptOptions = {}): Promise<boolean> {
    // The invoice is laid out inside the callback, so that a failure there falls under `attempt`
    // just like one while saving. Without a width it is A4.
    return this.attempt('saveSaleAsPdf', async () =>
      this.saveA4AsPdf(await this.saleInvoice(sale, options)),
    );
  }

  /** The invoice as a file to look at; null where only the store server can make one. */
  async renderSaleInvoicePdf(
    sale: PrintableSale,
    options: SaleReceiptOptions = {},
  ): Promise<Blob | null> {
    // Checked before `withBusy`, so the busy state stays untouched where the shell cannot render.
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
    // Neither request waits for the other. A sale without a client asks for no balance and passes
    // null.
    const [logo, balance] = await Promise.all([
      this.resolveLogoDataUrl(),
      sale.clientId ? this.fetchClientBalanceBase(sale.clientId, sale) : null,
    ]);
    return buildSaleA4Html(this, sale, options, logo, balance, widthMm);
  }

  /** Goods received are looked at before they are signed for: their receipt never prints silently. */
  printPurchase(purchase: Purchase): Promise<boolean> {
    // On an 80 mm roll this goes to the window, or to the shell's preview if the shop has set
    // `printWithoutPreview` to false.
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
      purchase.supplierId ? this.fetchSupplierBalanceBase(purchase.supplierId, purchase) : null,
    ]);
    // Width before balance, the other way round from `buildSaleA4Html`.
    return buildPurchaseA4Html(this, purchase, logo, widthMm, balance);
  }

  printAccountStatement(statement: AccountStatementPrint): Promise<boolean> {
    // Previewed even if the shop prints without preview. Only the page version carries the logo,
    // so the roll does not wait for it.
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
    // The empty lists come after the spread, so they win over details that the object may carry at
    // run time. The caller's summary is left as it was.
    const withoutDetails = { ...summary, expenses: [], expensesTotals: [], salesByProduct: [] };
    return this.printSummary('printSimpleSummary', withoutDetails, 'simple');
  }

  private printSummary(
    name: string,
    summary: CashBookDetailedSummary,
    mode: SummaryMode,
  ): Promise<boolean> {
    // No options here: the shop's settings decide between silent printing, preview and dialog.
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
    // This method does not go through `printDocument`, so it has to ask for itself whether
    // printing is possible.
    if (!this.available) return false;
    return this.attempt('printKitchenTicket', async () => {
      const widthMm = await this.paperWidthMm();
      const page = buildKitchenTicketHtml(this, tableLabel, items, widthMm, orderId);
      // A page width is no roll width: 210 becomes undefined, 80 is passed on.
      const rollWidthMm = isPageSize(widthMm) ? undefined : widthMm;
      // The window opens only when silent printing has answered false.
      return (await this.printSilentlyOrWarn(page, rollWidthMm)) || this.printViaPopup(page);
    });
  }

  /** In the base currency, as the document counts it: at its own rate. */
  async fetchClientBalanceBase(clientId: number, document: Denomination): Promise<number | null> {
    return this.balanceToday(await answerOf(this.clientService.getClientById(clientId)), document);
  }

  async fetchSupplierBalanceBase(
    supplierId: number,
    document: Denomination,
  ): Promise<number | null> {
    return this.balanceToday(await answerOf(this.supplierService.getById(supplierId)), document);
  }

  private balanceToday(
    account: Account | null,
    { currencyMode, currencyRate }: Denomination,
  ): number | null {
    // Catches a missing account and a missing balance alike; a balance of 0 goes on.
    if (account?.balance == null) return null;
    const base = this.currencyService.getBaseCurrency();
    // A document without a currency or rate counts in the base currency, at 1.
    const [currency, rate] = [currencyMode ?? base, currencyRate ?? 1];
    // Takes the balance in the document's currency, then converts it at the document's rate:
    // -14,000 SYP at 140 gives -100, even if the stored base total says otherwise.
    return convert(balanceIn(account, { currency, base, rate }), currency, base, rate);
  }
}
