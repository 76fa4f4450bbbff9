/*
 * Shows the floating help card with its launcher and its hint, and turns keys, clicks and typed
 * questions into calls to `HelpService`. The service holds what outlasts a view, the open state,
 * the messages and the address, and the component reads these as signals. Opening and closing go
 * through the service, and the subscription in the constructor then moves the focus, whoever
 * caused the change. The component itself keeps the draft, the topic view and whether the card
 * lies above the dialogs. It also moves the launcher aside for an order panel through a CSS
 * property on the host.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  DOCUMENT,
  effect,
  ElementRef,
  inject,
  Injector,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import {
  ChevronDown,
  ChevronLeft,
  ChevronRight,
  type IconNode,
  Lightbulb,
  LocateFixed,
  MessageSquarePlus,
  Minus,
  SendHorizontal,
  X,
} from 'lucide';
import { filter, fromEvent, merge, skip, startWith, switchMap, timer } from 'rxjs';

import { addTexts } from '../../core/i18n/dictionary';
import { helpTexts } from '../../core/i18n/help-texts';
import { TranslationService } from '../../core/i18n/translation.service';
import { BarcodeScannerService } from '../../core/scanning/barcode-scanner.service';
import { ScanInText } from '../../core/scanning/scan-in-text';
import { DialogStack } from '../../ui/dialog/dialog-stack';
import { SubmitDirective } from '../../ui/form/submit.directive';
import { TextDirective } from '../../ui/form/text.directive';
import { IconDirective } from '../../ui/icon/icon.directive';
import { ORDER_PANEL_CHANGED_EVENT } from '../pos/order-panel/order-panel.component';
import { HELP_CATEGORIES, HELP_CATEGORY_LABELS, type HelpArticle } from './help-article';
import { helpHint } from './help-hint';
import { HelpService, overlapsHelpCard } from './help.service';
import { launcherShift } from './launcher-place';

// Runs when the module loads, so the texts are there before the component is created.
addTexts(helpTexts);

const HINT_DELAY_MS = 4000;
const HINT_STAYS_MS = 10_000;
/** An order panel slides in and loads its lines: where it ends up shows late. */
const PANEL_SETTLES_MS = [0, 400, 1500];
const DEFAULT_GAP = 20;

/** A speech bubble with a sparkle. */
const Assistant: IconNode = [
  [
    'path',
    {
      d: 'M2.992 16.342a2 2 0 0 1 .094 1.167l-1.065 3.29a1 1 0 0 0 1.236 1.168l3.413-.998a2 2 0 0 1 1.099.092 10 10 0 1 0-4.777-4.719',
    },
  ],
  [
    'path',
    {
      d: 'M12 7.2c.5 2.9 1.9 4.3 4.8 4.8-2.9.5-4.3 1.9-4.8 4.8-.5-2.9-1.9-4.3-4.8-4.8 2.9-.5 4.3-1.9 4.8-4.8z',
    },
  ],
];

/** The help that floats over every page: a conversation, all topics, and the button that opens them. */
@Component({
  selector: 'app-help-assistant',
  imports: [IconDirective, NgTemplateOutlet, SubmitDirective, TextDirective],
  templateUrl: './help-assistant.component.html',
  styleUrl: './help-assistant.component.css',
  host: {
    '(keydown.escape)': 'leave($event)',
    '(focusin)': 'noteFocus($event)',
  },
})
export class HelpAssistantComponent {
  protected readonly icons = {
    assistant: Assistant,
    chevronDown: ChevronDown,
    chevronLeft: ChevronLeft,
    chevronRight: ChevronRight,
    lightbulb: Lightbulb,
    locateFixed: LocateFixed,
    messageSquarePlus: MessageSquarePlus,
    minus: Minus,
    sendHorizontal: SendHorizontal,
    x: X,
  };

  protected readonly help = inject(HelpService);
  protected readonly texts = inject(TranslationService);
  private readonly dialogs = inject(DialogStack);
  private readonly scanner = inject(BarcodeScannerService);
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly body = viewChild<ElementRef<HTMLElement>>('body');
  private readonly field = viewChild<ElementRef<HTMLInputElement>>('field');

