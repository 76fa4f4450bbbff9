import { addTexts } from '../core/i18n/dictionary';
import { printingTexts } from '../core/i18n/printing-texts';

// Papers that no sale needs: they load when the first of them is printed, so that no till waits for them.
addTexts(printingTexts);

export { buildAccountStatementA4Html } from './account-statement-page';
export { buildAccountStatementHtml } from './account-statement-roll';
export { buildDetailedSummaryA4Html } from './cash-book-page';
export { buildDetailedSummaryHtml } from './cash-book-roll';
export { buildPurchaseA4Html } from './purchase-invoice';
export { buildPurchaseHtml } from './purchase-receipt';
export { buildStocktakeSheetA4Html, buildStocktakeSheetHtml } from './stocktake-sheet';
