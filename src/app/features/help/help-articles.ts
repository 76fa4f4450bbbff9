import { areas } from '../../core/i18n/areas';
import type { Language } from '../../core/i18n/dictionary';
import { cashArticles } from './articles/cash';
import { firstArticles } from './articles/first';
import { followUpArticles } from './articles/follow-up';
import { productArticles } from './articles/products';
import { purchaseArticles } from './articles/purchases';
import { returnArticles } from './articles/returns';
import { sellingArticles } from './articles/selling';
import { settingsArticles } from './articles/settings';
import { stockArticles } from './articles/stock';
import type { HelpArticle, HelpText } from './help-article';

const labels: Record<string, Record<Language, string>> = Object.assign({}, ...Object.values(areas));

/** All that the assistant knows. Each control is called what the screens call it today. */
export const HELP_ARTICLES: readonly HelpArticle[] = [
  ...firstArticles,
  ...sellingArticles,
  ...productArticles,
  ...purchaseArticles,
  ...returnArticles,
  ...followUpArticles,
  ...cashArticles,
  ...stockArticles,
  ...settingsArticles,
].map((article) => ({
  ...article,
  ar: withLabels(article.ar, 'ar'),
  en: withLabels(article.en, 'en'),
}));

function withLabels({ q, steps, tip }: HelpText, language: Language): HelpText {
  const name = (text: string) =>
    text.replace(/\{(\w+)\}/g, (place, key: string) => labels[key]?.[language] ?? place);
  return { q: name(q), steps: steps.map(name), ...(tip && { tip: name(tip) }) };
}
