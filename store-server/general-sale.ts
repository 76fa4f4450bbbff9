import type { Language } from '../src/app/core/i18n/dictionary';
import { posTexts } from '../src/app/core/i18n/pos-texts.ts';
import { foldText } from '../src/app/core/text/fold-text.ts';
import { SearchText } from '../src/app/core/text/search-text.ts';

const { en, ar } = posTexts.generalSale;

/** The product that free lines are sold on, as it is stored. */
export const generalSale = en;

const named = new RegExp(`(?<=^|["«])${en}(?=$|["»])`, 'g');

/** Nobody gave that product its name, so people read it in their language: alone, in JSON and in refusals. */
export const inLanguage = (text: string, language: Language): string =>
  language === 'ar' ? text.replace(named, ar) : text;

/** What somebody looks for. That product and its sales are found by the name that Arabic screens show, too. */
export function searchFor(typed: string): SearchText {
  const wanted = new SearchText(typed);
  if (foldText(ar).includes(wanted.forms[0]!)) wanted.forms.push(foldText(en));
  return wanted;
}
