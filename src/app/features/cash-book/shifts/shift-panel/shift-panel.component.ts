/*
 * Loads one shift by its id and prepares its cash, totals, deductions and rows for the template.
 * The id input drives a request, the reply lands in the shift signal, and the rows follow from
 * that signal and the active tab. The methods that build facts take the loaded shift as an
 * argument, so they need no null checks of their own. Cash that was counted is shown at the rates
 * stored with the shift, the totals at the current way of formatting. When the shift cannot be
 * read, the panel asks its parent to close it.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { switchMap } from 'rxjs';

import { ShiftService } from '../../../../core/data/shift.service';
import { cashBookTexts } from '../../../../core/i18n/cash-book-texts';
import { cashDialogsTexts } from '../../../../core/i18n/cash-dialogs-texts';
import { addTexts, type TextKey } from '../../../../core/i18n/dictionary';
import { purchasingTexts } from '../../../../core/i18n/purchasing-texts';
import { salesHistoryTexts } from '../../../../core/i18n/sales-history-texts';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import type { ShiftDetail } from '../../../../core/records/cash';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { type Fact, FactsComponent } from '../../../../ui/facts/facts.component';
import { StateComponent } from '../../../../ui/state/state.component';
import { MoneyPipe } from '../../../../ui/pipes/money.pipes';
import {
  cashText,
  differenceText,
  differenceTone,
  duration,
  shiftRows,
  type ShiftTab,
  shortTime,
} from '../shift-figures';

// Runs when the module is loaded, so the texts are added before a panel can be created.
addTexts(cashBookTexts, cashDialogsTexts, purchasingTexts, salesHistoryTexts);

/** One shift: its cash, its totals, and what was sold, bought and paid out during it. */
@Component({
  selector: 'app-shift-panel',
  imports: [AmountComponent, DialogComponent, FactsComponent, MoneyPipe, StateComponent],
  templateUrl: './shift-panel.component.html',
  styleUrl: './shift-panel.component.css',
})
export class ShiftPanelComponent {
  readonly id = input.required<number>();
  readonly closed = output();

  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);

  protected readonly shift = signal<ShiftDetail | null>(null);
  protected readonly activeTab = signal<ShiftTab>('sales');
  /**
   * Empty until the reply is there; afterwards a change of tab rebuilds the rows without another
   * request.
   */
  protected readonly rows = computed(() => {
    const shift = this.shift();
    return shift ? shiftRows(shift, this.activeTab()) : [];
  });
  protected readonly emptyTexts: Record<ShiftTab, TextKey> = {
    sales: 'noTransactionsFound',
    purchases: 'noPurchasesFoundForThisShift',
    expenses: 'noCashOutToday',
  };

  /**
   * Templates reach members of the class, not imports, so the shared functions are handed on as
   * fields.
   */
  protected readonly duration = duration;
  protected readonly formatDateShort = shortTime;

  constructor() {
    const service = inject(ShiftService);
    // A required input cannot be read yet in the constructor; toObservable reads it later, in an
    // effect. switchMap drops the reply for an earlier id, so a slow answer cannot replace the
    // shift that was asked for last.
    toObservable(this.id)
      .pipe(
        switchMap((id) => service.getShiftDetail(id)),
        takeUntilDestroyed(),
      )
      .subscribe({ next: (shift) => this.shift.set(shift), error: () => this.closed.emit() });
  }

  protected tabs(shift: ShiftDetail): { tab: ShiftTab; label: TextKey; count: number }[] {
    // Counted from the list itself, so cancelled cash-outs count too: one cancelled expense gives
    // a tab with 1 although the total of the expenses is 0.
    const spent = shift.expenses?.length ?? 0;
    return [
      { tab: 'sales', label: 'transactions', count: shift.salesCount },
      { tab: 'purchases', label: 'purchases', count: shift.purchasesCount },
      ...(spent ? [{ tab: 'expenses', label: 'cashOut', count: spent } as const] : []),
    ];
  }

  protected cash(shift: ShiftDetail): Fact[] {
    const { openingRate, closingRate } = shift;
    // The default applies when the rate is left out or undefined. An opening rate of null stays
    // null, and cashText then formats without a stored rate.
    const cash = (key: TextKey, amount: number | null, rate = closingRate) => ({
      label: this.texts.instant(key),
      value: cashText(this.money, amount, rate),
    });
    // The drawer was filled at the opening rate; the other figures belong to the end of the shift
    // and take the closing rate.
    const opening = cash('openingCashBalance', shift.startingCash, openingRate);
    // While a shift is open there is no count to compare with, so neither the expected cash nor a
    // difference is shown.
    if (shift.status === 'OPEN') return [opening];
    return [
      opening,
      cash('expectedClosingBalance', shift.expectedCash),
      cash('closingCashBalance', shift.actualCash),
      {
        label: this.texts.instant('difference'),
        value: differenceText(shift.difference, (amount) =>
          cashText(this.money, amount, closingRate),
        ),
        tone: differenceTone(shift.difference),
      },
    ];
  }

  protected totals(shift: ShiftDetail): Fact[] {
    const totals = [
      this.count('transactions', shift.salesCount),
      this.amount('totalSales', shift.totalSalesAmount),
      this.count('purchases', shift.purchasesCount),
      this.amount('totalPurchases', shift.totalPurchasesAmount),
    ];
    // Written as "not above 0" so that a missing amount is also treated as none. It goes by the
    // amount, not the number of expenses: with nothing but cancelled ones, the two lines stay away
    // while the tab is still there.
    if (!(shift.totalExpensesAmount > 0)) return totals;
    return [
      ...totals,
      this.count('cashOut', shift.expenses?.length ?? 0),
      this.amount('totalExpenses', shift.totalExpensesAmount),
    ];
  }

  /** What the drawer was expected to hold less of. */
  protected deducted(shift: ShiftDetail): Fact[] {
    // An open shift shows no expected balance in cash(), so there is nothing to explain here
    // either.
    if (shift.status === 'OPEN' || !(shift.totalExpensesAmount > 0)) return [];
    const parts: [TextKey, number][] = [
      ['operatingExpenses', shift.totalOperatingExpenses],
      ['ownerWithdrawals', shift.totalPersonalWithdrawals],
    ];
    // Parts of 0 are dropped: expenses of 30 and withdrawals of 0 leave a single line. The minus
    // belongs to the label, and the value stays positive.
    return parts
      .filter(([, amount]) => amount > 0)
      .map(([key, amount]) => ({
        label: `\u2212 ${this.texts.instant(key)}`,
        value: this.money.format(amount),
      }));
  }

  private amount(key: TextKey, amount: number | null): Fact {
    return { label: this.texts.instant(key), value: this.money.format(amount) };
  }

  private count(key: TextKey, count: number): Fact {
    return { label: this.texts.instant(key), value: String(count) };
  }
}
