import { accountingTexts } from './accounting';
import { accountsTexts } from './accounts';
import { businessModulesTexts } from './business-modules';
import { cashBookTexts } from './cash-book';
import { cashDialogsTexts } from './cash-dialogs';
import { catalogueTexts } from './catalogue';
import { coreTexts } from './core';
import { helpTexts } from './help';
import { posTexts } from './pos';
import { printingTexts } from './printing';
import { purchasingTexts } from './purchasing';
import { salesHistoryTexts } from './sales-history';
import { settingsTexts } from './settings';
import { shellTexts } from './shell';
import { stockTexts } from './stock';
import { tablesTexts } from './tables';

export type Language = 'ar' | 'en';

/** The texts of each area of the shop. A key stands in one area only, whoever else uses it. */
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
  salesHistoryTexts,
  settingsTexts,
  shellTexts,
  stockTexts,
  tablesTexts,
};

type Areas = typeof areas;

/** A key of the dictionary; a text that is missing there does not compile. */
export type TextKey = { [Area in keyof Areas]: keyof Areas[Area] }[keyof Areas];

function table(language: Language): Record<string, string> {
  const texts = Object.values(areas).flatMap((area) => Object.entries(area));
  return Object.fromEntries(texts.map(([key, text]) => [key, text[language]]));
}

export const translations: Record<Language, Record<string, string>> = {
  ar: table('ar'),
  en: table('en'),
};
