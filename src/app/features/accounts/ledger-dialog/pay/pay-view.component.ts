import { Component, computed, inject } from '@angular/core';
import { LucideInfo } from '@lucide/angular';

import { isOtherDay } from '../../../../core/days/days';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { DayFieldComponent } from '../../../../ui/day-field/day-field.component';
import { FieldComponent } from '../../../../ui/field/field.component';
import { ScannedTextDirective } from '../../../../ui/form/scanned-text.directive';
import { TextDirective } from '../../../../ui/form/text.directive';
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
    LedgerAmountComponent,
    LucideInfo,
    ScannedTextDirective,
    TextDirective,
  ],
  templateUrl: './pay-view.component.html',
  styleUrls: ['../ledger.css', './pay-view.component.css'],
})
export class PayViewComponent {
  protected readonly texts = inject(TranslationService);
  protected readonly currency = inject(CurrencyService);
  protected readonly party = inject(LedgerParty);
  protected readonly account = inject(LedgerAccount);
  protected readonly invoices = inject(LedgerInvoices);
  protected readonly payment = inject(LedgerPayment);

  protected readonly isOtherDay = isOtherDay;
  protected readonly dateLabel = computed(() => {
    const label = this.texts.instant('paymentDateLabel');
    const isToday = !isOtherDay(this.payment.paymentDateInput());
    return isToday ? `${label} (${this.texts.instant('today')})` : label;
  });
}
