/*
 * Joins the articles of all topics into the one list that the assistant searches and shows. The
 * raw articles first get their pages and the Arabic question among their keywords, then those with
 * a restriction are doubled by a closed version, and last the names in braces give way to labels.
 * That order matters, because the pages are recognised by the braces. Keywords are widened only
 * when read, with the word families kept in a cache that all articles share.
 */
import { areas } from '../../core/i18n/areas';
import type { Language } from '../../core/i18n/dictionary';
import { NAV_ITEMS } from '../../shell/navigation/nav-items';
import { cashArticles } from './articles/cash';
import { firstArticles } from './articles/first';
import { followUpArticles } from './articles/follow-up';
import { gymArticles } from './articles/gym';
import { limitArticles } from './articles/limits';
import { productArticles } from './articles/products';
import { purchaseArticles } from './articles/purchases';
import { repairArticles } from './articles/repairs';
import { returnArticles } from './articles/returns';
import { sellingArticles } from './articles/selling';
import { settingsArticles } from './articles/settings';
import { stockArticles } from './articles/stock';
import type { HelpArticle, HelpText } from './help-article';
import { canonical, normalize } from './help-search';
import { inSpokenForms, withEndings, WORD_FAMILIES } from './word-families';

/**
 * The areas are flattened into one table by key, so where two areas share a key the later one
 * wins.
 */
const labels: Record<string, Record<Language, string>> = Object.assign({}, ...Object.values(areas));

/**
 * The name in braces is filled in later by `withLabels`, together with the rest of the closed
 * article.
 */
const forSome = {
  ar: 'هذا لمن يسمح له المدير. اطلب منه أن يفعله عنك، أو أن يسمح لك به في الإعدادات، تحت «{settingsTabUsers}».',
  en: 'This is for whoever the administrator allows. Ask them to do it for you, or to allow it to you in the settings, under “{settingsTabUsers}”.',
};
const forAdministrators = {
  ar: 'هذا للمدير وحده. اطلب منه أن يفعله.',
  en: 'Only an administrator can do this. Ask them to.',
};

/**
 * `pagesOf` has to run here, while the texts still hold their braces.
 */
const written: readonly HelpArticle[] = [
  ...firstArticles,
  ...sellingArticles,
  ...repairArticles,
  ...gymArticles,
  ...productArticles,
  ...purchaseArticles,
  ...returnArticles,
  ...followUpArticles,
  ...cashArticles,
  ...stockArticles,
  ...settingsArticles,
  ...limitArticles,
].map((article) => ({
  ...article,
  keywords: `${article.keywords ?? ''} ${article.ar.q}`,
  leadsTo: pagesOf(article),
}));

/** All that the assistant knows. Each control is called what the screens call it today. */
export const HELP_ARTICLES: readonly HelpArticle[] = [
  ...written,
  ...written.filter(({ adminOnly, permission }) => adminOnly || permission).map(closed),
].map((article) => ({
  ...article,
  ar: withLabels(article.ar, 'ar'),
  en: withLabels(article.en, 'en'),
  /** Only a question needs them, and they take their time. */
  get keywords() {
    // Runs anew at each read, and copying an article with a spread reads it too. Widening at load
    // instead would fail, since `families` is set up further down.
    return inOtherWords(article.keywords ?? '');
  },
}));

/** Whoever may not do something asks for it all the same, and would be told the next best thing. */
function closed({ id, category, order, feature, keywords, leadsTo, ...article }: HelpArticle) {
  // An article with both marks gets the answer for administrators. The route, highlight and pages
  // are left out of the result.
  const answer = article.adminOnly ? forAdministrators : forSome;
  return {
    ...{ id: `${id}-closed-to-you`, category, order, feature, keywords, leadsTo, isClosed: true },
    ar: { q: article.ar.q, steps: [`${article.ar.q} ${answer.ar}`] },
    en: { q: article.en.q, steps: [`${article.en.q} ${answer.en}`] },
  };
}

/** A keyword that names a family of words stands for all of them. */
function inOtherWords(keywords: string): string {
  const words = keywords.split(/\s+/);
  // A family name is not itself a search word unless its family lists it.
  const own = words.filter((word) => !WORD_FAMILIES[word]);
  return [...inSpokenForms(own), ...words.map(familyOf)].join(' ');
}

const families = new Map<string, string>();

function familyOf(name: string): string {
  let family = families.get(name);
  // Compared with undefined, so that an empty family counts as cached too.
  if (family === undefined) {
    const words = WORD_FAMILIES[name]?.split(' ') ?? [];
    family = oncePerToken([...inSpokenForms(words), ...withEndings(words)]).join(' ');
    families.set(name, family);
  }
  return family;
}

/** Most forms of a word are one to the search, and each would cost time in every article. */
function oncePerToken(words: readonly string[]): string[] {
  // Splitting yields at least one piece even from nothing, and `words[0]` would then be undefined.
  if (words.length === 0) return [];
  const forms = normalize(words.join(' ')).split(' ').map(canonical);
  // Relies on `normalize` keeping one token per word, as the position leads back to the word. For
  // forms x, y, x of the words a, b, c it returns c, b: the first place, but the last word.
  return [...new Map(forms.map((form, at) => [form, words[at]!])).values()];
}

function pagesOf({ route, stepLinks = [], ar }: HelpArticle): string[] {
  const text = [...ar.steps, ar.tip].join(' ');
  // With the braces included, a key does not match inside a longer one.
  const named = NAV_ITEMS.filter(({ labelKey }) => labelKey && text.includes(`{${labelKey}}`));
  const opened = [route, ...stepLinks.map((link) => link?.route)];
  return [...opened, ...named.map((item) => item.route)].filter((page) => page !== undefined);
}

function withLabels({ q, steps, tip }: HelpText, language: Language): HelpText {
  // A key without a label in this language leaves the place as written.
  const name = (text: string) =>
    text.replace(/\{(\w+)\}/g, (place, key: string) => labels[key]?.[language] ?? place);
  return { q: name(q), steps: steps.map(name), ...(tip && { tip: name(tip) }) };
}
