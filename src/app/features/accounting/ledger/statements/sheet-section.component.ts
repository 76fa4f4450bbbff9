/*
 * Renders one part of a balance sheet as a table of accounts with a total row at the end. Code and
 * name of an account both carry the account link, and a negative balance gets the `down` class.
 * Names come from `LedgerWords`, amounts go through the base-money pipe.
 */
import { Component, inject, input } from '@angular/core';

import type { BalanceSheetLine } from '../../../../core/records/accounting';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BaseMoneyPipe } from '../../../../ui/pipes/money.pipes';
import { AccountLinkComponent } from '../account-link.component';
import { LedgerWords } from '../ledger-words.service';

/** Assets, liabilities or equity, with their total. */
@Component({
  selector: 'app-sheet-section',
  imports: [AccountLinkComponent, AmountComponent, BaseMoneyPipe],
  template: `
    <table class="accounts">
      <thead>
        <tr>
          <th colspan="3">{{ heading() }}</th>
        </tr>
      </thead>
      <tbody>
        @for (line of lines(); track line.code) {
          <tr>
            <td>
              <button class="n" [appAccountLink]="line.code">{{ line.code }}</button>
            </td>
            <td>
              <button [appAccountLink]="line.code" [class.computed-line]="line.computed">
                {{ words.accountName(line) }}
              </button>
            </td>
            <td class="num" [class.down]="line.balance < 0">
              <app-amount [text]="line.balance | baseMoney" />
            </td>
          </tr>
        } @empty {
          <tr>
            <td colspan="3">—</td>
          </tr>
        }
        <tr class="is-total">
          <td colspan="2">{{ totalLabel() }}</td>
          <td class="num"><app-amount [text]="total() | baseMoney" /></td>
        </tr>
      </tbody>
    </table>
  `,
  styleUrl: './statement.css',
})
export class SheetSectionComponent {
  readonly heading = input.required<string>();
  /**
   * Tracked by `code`, so a code may occur only once in a section. With no lines a single dash row
   * stands in their place, and the total row still follows.
   */
  readonly lines = input.required<readonly BalanceSheetLine[]>();
  readonly totalLabel = input.required<string>();
  /**
   * Shown as given and not added up from the lines, so the caller must pass the total that belongs
   * to them.
   */
  readonly total = input.required<number>();

  protected readonly words = inject(LedgerWords);
}