  /**
   * `requireSync` makes `toSignal` throw unless the stream has a value at the moment of
   * subscribing, so the three streams of the service must each start with one.
   */
  protected readonly open = toSignal(this.help.open$, { requireSync: true });
  protected readonly messages = toSignal(this.help.messages$, { requireSync: true });
  private readonly url = toSignal(this.help.url$, { requireSync: true });
  protected readonly browsing = signal(false);
  protected readonly draft = signal('');
  protected readonly hintVisible = signal(false);
  /** The card lies above the dialogs that are open. */
  protected readonly isAbove = signal(false);

  /**
   * The values of `url` and `open` are not used. Reading them makes the suggestions be worked out
   * again when the page changes or the card opens or closes.
   */
  protected readonly suggestions = computed(() => {
    this.url();
    this.open();
    return this.help.suggestions(4);
  });
  /**
   * The topics keep the order of `HELP_CATEGORIES`, and one without visible articles is dropped.
   */
  protected readonly topics = computed(() => {
    const articles = this.help.visibleArticles();
    return HELP_CATEGORIES.map((category) => ({
      category,
      label: this.texts.instant(HELP_CATEGORY_LABELS[category]),
      articles: articles.filter((article) => article.category === category),
    })).filter((topic) => topic.articles.length > 0);
  });
  /**
   * The position of the latest answer among all messages, or -1 while there is none.
   */
  protected readonly lastAnswer = computed(() =>
    this.messages()
      .map(({ kind }) => kind)
      .lastIndexOf('answer'),
  );

  private readonly scans = new ScanInText();
  /** What had the focus before the card took it. */
  private before: HTMLElement | null = null;

  constructor() {
    // The first value is the state at the start. Skipping it keeps a card that was left open from
    // taking the focus or counting as a use.
    this.help.open$.pipe(skip(1), takeUntilDestroyed()).subscribe((open) => {
      if (open) {
        helpHint.countUse();
        this.hintVisible.set(false);
        this.comeForward();
      } else {
        this.giveFocusBack();
      }
    });
    afterRenderEffect(() => {
      // Read so that this runs again for each change of the messages; by then they are drawn and
      // can be measured.
      this.messages();
      if (this.open() && !this.browsing()) this.scrollToLatest();
    });
    // A dialog that leaves the card in sight can be filled in by its steps.
    effect(() => {
      // Runs for each change in the number of dialogs. A new dialog can be measured only once it
      // is drawn, hence the wait.
      if (this.dialogs.size() === 0) this.isAbove.set(false);
      else afterNextRender(() => this.standBeside(), { injector: this.injector });
    });
    // Not by the template: it would be drawn anew for every key that is pressed anywhere.
    fromEvent<KeyboardEvent>(this.document, 'keydown')
      .pipe(
        filter(({ key, code }) => key === 'F1' || code === 'F1'),
        takeUntilDestroyed(),
      )
      .subscribe((event) => this.takeF1(event));
    this.introduce();
    this.keepClearOfOrderPanels();
  }

  protected leave(event: Event): void {
    // With the card closed, Escape passes through untouched. Otherwise it is stopped here, so that
    // listeners further out do not act on it too.
    if (!this.open()) return;
    event.preventDefault();
    event.stopPropagation();
    this.close();
  }

  protected toggle(): void {
    // Leaving the topics here means that the card opens again with the conversation.
    this.browsing.set(false);
    this.help.toggle();
  }

  protected close(): void {
    this.help.setOpen(false);
  }

  protected send(): void {
    // A blank question is ignored, and the draft is then kept as it is.
    const question = this.draft().trim();
    if (!question) return;
    this.browsing.set(false);
    this.help.ask(question);
    this.draft.set('');
  }

  protected pick(article: HelpArticle): void {
    this.browsing.set(false);
    this.help.askArticle(article);
  }

  protected newChat(): void {
    this.browsing.set(false);
    this.help.clear();
    this.focusInput();
  }

  protected openFromHint(): void {
    this.hintVisible.set(false);
    this.help.setOpen(true);
  }

  /** Goods that are scanned while a question is being typed are sold, not asked about. */
  protected passScanOn(event: KeyboardEvent): void {
    // `takeOut` gives a code only when the keys amount to a scan; until then typing goes on as
    // usual.
    const code = this.scans.takeOut(event, event.target as HTMLInputElement);
    if (code) this.scanner.passOn(code);
  }

  protected articlesOf(ids: readonly string[]): HelpArticle[] {
    // An id without an article adds an empty list, so it vanishes from the result.
    return ids.flatMap((id) => this.help.article(id) ?? []);
  }

