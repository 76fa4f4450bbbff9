/*
 * Fits purchases to the shared dialogs for cancelling a document and returning its goods. The two
 * factories close over the services they are given and return plain functions that turn a purchase
 * and the dialog's answers into service calls, so the dialogs need to know nothing of purchases.
 * The wording consists of translation keys, while the facts come out as finished text. Nothing
 * here keeps any state.
 */
import { map } from 'rxjs';

import type { PaymentService } from '../../core/data/payment.service';
import type { PurchaseService } from '../../core/data/purchase.service';
import type { TranslationService } from '../../core/i18n/translation.service';
import type { CurrencyService } from '../../core/money/currency.service';
import type { Purchase } from '../../core/records/purchases';
import { asFigure } from '../../core/text/direction';
import type { Fact } from '../../ui/facts/facts.component';
import type { CancelWording } from '../documents/cancel-document-dialog/cancel-document-dialog.component';
import type { CancelRequests } from '../documents/cancel-document-dialog/document-cancelling';
import type { ReturnRequests } from '../documents/return-goods-dialog/goods-returning';

/**
 * Heading and confirm button share one key, so the button always repeats what the heading
 * announces.
 */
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

/**
 * The failure is a translation key like the wording above, not a text to show as it stands.
 */
export const purchaseCancelRequests = (
  purchases: PurchaseService,
  payments: PaymentService,
): CancelRequests<Purchase> => ({
  cancel: (purchase, { backdateToOriginal }) => purchases.cancel(purchase, backdateToOriginal),
  getPayments: ({ id }) => payments.getPurchasePayments(id),
  failure: 'failedToCancelPurchase',
});

/** What the question repeats of the purchase. */
export function purchaseFacts(
  { supplierName, totalAmount, currencyMode, items }: Purchase,
  money: CurrencyService,
  texts: TranslationService,
): Fact[] {
  // A purchase without a currency of its own is written in the base currency.
  const total = money.formatInCurrency(totalAmount, currencyMode ?? money.getBaseCurrency());
  return [
    { label: texts.instant('supplier'), value: supplierName },
    // Isolated: beside Arabic the sign would change sides.
    { label: texts.instant('totalAmount'), value: asFigure(total) },
    { label: texts.instant('items'), value: String(items.length) },
  ];
}

export const purchaseReturnRequests = (purchases: PurchaseService): ReturnRequests<Purchase> => ({
  // The id is that of the purchase line, not of the product, so the same goods bought on two lines
  // stay apart. Sending the return hands it back as purchaseItemId.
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
  // The revision is the one of the purchase that the dialog holds, not one fetched anew. An empty
  // or missing reason adds no key to the request at all.
  send: ({ id, revision }, { items, reason }) =>
    purchases.returnItems(id, {
      revision,
      items: items.map(({ id: purchaseItemId, quantity }) => ({ purchaseItemId, quantity })),
      ...(reason && { reason }),
    }),
});
