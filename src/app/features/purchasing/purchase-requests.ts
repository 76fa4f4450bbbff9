import { map } from 'rxjs';

import type { PaymentService } from '../../core/data/payment.service';
import type { PurchaseService } from '../../core/data/purchase.service';
import type { Purchase } from '../../core/records/purchases';
import type { CancelWording } from '../documents/cancel-document-dialog/cancel-document-dialog.component';
import type { CancelRequests } from '../documents/cancel-document-dialog/document-cancelling';
import type { ReturnRequests } from '../documents/return-goods-dialog/goods-returning';

export const purchaseCancelWording: CancelWording = {
  heading: 'cancelPurchase',
  question: 'confirmCancelPurchase',
  consequence: 'cancelPurchaseNote',
  otherDay: 'cancelDifferentDayIntroPurchase',
  originalDayHint: 'cancelDateUseOriginalHintPurchase',
  todayHint: 'cancelDateUseTodayHintPurchase',
  back: 'back',
  confirm: 'cancelPurchase',
};

export const purchaseCancelRequests = (
  purchases: PurchaseService,
  payments: PaymentService,
): CancelRequests<Purchase> => ({
  cancel: ({ id }, { backdateToOriginal }) => purchases.cancel(id, backdateToOriginal),
  getPayments: ({ id }) => payments.getPurchasePayments(id),
  failure: 'failedToCancelPurchase',
});

export const purchaseReturnRequests = (purchases: PurchaseService): ReturnRequests<Purchase> => ({
  getLines: ({ id }) =>
    purchases.getReturnableItems(id).pipe(
      map((items) =>
        items.map((item) => ({
          id: item.purchaseItemId,
          name: item.productName,
          unit: item.packaging?.name ?? null,
          original: item.originalQuantity,
          returned: item.alreadyReturned,
          available: item.availableToReturn,
          price: item.costPerItem,
        })),
      ),
    ),
  send: ({ id }, { items, reason }) =>
    purchases.returnItems(id, {
      items: items.map(({ id: purchaseItemId, quantity }) => ({ purchaseItemId, quantity })),
      ...(reason && { reason }),
    }),
});