  protected noteFocus({ relatedTarget }: FocusEvent): void {
    // `relatedTarget` is the element that loses the focus. Moves within the card, or from nowhere,
    // leave the remembered element as it was.
    const before = relatedTarget as HTMLElement | null;
    if (before && !this.host.contains(before)) this.before = before;
  }

  private takeF1(event: KeyboardEvent): void {
    // Also for repeats, so that the browser's own help stays away while F1 is held; the card
    // reacts to the first press alone.
    event.preventDefault();
    if (event.repeat) return;
    // An open card below a dialog comes forward instead of closing. In all other cases F1 opens or
    // closes it.
    const isCovered = this.open() && this.dialogs.isOpen() && !this.isAbove();
    if (isCovered) this.comeForward();
    else this.toggle();
  }

  private comeForward(): void {
    this.isAbove.set(this.dialogs.isOpen());
    // The field may not be drawn yet when the card has just been opened, so the focus waits for
    // the next render.
    afterNextRender(() => this.focusInput(), { injector: this.injector });
  }

  /** The cashier goes on where the question came up. */
  private giveFocusBack(): void {
    // Runs before the closed card leaves the page, so the focus can still be found inside it. If
    // the user has already gone elsewhere, it stays there.
    if (this.host.contains(this.document.activeElement)) this.focusSoftly(this.before);
  }

  private focusInput(): void {
    this.focusSoftly(this.field()?.nativeElement);
  }

  /** Not on touch screens: the keyboard would cover what there is to read. */
  private focusSoftly(element: HTMLElement | null | undefined): void {
    if (!matchMedia('(pointer: coarse)').matches) element?.focus({ preventScroll: true });
  }

  /** The latest question at the top, with the start of its answer. */
  private scrollToLatest(): void {
    const body = this.body()?.nativeElement;
    if (!body) return;
    const asked = [...body.querySelectorAll('.said--user')].at(-1);
    // Turns the place on the screen into one within the scrolled content, less 10 pixels of air. A
    // question at 500 in a body at 200 that is scrolled by 300 gives 500 - 200 + 300 - 10 = 590.
    const top = asked
      ? asked.getBoundingClientRect().top - body.getBoundingClientRect().top + body.scrollTop - 10
      : 0;
    body.scrollTop = Math.max(0, top);
  }

  private standBeside(): void {
    const dialog = this.dialogs.top()?.box();
    // The card rises above a dialog only if the two do not overlap; a closed card is left alone.
    if (dialog && this.open()) this.isAbove.set(!overlapsHelpCard(dialog));
  }

  private introduce(): void {
    if (this.help.isOpen || !helpHint.isDue()) return;
    timer(HINT_DELAY_MS)
      .pipe(
        switchMap(() => {
          // The card may have been opened during the wait. The empty list ends the chain, so the
          // hint is neither shown nor noted as shown.
          if (this.help.isOpen) return [];
          helpHint.noteShown();
          this.hintVisible.set(true);
          return timer(HINT_STAYS_MS);
        }),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.hintVisible.set(false));
  }

  private keepClearOfOrderPanels(): void {
    // A new change drops the measurements still pending and starts over: after changes at 0 and
    // 300 ms the panel is measured at 0, 300, 700 and 1800 ms.
    const mayHaveMoved = merge(this.help.url$, fromEvent(window, ORDER_PANEL_CHANGED_EVENT)).pipe(
      switchMap(() => merge(...PANEL_SETTLES_MS.map((ms) => timer(ms)))),
    );
    // Resizing measures at once, without the delays, and `startWith` gives the first measurement.
    merge(mayHaveMoved, fromEvent(window, 'resize'))
      .pipe(startWith(null), takeUntilDestroyed())
      .subscribe(() => this.updatePanelShift());
  }

  private updatePanelShift(): void {
    const panel = this.document.querySelector('.opn-panel')?.getBoundingClientRect();
    const style = getComputedStyle(this.host);
    // A property that is not set parses to NaN, which falls back to the default gap.
    const gap = parseFloat(style.getPropertyValue('--ha-gap')) || DEFAULT_GAP;
    const shift = launcherShift(panel, window.innerWidth, style.direction === 'rtl', gap);
    // Null means that no shift is needed; the property is then removed, so that nothing is left
    // over from an earlier panel.
    if (shift === null) this.host.style.removeProperty('--ha-launcher-shift');
    else this.host.style.setProperty('--ha-launcher-shift', `${shift}px`);
  }
}
