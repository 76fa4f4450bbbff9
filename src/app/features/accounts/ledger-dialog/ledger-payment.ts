/*
 * Holds the payment form, works out what the typed amount would do, and records it. The amount,
 * the invoice in hand and the display currency feed computed values that give the forecast, the
 * preview and the hints. The quick fills set the amount and remember how they did it, so a change
 * of currency can repeat them. Recording freezes the forecast, sends the request, brings the
 * account, the invoices and the history up to date once it is answered, and then deals with what a
 * change of rate has left over.
 */
import { computed, inject, Injectable, signal } from '@angular/core';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { PaymentService } from '../../../core/data/payment.service';
import { ShiftService } from '../../../core/data/shift.service';
import { backdatedDateTime, calendarDayKey } from '../../../core/days/days';
import { dayByClock } from '../../../core/days/today';
import type { TextKey } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { roundTo } from '../../../core/numbers/numbers';
import type { PaymentRequest } from '../../../core/records/accounts';
import { askYesNo } from '../../../core/run/ask-yes-no';
import { TimedText } from '../../../ui/timed-text/timed-text';
import { LedgerAccount } from './ledger-account';
import { LedgerFx } from './ledger-fx';
import { LedgerHistory } from './ledger-history';
import { LedgerInvoices } from './ledger-invoices';
import {
  balanceSign,
  forecastPayment,
  inCoins,
  isExpectedResidue,
  leavesGap,
  linkedRemainder,
  type LockedRate,
  type PaymentForecast,
  paymentNotes,
  remainderInMode,
  sharedInvoiceRate,
  type UnpaidInvoiceRow,
} from './ledger-money';
import { LedgerParty } from './ledger-party';
import { LedgerRequests } from './ledger-requests';
import { LedgerSaving } from './ledger-saving';
import { LedgerViews } from './ledger-views';
import { simulateAllocation } from './payment-plan';

/** With the time in which the message fades. */
const SUCCESS_MS = 2420;

/** A payment as it is typed, what it will do, and its recording. Amounts are in the display currency. */
@Injectable()
export class LedgerPayment {
  /**
   * These stores are shared with the rest of the dialog, so the values computed below follow
   * changes that are made elsewhere.
   */
  private readonly party = inject(LedgerParty);
  private readonly account = inject(LedgerAccount);
  private readonly invoices = inject(LedgerInvoices);
  private readonly history = inject(LedgerHistory);
  private readonly fx = inject(LedgerFx);
  private readonly saving = inject(LedgerSaving);
  private readonly requests = inject(LedgerRequests);
  private readonly views = inject(LedgerViews);
  private readonly payments = inject(PaymentService);
  private readonly shifts = inject(ShiftService);
  private readonly config = inject(ClientConfigService);
  private readonly currency = inject(CurrencyService);
  private readonly texts = inject(TranslationService);

  /**
   * Null while the field is empty. canRecord treats that like 0.
   */
  readonly paymentAmount = signal<number | null>(null);
  /** The quick fill that the amount came from: it fills again in another currency. */
  private readonly paymentAmountAutoFill = signal<(() => void) | null>(null);
  /** The rate of the open invoices, while the amount was worked out with it. */
  private readonly openInvoicesRateOverride = signal<LockedRate | null>(null);
  readonly paymentNotes = signal('');
  readonly paymentDateInput = dayByClock();
  readonly paymentSuccess = new TimedText();

  /**
   * Blocks nothing in a shop that does not use shifts.
   */
  readonly noShiftBlock = computed(
    () => this.config.isFeatureEnabled('shifts') && !this.shifts.activeShift(),
  );

  // What the amount will do

  private readonly draft = computed(() => ({
    amount: this.paymentAmount(),
    lockedRate: this.openInvoicesRateOverride(),
  }));

  /**
   * Recomputed whenever one of its sources changes. recordPayment takes a copy, because the
   * sources change once the payment is booked.
   */
  readonly forecast = computed(() =>
    forecastPayment(
      this.draft(),
      this.account.standing(),
      this.invoices.linkedSale(),
      this.account.exchange(),
    ),
  );

  /**
   * In the display currency, like the amount, so the two can be compared and divided.
   */
  readonly linkedSaleRemainderInDisplay = computed(() =>
    linkedRemainder(this.invoices.linkedSale(), this.account.exchange()),
  );

