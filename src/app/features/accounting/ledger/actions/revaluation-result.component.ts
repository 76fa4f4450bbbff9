/*
 * Shows the figures of one finished revaluation, first for clients, then for suppliers, then the
 * net result with its journal entry. The numbers come from the server's reply as they are; nothing
 * is added up or subtracted here. Signs, colours and the word for gain or loss are chosen from the
 * amounts while drawing.
 */
import { Component, computed, inject, input } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import type { FxRevaluationResult } from '../../../../core/records/accounting';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BaseMoneyPipe } from '../../../../ui/pipes/money.pipes';
import { rateText } from './rate-text';

/** What clients and suppliers owed before a revaluation, and owe now. */
@Component({
  selector: 'app-revaluation-result',
  imports: [AmountComponent, BaseMoneyPipe],
  template: `
    @let done = result();
    <p class="muted">
      <span class="n">{{ done.currency }}</span> {{ texts.instant('accFxRevalued') }}
      <b class="n">{{ rateText(done.newRate) }}</b> · {{ texts.instant('accFxAsOfLabel') }}
      <span class="n">{{ done.asOf }}</span>
    </p>
    @for (side of sides(); track side.label) {
      <section>
        <h3>{{ side.label }}</h3>
        <p>
          {{ texts.instant('accFxOldValue') }}
          <b><app-amount [text]="side.before | baseMoney" /></b>
          &ngsp;<span class="turn" aria-hidden="true">→</span>&ngsp;
          {{ texts.instant('accFxNewValue') }} <b><app-amount [text]="side.after | baseMoney" /></b>
        </p>
        <p [class]="toneOf(side.change)">
          {{ texts.instant('accFxChange') }}:
          <app-amount [text]="(side.change >= 0 ? '+' : '') + (side.change | baseMoney)" />
        </p>
      </section>
    }
    <p class="total" [class]="toneOf(done.netGainLoss)">
      {{ texts.instant('accFxNetGainLoss') }}
      <span class="chip">{{
        texts.instant(done.netGainLoss >= 0 ? 'accFxGain' : 'accFxLoss')
      }}</span>
      &ngsp;<b><app-amount [text]="done.netGainLoss | baseMoney" /></b>
    </p>
    <p class="hint">
      {{ texts.instant('accFxJournalRef') }} <span class="n">#{{ done.journalEntryId }}</span>
    </p>
  `,
  styles: `
    :host {
      display: grid;
      gap: 10px;
    }
    .total {
      padding-block-start: 8px;
      border-block-start: 2px solid var(--text-2);
      font-weight: var(--bold);
    }
  `,
})
export class RevaluationResultComponent {
  /**
   * The journal number is printed without a check, so a result that booked nothing, with a null
   * entry, should not be shown through this component.
   */
  readonly result = input.required<FxRevaluationResult>();

  protected readonly texts = inject(TranslationService);
  /**
   * Templates reach only members of the class, so the imported function is passed on here.
   */
  protected readonly rateText = rateText;

  /**
   * Brings the receivable and payable fields into one shape, so that a single loop draws both. The
   * loop tracks its sections by label, so the two labels must differ. `change` is the server's own
   * adjustment, not `after` minus `before`.
   */
  protected readonly sides = computed(() => {
    const done = this.result();
    return [
      {
        label: this.texts.instant('accFxCustomerBalances'),
        before: done.arCurrentBase,
        after: done.arNewBase,
        change: done.arAdjustment,
      },
      {
        label: this.texts.instant('accFxSupplierBalances'),
        before: done.apCurrentBase,
        after: done.apNewBase,
        change: done.apAdjustment,
      },
    ];
  });

  /**
   * The sign alone decides: 12 gives the classes for a rise, -12 those for a fall, and 0 gives
   * none. In the template, zero still gets a plus sign and counts as a gain.
   */
  protected toneOf(amount: number): string {
    return amount > 0 ? 'positive up' : amount < 0 ? 'negative down' : '';
  }
}
