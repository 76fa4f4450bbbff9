import { inject, Service } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { BehaviorSubject, filter } from 'rxjs';

import { ClientConfigService } from '../../core/config/client-config.service';
import { TranslationService } from '../../core/i18n/translation.service';
import { PermissionsService } from '../../core/session/permissions.service';
import { askYesNo } from '../../core/run/ask-yes-no';
import { deviceStorage } from '../../core/storage/device-storage';
import { NAV_ITEMS } from '../../shell/navigation/nav-items';
import { ShopProfileService } from '../../shell/navigation/shop-profile.service';
import { DialogStack } from '../../ui/dialog/dialog-stack';
import type { HelpArticle, HelpTarget, HelpText } from './help-article';
import { HELP_ARTICLES } from './help-articles';
import { readHelpChat, type HelpChatMessage, writeHelpChat } from './help-chat';
import { inTrade } from './help-examples';
import { search, suggestionsFor } from './help-search';
import { spotlight } from './spotlight';

export const HELP_OPEN_KEY = 'tv_help_open';
const HELP_CHAT_LIMIT = 40;
const MAX_QUESTION = 300;
/** The spotlight has been seen by then. */
const MAKE_ROOM_MS = 450;

const PRODUCTS = '/products';

/** The assistant behind its card: what it answers, and to whom. It works without a server. */
@Service()
export class HelpService {
  private readonly router = inject(Router);
  private readonly texts = inject(TranslationService);
  private readonly config = inject(ClientConfigService);
  private readonly permissions = inject(PermissionsService);
  private readonly shop = inject(ShopProfileService);
  private readonly dialogs = inject(DialogStack);

  private readonly openSubject = new BehaviorSubject(deviceStorage.read(HELP_OPEN_KEY) === '1');
  readonly open$ = this.openSubject.asObservable();
  private readonly messagesSubject = new BehaviorSubject(readHelpChat().slice(-HELP_CHAT_LIMIT));
  /** The conversation, oldest first; it ends with the browser tab. */
  readonly messages$ = this.messagesSubject.asObservable();
  private readonly urlSubject = new BehaviorSubject(this.router.url || '/');
  readonly url$ = this.urlSubject.asObservable();

  /** Articles in the words of a trade, by article, language and trade. */
  private readonly exampleCache = new Map<string, HelpText>();

  constructor() {
    this.router.events
      .pipe(filter((event) => event instanceof NavigationEnd))
      .subscribe(({ urlAfterRedirects }) => this.urlSubject.next(urlAfterRedirects));
  }

  get isOpen(): boolean {
    return this.openSubject.value;
  }

  setOpen(open: boolean): void {
    this.openSubject.next(open);
    deviceStorage.write(HELP_OPEN_KEY, open ? '1' : '0');
  }

  toggle(): void {
    this.setOpen(!this.isOpen);
  }

  /** Nobody is told of screens that are closed to them or that their kind of shop does not have. */
  visibleArticles(): HelpArticle[] {
    return this.answers().filter(({ isClosed }) => !isClosed);
  }

  /** Where several articles answer the same question, the first of them does. */
  private answers(): HelpArticle[] {
    const answered = new Set<string>();
    return HELP_ARTICLES.filter(({ adminOnly, permission, feature, leadsTo = [], en }) => {
      const isFor =
        !answered.has(en.q) &&
        (!adminOnly || this.permissions.isAdmin()) &&
        (!permission || this.permissions.hasPermission(permission)) &&
        (!feature || this.config.isFeatureEnabled(feature)) &&
        leadsTo.every((route) => !this.shop.hidesRoute(this.pageFor(route)));
      if (isFor) answered.add(en.q);
      return isFor;
    });
  }

  suggestions(limit = 4): HelpArticle[] {
    return suggestionsFor(this.visibleArticles(), this.urlSubject.value, limit);
  }

  related(article: HelpArticle, limit = 2): HelpArticle[] {
    return this.visibleArticles()
      .filter(({ id, category }) => category === article.category && id !== article.id)
      .slice(0, limit);
  }

  /** Also one that the present user would not be offered: it may stand in the conversation. */
  article(id: string): HelpArticle | undefined {
    return HELP_ARTICLES.find((article) => article.id === id);
  }

