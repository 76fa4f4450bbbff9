import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, model, signal } from '@angular/core';
import { Ban, Pencil } from 'lucide';

import { dateText } from '../../../core/days/days';
import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { cashBookTexts } from '../../../core/i18n/cash-book-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { salesHistoryTexts } from '../../../core/i18n/sales-history-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { ShareholderTransaction } from '../../../core/records/equity';
import type { Day } from '../../../core/records/values';
import { PermissionsService } from '../../../core/session/permissions.service';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { DayRangeComponent } from '../../../ui/list/day-range/day-range.component';
import { ListFrameComponent } from '../../../ui/list/list-frame/list-frame.component';
import { BaseMoneyPipe, MoneyInPipe } from '../../../ui/pipes/money.pipes';
import { CancelOwnerCashComponent } from './cancel-owner-cash.component';
import { EditOwnerCashComponent } from './edit-owner-cash.component';
import type { OwnerCashList } from './owner-cash-list';

addTexts(accountsTexts, cashBookTexts, salesHistoryTexts);

/** The cash that owners have put in, or taken out; administrators correct and cancel it. */
@Component({
  selector: 'app-owner-cash-tab',
  imports: [
    AmountComponent,
    BaseMoneyPipe,
    CancelOwnerCashComponent,
    DayRangeComponent,
    EditOwnerCashComponent,
    FieldComponent,
    IconDirective,
    ListFrameComponent,
    MoneyInPipe,
    NgTemplateOutlet,
    TextDirective,
  ],
  templateUrl: './owner-cash-tab.component.html',
  styles: `
    .list-head {
      padding: 10px 14px;
      color: var(--text-2);
    }
    .notes {
      display: block;
      max-inline-size: 360px;
    }
    td > .chip {
      margin-inline-start: 6px;
    }
  `,
})
export class OwnerCashTabComponent {
  protected readonly icons = { ban: Ban, pencil: Pencil };

  readonly cash = input.required<OwnerCashList>();
  readonly from = model.required<Day | ''>();
  readonly to = model.required<Day | ''>();

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);
  protected readonly isAdmin = inject(PermissionsService).isAdmin();

  protected readonly editingTx = signal<ShareholderTransaction | null>(null);
  protected readonly cancellingTx = signal<ShareholderTransaction | null>(null);

  protected readonly isTaken = computed(() => this.cash().type === 'WITHDRAWAL');
  protected readonly emptyText = computed(() => {
    if (!this.isTaken()) return this.texts.instant('noBusinessDepositsInPeriod');
    const hasOthers = this.cash().list.all().length > 0;
    return this.texts.instant(
      hasOthers ? 'noWithdrawalsMatchFilter' : 'noPartnerWithdrawalsInPeriod',
    );
  });
  /** Says that the total leaves out what was cancelled. */
  protected readonly scopeNote = computed(() => {
    const count = this.cash().liveCount();
    if (count === this.cash().list.rows().length) return '';
    return fillText(this.texts.instant('activeWithdrawalsOnlyCount'), { count });
  });

  protected readonly dateText = dateText;

  protected isInOtherCurrency({ currencyMode }: ShareholderTransaction): boolean {
    return !!currencyMode && currencyMode !== this.money.getBaseCurrency();
  }
}
