import type { FeatureName } from '../../core/config/client-config';
import type { Language, TextKey } from '../../core/i18n/dictionary';

/** The headings of the topics, in the order in which they are listed. */
export const HELP_CATEGORY_LABELS = {
  start: 'helpCatStart',
  selling: 'helpCatSelling',
  products: 'helpCatProducts',
  purchases: 'helpCatPurchases',
  returns: 'helpCatReturns',
  followUp: 'helpCatFollowUp',
  cash: 'helpCatCash',
  stock: 'helpCatStock',
  settings: 'helpCatSettings',
} as const satisfies Record<string, TextKey>;

export type HelpCategory = keyof typeof HELP_CATEGORY_LABELS;

export const HELP_CATEGORIES = Object.keys(HELP_CATEGORY_LABELS) as HelpCategory[];

/** A screen, and the control on it that carries this `data-help` mark. */
export interface HelpTarget {
  route: string;
  highlight?: string;
}

export interface HelpText {
  q: string;
  steps: readonly string[];
  tip?: string;
}

/**
 * One question with its answer. In the texts, `{saveChanges}` stands for what the screens call the control
 * with this key of the dictionary.
 */
export interface HelpArticle extends Partial<HelpTarget>, Record<Language, HelpText> {
  id: string;
  category: HelpCategory;
  /** Lower goes first where two articles fit a question equally well. */
  order?: number;
  /** Suggested on every page. */
  starter?: boolean;
  /** Told with goods of a grocery, which other trades read as their own. */
  shopExample?: boolean;
  adminOnly?: boolean;
  permission?: string;
  feature?: FeatureName;
  /** Says whom to ask; found by a question, and listed nowhere. */
  isClosed?: boolean;
  /** The pages that it opens or names; worked out from the rest. */
  leadsTo?: readonly string[];
  /** Where the article is suggested, with the pages below. */
  pages?: readonly string[];
  /** What each step is about. */
  stepLinks?: readonly (HelpTarget | null)[];
  /** What people may call it that the texts do not say. */
  keywords?: string;
}