  /** The account owes more than the invoice in hand. */
  readonly showFullBalanceChip = computed(
    () =>
      this.account.exactBalanceInDisplayCurrency() - this.linkedSaleRemainderInDisplay() > 0.005,
  );

  /**
   * Which invoices the payment will settle; null when there is nothing to foretell. For one invoice that
   * is what it has too much.
   */
  readonly paymentAllocationPreview = computed(() => {
    // The invoice in hand may be missing from a list that was cut or has not arrived yet. It is
    // then added, so the plan can still begin with it.
    const chosen = this.invoices.linkedSale();
    const exchange = this.account.exchange();
    const rows = this.invoices.unpaidInvoices();
    const isListed = !chosen || rows.some(({ id }) => id === chosen.id);
    const open = isListed ? rows : [...rows, { ...chosen, date: '' }];
    const standing = this.account.standing();
    const plan = simulateAllocation(this.draft(), standing, open, exchange, chosen?.id);
    // A single row beside an invoice in hand is that invoice itself, which tells the user nothing
    // new.
    if (plan.rows.length === 0 || (chosen && plan.rows.length === 1)) return null;
    // The oldest are paid first, and they are not in a list that was cut.
    const isKnown = !this.invoices.unpaidInvoicesTruncated();
    // The names and the share on account are dropped, but the rest of the plan stays. It does not
    // depend on knowing the oldest invoices.
    return isKnown ? plan : { ...plan, rows: [], onAccount: 0 };
  });

  /** What follows from the amount, in sentences. */
  readonly hints = computed(() => {
    // A row is a condition, a text and perhaps an amount. The labels serve as conditions too: null
    // hides the sentence. With a visible difference, the sentence about it takes the place of the
    // plain promise that all is cleared.
    const forecast = this.forecast();
    const gap = this.differenceLabel(forecast.linkedSaleFxGap);
    const residual = this.differenceLabel(forecast.predictedFxResidualAfterPayment);
    const isAdvance = this.account.isAdvancePayment();
    const hints: [isTrue: unknown, key: TextKey, amount?: string | null][] = [
      [forecast.isRateLockGap && !isAdvance, 'rateLockGapHint'],
      [this.isTooMuch(forecast), 'amountExceedsBalance'],
      [forecast.clearsLinkedSale && !forecast.clearsDebt && !gap, 'willClearSaleRemainder'],
      [gap, 'linkedSaleFxPreviewHint', gap],
      [forecast.clearsDebt && !isAdvance && !residual, 'willClearBalance'],
      [residual, 'fxResidualPreviewHint', residual],
    ];
    return hints
      .filter(([isTrue]) => isTrue)
      .map(([, key, amount]) => fillText(this.texts.instant(key), { amount: amount ?? '' }));
  });

  readonly isOverpayment = computed(() => this.isTooMuch(this.forecast()));

  /**
   * More than the balance is no mistake where the invoice's older rate explains it, nor in an
   * advance, where no debt is there to be exceeded.
   */
  private isTooMuch({ isOverpayment, isRateLockGap }: PaymentForecast): boolean {
    return isOverpayment && !isRateLockGap && !this.account.isAdvancePayment();
  }

  /** Null where nothing of it can be seen in the display currency. */
  private differenceLabel(amountBase: number | null): string | null {
    if (amountBase === null) return null;
    // A difference in base money can be too small to show. 0.125 dollars at 160 are 20 pounds and
    // get a label; what rounds to nothing gives null. The sign is dropped, as the sentence names a
    // size.
    const { base, display, rate } = this.account.exchange();
    const shown = this.currency.baseToDisplayValue(amountBase, base, display, rate);
    return this.currency.isDisplayAmountEffectivelyZero(shown)
      ? null
      : this.currency.formatInMode(Math.abs(shown), true);
  }

  // The amount

  typeAmount(amount: number | null): void {
    // A typed amount belongs to the user: no quick fill may replace it later, and the rate of the
    // open invoices no longer applies to it.
    this.paymentAmount.set(amount);
    this.paymentAmountAutoFill.set(null);
    this.openInvoicesRateOverride.set(null);
  }

  /**
   * The quick fills are arrow functions, so they keep their object when they are called later as a
   * bare function. Each hands itself to fill as the way to do it again.
   */
  readonly fillSaleRemainder = (): void =>
    this.fill(this.fillSaleRemainder, this.linkedSaleRemainderInDisplay());

  readonly fillFull = (): void =>
    this.fill(this.fillFull, this.account.exactBalanceInDisplayCurrency());

