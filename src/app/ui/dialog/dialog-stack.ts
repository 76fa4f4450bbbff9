import {
  afterEveryRender,
  afterNextRender,
  ApplicationRef,
  computed,
  DestroyRef,
  DOCUMENT,
  effect,
  inject,
  Injector,
  Service,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, fromEvent } from 'rxjs';

import { BarcodeScannerService } from '../../core/scanning/barcode-scanner.service';
import { DoubleClicks } from './double-click';
import { LateKeys } from './late-keys';

/** What the stack knows of an open dialog. */
export interface StackedDialog {
  /** Undefined for one that closes while it is as it was opened. */
  closeOnEscape(): boolean | undefined;
  hasWayOut?(): boolean;
  closesFromAbove?(): boolean;
  locked(): boolean;
  holdsScanner(): boolean;
  readsScans?(): boolean;
  givesWay?(): boolean;
  canWait?(): boolean;
  leave(way: 'escape'): void;
  /** The box that has the focus while no field in it has. */
  box(): HTMLElement | undefined;
}

interface Entry {
  dialog: StackedDialog;
  /** What had the focus when the dialog opened. */
  before: Element | null;
  isTypedIn?: true;
  /** Something in its form was chosen. */
  isPressedIn?: true;
}

/** The open dialogs, lowest first: who gets the keys and the scans, and where the focus returns to. */
@Service()
export class DialogStack {
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  private readonly entries = signal<Entry[]>([]);
  readonly size = computed(() => this.entries().length);
  readonly isOpen = computed(() => this.size() > 0);

  private readonly readsScans = computed(() =>
    this.entries().some(({ dialog }) => dialog.readsScans?.()),
  );
  /** For a page that sells: also while a dialog is open, unless that reads the scans itself. */
  readonly scansForPage = inject(BarcodeScannerService).scanned.pipe(
    filter(() => !this.readsScans()),
  );
  /** Keys are on their way to one. */
  readonly needsKeys = computed(() => this.entries().some(({ dialog }) => !dialog.givesWay?.()));
  private readonly application = inject(ApplicationRef);
  private readonly lateKeys = new LateKeys(this.application);

  /** Whether they need the scanner now. */
  private readonly pages = signal<readonly (() => boolean)[]>([]);
  private readonly holdsScanner = computed(
    () =>
      this.pages().some((needsScanner) => needsScanner()) ||
      this.entries().some(({ dialog }) => dialog.holdsScanner()) ||
      this.readsScans(),
  );

  constructor() {
    const scanner = inject(BarcodeScannerService);
    // The claim is one flag without a count: only the last one that needs it may give it back.
    effect((onCleanup) => {
      if (!this.holdsScanner()) return;
      scanner.claim();
      onCleanup(() => scanner.release());
    });
    effect((onCleanup) => {
      if (this.isOpen()) onCleanup(this.holdPage());
    });
    // After whoever has a place for the focus of its own.
    afterEveryRender({ read: () => this.keepFocus() });
    const keys = fromEvent<KeyboardEvent>(window, 'keydown', { capture: true });
    // Apart, for pages that take a moment for a scan: the browser allows for that between the two. While
    // keys wait, some of the code may be among them.
    keys
      .pipe(
        filter(() => !this.lateKeys.areWaiting()),
        takeUntilDestroyed(),
      )
      .subscribe((event) => scanner.endBefore(event));
    keys.pipe(takeUntilDestroyed()).subscribe(this.lateKeys.take);
    fromEvent(window, 'input', { capture: true })
      .pipe(takeUntilDestroyed())
      .subscribe(({ target }) => this.noteTyping(target as Element));
    const doubleClicks = new DoubleClicks();
    fromEvent<MouseEvent>(window, 'click', { capture: true })
      .pipe(takeUntilDestroyed())
      .subscribe((event) => {
        doubleClicks.take(event);
        this.notePress(event.target as Element);
      });
    // On the window: whatever has a use of its own for the key comes first.
    fromEvent<KeyboardEvent>(window, 'keydown')
      .pipe(
        filter((event) => event.key === 'Escape' && !event.repeat && !event.isComposing),
        takeUntilDestroyed(),
      )
      .subscribe((event) => this.escape(event));
  }

  /**
   * For a page that a scan must not leave for the sale screen, also after a dialog over it has closed.
   * Called while the page is made; ends with it.
   */
  holdScannerWhile(isNeeded: () => boolean): void {
    this.pages.update((pages) => [...pages, isNeeded]);
    inject(DestroyRef).onDestroy(() =>
      this.pages.update((pages) => pages.filter((each) => each !== isNeeded)),
    );
  }