  /** In the present language, with the pages and the examples of the shop's own trade. */
  text(article: HelpArticle): HelpText {
    const language = this.texts.getCurrentLanguageValue() === 'ar' ? 'ar' : 'en';
    const text = article[language];
    const standIn = article.leadsTo?.includes(PRODUCTS) && this.pageFor(PRODUCTS);
    const isRenamed = !!standIn && standIn !== PRODUCTS;
    if (!article.shopExample && !isRenamed) return text;
    const trade = this.config.get().storeType ?? '';
    const key = [article.id, language, trade].join('|');
    let example = this.exampleCache.get(key);
    if (!example) {
      example = article.shopExample ? inTrade(text, trade, language) : text;
      if (isRenamed) example = renamePage(example, this.nameOf(PRODUCTS), this.nameOf(standIn));
      this.exampleCache.set(key, example);
    }
    return example;
  }

  askArticle(article: HelpArticle): void {
    this.push(
      { kind: 'user', text: this.text(article).q },
      { kind: 'answer', articleId: article.id },
    );
  }

  ask(question: string): void {
    const text = question.trim();
    if (!text) return;
    const { confident, results } = search(this.answers(), text);
    const articleIds = results.map(({ article }) => article.id);
    this.push(
      { kind: 'user', text: text.slice(0, MAX_QUESTION) },
      confident
        ? { kind: 'answer', articleId: articleIds[0]! }
        : articleIds.length
          ? { kind: 'choices', articleIds }
          : { kind: 'notFound' },
    );
  }

  clear(): void {
    this.keep([]);
  }

  showMe({ route, highlight }: HelpArticle): void {
    if (route) this.showTarget({ route, highlight });
  }

  /** Opens the screen and lights up the control, or the way to the screen where the control is missing. */
  showTarget(target: HelpTarget): void {
    const { highlight } = target;
    const route = this.pageFor(target.route);
    const isThere = this.urlSubject.value.split(/[?#]/)[0] === route;
    const wouldLose = !isThere && this.dialogs.isBeingFilled();
    if (wouldLose && !askYesNo(this.texts.instant('helpLeaveForm'))) return;
    const link = sidebarLinkSelector(route);
    const selectors = highlight ? [`[data-help="${CSS.escape(highlight)}"]`, link] : [link];
    const light = () => {
      spotlight(selectors, (element) => this.makeRoomFor(element));
      // On a phone the card would hide the very page.
      if (!highlight && matchMedia('(max-width: 640px)').matches) this.setOpen(false);
    };
    if (isThere) light();
    // Also where a guard refused: the user sees the way to the screen. A page that fails says so itself.
    else this.router.navigateByUrl(route).then(light, () => undefined);
  }

  /** Some kinds of shop have another page in place of the products. */
  private pageFor(route: string): string {
    const { productsRedirect } = this.shop.profile;
    return route === PRODUCTS && productsRedirect ? productsRedirect : route;
  }

  private nameOf(route: string): string {
    return this.texts.instant(NAV_ITEMS.find((item) => item.route === route)!.labelKey!);
  }

  private makeRoomFor(element: Element): void {
    setTimeout(() => {
      if (overlapsHelpCard(element)) this.setOpen(false);
    }, MAKE_ROOM_MS);
  }

  private push(...entries: HelpChatMessage[]): void {
    this.keep([...this.messagesSubject.value, ...entries].slice(-HELP_CHAT_LIMIT));
  }

  private keep(messages: HelpChatMessage[]): void {
    this.messagesSubject.next(messages);
    writeHelpChat(messages);
  }
}

/** Pages stand in quotation marks, so that the word for the goods themselves stays. */
function renamePage({ q, steps, tip }: HelpText, before: string, after: string): HelpText {
  const rename = (text: string) =>
    text.replaceAll(`«${before}»`, `«${after}»`).replaceAll(`“${before}”`, `“${after}”`);
  return { q, steps: steps.map(rename), ...(tip && { tip: rename(tip) }) };
}

function sidebarLinkSelector(route: string): string {
  return `.app-sidebar a[href="#${route}"], .app-sidebar a[href="${route}"]`;
}

/** Whether the open card of the assistant hides some of an element. */
export function overlapsHelpCard(element: Element): boolean {
  const card = document.querySelector('.assistant')?.getBoundingClientRect();
  if (!card) return false;
  const box = element.getBoundingClientRect();
  return (
    box.left < card.right && box.right > card.left && box.top < card.bottom && box.bottom > card.top
  );
}
