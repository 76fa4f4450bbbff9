/*
 * Shows the cash shifts page by page, with the counted cash and the difference of the drawer. A
 * paged list fetches from the shift service, first on creation and again whenever the service
 * reports a change. Amounts pass through the shared shift functions, which need the currency
 * service and the rate stored with the shift. The selected signal holds the shift that was picked
 * from the list, or null.
 */
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ChevronRight } from 'lucide';

import { ShiftService } from '../../../core/data/shift.service';
import { cashBookTexts } from '../../../core/i18n/cash-book-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { Shift } from '../../../core/records/cash';
import { errorText } from '../../../core/server/error-text';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { ListFrameComponent } from '../../../ui/list/list-frame/list-frame.component';
import { PagedList } from '../../../ui/list/paged-list';
import { cashText, differenceText, differenceTone, duration, shortTime } from './shift-figures';
import { ShiftPanelComponent } from './shift-panel/shift-panel.component';

addTexts(cashBookTexts);

/**
 * The tests spell this number out in the address they answer, so the two change together.
 */
const PAGE_SIZE = 20;

/** Everybody's cash shifts, and whether the drawer was right at the end of each. */
@Component({
  selector: 'app-shifts',
  imports: [AmountComponent, IconDirective, ListFrameComponent, ShiftPanelComponent],
  templateUrl: './shifts.component.html',
  styleUrl: './shifts.component.css',
})
export class ShiftsComponent {
  protected readonly icons = { right: ChevronRight };

  private readonly service = inject(ShiftService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);

  /**
   * The arrow function runs on load, not here; the list supplies the page number and this class
   * the size.
   */
  protected readonly shifts = new PagedList((page) => this.service.getAllShifts(page, PAGE_SIZE));
  protected readonly selected = signal<Shift | null>(null);

  /**
   * Handed on as fields because the template cannot reach imported functions.
   */
  protected readonly duration = duration;
  protected readonly formatDateShort = shortTime;
  protected readonly diffClass = differenceTone;

  constructor() {
    // changes$ is relied on for later changes, so the first page is asked for here.
    this.shifts.load();
    // In the top bar, also while this page is open.
    this.service.changes$.pipe(takeUntilDestroyed()).subscribe(() => this.shifts.load());
  }

  protected failedText(): string {
    return errorText(this.shifts.failure(), this.texts.instant('errorLoadingShifts'));
  }

  /**
   * Called without a rate, it shows the amount like other money at the moment.
   */
  protected cash(amount: number | null, rate?: number | null): string {
    return cashText(this.money, amount, rate);
  }

  /**
   * The difference was found at closing, so it takes the closing rate: -5 at 130 becomes a minus
   * followed by 650 in pounds.
   */
  protected difference({ difference, closingRate }: Shift): string {
    return differenceText(difference, (amount) => this.cash(amount, closingRate));
  }
}
