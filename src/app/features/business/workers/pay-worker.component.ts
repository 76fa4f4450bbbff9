/*
 * Takes an amount and a note and books them through the desk as a payment to one worker. The
 * amount starts as what is owed, in the display currency, and stays empty when nothing is owed or
 * the worker is in advance. Confirming checks it, sends it with the currency and rate it was typed
 * in, and closes the dialog on success; telling the user and reloading the figures is the desk's
 * part.
 */
import { Component, inject, input, type OnInit, output, signal } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { holdRateWhile } from '../../../core/money/hold-rate';
import type { WorkerCommissionSummary } from '../../../core/records/workers';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FormFootComponent } from '../../../ui/dialog/form-foot.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../ui/field/field.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { TextDirective } from '../../../ui/form/text.directive';
import { NumberDirective } from '../../../ui/number/number.directive';
import type { WorkerDesk } from './worker-desk';

/** Hands a worker a commission or an advance. */
@Component({
  selector: 'app-pay-worker',
  imports: [
    AmountComponent,
    BannerComponent,
    DialogComponent,
    FieldComponent,
    FocusSoonDirective,
    FormFootComponent,
    NumberDirective,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './pay-worker.component.html',
  styles: `
    form {
      display: grid;
      gap: 14px;
    }
    p {
      display: flex;
      align-items: baseline;
      justify-content: space-between;
      padding: 10px 12px;
      border-radius: var(--radius-sm);
      background: var(--sunken);
    }
    p > b {
      font-size: var(--text-xl);
    }
  `,
})
export class PayWorkerComponent implements OnInit {
  readonly desk = input.required<WorkerDesk>();
  readonly worker = input.required<WorkerCommissionSummary>();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly money = inject(CurrencyService);
  protected readonly saving = new FormSaving();
  /** In the display currency. */
  protected readonly payAmount = signal<number | null>(null);
  protected readonly payNotes = signal('');

  constructor() {
    // What is owed, offered and sent is worked out at one rate.
    holdRateWhile('pay-worker', () => true);
  }

  /**
   * Required inputs cannot be read in the constructor yet, so the offer is made here.
   */
  ngOnInit(): void {
    const { balance } = this.worker();
    // The sign ignores less than half a coin, so no payment of 0 is offered. At 140 pounds to the
    // dollar, 12.345 comes to 1728.3 and is offered as 1728.
    if (this.desk().balanceSign(balance) > 0) this.payAmount.set(this.desk().toDisplay(balance));
  }

  protected confirmPay(): void {
    const amount = this.payAmount() ?? 0;
    // Put as a negation so that NaN is refused along with 0 and negative amounts.
    if (!(amount > 0)) {
      this.saving.refuse(this.texts.instant('wkErrAmount'));
      return;
    }
    const notes = this.payNotes().trim();
    // The amount is not converted to the base currency, so its currency and rate must go with it.
    // A blank note leaves no notes key, because spreading an empty text adds nothing.
    const request = {
      amount,
      currencyMode: this.money.getModeValue(),
      currencyRate: this.money.getRateValue(),
      ...(notes && { notes }),
    };
    this.saving.send(
      this.desk().pay(this.worker().workerId, request),
      this.texts.instant('wkErrSave'),
      () => this.closed.emit(),
    );
  }
}
