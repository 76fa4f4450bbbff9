/*
 * Adapts the sale services to the shared dialogs for cancelling documents and returning goods.
 * Each factory takes its services as arguments and returns the functions such a dialog works with,
 * translating between its general names and those of the sale requests. `saleFacts` supplies the
 * lines that describe the sale.
 */
import { map } from 'rxjs';

import type { CurrencyService } from '../../core/money/currency.service';
import type { TranslationService } from '../../core/i18n/translation.service';
import type { PaymentService } from '../../core/data/payment.service';
import type { Sale } from '../../core/records/sales';
import type { SaleService } from '../../core/sales/sale.service';
import { asFigure } from '../../core/text/direction';
import type { Fact } from '../../ui/facts/facts.component';
import type { CancelWording } from '../documents/cancel-document-dialog/cancel-document-dialog.component';
import type { CancelRequests } from '../documents/cancel-document-dialog/document-cancelling';
import type { ReturnRequests } from '../documents/return-goods-dialog/goods-returning';

export const saleCancelWording: CancelWording = {
  heading: 'cancelTransaction',
  question: 'areYouSureCancel',
  consequence: 'thisWillRestoreStock',
  otherDay: 'cancelDifferentDayIntro',
  originalDayHint: 'cancelDateUseOriginalHint',
  todayHint: 'cancelDateUseTodayHint',
  back: 'cancel',
  confirm: 'confirmCancel',
};

export const saleCancelRequests = (
  sales: SaleService,
  payments: PaymentService,
): CancelRequests<Sale> => ({
  // The revision of the listed sale goes along with the request. Spreading a falsy value adds no
  // property, so a blank reason or an unset `backdateToOriginal` is left out and not sent as such.
  cancel: ({ id, revision }, { reason, backdateToOriginal }) =>
    sales.cancelSale(id, {
      revision,
      itemIds: [],
      ...(reason && { reason }),
      ...(backdateToOriginal && { backdateToOriginal }),
    }),
  getPayments: ({ id }) => payments.getSalePayments(id),
  failure: 'failedToCancelTransaction',
});

export const saleReturnRequests = (sales: SaleService): ReturnRequests<Sale> => ({
  // Renames the fields of a returnable item to those of a general line; `id` becomes that of the
  // sale item, not of the product.
  getLines: ({ id }) =>
    sales.getReturnableItems(id).pipe(
      map((items) =>
        items.map((item) => ({
          id: item.saleItemId,
          name: item.productName,
          unit: item.packaging?.name ?? null,
          original: item.originalQuantity,
          returned: item.alreadyReturned,
          available: item.availableToReturn,
          price: item.pricePerItem,
        })),
      ),
    ),
  // Reverses the renaming of `getLines`: a line { id: 7, quantity: 2 } is sent as { saleItemId: 7,
  // quantity: 2 }.
  send: ({ id, revision }, { items, reason }) =>
    sales.returnItems(id, {
      revision,
      items: items.map(({ id: saleItemId, quantity }) => ({ saleItemId, quantity })),
      ...(reason && { reason }),
    }),
});

/** What the question repeats of the sale. */
export function saleFacts(sale: Sale, money: CurrencyService, texts: TranslationService): Fact[] {
  const code = sale.currencyMode ?? money.getBaseCurrency();
  // The discount is converted to the sale's currency before formatting, while `totalAmount` below
  // is formatted as it stands.
  const discount = money.formatInCurrency(money.toDocument(sale.discountAmount ?? 0, sale), code);
  // Only a percentage discount repeats its rate: a `discountValue` of 10 adds ` (10%)` after the
  // amount. The whole line has a null value when there is no discount.
  const percent = sale.discountType === 'PERCENTAGE' ? ` (${sale.discountValue}%)` : '';
  // Isolated: beside Arabic the sign would change sides.
  return [
    { label: texts.instant('transactionId'), value: asFigure(`#${sale.id}`) },
    {
      label: texts.instant('discount'),
      value: sale.discountAmount > 0 ? asFigure(`−${discount}${percent}`) : null,
    },
    {
      label: texts.instant('totalAmount'),
      value: asFigure(money.formatInCurrency(sale.totalAmount, code)),
    },
    { label: texts.instant('items'), value: String(sale.items?.length ?? 0) },
  ];
}