  /**
   * For a dialog that is on its way; the function that comes back hands it the keys. Where a question
   * stands before it, `isForLater` tells the keys that this has no use for.
   */
  holdKeys(isForLater?: (event: KeyboardEvent) => boolean): () => void {
    return this.lateKeys.hold(undefined, isForLater);
  }

  /** For a key that goes on while a dialog is still sending: it waits for the answer, and the next ones behind it. */
  pressOnceSent(event: KeyboardEvent): void {
    const release = this.lateKeys.hold(event);
    const sending = effect(
      () => {
        if (this.top()?.locked()) return;
        sending.destroy();
        release();
      },
      { injector: this.injector },
    );
  }

  /** For a key that goes on to something else. False when a dialog stays. */
  makeRoom(): boolean {
    // What had to wait for one that goes, such as the card of a sale, goes with it.
    for (let top = this.top(); top?.givesWay?.(); top = this.top()) {
      top.leave('escape');
      this.application.tick();
      if (this.top() === top) break;
    }
    return !this.isOpen();
  }

  /** Whether leaving the page would throw away what somebody has typed in one. */
  isBeingFilled(): boolean {
    return this.entries().some(({ isTypedIn }) => isTypedIn);
  }

  top(): StackedDialog | undefined {
    return this.entries().at(-1)?.dialog;
  }

  enter(dialog: StackedDialog): void {
    const entry = { dialog, before: this.document.activeElement };
    this.entries.update((entries) => [...entries, entry]);
    afterNextRender(
      () => {
        // A dialog that gave way to this one has meanwhile returned the focus.
        if (!this.isTaken(entry.before)) entry.before = this.document.activeElement;
        const box = dialog.box();
        if (!box?.contains(this.document.activeElement)) box?.focus({ preventScroll: true });
      },
      { injector: this.injector },
    );
  }

  leave(dialog: StackedDialog): void {
    const gone = this.entries().find((entry) => entry.dialog === dialog);
    if (!gone) return;
    this.entries.update((entries) => entries.filter((entry) => entry !== gone));
    for (const entry of this.entries()) {
      if (dialog.box()?.contains(entry.before)) entry.before = gone.before;
    }
    // Once the page is redrawn: the button that opened the dialog may have been disabled meanwhile.
    afterNextRender(() => this.giveBack(gone.before), { injector: this.injector });
  }

  private giveBack(before: Element | null): void {
    if (this.isTaken(this.document.activeElement)) return;
    if (before?.isConnected) (before as HTMLElement).focus({ preventScroll: true });
    if (!this.isTaken(this.document.activeElement)) this.top()?.box()?.focus();
  }

  /** What turns grey or goes loses the focus to the page behind, where the keyboard would be lost. */
  private keepFocus(): void {
    const focused = this.document.activeElement;
    if (this.isTaken(focused) && !focused?.matches(':disabled')) return;
    this.top()?.box()?.focus({ preventScroll: true });
  }

  private isTaken(focused: Element | null): boolean {
    return !!focused?.isConnected && focused !== this.document.body;
  }

  private noteTyping(field: Element): void {
    const entry = this.entries().find(({ dialog }) => dialog.box()?.contains(field));
    if (entry) entry.isTypedIn = true;
  }

  private notePress(pressed: Element): void {
    const button = pressed.closest('button, [role="option"]');
    const entry = this.entries().find(({ dialog }) => dialog.box()?.contains(button));
    const body = button?.closest('.dialog > .body');
    if (entry && body?.querySelector('input, select, textarea')) entry.isPressedIn = true;
  }

  private escape(event: KeyboardEvent): void {
    const entries = this.entries();
    // Also where the topmost has no use for the key, the ones below it do not get it.
    const meant = entries.find(({ dialog }) => dialog.closesFromAbove?.()) ?? entries.at(-1);
    if (event.defaultPrevented || !meant || !this.closesOnEscape(meant)) return;
    if (entries.slice(entries.indexOf(meant)).some(({ dialog }) => dialog.locked())) return;
    event.preventDefault();
    meant.dialog.leave('escape');
  }

  private closesOnEscape({ dialog, isTypedIn, isPressedIn }: Entry): boolean {
    const isSending = () => !!dialog.box()?.querySelector('button[aria-busy="true"]');
    const isAsOpened = () => !isTypedIn && !isPressedIn && !isSending();
    return dialog.closeOnEscape() ?? (!!dialog.hasWayOut?.() && isAsOpened());
  }

  /** The page behind does not scroll, and keeps its width when the scroll bar goes. */
  private holdPage(): () => void {
    const { documentElement: page, defaultView: view } = this.document;
    const hasBar = (view?.innerWidth ?? 0) > page.clientWidth;
    page.style.scrollbarGutter = hasBar ? 'stable' : '';
    page.style.overflow = 'hidden';
    return () => {
      page.style.overflow = '';
      page.style.scrollbarGutter = '';
    };
  }
}
