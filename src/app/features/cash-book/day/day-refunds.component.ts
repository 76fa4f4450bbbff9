/*
 * Lists the day's balance refunds inside the shared frame, which gets the same `cashRefunds` part
 * and shows its loading or failure in place of the table. There is no state here and no filter by
 * user: when a user is chosen, the rows stay as they are and the frame says that they are not told
 * apart by user. No totals are handed to the frame either.
 */
import { Component, inject, input } from '@angular/core';

import { dateText } from '../../../core/days/days';
import { TranslationService } from '../../../core/i18n/translation.service';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { MoneyInPipe } from '../../../ui/pipes/money.pipes';
import type { CashBookDay } from './cash-book-day';
import { DayPartComponent } from './day-part.component';
import { cashRefundSignedAmount } from './day-totals';

/** Balances that were paid out, or paid back to the shop, that day. */
@Component({
  selector: 'app-day-refunds',
  imports: [AmountComponent, DayPartComponent, MoneyInPipe],
  template: `
    <app-day-part
      [part]="day().cashRefunds"
      [heading]="texts.instant('drawerBalanceRefunds')"
      [count]="day().cashRefunds.rows().length"
      [notByUser]="!!day().selectedUsername()"
    >
      <table class="table">
        <thead>
          <tr>
            <th class="wide">{{ texts.instant('date') }}</th>
            <th class="lead">{{ texts.instant('cashBookRefundParty') }}</th>
            <th class="num">{{ texts.instant('amount') }}</th>
            <th class="wide">{{ texts.instant('notes') }}</th>
          </tr>
        </thead>
        <tbody>
          @for (refund of day().cashRefunds.rows(); track $index) {
            @let amount = signedAmount(refund);
            <tr>
              <td class="wide when">
                <span class="n">{{ dateText(refund.effectiveDate, 'medium', '-') }}</span>
              </td>
              <td class="lead">
                {{ texts.instant(refund.party === 'CLIENT' ? 'client' : 'supplier') }} —
                <bdi>{{ refund.partyName || '—' }}</bdi>
                @if (refund.note) {
                  <small class="narrow"
                    ><bdi>{{ refund.note }}</bdi></small
                  >
                }
              </td>
              <td class="num" [class.care]="amount < 0" [class.up]="amount > 0">
                <app-amount [text]="amount | moneyIn: refund.currencyMode" />
              </td>
              <td class="wide notes">
                <bdi>{{ refund.note || '—' }}</bdi>
              </td>
            </tr>
          }
        </tbody>
      </table>
    </app-day-part>
  `,
  styleUrl: './day-table.css',
})
export class DayRefundsComponent {
  /**
   * Rows are tracked by their position, so after a refresh an element may be reused for another
   * refund; it must not hold state of its own.
   */
  readonly day = input.required<CashBookDay>();

  protected readonly texts = inject(TranslationService);
  /**
   * The sign sets the colour as well as the figure: 50 paid to a client becomes -50 with the class
   * `care`, 50 from a supplier stays 50 with `up`, and 0 gets neither.
   */
  protected readonly signedAmount = cashRefundSignedAmount;
  protected readonly dateText = dateText;
}
