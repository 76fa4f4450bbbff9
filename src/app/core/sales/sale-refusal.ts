import type { HttpErrorResponse } from '@angular/common/http';

import { fillText } from '../i18n/fill-text';
import type { TranslationService } from '../i18n/translation.service';
import { roundTo } from '../numbers/numbers';
import type { StockChange } from '../records/catalogue';
import type { ApiError } from '../records/server';
import { errorText } from '../server/error-text';

type Texts = Pick<TranslationService, 'instant' | 'unitLabel'>;

function answerOf({ error }: HttpErrorResponse): Partial<ApiError> {
  return (error as Partial<ApiError> | null) ?? {};
}

/** There is less than the cart holds, or somebody else was selling the same goods. */
export function isStockRefusal(failure: HttpErrorResponse): boolean {
  const { code } = answerOf(failure);
  return code === 'INSUFFICIENT_STOCK' || code === 'OPTIMISTIC_LOCK_CONFLICT';
}

/** What the cashier is told of a sale that was not made. */
export function saleRefusalText(
  failure: HttpErrorResponse,
  texts: Texts,
  otherwise = texts.instant('failedToCreateSale'),
): string {
  const answer = answerOf(failure);
  if (failure.status === 401) return texts.instant('sessionExpired');
  if (answer.code === 'EXCHANGE_RATE_NOT_SET') return texts.instant('exchangeRateNotSetError');
  if (answer.code === 'OPTIMISTIC_LOCK_CONFLICT') return texts.instant('stockConflictMessage');
  if (answer.code === 'INSUFFICIENT_STOCK') return shortageText(answer, texts);
  return errorText(failure, otherwise);
}

function shortageText(answer: Partial<ApiError>, texts: Texts): string {
  const { productName, ingredientName, baseUnit } = answer;
  const key = ingredientName ? 'insufficientStockIngredientMessage' : 'insufficientStockMessage';
  const available = Number(answer.available);
  return fillText(texts.instant(key), {
    name: productName ?? '',
    ingredient: ingredientName ?? '',
    available: Number.isFinite(available) ? roundTo(available, 3) : 0,
    unit: texts.unitLabel(baseUnit),
  }).trim();
}

/** The stock of the goods that ran short, as far as the refusal tells it. */
export function stockToldBy(failure: HttpErrorResponse): StockChange[] {
  const { code, productId, ingredientName, available } = answerOf(failure);
  const quantityInStock = Number(available);
  // For a recipe it counts the ingredient.
  const isTold =
    code === 'INSUFFICIENT_STOCK' && !ingredientName && Number.isFinite(quantityInStock);
  return isTold && productId !== undefined
    ? [{ id: productId, quantityInStock, deleted: false, created: false }]
    : [];
}
