/*
 * Records a swap of cash between the two currencies, with both amounts typed by the user. The
 * signals feed the form, the check in canSubmit and the summary shown with the question. After
 * confirmation the request goes through PostingSteps, whose saved callback keeps the server's
 * reply in exResult. From that reply success() builds the closing message, with the gain or loss
 * if there is one. Starting again clears the amounts and the note and restarts the steps.
 */
import { Component, computed, inject, signal } from '@angular/core';

import { CurrencyExchangeService } from '../../../../core/data/currency-exchange.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import type { CurrencyExchange } from '../../../../core/records/cash';
import type { CurrencyCode } from '../../../../core/records/values';
import { asName } from '../../../../core/text/direction';
import { MoneyEntryComponent } from '../../../../ui/money-entry/money-entry.component';
import { NotesFieldComponent } from '../../../../ui/posting/notes-field.component';
import { PostingSteps } from '../../../../ui/posting/posting-steps';
import { PostingCardComponent } from './posting-card.component';

/**
 * Knows just two currencies: USD gives SYP, and whatever else comes in gives USD.
 */
const otherThan = (currency: CurrencyCode): CurrencyCode => (currency === 'USD' ? 'SYP' : 'USD');

/** Cash of one currency swapped for the other; the server values both. */
@Component({
  selector: 'app-exchange-card',
  imports: [MoneyEntryComponent, NotesFieldComponent, PostingCardComponent],
  template: `
    <app-posting-card
      [posting]="posting"
      [heading]="texts.instant('accCurrencyExchange')"
      [description]="texts.instant('accCurrencyExchangeDesc')"
      [entryLines]="[
        { side: 'DR/CR 1100', label: texts.instant('cash') },
        { side: 'DR/CR 5350', label: texts.instant('accRealizedFxGainLoss') },
      ]"
      [canSubmit]="canSubmit"
      [submitText]="texts.instant('accRecordExchange')"
      [question]="texts.instant('accExchangeConfirmText')"
      [amounts]="amounts()"
      [yesText]="texts.instant('accCapitalYes')"
      [doneText]="success()"
      (confirmed)="confirmExchange()"
      (again)="resetExchange()"
    >
      <div class="field">
        <app-money-entry
          bothAlways
          [label]="texts.instant('accExchangeFrom')"
          [(amount)]="exFromAmount"
          [(currency)]="exFromCurrency"
        />
        <p class="down">{{ texts.instant('accExchangeFromHint') }}</p>
      </div>
      <div class="field">
        <app-money-entry
          bothAlways
          [label]="texts.instant('accExchangeTo')"
          [(amount)]="exToAmount"
          [(currency)]="exToCurrency"
        />
        <p class="up">{{ texts.instant('accExchangeToHint') }}</p>
      </div>
      @if (exFromCurrency() === exToCurrency()) {
        <p class="care">{{ texts.instant('accExchangeSameCurrencyHint') }}</p>
      }
      <app-notes-field [(notes)]="exNote" />
    </app-posting-card>
  `,
  styles: `
    div > p {
      font-size: var(--text-sm);
    }
  `,
})
export class ExchangeCardComponent {
  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);
  private readonly exchanges = inject(CurrencyExchangeService);

  /**
   * Together with the next line this starts on two different currencies, so the form does not open
   * with the hint about equal ones. With USD as base it offers USD to SYP.
   */
  protected readonly exFromCurrency = signal(this.money.getBaseCurrency());
  protected readonly exToCurrency = signal(otherThan(this.money.getBaseCurrency()));
  protected readonly exFromAmount = signal<number | null>(null);
  protected readonly exToAmount = signal<number | null>(null);
  protected readonly exNote = signal('');
  /**
   * Filled only by the saved callback below. A reset leaves it as it is, and the next saved
   * exchange replaces it.
   */
  private readonly exResult = signal<CurrencyExchange | null>(null);

  protected readonly posting = new PostingSteps<CurrencyExchange>({
    saved: (exchange) => this.exResult.set(exchange),
  });

  /**
   * An empty field counts as 0 and fails like a typed 0. Two equal currencies fail as well, so 100
   * USD for 100 USD cannot be submitted.
   */
  protected readonly canSubmit = () =>
    (this.exFromAmount() ?? 0) > 0 &&
    (this.exToAmount() ?? 0) > 0 &&
    this.exFromCurrency() !== this.exToCurrency();

  /**
   * Follows all four signals, so the summary matches what confirmExchange() will send. The arrow
   * points from what is given to what is received.
   */
  protected readonly amounts = computed(() => {
    const text = (amount: number | null, currency: CurrencyCode) =>
      this.money.formatInCurrency(amount, currency);
    const [given, received] = [
      text(this.exFromAmount(), this.exFromCurrency()),
      text(this.exToAmount(), this.exToCurrency()),
    ];
    return `${given} → ${received}`;
  });

  protected readonly success = computed(() => {
    const posted = this.texts.instant('accExchangeSuccess');
    // No reply yet and a reply without a difference both count as 0, and then the plain message is
    // enough.
    const difference = this.exResult()?.realizedGainLoss ?? 0;
    if (difference === 0) return posted;
    // The sign picks the word and also stays in the amount: a difference of -3 gives the word for
    // a loss and formatBase(-3).
    const word = this.texts.instant(difference > 0 ? 'accFxGain' : 'accFxLoss');
    return `${posted} · ${word}: ${asName(this.money.formatBase(difference))}`;
  });

  /**
   * The amounts are asserted to be there, which rests on canSubmit: it lets neither null nor 0
   * through. An empty note is left out as undefined.
   */
  protected confirmExchange(): void {
    const request = this.exchanges.create({
      fromCurrency: this.exFromCurrency(),
      fromAmount: this.exFromAmount()!,
      toCurrency: this.exToCurrency(),
      toAmount: this.exToAmount()!,
      note: this.exNote() || undefined,
    });
    this.posting.send(request, this.texts.instant('accExchangeError'));
  }

  /**
   * Both currencies stay as chosen, so several exchanges of the same pair can be entered one after
   * the other.
   */
  protected resetExchange(): void {
    this.exFromAmount.set(null);
    this.exToAmount.set(null);
    this.exNote.set('');
    this.posting.restart();
  }
}
