/*
 * Works out what the receipt of a booked purchase shows, and prints it or saves it as a PDF.
 * Everything derives from the one purchase passed in: the label items, the credit message, and the
 * paid and remaining sums follow it when it changes. Amounts kept in the base currency are
 * converted to the purchase's own before they are shown or subtracted. Printing and saving report
 * failure through one shared flag.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { Barcode, CircleCheck, Download, Printer } from 'lucide';

import { ClientConfigService } from '../../../../core/config/client-config.service';
import { dateText } from '../../../../core/days/days';
import { fillText } from '../../../../core/i18n/fill-text';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import type { Purchase } from '../../../../core/records/purchases';
import { PrintBarcodesModalComponent } from '../../../../printing/labels/print-barcodes-modal.component';
import { ReceiptPrintService } from '../../../../printing/receipt-print.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { BaseEquivalentPipe } from '../../../../ui/pipes/base-equivalent.pipe';
import { MoneyInPipe, MoneyOfPipe } from '../../../../ui/pipes/money.pipes';
import { UnitLabelPipe } from '../../../../ui/pipes/unit-label.pipe';
import { PurchaseCostStatementComponent } from '../../cost-statement/purchase-cost-statement.component';
import { PurchaseGoods } from '../../purchase-goods.service';
import { barcodeItemsFor } from '../../purchase-labels';

/** The purchase as it was booked, with its papers and labels. */
@Component({
  selector: 'app-purchase-receipt',
  imports: [
    AmountComponent,
    BannerComponent,
    BaseEquivalentPipe,
    DialogComponent,
    IconDirective,
    MoneyInPipe,
    MoneyOfPipe,
    PrintBarcodesModalComponent,
    PurchaseCostStatementComponent,
    UnitLabelPipe,
  ],
  templateUrl: './purchase-receipt.component.html',
  styleUrls: ['../../sums.css', './purchase-receipt.component.css'],
})
export class PurchaseReceiptComponent {
  protected readonly icons = { barcode: Barcode, download: Download, printer: Printer };

  /**
   * Reading a required input before it is bound throws, so the values below read it inside
   * `computed`, which runs only when asked.
   */
  readonly purchase = input.required<Purchase>();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly money = inject(CurrencyService);
  private readonly goods = inject(PurchaseGoods);
  private readonly printing = inject(ReceiptPrintService);
  protected readonly appName = inject(ClientConfigService).get().appName;
  protected readonly icon = CircleCheck;

  /**
   * Holds the outcome of the print or save that finished last.
   */
  protected readonly purchasePrintError = signal(false);
  protected readonly showPrintBarcodesModal = signal(false);
  /**
   * The lookup is wrapped in an arrow function so that `product` is called on its service.
   */
  protected readonly printBarcodeItems = computed(() =>
    barcodeItemsFor(this.purchase(), (id) => this.goods.product(id)),
  );
  protected readonly creditText = computed(() => {
    const { creditApplied } = this.purchase();
    // Written as a negation so that a missing amount also gives the empty text, which `<= 0` would
    // let through for undefined.
    if (!(creditApplied > 0)) return '';
    const amount = this.inOwnCurrency(creditApplied);
    return fillText(this.texts.instant('purchaseCreditAppliedMsg'), { amount });
  });
  /** In the purchase's currency, as is the next. */
  protected readonly paid = computed(
    () =>
      this.purchase().paidAmountDisplayTotal ??
      this.money.toDocument(this.purchase().paidAmount ?? 0, this.purchase()),
  );
  /**
   * Both sides have to be in the purchase's currency: a total of 100 with 30 paid leaves 70.
   * Taking `paidAmount` directly would mix in the base currency.
   */
  protected readonly remaining = computed(() => this.purchase().totalAmount - this.paid());
  /**
   * A template reaches only members of its class, so the imported function is exposed here.
   */
  protected readonly dateText = dateText;

  /**
   * Expects an amount in the base currency; one already converted would be converted twice. A
   * purchase without a `currencyMode` is labelled with the base currency.
   */
  private inOwnCurrency(amountBase: number): string {
    const purchase = this.purchase();
    const code = purchase.currencyMode ?? this.money.getBaseCurrency();
    return this.money.formatInCurrency(this.money.toDocument(amountBase, purchase), code);
  }

  protected async print(): Promise<void> {
    // The service answers whether it succeeded, and the flag is its opposite, so a successful
    // second try clears the error of the first.
    this.purchasePrintError.set(!(await this.printing.printPurchase(this.purchase())));
  }

  /**
   * Sets the same flag as printing: a PDF that is saved after a failed print takes the error away.
   */
  protected async saveAsPdf(): Promise<void> {
    this.purchasePrintError.set(!(await this.printing.savePurchaseAsPdf(this.purchase())));
  }
}
