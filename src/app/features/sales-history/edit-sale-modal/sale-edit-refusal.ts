/*
 * Turns a failed save of a corrected sale into one text for the user. The error's code picks the
 * path: a rejection with issues lists them line by line, a linked payment names its amount, known
 * codes have a fixed text, and the rest goes to the general error text.
 */
import type { TextKey } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import type { TranslationService } from '../../../core/i18n/translation.service';
import type { CurrencyService } from '../../../core/money/currency.service';
import type { SaleEditIssue } from '../../../core/records/sales';
import type { ApiError } from '../../../core/records/server';
import { errorText } from '../../../core/server/error-text';
import { asName } from '../../../core/text/direction';

const refusals: Partial<Record<string, TextKey>> = {
  SALE_ALREADY_CANCELLED: 'saleEditErrorAlreadyCancelled',
  CANNOT_EDIT_RETURN: 'saleEditErrorCannotEditReturn',
  HAS_LINKED_RETURN: 'saleEditErrorHasLinkedReturn',
  CANNOT_REMOVE_ALL_ITEMS: 'saleEditErrorCannotRemoveAllItems',
  OVERPAID_REDUCTION_NO_CLIENT: 'saleEditErrorOverpaidReductionNoClient',
};

const issueTexts: Partial<Record<string, TextKey>> = {
  CONSIGNMENT_LINE_LOCKED: 'saleEditIssueConsignmentLocked',
  BOM_LINE_LOCKED: 'saleEditIssueBomLocked',
  INSUFFICIENT_STOCK: 'saleEditIssueInsufficientStock',
};

/** Why the server did not take a correction; what is wrong with single lines follows below. */
export function saleEditRefusal(
  error: unknown,
  texts: TranslationService,
  money: CurrencyService,
): string {
  // A null error or one without a body gives an empty object, so the defaults apply. An empty code
  // matches no refusal and ends in the general text.
  const {
    code = '',
    amount = 0,
    issues,
  }: Partial<ApiError> = (error as { error?: ApiError | null } | null)?.error ?? {};
  // Without a list of issues a rejection falls through to the general text, as its code is not
  // among the refusals.
  if (code === 'SALE_EDIT_REJECTED' && issues) {
    const lines = (issues as SaleEditIssue[]).map((issue) => {
      // An issue code without a text of its own shows the server's message instead.
      const key = issueTexts[issue.code];
      const { productName: product, message } = issue;
      return `${asName(product)}: ${key ? fillText(texts.instant(key), { product }) : message}`;
    });
    return [texts.instant('saleEditRejectedTitle'), ...lines].join('\n');
  }
  if (code === 'LINKED_PAYMENT_BLOCK') {
    return fillText(texts.instant('saleEditErrorLinkedPayment'), {
      amount: money.formatBase(amount),
    });
  }
  const key = refusals[code];
  return key ? texts.instant(key) : errorText(error, texts.instant('errorSavingSale'));
}
