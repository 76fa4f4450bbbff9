/*
 * Lays out a balance sheet: three headline totals, a line that says whether it balances, and a
 * section each for assets, liabilities and equity. Nothing is calculated here; totals, lines and
 * the `balanced` flag are all taken from the report. The three totals are also passed to each
 * headline figure as its neighbours, so that they are sized alike.
 */
import { Component, inject, input } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import type { BalanceSheet } from '../../../../core/records/accounting';
import { AnswerComponent } from './answer.component';
import { CheckLineComponent } from './check-line.component';
import { SheetSectionComponent } from './sheet-section.component';

/** What the shop has, and whom it belongs to, at the end of a day. */
@Component({
  selector: 'app-balance-sheet',
  imports: [AnswerComponent, CheckLineComponent, SheetSectionComponent],
  template: `
    @let report = sheet();
    @let totals = [report.totalAssets, report.totalLiabilities, report.totalEquity];
    <div class="answers joined">
      <app-answer
        [label]="texts.instant('accTotalAssets')"
        [amount]="report.totalAssets"
        [beside]="totals"
      />
      <app-answer
        [attr.data-join]="report.balanced ? '=' : '≠'"
        [label]="texts.instant('accTotalLiabilities')"
        [amount]="report.totalLiabilities"
        [beside]="totals"
      />
      <app-answer
        data-join="+"
        [label]="texts.instant('accTotalEquity')"
        [amount]="report.totalEquity"
        [beside]="totals"
      />
    </div>
    <app-check-line
      [ok]="report.balanced"
      [text]="texts.instant(report.balanced ? 'accBsBalanced' : 'accBsNotBalanced')"
    />
    <div class="statement">
      <app-sheet-section
        [heading]="texts.instant('accAssets')"
        [lines]="report.assets"
        [totalLabel]="texts.instant('accTotalAssets')"
        [total]="report.totalAssets"
      />
      <app-sheet-section
        class="second"
        [heading]="texts.instant('accLiabilities')"
        [lines]="report.liabilities"
        [totalLabel]="texts.instant('accTotalLiabilities')"
        [total]="report.totalLiabilities"
      />
      <app-sheet-section
        [heading]="texts.instant('accEquity')"
        [lines]="report.equity"
        [totalLabel]="texts.instant('accTotalEquity')"
        [total]="report.totalEquity"
      />
    </div>
  `,
  styleUrls: ['./statement.css', './balance-sheet.component.css'],
})
export class BalanceSheetComponent {
  /**
   * The `balanced` flag alone decides the sign before the liabilities, the icon and the wording.
   * With it set, totals of 100, 30 and 70 are joined as 100 = 30 + 70; without it the first sign
   * is `≠`, whatever the numbers are. Equity is joined by a plus in both cases.
   */
  readonly sheet = input.required<BalanceSheet>();

  protected readonly texts = inject(TranslationService);
}
