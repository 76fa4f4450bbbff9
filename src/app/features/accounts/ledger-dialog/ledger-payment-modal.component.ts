/*
 * Shows the money dialog of one account and ties its stores together. The stores are provided by
 * the component itself, so a dialog gets its own set, which its child views share and which goes
 * when the dialog is removed. On start the inputs are copied into the party, account and invoice
 * stores, the currency is chosen, and then the records are loaded. After that the template works
 * from the stores' signals, and submitting or closing goes through the methods at the end.
 */
import { Component, computed, inject, input, type OnInit, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ArrowLeft, type IconNode, Truck, User } from 'lucide';

import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { addTexts, type TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { CurrencyCode } from '../../../core/records/values';
import { LostEntries } from '../../../core/server/lost-entries';
import { asFigure } from '../../../core/text/direction';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { CancelPaymentDialogComponent } from '../cancel-payment-dialog/cancel-payment-dialog.component';
import { AdjustViewComponent } from './adjust/adjust-view.component';
import { EraseViewComponent } from './erase/erase-view.component';
import { HistoryViewComponent } from './history/history-view.component';
import { LedgerAccount } from './ledger-account';
import { LedgerAdjustment } from './ledger-adjustment';
import { LedgerCancel } from './ledger-cancel';
import { LedgerErase } from './ledger-erase';
import { LedgerFx } from './ledger-fx';
import { LedgerHistory } from './ledger-history';
import { LedgerInvoices } from './ledger-invoices';
import type { AccountKind, LinkedInvoice } from './ledger-money';
import { LedgerPapers } from './ledger-papers';
import { LedgerParty, type LedgerPaymentModalInput } from './ledger-party';
import { LedgerPayment } from './ledger-payment';
import { LedgerRequests } from './ledger-requests';
import { LedgerSaving } from './ledger-saving';
import { LedgerViews } from './ledger-views';
import { LedgerActionsComponent } from './menu/ledger-actions.component';
import { LedgerMenuComponent } from './menu/ledger-menu.component';
import { InvoiceModalComponent } from './papers/invoice-modal.component';
import { ReceiptModalComponent } from './papers/receipt-modal.component';
import { BalanceCardComponent } from './parts/balance-card.component';
import { LinkedInvoiceComponent } from './parts/linked-invoice.component';
import { OpenInvoicesComponent } from './parts/open-invoices.component';
import { PayResultComponent } from './pay/pay-result.component';
import { PayViewComponent } from './pay/pay-view.component';

// Runs once when the module is loaded, so the texts are registered before a dialog can ask for
// one.
addTexts(accountsTexts);

export interface LedgerPaymentClosedEvent {
  /** The account has changed: lists that show it are out of date. */
  paymentRecorded: boolean;
}

/**
 * The money dialog of a client's or supplier's account. The page makes it anew for each opening and
 * removes it on `closed`. While it is open, the whole application shows the currency it works in.
 */
@Component({
  selector: 'app-ledger-payment-modal',
  imports: [
    AdjustViewComponent,
    AmountComponent,
    BalanceCardComponent,
    BannerComponent,
    BusyComponent,
    CancelPaymentDialogComponent,
    DialogComponent,
    EraseViewComponent,
    HistoryViewComponent,
    IconDirective,
    InvoiceModalComponent,
    LedgerActionsComponent,
    LedgerMenuComponent,
    LinkedInvoiceComponent,
    OpenInvoicesComponent,
    PayResultComponent,
    PayViewComponent,
    ReceiptModalComponent,
    SubmitDirective,
  ],
  providers: [
    LedgerAccount,
    LedgerAdjustment,
    LedgerCancel,
    LedgerErase,
    LedgerFx,
    LedgerHistory,
    LedgerInvoices,
    LedgerPapers,
    LedgerParty,
    LedgerPayment,
    LedgerRequests,
    LedgerSaving,
    LedgerViews,
  ],
  templateUrl: './ledger-payment-modal.component.html',
  styleUrls: ['./ledger.css', './ledger-payment-modal.component.css'],
})
export class LedgerPaymentModalComponent implements OnInit {
  protected readonly icons = { arrowLeft: ArrowLeft };

  /**
   * Required inputs cannot be read in the constructor, where they would throw. That is why the
   * stores are filled in ngOnInit. The optional inputs may be undefined as well as null, which
   * ngOnInit evens out.
   */
  readonly kind = input.required<AccountKind>();
  readonly partyId = input.required<number>();
  readonly partyName = input.required<string>();
  readonly partyPhone = input<string | null>();
  readonly balance = input<number | null>();
  readonly linkedSale = input<LinkedInvoice | null>();
  readonly partyPreferredCurrency = input<CurrencyCode | null>();
  readonly partyNativeBalanceAmount = input<number | null>();
  readonly partyNativeBalanceCurrency = input<CurrencyCode | null>();
  readonly partyBalanceMixed = input<boolean | null>();
  readonly partyBalanceByCurrency = input<LedgerPaymentModalInput['partyBalanceByCurrency']>();

  readonly closed = output<LedgerPaymentClosedEvent>();

  /**
   * The translations come from outside the dialog. The ledger stores below come from this
   * component's own providers, so what one view changes in them is seen by the others.
   */
  protected readonly texts = inject(TranslationService);
  protected readonly party = inject(LedgerParty);
  protected readonly account = inject(LedgerAccount);
  protected readonly invoices = inject(LedgerInvoices);
  protected readonly history = inject(LedgerHistory);
  protected readonly views = inject(LedgerViews);
  protected readonly saving = inject(LedgerSaving);
  protected readonly payment = inject(LedgerPayment);
  protected readonly adjustment = inject(LedgerAdjustment);
  protected readonly erase = inject(LedgerErase);
  protected readonly cancelling = inject(LedgerCancel);
  protected readonly papers = inject(LedgerPapers);

  /**
   * pick takes the client's value first and the supplier's second. Swapped arguments would still
   * compile, so keep the order.
   */
  protected readonly icon = computed(() => this.party.pick<IconNode>(User, Truck));
  protected readonly subtitle = computed(() => {
    const what = this.texts.instant(this.party.pick('receivePayment', 'paySupplier'));
    const phone = this.partyPhone();
    // Isolated: in Arabic the groups of a number would change places.
    return phone ? `${what} · ${asFigure(phone)}` : what;
  });

  protected readonly payTitle = computed<TextKey>(() =>
    this.account.isAdvancePayment() ? 'recordAdvancePayment' : 'recordPayment',
  );
  /**
   * Null in the menu, which has no title of its own. The record needs an entry for each tab, or
   * the lookup gives no title for it.
   */
  protected readonly viewTitle = computed<TextKey | null>(() => {
    const titles = {
      menu: null,
      pay: this.payTitle(),
      history: 'paymentHistory',
      adjust: 'adjustBalance',
      erase: 'eraseBalance',
    } as const;
    return titles[this.views.activeTab()];
  });
  /**
   * Erasing a debt has one title. With a credit it depends on the mode chosen: the money is paid
   * back or it is kept.
   */
  protected readonly eraseTitle = computed<TextKey>(() => {
    if (!this.erase.eraseIsCreditCase()) return 'eraseBalanceConfirm';
    const isRefund = this.erase.eraseCreditMode() === 'refund';
    return isRefund ? 'eraseBalanceConfirmRefund' : 'eraseBalanceConfirmKeep';
  });
  /**
   * Null while nothing is being booked. A payment goes before an adjustment, should both flags be
   * set at once.
   */
  protected readonly busyText = computed<TextKey | null>(() => {
    if (this.saving.savingPayment()) return 'processingPayment';
    return this.saving.savingAdj() || this.erase.erasing() ? 'processingAdjustment' : null;
  });

  constructor() {
    // takeUntilDestroyed without an argument needs an injection context, so this subscription has
    // to be made in the constructor. It ends with the dialog.
    inject(LostEntries)
      .changes$.pipe(takeUntilDestroyed())
      .subscribe(() => {
        // With another balance it would no longer be the same entry.
        if (this.saving.isUnanswered) return;
        // The balance and the lists are both refreshed, since an entry that turned up late may
        // have changed the one as well as the other.
        this.account.refreshNativeBalance();
        this.loadRecords();
      });
  }

  ngOnInit(): void {
    // The order matters: the party comes first because pick depends on its kind, then the balance,
    // the invoice and the currency. The amount can be filled in after these, as it is worked out
    // from them.
    this.party.input.set({
      kind: this.kind(),
      partyId: this.partyId(),
      partyName: this.partyName(),
      partyPreferredCurrency: this.partyPreferredCurrency(),
    });
    this.account.take({
      balance: this.balance() ?? 0,
      balanceByCurrency: this.partyBalanceByCurrency() ?? undefined,
      balanceMixed: this.partyBalanceMixed() ?? false,
      nativeBalanceAmount: this.partyNativeBalanceAmount() ?? null,
      nativeBalanceCurrency: this.partyNativeBalanceCurrency() ?? null,
    });
    const invoice = this.linkedSale() ?? null;
    this.invoices.linkedSale.set(invoice);
    // The invoice's currency wins over the one the party prefers. An invoice of 2 dollars made at
    // 150 pounds thus opens with 300 in the field, not with 2.
    this.account.showIn(invoice?.currencyMode ?? this.partyPreferredCurrency());
    // An invoice with nothing remaining stays in hand, but it neither fills the amount nor opens
    // the payment view.
    if (invoice && invoice.remaining > 0) {
      this.payment.fillSaleRemainder();
      this.views.show('pay');
    }
    this.loadRecords();
  }

  /**
   * Used at the start and again when lost entries have changed something. The two requests do not
   * wait for each other.
   */
  private loadRecords(): void {
    this.history.loadHistory();
    this.invoices.loadUnpaidInvoices();
  }

  protected dismiss(): void {
    // What is still being booked will have changed the account, too.
    const isBooking = this.saving.busy() || this.erase.erasing() || this.cancelling.cancelling();
    // Closing does not wait for a running request. True is then told ahead of the answer: a
    // needless reload does less harm than a list that keeps the old balance.
    this.closed.emit({ paymentRecorded: this.account.paymentRecorded() || isBooking });
  }

  protected submit(): void {
    // The other tabs book nothing here, so a submit from the menu, the history or the erase view
    // has no effect. recordPayment checks for itself whether it may run.
    if (this.views.activeTab() === 'pay') this.payment.recordPayment();
    if (this.views.activeTab() === 'adjust') this.adjustment.saveAdjustment();
  }
}