  /**
   * Half of the invoice in hand, or half of the whole balance where no remainder is there: of 300
   * pounds it fills in 150.
   */
  readonly fillHalf = (): void => {
    const whole =
      this.linkedSaleRemainderInDisplay() || this.account.exactBalanceInDisplayCurrency();
    this.fill(this.fillHalf, whole / 2);
  };

  /** What the open invoices need, each at the rate it was made at. */
  readonly fillOpenInvoicesOnly = (): void => {
    const exchange = this.account.exchange();
    const open = this.invoices.unpaidInvoices();
    // Summed in the display currency. Converting the total at today's rate instead would miss what
    // was agreed on older invoices.
    const needed = open.reduce((sum, invoice) => sum + remainderInMode(invoice, exchange), 0);
    // Where the invoices give no shared rate, the amount carries none and is booked at the usual
    // one.
    this.fill(this.fillOpenInvoicesOnly, needed, sharedInvoiceRate(open, exchange));
  };

  /**
   * The default of null matters: it clears a rate that an earlier fill has left behind, which
   * would otherwise be sent with this amount.
   */
  private fill(again: () => void, amount: number, lockedRate: LockedRate | null = null): void {
    this.paymentAmount.set(inCoins(amount));
    this.paymentAmountAutoFill.set(again);
    this.openInvoicesRateOverride.set(lockedRate);
  }

  /** The display currency has changed. */
  changeCurrency(carryOver: (amount: number | null) => number | null): void {
    // A filled amount is worked out again from its source, because converting the rounded figure
    // would carry the rounding along. A typed one has no source and is converted.
    const fillAgain = this.paymentAmountAutoFill();
    if (fillAgain) fillAgain();
    else this.paymentAmount.update(carryOver);
  }

  /** Opens the payment of one invoice, in the currency it was made in. */
  selectInvoiceToPay(invoice: UnpaidInvoiceRow): void {
    // The amount comes after the invoice and the currency because it is worked out from both. In
    // the other order it would belong to the invoice before.
    this.invoices.pick(invoice);
    this.account.showIn(invoice.currencyMode);
    this.fillSaleRemainder();
    this.views.show('pay');
  }

  // Recording

  readonly canRecord = (): boolean =>
    !this.saving.busy() &&
    !this.noShiftBlock() &&
    (this.paymentAmount() ?? 0) > 0 &&
    this.paymentDateInput() <= calendarDayKey(new Date()) &&
    this.currency.isUsable(this.currency.getModeValue());

  recordPayment(): void {
    // Needed although the button is disabled, since the form can also be submitted with Enter. It
    // also keeps a second payment from starting while one is being saved.
    if (!this.canRecord()) return;
    this.paymentSuccess.clear();
    // Forecast, invoice and share are taken before sending. When the answer comes, the balance
    // changes and the amount is cleared, and they could no longer be worked out.
    const forecast = this.forecast();
    const invoice = this.invoices.linkedSale();
    // How much of the invoice this pays: 150 of 300 pounds is 0.5. Without a remainder the
    // division by Infinity gives 0, where a division by 0 would not.
    const paidShare = this.paymentAmount()! / (this.linkedSaleRemainderInDisplay() || Infinity);
    const request = this.payments.recordPayment(this.toRequest(invoice?.id ?? null));
    this.saving.send('payment', request, {
      fallback: 'paymentFailed',
      done: (payment) => {
        // Read before booked replaces it, as the fall of the balance is measured from here.
        const before = this.account.currentBalance();
        // The server's balance counts, since others may have booked meanwhile. Where it gives
        // none, the old balance less the forecast amount stands in, rounded to cents.
        const balance = payment.balanceAfter ?? roundTo(before - forecast.amountBase, 2);
        const gap = forecast.linkedSaleFxGap;
        // Tells whether the difference is still open. From 2 to 0.125 the balance fell by the
        // 1.875 paid, so 0.125 is left to settle. From 2 to 0 it fell by the difference as well,
        // and settling again would book it twice.
        const isLeft = gap !== null && !!invoice && leavesGap(before - balance, gap, invoice);
        this.account.booked(balance);
        this.invoices.pay(paidShare);
        this.history.addPayment(payment);
        // Cleared here and not at sending, so a refused payment keeps what was typed.
        this.paymentAmount.set(null);
        this.paymentNotes.set('');
        // Back to today, or the next payment would be backdated too.
        this.paymentDateInput.set(calendarDayKey(new Date()));
        this.invoices.loadUnpaidInvoices();
        // Comes last because it looks at the new balance and may send a booking of its own.
        this.settleDifference({ ...forecast, linkedSaleFxGap: isLeft ? gap : null });
      },
    });
  }

