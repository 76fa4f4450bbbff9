import { accountingTexts } from './accounting-texts';
import { accountsTexts } from './accounts-texts';
import { businessModulesTexts } from './business-modules-texts';
import { cashBookTexts } from './cash-book-texts';
import { cashDialogsTexts } from './cash-dialogs-texts';
import { catalogueTexts } from './catalogue-texts';
import { coreTexts } from './core-texts';
import { helpTexts } from './help-texts';
import { posTexts } from './pos-texts';
import { printingTexts } from './printing-texts';
import { purchasingTexts } from './purchasing-texts';
import { revisionTexts } from './revision-texts';
import { salesHistoryTexts } from './sales-history-texts';
import { settingsTexts } from './settings-texts';
import { shellTexts } from './shell-texts';
import { stockTexts } from './stock-texts';
import { tablesTexts } from './tables-texts';

/**
 * The texts of all areas, for types and tests: the application brings each with the pages that show it.
 * A key stands in one area only, whoever else uses it.
 */
export const areas = {
  accountingTexts,
  accountsTexts,
  businessModulesTexts,
  cashBookTexts,
  cashDialogsTexts,
  catalogueTexts,
  coreTexts,
  helpTexts,
  posTexts,
  printingTexts,
  purchasingTexts,
  revisionTexts,
  salesHistoryTexts,
  settingsTexts,
  shellTexts,
  stockTexts,
  tablesTexts,
};
