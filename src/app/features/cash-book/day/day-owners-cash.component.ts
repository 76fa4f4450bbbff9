/*
 * Lists what owners paid into the drawer and took out of it on the day, with totals by way of
 * shareholderTotals. Whether more than one shareholder is involved decides the heading, the empty
 * text, the name column and the wording of the types. The rows are not narrowed to the chosen
 * user; the part is told through notByUser that one is selected.
 */
import { Component, computed, inject, input } from '@angular/core';

import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { ShareholderTransaction } from '../../../core/records/equity';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { MoneyInPipe } from '../../../ui/pipes/money.pipes';
import type { CashBookDay } from './cash-book-day';
import { formatEntryTime } from './day-dates';
import { DayPartComponent } from './day-part.component';
import { shareholderTotals } from './day-totals';
import { DayTotalsComponent } from './day-totals.component';

/** What the owners put into the drawer and took out of it that day. A single owner needs no names. */
@Component({
  selector: 'app-day-owners-cash',
  imports: [AmountComponent, DayPartComponent, DayTotalsComponent, MoneyInPipe],
  template: `
    @let several = day().hasMultipleShareholders();
    <app-day-part
      [part]="day().shareholderTxs"
      [heading]="texts.instant(several ? 'cashBookShareholderSection' : 'cashBookOwnerCashSection')"
      [emptyText]="
        texts.instant(several ? 'cashBookNoShareholderTxToday' : 'cashBookNoOwnerCashTxToday')
      "
      [count]="day().shareholderTxs.rows().length"
      [notByUser]="!!day().selectedUsername()"
    >
      <app-day-totals partTotals [totals]="totals()" />
      <table class="table">
        <thead>
          <tr>
            <th class="wide">{{ texts.instant('time') }}</th>
            @if (several) {
              <th class="lead">{{ texts.instant('shareholdersTitle') }}</th>
            }
            <th [class.lead]="!several">{{ texts.instant('type') }}</th>
            <th class="num">{{ texts.instant('amount') }}</th>
            <th class="wide">{{ texts.instant('notes') }}</th>
          </tr>
        </thead>
        <tbody>
          @for (moved of day().shareholderTxs.rows(); track moved.id) {
            @let time = formatEntryTime(moved.createdAt, moved.transactionDate);
            <tr>
              <td class="wide when">
                <span class="n">{{ time }}</span>
              </td>
              @if (several) {
                <td class="lead">
                  <bdi>{{ shareholderName(moved) }}</bdi>
                </td>
              }
              <td [class.lead]="!several">
                <span class="chip" [class]="moved.type === 'WITHDRAWAL' ? 'tone-warn' : 'tone-ok'">
                  {{ texts.instant(typeLabel(moved, several)) }}
                </span>
                <small class="narrow"
                  ><span class="n">{{ time }}</span></small
                >
                @if (moved.notes) {
                  <small class="narrow"
                    ><bdi>{{ moved.notes }}</bdi></small
                  >
                }
              </td>
              <td class="num">
                <app-amount [text]="moved.totalAmount | moneyIn: moved.currencyMode" />
              </td>
              <td class="wide notes">
                <bdi>{{ moved.notes }}</bdi>
              </td>
            </tr>
          }
        </tbody>
      </table>
    </app-day-part>
  `,
  styleUrl: './day-table.css',
})
export class DayOwnersCashComponent {
  readonly day = input.required<CashBookDay>();

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);

  /**
   * Counts the same rows that the table shows, without a cut or a user filter, so the totals and
   * the lines beneath them agree.
   */
  protected readonly totals = computed(() =>
    shareholderTotals(this.day().shareholderTxs.rows(), this.money.getBaseCurrency()),
  );
  /**
   * The template passes the time of entry and the date of the transaction. Entered on that same
   * date, a row shows the clock alone; entered on another, it gets month and day as well; without
   * a time it shows a dash.
   */
  protected readonly formatEntryTime = formatEntryTime;

  /**
   * The list of shareholders loads apart from the transactions and stays empty if its request
   * fails, so a row may have no match, for a while or for good. Shareholder 7 then reads #7, and
   * the name takes its place once the list arrives, as the template reads the signal.
   */
  protected shareholderName({ shareholderId }: ShareholderTransaction): string {
    const partner = this.day()
      .shareholders()
      .find(({ id }) => id === shareholderId);
    return partner?.name ?? `#${shareholderId}`;
  }

  /**
   * A contribution is called a deposit when there is one owner and a shareholder contribution when
   * there are several. A withdrawal has the same label in both cases, which is why it is settled
   * before several is looked at.
   */
  protected typeLabel({ type }: ShareholderTransaction, several: boolean): TextKey {
    if (type !== 'CONTRIBUTION') return 'shareholderWithdrawal';
    return several ? 'shareholderContribution' : 'cashBookOwnerDeposit';
  }
}