  private toRequest(invoiceId: number | null): PaymentRequest {
    const { partyId } = this.party.input();
    const locked = this.openInvoicesRateOverride();
    const currencyMode = this.currency.getModeValue();
    // The locked rate holds for its own currency only. If another one is shown by now, the amount
    // is not in the currency of that rate, and the usual rate is sent.
    const invoiceRate = locked?.mode === currencyMode ? locked.rate : null;
    const rate = this.currency.getRateValue();
    // The party and the invoice go under a client's or a supplier's field names. Without an
    // invoice the field is left out altogether, not sent as null, and the payment is for the
    // account in general.
    return {
      totalAmount: this.paymentAmount()!,
      currencyMode,
      currencyRate: invoiceRate ?? this.currency.getEffectiveRate(),
      type: this.party.pick('IN', 'OUT'),
      notes: paymentNotes(this.paymentNotes(), invoiceId, invoiceRate, rate),
      shiftId: this.config.isFeatureEnabled('shifts') ? this.shifts.activeShift()?.id : undefined,
      paymentDate: backdatedDateTime(this.paymentDateInput()),
      [this.party.pick('clientId', 'supplierId')]: partyId,
      ...(invoiceId !== null && { [this.party.pick('saleId', 'purchaseId')]: invoiceId }),
    };
  }

  /** Whoever has paid in full in their own currency owes nothing, whatever the rates have left. */
  private settleDifference(forecast: PaymentForecast): void {
    const { linkedSaleFxGap: gap, predictedFxResidualAfterPayment: predicted } = forecast;
    const exchange = this.account.exchange();
    // The balance after booking, as the caller has just stored it.
    const left = this.account.currentBalance();
    const isSettled = balanceSign(left, exchange) === 0;
    // The cases are tried in this order. An open difference on the invoice comes first; its
    // success message is passed along for later. Next comes a remainder on the account that
    // matches the forecast: 0.13 where 0.125 was foretold is written off, while 7.13 is real debt
    // and stays. After that an invoice in hand gets its message, and the other payments lead back
    // to the menu.
    if (gap !== null) {
      this.fx.settleLinkedSaleFx(gap, () => this.showPaymentSuccess('paymentRecorded'));
    } else if (predicted !== null && !isSettled && isExpectedResidue(left, predicted, exchange)) {
      this.fx.settleFx(true);
    } else if (this.invoices.linkedSale() && (predicted === null || isSettled)) {
      this.showPaymentSuccess('paymentRecorded');
    } else {
      this.views.goToMenu();
    }
  }

  showPaymentSuccess(key: TextKey): void {
    this.paymentSuccess.show(this.texts.instant(key), 'ok', SUCCESS_MS);
  }

  // What will not be paid

  /** Forgives what is open on the invoice in hand, or takes it that the supplier does. */
  writeOffRemainder(): void {
    const invoice = this.invoices.linkedSale();
    // Without an invoice in hand there is nothing to forgive.
    if (!invoice) return;
    const { texts, party } = this;
    // This figure is for the question alone. The request below names just the invoice, not an
    // amount.
    const amount = this.currency.formatInMode(this.linkedSaleRemainderInDisplay());
    const question = party.pick<TextKey>(
      'writeOffRemainderConfirmClient',
      'writeOffRemainderConfirm',
    );
    // The write-off gives up money, so nothing is sent unless the user agrees.
    if (!askYesNo(fillText(texts.instant(question), { amount }))) return;

    const request = this.requests.clearInvoice(invoice.id);
    this.saving.send('adjustment', request, {
      fallback: 'errorSavingAdjustment',
      done: (reply) => {
        // The balance comes from the reply, so it also holds what others have booked meanwhile.
        this.account.booked(reply.balanceAfter);
        this.history.addAdjustment(reply);
        // Closed at once, so the dialog does not go on offering it while the list is still being
        // loaded.
        this.invoices.close(invoice.id);
        this.invoices.loadUnpaidInvoices();
        this.showPaymentSuccess(party.pick('remainderWrittenOffClient', 'remainderWrittenOff'));
      },
    });
  }
}
