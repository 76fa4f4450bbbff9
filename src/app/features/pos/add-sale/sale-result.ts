import { effect, inject, signal, untracked } from '@angular/core';

import type { SaleCatalogue } from '../../../core/goods/sale-catalogue';
import { TranslationService } from '../../../core/i18n/translation.service';
import { hasOwnStock } from '../../../core/goods/stock-limits';
import { resolvePackaging } from '../../../core/goods/packagings';
import { CurrencyService } from '../../../core/money/currency.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { ProvisionalSale, Sale } from '../../../core/records/sales';
import { ReceiptPrintService } from '../../../printing/receipt-print.service';
import type { SalePrices } from './sale-prices';
import type { SaleSummary } from './sale-summary';

/** What the till knows of a sale when it sends it. The next cart may be in another currency. */
interface SentSaleCard {
  total: string;
  items: readonly { name: string; qty: number; unit: string; lineTotal: string }[];
  clientName: string | null;
}

/** What the success card shows. */
export interface SuccessSaleCard extends SentSaleCard {
  id: number;
  /** Null when no credit was used. */
  creditAppliedDisplay: string | null;
  isOffline: boolean;
}

/** The sale that was just made. */
export class SaleResult {
  private readonly texts = inject(TranslationService);
  private readonly currency = inject(CurrencyService);
  private readonly notifications = inject(NotificationService);
  private readonly printing = inject(ReceiptPrintService);

  readonly successSale = signal<SuccessSaleCard | null>(null);
  private readonly completedSale = signal<Sale | null>(null);
  readonly receiptPrintError = signal(false);
  /** Shows the newest card that had to wait. */
  private readonly showLate = signal<(() => void) | null>(null);

  /** `isBusy`: the cashier is at something that the card must not interrupt. */
  constructor(
    private readonly catalogue: SaleCatalogue,
    private readonly prices: SalePrices,
    private readonly isBusy: () => boolean,
  ) {
    effect(() => {
      const show = this.showLate();
      if (show && !isBusy()) untracked(show);
    });
  }

  /** `charged` is in the display currency. */
  cardOf(summary: SaleSummary, charged: number, clientName: string | null): SentSaleCard {
    return {
      total: this.currency.formatInMode(charged),
      items: summary.items.map((line) => ({
        name: line.productName,
        qty: line.quantity,
        unit: line.packagingName,
        lineTotal: this.prices.formatCurrency(line.total),
      })),
      clientName,
    };
  }

  show(sale: Sale | ProvisionalSale, card: SentSaleCard): void {
    const known: Partial<Sale> = sale;
    const { currencyMode, creditApplied } = known;
    const saleCurrency = currencyMode ?? this.currency.getBaseCurrency();
    const isBooked = 'items' in sale;
    const shown: SuccessSaleCard = {
      ...card,
      id: sale.id,
      // What waits on the device has no total of the server's yet.
      total: isBooked ? this.currency.formatInCurrency(sale.totalAmount, saleCurrency) : card.total,
      creditAppliedDisplay: creditApplied
        ? this.currency.formatInCurrency(
            this.currency.toDocument(creditApplied, known),
            saleCurrency,
            true,
          )
        : null,
      isOffline: !isBooked,
    };
    const show = () => {
      this.successSale.set(shown);
      this.completedSale.set(isBooked ? sale : null);
      this.receiptPrintError.set(false);
      this.showLate.set(null);
    };
    if (this.isBusy()) this.showLate.set(show);
    else show();
  }

  closeSuccessModal(): void {
    this.successSale.set(null);
    this.completedSale.set(null);
    this.receiptPrintError.set(false);
  }

  /** A sale that waits on the device has no receipt yet, and Android tills print none. */
  canPrint(): boolean {
    return this.printing.available && !!this.completedSale()?.items.length;
  }

  async printReceipt(): Promise<void> {
    const sale = this.completedSale();
    const isPrinted = !!sale && (await this.printing.print(sale));
    if (sale === this.completedSale()) this.receiptPrintError.set(!isPrinted);
  }

  /** Names of the products that the sale uses up; to be asked before it is made. */
  getProductsGoingOutOfStock({ items }: SaleSummary): string[] {
    const sold = new Map<number, number>();
    for (const { productId, packagingId, quantity } of items) {
      const packaging = resolvePackaging(this.catalogue.product(productId), packagingId);
      const baseQuantity = quantity * (packaging?.conversionFactor ?? 1);
      sold.set(productId, (sold.get(productId) ?? 0) + baseQuantity);
    }
    return [...sold].flatMap(([id, quantity]) => {
      const product = this.catalogue.product(id);
      const isUsedUp = product && hasOwnStock(product) && product.quantityInStock <= quantity;
      return isUsedUp ? product.name : [];
    });
  }

  tellOutOfStock(names: readonly string[]): void {
    if (names.length === 0) return;
    const [subject, text] =
      names.length === 1
        ? [names[0], this.texts.instant('productNowOutOfStock')]
        : [names.length, this.texts.instant('productsNowOutOfStock')];
    this.notifications.showToast(`${subject} ${text}`, 'critical');
    this.notifications.refreshSummary();
  }
}
