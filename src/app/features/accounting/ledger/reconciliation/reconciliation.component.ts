/*
 * Lays out a reconciliation report as a summary line and a table with one row for each check, the
 * figure of the documents beside that of the ledger. Nothing is calculated here: allOk chooses the
 * summary, and each item's ok chooses its chip and wording. The write-off panel stands between
 * summary and table whenever badDebts asks to be shown, whatever the checks say. Status and
 * difference are in the markup twice, under the first cell with the class narrow and in columns of
 * their own with the class wide, so a change to one needs the same in the other.
 */
import { Component, inject, input } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import type { ReconciliationReport } from '../../../../core/records/accounting';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BaseMoneyPipe } from '../../../../ui/pipes/money.pipes';
import { CheckLineComponent } from '../statements/check-line.component';
import type { BadDebts } from './bad-debts';
import { BadDebtsComponent } from './bad-debts.component';

/** Whether the ledger says what the shop's documents say. */
@Component({
  selector: 'app-reconciliation',
  imports: [AmountComponent, BadDebtsComponent, BaseMoneyPipe, CheckLineComponent],
  template: `
    @let checks = report();
    <app-check-line
      [ok]="checks.allOk"
      [text]="texts.instant(checks.allOk ? 'accReconAllOk' : 'accReconFailed')"
    >
      <span class="muted">
        {{ texts.instant('accReconChecked') }} <span class="n">{{ checks.checkedAt }}</span>
      </span>
    </app-check-line>
    @if (badDebts().isShown()) {
      <app-bad-debts [badDebts]="badDebts()" />
    }
    <div class="table-box" tabindex="0">
      <table class="table">
        <thead>
          <tr>
            <th>{{ texts.instant('accReconCheckCol') }}</th>
            <th class="num">{{ texts.instant('accReconOperational') }}</th>
            <th class="num">{{ texts.instant('accReconJournal') }}</th>
            <th class="num wide">{{ texts.instant('accReconDiff') }}</th>
            <th class="wide">{{ texts.instant('accReconStatus') }}</th>
          </tr>
        </thead>
        <tbody>
          @for (item of checks.items; track item.check) {
            <tr [class.recon-fail]="!item.ok">
              <td>
                {{ texts.translate(item.check) }}
                <small>{{ texts.translate(item.operationalSource) }}</small>
                <small class="narrow" [class]="item.ok ? 'up' : 'down'">
                  {{ texts.instant(item.ok ? 'accReconOk' : 'accReconMismatch') }}
                  @if (item.difference !== 0) {
                    <app-amount [text]="item.difference | baseMoney" />
                  }
                </small>
              </td>
              <td class="num"><app-amount [text]="item.operational | baseMoney" /></td>
              <td class="num"><app-amount [text]="item.accounting | baseMoney" /></td>
              <td class="num wide" [class.down]="item.difference < 0">
                <app-amount [text]="item.difference === 0 ? '—' : (item.difference | baseMoney)" />
              </td>
              <td class="wide">
                <span class="chip" [class]="item.ok ? 'ok tone-ok' : 'fail tone-bad'">{{
                  texts.instant(item.ok ? 'accReconOk' : 'accReconMismatch')
                }}</span>
              </td>
            </tr>
          }
        </tbody>
      </table>
    </div>
  `,
  styles: `
    .muted {
      flex: none;
      font-weight: var(--regular);
    }
    .table-box {
      margin-block-start: 10px;
    }
    .table :is(th, td):first-child {
      padding-inline-start: 16px;
    }
    .table td.num {
      white-space: nowrap;
    }
    @media (max-width: 700px) {
      .table {
        --currency-display: none;
      }
    }
    .table .recon-fail td {
      background: var(--bad-soft);
    }
    .table .narrow.up {
      color: var(--ok-ink);
    }
    .table .narrow.down {
      color: var(--bad-ink);
    }
    .recon-fail .chip {
      background: var(--surface);
    }
  `,
})
export class ReconciliationComponent {
  /**
   * Rows are tracked by check, so a name should occur once in a report; a row whose name returns
   * in the next report is reused. A difference of exactly 0 becomes a dash in its own column and
   * is left out under the name, while -40 is printed in both and coloured as down in its column.
   * The row's failed look comes from ok and not from the difference, so the two have to agree in
   * the report itself.
   */
  readonly report = input.required<ReconciliationReport>();
  /**
   * Handed on to the panel and not created here, so a result or an error is kept while the panel
   * comes and goes with isShown.
   */
  readonly badDebts = input.required<BadDebts>();

  protected readonly texts = inject(TranslationService);
}
