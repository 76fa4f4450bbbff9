/*
 * Gives the payment form its icon, its services and the label of its date field. The form's state
 * lives in the injected ledger services, above all LedgerPayment; this class adds two derived
 * values. The typed day flows from `paymentDateInput` into `isOtherDay`, and from there into
 * `dateLabel`.
 */
import { Component, computed, inject } from '@angular/core';
import { Info } from 'lucide';

import { todayByClock } from '../../../../core/days/today';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { DayFieldComponent } from '../../../../ui/day-field/day-field.component';
import { FieldComponent } from '../../../../ui/field/field.component';
import { ScannedTextDirective } from '../../../../ui/form/scanned-text.directive';
import { TextDirective } from '../../../../ui/form/text.directive';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { LedgerAccount } from '../ledger-account';
import { LedgerInvoices } from '../ledger-invoices';
import { LedgerParty } from '../ledger-party';
import { LedgerPayment } from '../ledger-payment';
import { LedgerAmountComponent } from '../parts/ledger-amount.component';

/** Takes money from a client or gives it to a supplier. */
@Component({
  selector: 'app-pay-view',
  imports: [
    AmountComponent,
    BannerComponent,
    DayFieldComponent,
    FieldComponent,
    IconDirective,
    LedgerAmountComponent,
    ScannedTextDirective,
    TextDirective,
  ],
  templateUrl: './pay-view.component.html',
  styleUrls: ['../ledger.css', './pay-view.component.css'],
})
export class PayViewComponent {
  protected readonly icons = { info: Info };

  protected readonly texts = inject(TranslationService);
  protected readonly currency = inject(CurrencyService);
  protected readonly party = inject(LedgerParty);
  protected readonly account = inject(LedgerAccount);
  protected readonly invoices = inject(LedgerInvoices);
  protected readonly payment = inject(LedgerPayment);

  /**
   * Called again at each comparison below, not kept as a fixed day.
   */
  private readonly today = todayByClock();
  /**
   * An empty field is not another day: with today at 2027-01-05, both '' and '2027-01-05' give
   * false, and '2027-01-04' gives true. Days are compared as text, so both sides must be written
   * the same way.
   */
  protected readonly isOtherDay = computed(() => {
    const day = this.payment.paymentDateInput();
    return day !== '' && day !== this.today();
  });
  /**
   * Adds the word for today in brackets while the field is empty or holds today, and leaves the
   * bare label for another day.
   */
  protected readonly dateLabel = computed(() => {
    const label = this.texts.instant('paymentDateLabel');
    return this.isOtherDay() ? label : `${label} (${this.texts.instant('today')})`;
  });
}
