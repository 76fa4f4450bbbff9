import { HttpErrorResponse } from '@angular/common/http';
import { DestroyRef, inject, signal } from '@angular/core';
import { firstValueFrom, from } from 'rxjs';

import { type SeenOrder, TableOrderService } from '../../../core/data/table-order.service';
import { SaleCatalogue } from '../../../core/goods/sale-catalogue';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { holdRateWhile } from '../../../core/money/hold-rate';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { Sale } from '../../../core/records/sales';
import type { TableCheckoutRequest, TableOrder } from '../../../core/records/table-orders';
import { EntryKeys } from '../../../core/server/entry-keys';
import { isUnanswered, withPatience } from '../../../core/server/patience';
import { presentRecord } from '../../../core/server/present-record';
import { Checkout } from '../checkout/checkout';
import { isNotThere, type OpenOrder } from './open-order';
import type { TableKitchen } from './table-kitchen';

/** What was agreed, and for which lines. */
interface Bill {
  order: SeenOrder;
  terms: TableCheckoutRequest;
}

/** What the guests of a table pay. */
export class TableBill {
  private readonly service = inject(TableOrderService);
  private readonly catalogue = inject(SaleCatalogue);
  private readonly notifications = inject(NotificationService);
  private readonly currency = inject(CurrencyService);
  private readonly texts = inject(TranslationService);

  readonly openingCheckout = signal(false);
  private readonly billKeys = new EntryKeys();
  /** No reply came to it: the server may have booked it. */
  private lostBill: Bill | null = null;

  readonly checkout: Checkout;

  constructor(
    private readonly order: OpenOrder,
    private readonly kitchen: TableKitchen,
    finished: () => void,
  ) {
    this.checkout = new Checkout({
      subtotalBase: order.runningTotal,
      sentSubtotalBase: () =>
        order
          .items()
          .reduce(
            (sum, { pricePerItem, quantity }) =>
              sum + this.currency.roundForBaseStorage(pricePerItem) * quantity,
            0,
          ),
      send: (terms) => from(this.closeCheck(terms)),
      sold: () => void this.catalogue.refresh(),
      finished,
      failed: 'checkoutFailed',
    });
    inject(DestroyRef).onDestroy(() => this.billKeys.renew());
    holdRateWhile('table-bill', () => this.checkout.checkoutDialogStage() === 'confirm');
  }

  /** Only with the order as it is now: somebody else may have added to it. */
  async openCheckoutConfirm(): Promise<void> {
    if (this.openingCheckout()) return;
    this.openingCheckout.set(true);
    const mayBeClosed = this.lostBill !== null;
    try {
      // As this waiter knows it, with what he has just tapped.
      const allSent = await this.order.inTurn(async () => this.kitchen.unsentItemCount() === 0);
      await this.order.read({ mayBeClosed });
      if (allSent && this.kitchen.unsentItemCount() > 0) {
        // Nobody would tell the kitchen what another waiter has just ordered.
        this.notifications.showToast(this.texts.instant('orderChangedMeanwhile'));
      } else if (!this.order.isEmpty()) this.checkout.openCheckoutConfirm();
    } catch (failure) {
      // Sent once more, the bill brings the card of its sale.
      if (mayBeClosed && isNotThere(failure)) this.checkout.openCheckoutConfirm();
      else this.notifications.showToast(this.texts.instant('tableLoadFailed'), 'critical');
    }
    this.openingCheckout.set(false);
  }

  private async closeCheck(terms: TableCheckoutRequest): Promise<Sale> {
    const bill = await this.billToSend(terms);
    try {
      const checkout = withPatience(this.service.checkout(bill.order, bill.terms));
      const sale = await firstValueFrom(this.billKeys.once(checkout));
      if (JSON.stringify(bill.terms) !== JSON.stringify(terms)) {
        this.checkout.checkoutError.set(this.texts.instant('billRecordedBeforeChange'));
      }
      return sale;
    } catch (failure) {
      const present = presentRecord<TableOrder>(failure);
      if (present) this.order.takeOver(present);
      if (present) throw this.changedMeanwhile();
      if (!isUnanswered(failure)) throw failure;
      this.lostBill = bill;
      throw refusal(this.texts.instant('sendAgain'));
    }
  }

  private changedMeanwhile(): HttpErrorResponse {
    const n = this.kitchen.unsentItemCount();
    const unsent = n > 0 && fillText(this.texts.instant('billHasUnsent'), { n });
    return refusal(
      [this.texts.instant('tableChangedMeanwhile'), unsent].filter(Boolean).join('\n'),
    );
  }

  /**
   * Refuses amounts that were agreed for other lines; the dialog has set them anew by now. A bill that
   * was booked although its reply got lost goes out as it was: the server knows only that one again.
   */
  private async billToSend(terms: TableCheckoutRequest): Promise<Bill> {
    const agreed = this.order.runningTotal();
    const order = this.order.table()!;
    const { lostBill } = this;
    try {
      const present = await this.order.read({ mayBeClosed: lostBill !== null });
      // Also where the sum is the same: it is for other goods.
      const isSame = present.revision === order.revision && this.order.runningTotal() === agreed;
      if (isSame) return { order, terms };
    } catch (failure) {
      if (lostBill && isNotThere(failure)) return lostBill;
      throw lostBill && isUnanswered(failure) ? refusal(this.texts.instant('sendAgain')) : failure;
    }
    throw this.changedMeanwhile();
  }
}

const refusal = (message: string) => new HttpErrorResponse({ status: 409, error: { message } });
