/*
 * Shows one purchase, first as the list had it and then as the server has it now. A fresh copy is
 * fetched by id as soon as a purchase is handed in. Facts, balance and the right to pay are all
 * derived from the one computed that picks between the two, so they change over together when the
 * copy arrives. If the request fails, the listed purchase simply stays.
 */
import { booleanAttribute, Component, computed, inject, input, output } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { HandCoins } from 'lucide';
import { catchError, distinctUntilChanged, EMPTY, map, switchMap } from 'rxjs';

import { ClientConfigService } from '../../../../core/config/client-config.service';
import { PurchaseService } from '../../../../core/data/purchase.service';
import { dateText } from '../../../../core/days/days';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { roundTo } from '../../../../core/numbers/numbers';
import type { Purchase } from '../../../../core/records/purchases';
import { asFigure } from '../../../../core/text/direction';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { type Fact, FactsComponent } from '../../../../ui/facts/facts.component';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { BaseEquivalentPipe } from '../../../../ui/pipes/base-equivalent.pipe';
import { MoneyInPipe, MoneyOfPipe } from '../../../../ui/pipes/money.pipes';
import { UnitLabelPipe } from '../../../../ui/pipes/unit-label.pipe';
import { linkedInvoiceOf } from '../../../accounts/ledger-dialog/ledger-money';
import { PurchaseCostStatementComponent } from '../../cost-statement/purchase-cost-statement.component';
import { cashPaid, isOwed, writeOffTotal } from '../../purchase-state';

/** One purchase: its lines, what it came to, and what of it is paid. */
@Component({
  selector: 'app-purchase-detail',
  imports: [
    AmountComponent,
    BaseEquivalentPipe,
    DialogComponent,
    FactsComponent,
    IconDirective,
    MoneyInPipe,
    MoneyOfPipe,
    PurchaseCostStatementComponent,
    UnitLabelPipe,
  ],
  templateUrl: './purchase-detail.component.html',
  styleUrls: ['../../sums.css'],
  styles: `
    .lines {
      margin-block-start: var(--s3);
    }
  `,
})
export class PurchaseDetailComponent {
  protected readonly icons = { handCoins: HandCoins };

  /** As it is listed; the dialog asks for the newest state itself. */
  readonly purchase = input.required<Purchase>();
  /**
   * The bare attribute counts as true, without a binding.
   */
  readonly payBusy = input(false, { transform: booleanAttribute });
  readonly paid = output<Purchase>();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  private readonly purchases = inject(PurchaseService);
  protected readonly supplierLedgerEnabled =
    inject(ClientConfigService).isFeatureEnabled('supplierLedger');

  /**
   * Another object with the same id, as after a reload of the list, does not ask again, and
   * switching purchases drops the answer still on its way. The error is caught inside the
   * switchMap: caught outside, one failure would end the stream and no later purchase would be
   * fetched.
   */
  private readonly newest = toSignal(
    toObservable(this.purchase).pipe(
      map(({ id }) => id),
      distinctUntilChanged(),
      switchMap((id) => this.purchases.getById(id).pipe(catchError(() => EMPTY))),
    ),
  );
  /**
   * The signal keeps the previous reply until the next one comes. After a change from purchase 7
   * to 8 it still holds 7, so the ids are compared and the listed 8 is shown meanwhile.
   */
  protected readonly shown = computed(() => {
    const [listed, newest] = [this.purchase(), this.newest()];
    return newest?.id === listed.id ? newest : listed;
  });

  /**
   * Any status other than RECEIVED reads as cancelled.
   */
  protected readonly facts = computed<Fact[]>(() => {
    const { purchaseDate, supplierName, status, notes } = this.shown();
    const date = `${dateText(purchaseDate, 'date', '—')} ${dateText(purchaseDate, 'clock')}`;
    return [
      { label: this.texts.instant('date'), value: asFigure(date) },
      { label: this.texts.instant('supplier'), value: supplierName ?? '—' },
      {
        label: this.texts.instant('status'),
        value: this.texts.instant(status === 'RECEIVED' ? 'received' : 'cancelled'),
      },
      { label: this.texts.instant('notes'), value: notes },
    ];
  });

  /**
   * The number is isolated so that its sign keeps its side in right-to-left text.
   */
  protected readonly heading = computed(
    () => `${this.texts.instant('purchase')} ${asFigure(`#${this.purchase().id}`)}`,
  );
  protected readonly canPay = computed(() => this.supplierLedgerEnabled && isOwed(this.shown()));
  /** Base amounts, as are the next. */
  protected readonly balance = computed(() => {
    // Rounding removes the noise of binary fractions: 0.3 less 0.1 gives 0.2 and not
    // 0.19999999999999998. The result is negative where more was paid than was due.
    const { baseAmount, totalAmount, paidAmount } = this.shown();
    return roundTo((baseAmount ?? totalAmount ?? 0) - (paidAmount ?? 0), 6);
  });
  /**
   * Unlike the balance, this takes account of debt that a return has settled: with 100 bought,
   * nothing paid and 100 taken off by the return, the balance is 100 but there is no debt.
   */
  protected readonly isDebt = computed(() => linkedInvoiceOf(this.shown()).remaining > 0.01);
  /**
   * Imported functions are out of a template's reach, so these are held as members.
   */
  protected readonly cashPaid = cashPaid;
  protected readonly writeOffTotal = writeOffTotal;
  protected readonly dateText = dateText;
}
