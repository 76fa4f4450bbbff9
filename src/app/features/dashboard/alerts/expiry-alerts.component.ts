/*
 * Draws the batches that expire as rows inside an alert card. The card takes the list and decides
 * which alerts are visible; for each of them it uses the template given here, which turns severity
 * and days left into colour, bar and words. Loading and paging stay with the list that the parent
 * passes in.
 */
import { Component, inject, input } from '@angular/core';
import { CalendarClock, CircleX } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import { dateText } from '../../../core/days/days';
import { formatQty } from '../../../core/numbers/numbers';
import type { ExpiryAlert } from '../../../core/records/dashboard';
import { UnitLabelPipe } from '../../../ui/pipes/unit-label.pipe';
import { AlertCardComponent } from './alert-card/alert-card.component';
import type { AlertList } from './alert-list';
import { AlertRowComponent } from './alert-row/alert-row.component';
import { formatExpiryLabel, getExpiryBarWidth, getExpirySeverity } from './alert-severity';

/** Batches that have expired or soon will. */
@Component({
  selector: 'app-expiry-alerts',
  imports: [AlertCardComponent, AlertRowComponent, UnitLabelPipe],
  template: `
    <app-alert-card
      [heading]="texts.instant('expiryAlerts')"
      [subtitle]="texts.instant('batchesNeedAttention')"
      [emptyText]="texts.instant('noExpiryAlerts')"
      tone="bad"
      [icon]="icon"
      [count]="count()"
      [list]="list()"
    >
      <ng-template let-batch>
        @let severity = getExpirySeverity(batch.severity);
        @let left = formatExpiryLabel(batch.daysUntilExpiry);
        <app-alert-row
          [icon]="batch.severity === 'EXPIRED' ? expired : icon"
          [name]="batch.productName"
          [category]="batch.categoryName"
          [severity]="severity"
          [at]="getExpiryBarWidth(batch.daysUntilExpiry)"
        >
          <span state class="chip" [class]="'tone-' + severity.tone">{{
            texts.instant(severity.label)
          }}</span>
          <span class="n">{{ dayOf(batch) }}</span> ·
          @if (left.days) {
            <span class="n">{{ left.days }}</span>
          }
          {{ texts.instant(left.label) }} · <span class="n">{{ formatQty(batch.quantity) }}</span>
          {{ batch.baseUnit | unitLabel }}
        </app-alert-row>
      </ng-template>
    </app-alert-card>
  `,
})
export class ExpiryAlertsComponent {
  /**
   * Belongs to the parent, which loads it; the card opens it and asks it for more.
   */
  readonly list = input.required<AlertList<ExpiryAlert>>();
  /**
   * Comes separately from the list, which may hold only the first pages of what is counted.
   */
  readonly count = input.required<number>();

  protected readonly texts = inject(TranslationService);
  protected readonly icon = CalendarClock;
  /**
   * Chosen by the severity that came with the batch, not by its days.
   */
  protected readonly expired = CircleX;
  protected readonly dayOf = ({ expiryDate }: ExpiryAlert) => dateText(expiryDate, 'monthDay', '-');
  /**
   * A template reaches only members of its class, so the imported functions are repeated as
   * fields.
   */
  protected readonly getExpirySeverity = getExpirySeverity;
  protected readonly getExpiryBarWidth = getExpiryBarWidth;
  /**
   * Three days past gives days 3 with "daysAgo". Today and tomorrow have no number, and the
   * template then shows the words alone.
   */
  protected readonly formatExpiryLabel = formatExpiryLabel;
  protected readonly formatQty = formatQty;
}
