/*
 * Runs the help service with a made-up shop, user and set of features, and checks whom it tells
 * what, how it answers, and how it leads to a control on the screen. Each test first calls
 * openHelp, which builds the service and fills the shared variable that the small helpers read.
 * Whatever the service reads at its start, such as the stored conversation, has to be in place
 * before that call. The tests of the spotlight replace the layout and the clock, since both decide
 * what is lit and when.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { Component } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { TranslationService } from '../../core/i18n/translation.service';
import { provideShop, type TestShop } from '../../shell/testing/shop';
import { DialogStack } from '../../ui/dialog/dialog-stack';
import { HelpService } from './help.service';

/**
 * Stands in for every page, so that navigation succeeds whatever the route.
 */
@Component({ template: '' })
class Page {}

let help: HelpService;

function openHelp(shop: TestShop = {}): HelpService {
  TestBed.configureTestingModule({
    providers: [provideShop(shop), provideRouter([{ path: '**', component: Page }])],
  });
  TestBed.inject(TranslationService).setLanguage('en');
  return (help = TestBed.inject(HelpService));
}

/**
 * The stream replays its present value, so this gives the conversation as it stands now.
 */
const chat = () => firstValueFrom(help.messages$);
const sees = (id: string) => help.visibleArticles().some((article) => article.id === id);

afterEach(() => {
  sessionStorage.clear();
  document.body.replaceChildren();
  vi.useRealTimers();
});

it.each([
  ['an administrator', 'ADMIN', true, true, true],
  ['a cashier', ['ADD_SALE'], false, true, false],
  ['somebody who sells nothing', [], false, false, false],
] as const)('tells %s only of what is open to them', (_, user, capital, sale, addUser) => {
  openHelp({ user, features: ['userManagement'] });
  expect([sees('record-capital'), sees('make-sale'), sees('add-user')]).toEqual([
    capital,
    sale,
    addUser,
  ]);
  expect(sees('change-language')).toBe(false);
});

// Several articles share this title, and the service keeps the first one open to the user. Their
// order in the list therefore decides, and exactly one may remain.
it.each([
  ['a grocery', {}, 'start-here'],
  ['a gym', { storeType: 'gym', features: ['subscriptions'] }, 'start-gym'],
  ['a salon', { storeType: 'barber', features: ['commissions'] }, 'start-salon'],
  ['the cashier of a grocery', { user: ['ADD_SALE'] }, 'start-till'],
  ['the cashier of a gym', { storeType: 'gym', user: ['ADD_SALE'] }, 'start-till'],
] satisfies [string, TestShop, string][])('says once how to begin: %s', (_, shop, expected) => {
  openHelp(shop);
  // Compared in English because the service recognises equal questions by their English title,
  // whatever language is shown.
  const beginnings = help.visibleArticles().filter(({ en }) => en.q === 'How do I get started?');
  expect(beginnings.map(({ id }) => id)).toEqual([expected]);
});

// Asking also searches the articles marked as closed, while the visible list leaves them out.
// Entry 0 is the question, entry 1 the answer.
it('says whom to ask about what is closed to the user, and lists nothing of it', async () => {
  openHelp({ user: ['ADD_SALE'] });
  help.ask('refund a customer');
  expect((await chat())[1]).toEqual({ kind: 'answer', articleId: 'return-sale-closed-to-you' });
  expect(help.article('return-sale-closed-to-you')!.en.steps[0]).toContain('the administrator');
  expect(help.visibleArticles().filter(({ isClosed }) => isClosed)).toEqual([]);
});

// This shop has another page in place of the products. An article that leads to the products stays
// visible if that page is open, and its steps then name that page.
it('names the pages that this kind of shop has, and no others', () => {
  openHelp({ storeType: 'gym' });
  expect([sees('add-client'), sees('add-category'), sees('change-price')]).toEqual([
    false,
    false,
    true,
  ]);
  expect(help.text(help.article('change-price')!).steps[0]).toContain('Open “Items for sale”');
});

it('answers, offers or gives up, and keeps the last forty entries', async () => {
  openHelp();
  help.ask('   ');
  expect(await chat()).toEqual([]);
  help.ask(' discount ');
  help.ask('price');
  help.ask('weather tomorrow');
  expect(await chat()).toEqual([
    { kind: 'user', text: 'discount' },
    { kind: 'answer', articleId: 'give-discount' },
    { kind: 'user', text: 'price' },
    { kind: 'choices', articleIds: expect.arrayContaining(['change-price']) },
    { kind: 'user', text: 'weather tomorrow' },
    { kind: 'notFound' },
  ]);
  // 25 questions add 50 entries to the 6 above; the last 40 of these 56 begin with a question
  // again. Each is cut to 300 characters.
  for (let question = 0; question < 25; question++) help.ask(`discount ${'x'.repeat(500)}`);
  const kept = await chat();
  expect(kept).toHaveLength(40);
  expect(kept[0]).toMatchObject({ text: expect.stringMatching(/^.{300}$/) });
  expect(JSON.parse(sessionStorage.getItem('tv_help_chat')!)).toEqual(kept);
});

