import { backdatedDateTime } from '../../../core/days/days';
import type { Language } from '../../../core/i18n/dictionary';
import type { CurrencyService } from '../../../core/money/currency.service';
import type { SaleItemRequest, SaleRequest } from '../../../core/records/sales';
import type { SaleCart } from './sale-cart';
import type { SalePayment } from './sale-payment';
import type { SaleSummaryLine } from './sale-summary';

/** What a sale takes along from the till it is made at. */
interface Till {
  language: Language;
  shiftId: number | undefined;
  /** The shop notes who has served. */
  hasWorkers: boolean;
}

/** The cart as the store server books it; what was not entered is left out. */
export function saleRequest(
  cart: SaleCart,
  lines: readonly SaleSummaryLine[],
  payment: SalePayment,
  currency: CurrencyService,
  { language, shiftId, hasWorkers }: Till,
): SaleRequest {
  const items = lines.map((line): SaleItemRequest => ({
    productId: line.productId,
    quantity: line.quantity,
    packagingId: line.packagingId ?? undefined,
    unitPrice: currency.roundForBaseStorage(line.unitPrice),
    customName: line.customName ?? undefined,
    costOverride: line.costOverride ?? undefined,
    workerId: (hasWorkers && line.workerId) || undefined,
  }));
  // By the cashier, or because the prices lose decimals as they are kept.
  const charged = payment.saleTotalForPaymentDisplay();
  const kept = items.reduce((total, { unitPrice, quantity }) => total + unitPrice * quantity, 0);
  const isRounded = charged !== payment.totalInCoins(kept);
  const discountType = cart.discountType();
  return {
    clientId: cart.selectedClient()?.id,
    priceListId: cart.activePriceListId() ?? undefined,
    items,
    saleDate: backdatedDateTime(cart.saleDateInput()),
    currencyMode: currency.getModeValue(),
    currencyRate: currency.getEffectiveRate(),
    language,
    paidAmount: payment.paidAmount(),
    shiftId,
    discountType,
    discountValue: (discountType !== 'NONE' && cart.discountValue()) || undefined,
    amountToCharge: isRounded ? charged : undefined,
    notes: cart.saleNote().trim() || undefined,
    workerId: (hasWorkers && cart.saleWorkerId()) || undefined,
  };
}
