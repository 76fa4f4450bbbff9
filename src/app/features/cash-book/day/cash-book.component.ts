/*
 * Puts one day's cash movements on the page and sends them to the printer. A CashBookDay holds the
 * date, the loaded parts and the chosen user; a DaySummary built on it supplies the printed
 * figures. A change of date goes through a check for half-typed values before the day loads again.
 * Both print actions pass the same gate, which refuses an incomplete day and leaves a notice that
 * goes away once everything has loaded.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Printer } from 'lucide';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { formatHour12 } from '../../../core/days/business-hours';
import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { cashBookTexts } from '../../../core/i18n/cash-book-texts';
import { cashDialogsTexts } from '../../../core/i18n/cash-dialogs-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { posTexts } from '../../../core/i18n/pos-texts';
import { printingTexts } from '../../../core/i18n/printing-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { asFigure } from '../../../core/text/direction';
import { ReceiptPrintService } from '../../../printing/receipt-print.service';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { CashBookDay } from './cash-book-day';
import { DayDrawerComponent } from './day-drawer.component';
import { DayExchangesComponent } from './day-exchanges.component';
import { DayExpensesComponent } from './day-expenses.component';
import { DayOwnersCashComponent } from './day-owners-cash.component';
import type { DayPart } from './day-part';
import { DayPaymentsComponent } from './day-payments.component';
import { DayPurchasesComponent } from './day-purchases.component';
import { DayRefundsComponent } from './day-refunds.component';
import { DaySalesComponent } from './day-sales.component';
import { DaySummary } from './day-summary';

// Runs once as the module loads, before an instance of the component asks for one of these texts.
addTexts(accountsTexts, cashBookTexts, cashDialogsTexts, posTexts, printingTexts);

/** All the money of one day, in and out, in both currencies, beside what it made of the drawer. */
@Component({
  selector: 'app-cash-book',
  imports: [
    BannerComponent,
    DayDrawerComponent,
    DayExchangesComponent,
    DayExpensesComponent,
    DayOwnersCashComponent,
    DayPaymentsComponent,
    DayPurchasesComponent,
    DayRefundsComponent,
    DaySalesComponent,
    FieldComponent,
    IconDirective,
  ],
  templateUrl: './cash-book.component.html',
  styleUrl: './cash-book.component.css',
})
export class CashBookComponent {
  protected readonly icons = { printer: Printer };

  protected readonly texts = inject(TranslationService);
  protected readonly printing = inject(ReceiptPrintService);
  private readonly config = inject(ClientConfigService);
  private readonly money = inject(CurrencyService);

  /**
   * Created in a field initialiser, where inject() is allowed, so the day's subscriptions end with
   * this component. It must stand above the summary, which is given it.
   */
  protected readonly day = new CashBookDay();
  private readonly summary = new DaySummary(this.day, this.money, this.texts);

  private readonly printRefused = signal(false);
  /**
   * Depends on both signals, so the notice disappears by itself when the last part arrives,
   * without another press of the button.
   */
  protected readonly notPrinted = computed(() =>
    this.printRefused() && !this.day.isComplete() ? this.texts.instant('cashBookNotPrinted') : null,
  );
  protected readonly businessDayNote = computed(() => {
    if (!this.day.businessDay()) return '';
    const { openHour, businessDayStartHour } = this.day.hours();
    // The opening hour is taken as set here, since without one the day is a calendar day and the
    // method has already returned. Opening 10 and start 2 read as 10:00 AM – 2:00 AM.
    const range = asFigure(`${formatHour12(openHour!)} – ${formatHour12(businessDayStartHour)}`);
    return fillText(this.texts.instant('cashBookBusinessDayNote'), { range });
  });

  /**
   * An ignored value leaves the day and its rows as they are. The same date again is ignored too,
   * as it would request the whole day anew.
   */
  protected onDateChange(field: HTMLInputElement): void {
    // While a year is typed, browsers report the years 0002, 0020 and 0202.
    if (!field.value || field.value.startsWith('0') || field.value === this.day.selectedDate()) {
      return;
    }
    // The refusal concerned the previous day; left standing, the notice would appear for the new
    // one while it loads.
    this.printRefused.set(false);
    this.day.show(field.value);
  }

  /**
   * With its feature enabled a part shows even when empty. Without one, or with it switched off,
   * it shows while loading, after a failure or when it has rows, so recorded movements do not
   * vanish along with the feature.
   */
  protected isShown(part: DayPart<unknown>, feature?: 'currencyExchange' | 'shareholders') {
    return (
      (feature && this.config.isFeatureEnabled(feature)) ||
      part.loading() ||
      part.failed() ||
      part.rows().length > 0
    );
  }

  protected printSimpleSummary(): void {
    if (this.mayPrint()) void this.printing.printSimpleSummary(this.summary.simple());
  }

  protected printDetailedSummary(): void {
    if (this.mayPrint()) void this.printing.printDetailedSummary(this.summary.detailed());
  }

  /** On paper a part that failed to load would read as "nothing moved". */
  private mayPrint(): boolean {
    // Set on each attempt, so a successful print also clears an earlier refusal.
    this.printRefused.set(!this.day.isComplete());
    return this.day.isComplete();
  }
}