it.each([
  ['not JSON', '{', []],
  ['no list', '{"kind":"user"}', []],
  ['other entries', '[null,7,{"text":"x"},{"kind":"notFound"}]', [{ kind: 'notFound' }]],
])('begins with what can be read of the conversation: %s', async (_, stored, expected) => {
  // Must come before openHelp, because the service reads the stored conversation once, when it is
  // created.
  sessionStorage.setItem('tv_help_chat', stored);
  openHelp();
  expect(await chat()).toEqual(expected);
});

it('tells the examples with goods of the trade, in each language', async () => {
  openHelp({ storeType: 'ceramic' });
  const article = help.article('start-here')!;
  const english = help.text(article);
  expect(english.steps.join(' ')).toContain('“m²”');
  expect(english.steps.join(' ')).toContain('“Carton” of 1.44 m²');
  // The same object, not just an equal one: the text is cached by article, language and trade.
  expect(help.text(article)).toBe(english);
  TestBed.inject(TranslationService).setLanguage('ar');
  expect(help.text(article).steps.join(' ')).toContain('«كرتونة» فيها 1.44 م²');
  help.askArticle(article);
  expect((await chat())[0]).toEqual({ kind: 'user', text: article.ar.q });
});

describe('show me', () => {
  /** The browser of these tests lays nothing out. */
  function place(html: string): void {
    // Only elements marked data-shown get an offset parent; the spotlight takes the others for
    // hidden.
    document.body.innerHTML = html;
    for (const element of document.querySelectorAll<HTMLElement>('[data-shown]')) {
      Object.defineProperty(element, 'offsetParent', { value: document.body });
    }
    Element.prototype.scrollIntoView = vi.fn();
    vi.stubGlobal('matchMedia', () => ({ matches: false }));
  }
  const lit = () => document.querySelector('.help-spotlight')?.id;

  it('opens the page, lights the control and then the next one', async () => {
    openHelp();
    place(
      '<a id="add" data-help="add-product" data-shown></a><a id="sale" data-help="x" data-shown>',
    );
    vi.useFakeTimers();
    help.showTarget({ route: '/products', highlight: 'add-product' });
    await vi.advanceTimersByTimeAsync(100);
    expect(TestBed.inject(Router).url).toBe('/products');
    expect(lit()).toBe('add');
    await vi.advanceTimersByTimeAsync(3000);
    // The page is already open, so this lights the control without navigating.
    help.showTarget({ route: '/products', highlight: 'x' });
    await vi.advanceTimersByTimeAsync(100);
    expect(lit()).toBe('sale');
    // The second control was lit 60 ms after the call, so 4,040 of its 4,200 ms have passed here;
    // the next 200 put it out.
    await vi.advanceTimersByTimeAsync(4000);
    expect(lit()).toBe('sale');
    await vi.advanceTimersByTimeAsync(200);
    expect(lit()).toBeUndefined();
  });

  it('asks before it leaves a form that somebody is filling in', async () => {
    openHelp();
    place('<form><input></form>');
    const box = document.querySelector('form')!;
    TestBed.inject(DialogStack).enter({ box: () => box, holdsScanner: () => false } as never);
    const ask = vi.spyOn(window, 'confirm').mockReturnValue(false);
    vi.useFakeTimers();
    const open = async (route: string) => {
      help.showTarget({ route });
      await vi.advanceTimersByTimeAsync(100);
      return TestBed.inject(Router).url;
    };
    // The page is read after the wait and the count after that, so the count includes a question
    // asked on the way.
    expect([await open('/products'), ask.mock.calls.length]).toEqual(['/products', 0]);
    // Until something is typed, leaving the form costs nothing and nobody is asked.
    box.querySelector('input')!.dispatchEvent(new InputEvent('input', { bubbles: true }));
    expect([await open('/expenses'), ask.mock.calls.length]).toEqual(['/products', 1]);
    // Staying on the same page loses nothing, so the count remains 1 although the form is filled
    // in.
    expect([await open('/products'), ask.mock.calls.length]).toEqual(['/products', 1]);
    ask.mockReturnValue(true);
    expect(await open('/expenses')).toBe('/expenses');
  });

  it.each([
    ['a phone', true, false],
    ['a shop computer', false, true],
  ])('leaves the page free on %s', async (_, isNarrow, staysOpen) => {
    openHelp();
    place('');
    // Replaces the answer that place has just set, so it has to come after it.
    vi.stubGlobal('matchMedia', () => ({ matches: isNarrow }));
    vi.useFakeTimers();
    help.setOpen(true);
    // No control is named, so the width of the window alone decides whether the card closes.
    help.showTarget({ route: '/reports' });
    await vi.advanceTimersByTimeAsync(100);
    expect(TestBed.inject(Router).url).toBe('/reports');
    expect(help.isOpen).toBe(staysOpen);
  });

  it('waits for a hidden control, then lights the way to its page', async () => {
    openHelp();
    place(
      '<b data-help="logo"></b><nav class="app-sidebar"><a id="link" href="#/settings" data-shown></a></nav>',
    );
    vi.useFakeTimers();
    help.showTarget({ route: '/settings', highlight: 'logo' });
    // Tries come at 60 ms and then every 100 ms. The first 15, up to 1,460 ms, accept only the
    // control itself; the 16th, at 1,560 ms, also takes the link in the sidebar.
    await vi.advanceTimersByTimeAsync(1500);
    expect(lit()).toBeUndefined();
    await vi.advanceTimersByTimeAsync(100);
    expect(lit()).toBe('link');
  });
});
