/*
 * Shows each partner's present percentage beside an editable new one, with the sum of the new ones
 * underneath. The rows are shared with the parent through a two-way model: a typed number goes
 * through change(), which rounds it and puts a new row in place, and the total is computed from
 * the result. A share outside 0 to 100 or a total other than 100 is only marked here. Without rows
 * a hint takes the place of the table.
 */
import { Component, computed, inject, input, model } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { isShare, type RebalanceRow, shareOf, shareTotal } from './shares';

/** What each partner has now and will have, to be changed row by row. */
@Component({
  selector: 'app-new-shares',
  imports: [NumberDirective],
  template: `
    @if (rows().length > 0) {
      <table class="table">
        <thead>
          <tr>
            <th>{{ texts.instant('shareholderName') }}</th>
            <th class="num">{{ texts.instant('wizardCurrentPercentage') }}</th>
            <th>{{ texts.instant('wizardNewPercentage') }}</th>
          </tr>
        </thead>
        <tbody>
          @for (row of rows(); track row.id) {
            <tr>
              <td class="name">
                <bdi>{{ row.name }}</bdi>
              </td>
              <td class="num">
                <span class="n">{{ row.originalPercentage }}%</span>
              </td>
              <td class="new">
                <span class="input">
                  <input
                    min="0"
                    max="100"
                    [attr.aria-label]="texts.instant('wizardNewPercentage') + ' ' + row.name"
                    [attr.aria-invalid]="
                      (row.newPercentage !== null && !isShare(row.newPercentage)) || null
                    "
                    [appNumber]="row.newPercentage"
                    (appNumberChange)="change(row, $event)"
                  />
                </span>
              </td>
            </tr>
          }
        </tbody>
      </table>
      <p [class.wiz-total-invalid]="total() !== 100">
        {{ texts.instant('shareholderTotalPercentage') }}: <b class="n">{{ total() }}%</b>
      </p>
    } @else {
      <p class="hint">{{ texts.instant('wizardLastPartnerHint') }}</p>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: 10px;
    }
    .new {
      inline-size: 110px;
    }
    .input {
      min-block-size: var(--ctl-sm);
    }
    b {
      font-size: var(--text-lg);
    }
    @media (max-width: 700px) {
      .table th {
        white-space: normal;
      }
    }
    .wiz-total-invalid {
      color: var(--bad-ink);
    }
  `,
})
export class NewSharesComponent {
  /**
   * Replaced as a whole by change() and never altered in place: a signal that keeps the same array
   * would not tell the total or the parent.
   */
  readonly rows = model.required<RebalanceRow[]>();
  /** The share of whoever is not among the rows yet. */
  readonly besides = input(0);

  protected readonly texts = inject(TranslationService);
  /**
   * The template reaches only members of the class, so the imported check is held as one.
   */
  protected readonly isShare = isShare;
  /**
   * A row without a number counts as 0: 50 and null with 30 besides make 80.
   */
  protected readonly total = computed(() => shareTotal(this.rows(), this.besides()));

  protected change(changed: RebalanceRow, typed: number | null): void {
    // An emptied field stays null and 0 stays 0; 33.333 becomes 33.33.
    const newPercentage = shareOf(typed);
    // The row is found by identity, so `changed` has to come from the present array; the other
    // rows keep their objects.
    this.rows.update((rows) =>
      rows.map((row) => (row === changed ? { ...row, newPercentage } : row)),
    );
  }
}
