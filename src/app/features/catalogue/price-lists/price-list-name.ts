/*
 * Picks `nameAr` when the language is 'ar' and `nameEn` for any other.
 */
import type { Language } from '../../../core/i18n/dictionary';
import type { PriceList } from '../../../core/records/catalogue';

export const priceListName = ({ nameAr, nameEn }: PriceList, language: Language): string =>
  language === 'ar' ? nameAr : nameEn;
