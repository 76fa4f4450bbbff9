/*
 * Takes an exchange from the form to the books and tells the user what it brought. The typed
 * values live in `entry`, which fills the missing amount; the balances of the drawer are only
 * compared with it. On confirmation the entry becomes a request that `posting` sends, and its
 * reply supplies the success text before `saved` is emitted. Closing is reported by `posting` too.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, output, signal } from '@angular/core';
import { ArrowLeftRight } from 'lucide';

import { CurrencyExchangeService } from '../../../core/data/currency-exchange.service';
import { cashDialogsTexts } from '../../../core/i18n/cash-dialogs-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { PostingSteps } from '../../../ui/posting/posting-steps';
import { CurrencyService } from '../../../core/money/currency.service';
import type { CurrencyExchange } from '../../../core/records/cash';
import { AmountComponent } from '../../../ui/amount/amount.component';
import type { Fact } from '../../../ui/facts/facts.component';
import { cashOnHand } from '../cash-on-hand';
import { NotesFieldComponent } from '../../../ui/posting/notes-field.component';
import { PostingDialogComponent } from '../../../ui/posting/posting-dialog.component';
import { DecimalFieldComponent } from './decimal-field.component';
import { ExchangeEntry, isGainOrLoss, LEAST_AMOUNT, LEAST_RATE } from './exchange-entry';

addTexts(cashDialogsTexts);

/** Records cash exchanged between the two currencies: one leaves the drawer, the other comes in. */
@Component({
  selector: 'app-currency-exchange-modal',
  imports: [
    AmountComponent,
    DecimalFieldComponent,
    NgTemplateOutlet,
    NotesFieldComponent,
    PostingDialogComponent,
  ],
  templateUrl: './currency-exchange-modal.component.html',
  styleUrl: './currency-exchange-modal.component.css',
})
export class CurrencyExchangeModalComponent {
  readonly saved = output();
  readonly closed = output();

  private readonly exchanges = inject(CurrencyExchangeService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = ArrowLeftRight;
  protected readonly leastAmount = LEAST_AMOUNT;
  protected readonly leastRate = LEAST_RATE;

  /**
   * Without a known rate the entry starts with null, and it stays invalid until a rate is typed.
   */
  protected readonly entry = new ExchangeEntry(
    this.money.getBaseCurrency(),
    this.money.isRateKnown() ? this.money.getRateValue() : null,
  );
  protected readonly success = signal('');
  protected readonly posting = new PostingSteps<CurrencyExchange>({
    saved: (exchange) => {
      this.success.set(this.gainLossMessage(exchange));
      this.saved.emit();
    },
    closed: () => this.closed.emit(),
    closeAfterMs: 2200,
  });

  private readonly safeBalance = cashOnHand();
  /** In the currency given; null where it is not known. */
  protected readonly availableFromBalance = computed(() => {
    // Read inside the computation, so that choosing another currency looks up its balance. Null
    // covers both balances that are not there yet and a currency that is not among them.
    const currency = this.entry.fromCurrency();
    return this.safeBalance()?.find((balance) => balance.currency === currency)?.amount ?? null;
  });
  protected readonly availableFromBalanceLabel = computed(() => {
    const available = this.availableFromBalance();
    return available === null
      ? ''
      : this.money.formatInCurrency(available, this.entry.fromCurrency());
  });
  protected readonly fromAmountExceedsAvailable = computed(() => {
    const available = this.availableFromBalance();
    // The small margin absorbs rounding: with 100 available, 100.00005 still passes and 100.01
    // does not. An unknown balance never counts as exceeded, and an empty amount counts as 0.
    return available !== null && (this.entry.fromAmount() ?? 0) > available + 0.0001;
  });

  protected facts(): Fact[] {
    const { entry, texts } = this;
    return [
      {
        label: texts.instant('accExchangeFrom'),
        value: `${entry.fromAmount()} ${entry.fromCurrency()}`,
      },
      {
        label: texts.instant('accExchangeTo'),
        value: `${entry.toAmount()} ${entry.toCurrency()}`,
      },
      { label: texts.instant('accExchangeRate'), value: String(entry.rate()) },
      { label: texts.instant('notes'), value: entry.note() || null },
    ];
  }

  /**
   * A difference of 0 would read as a loss, so `gainLossMessage` asks `isGainOrLoss` first.
   */
  protected gainOrLoss(difference: number): string {
    return this.texts.instant(difference > 0 ? 'accFxGain' : 'accFxLoss');
  }

  /**
   * The sign is dropped because the word from `gainOrLoss` carries it: -5 becomes a loss of 5.
   */
  protected sizeInBase(difference: number): string {
    return this.money.formatBase(Math.abs(difference));
  }

  /**
   * Needs a valid entry, since `toRequest` takes the amounts and the rate as present without
   * checking them.
   */
  protected confirmAndSave(): void {
    const request = this.exchanges.create(this.entry.toRequest());
    this.posting.send(request, this.texts.instant('accExchangeError'));
  }

  /**
   * Uses the result in the server's reply, not the preview of the form. Where that is null or
   * smaller than 0.0001 either way, the plain success text is enough.
   */
  private gainLossMessage({ realizedGainLoss }: CurrencyExchange): string {
    const posted = this.texts.instant('accExchangeSuccess');
    if (!isGainOrLoss(realizedGainLoss)) return posted;
    return `${posted} ${this.gainOrLoss(realizedGainLoss)}: ${this.sizeInBase(realizedGainLoss)}`;
  }
}
