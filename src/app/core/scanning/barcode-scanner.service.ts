import {
  afterRenderEffect,
  computed,
  DestroyRef,
  DOCUMENT,
  inject,
  Service,
  signal,
  untracked,
} from '@angular/core';
import { Subject } from 'rxjs';

import { isValidEan13 } from '../goods/scale-barcode';
import { physicalKeyChar } from './physical-keys';
import {
  FieldContent,
  isBarcodeField,
  isDigitField,
  isField,
  isSecret,
  keepsItsKeys,
} from './scanner-fields';
import { SCANNER_GAP_MS } from './typed-keys';

/** A longer pause between two keys begins a new code. */
const THRESHOLD_MS = 150;
/** No hand types faster. */
const FAST_BURST_MS = 80;
/** Keys in quick succession that make a scan. */
const LOCK_IN_STREAK = 2;
/** In a field for digits, where only a scanner's own pace tells them from an amount or a date. */
const LOCK_IN_DIGITS = 6;

const MIN_LENGTH = 3;
/** For codes of a slow scanner, never fast enough to be recognised by their keys alone. */
const MIN_SLOW_LENGTH = 8;
/** As slow, and unknown: no amount has that many digits, and no sign stands between them. */
const SLOW_UNKNOWN_CODE = /^\w{12,}$/;

/** Some scanners end without Enter: this silence ends their code. */
const IDLE_FLUSH_MS = 300;
/** An Enter that comes this late after all still belongs to the scan. */
const TRAILING_ENTER_GRACE_MS = 250;
const MAX_BUFFER_AGE_MS = 1000;
/** Nobody expects anything of a scan that has waited longer. */
const LONGEST_WAIT_MS = 10_000;

const MODIFIERS = new Set(['Shift', 'Control', 'Alt', 'Meta', 'CapsLock']);
/** Keys that may come in the middle of a code and mean nothing there. */
const SEPARATORS = new Set(['Tab', 'Escape']);

/** One code read by a hand scanner. */
export interface ScanEvent {
  barcode: string;
  /** Milliseconds since 1970. */
  timestamp: number;
}

/** A code, and what to put back where it was typed. */
interface Scan {
  code: string;
  before: FieldContent | null;
}

/** Keys in quick succession: a scan, or somebody typing. */
interface Burst extends Scan {
  lastKeyTime: number;
  fastKeys: number;
  /** Fast keys without a slower one between them. */
  fastStreak: number;
  /** Its last keys, as far back as only a scanner is that quick. */
  quickest: { from: number; before: FieldContent | null };
  /** Recognised: its further keys no longer reach the page. */
  lockedIn: boolean;
  /** What had the focus when it began. */
  origin: Element | null;
}

/**
 * Hand scanners that work as a keyboard. Tells their bursts from typing, keeps them out of the field
 * that has the focus, and publishes each code on `scanned`. What counts is when and where the keys were
 * pressed, never when the page gets to them: a busy till handles them late and all at once.
 *
 * It listens on the document. What is typed at a PIN pad must never count as a scan: the pad takes
 * its keys one step earlier, on the window, and stops them there.
 */
@Service()
export class BarcodeScannerService {
  private readonly document = inject(DOCUMENT);
  private readonly scannedSubject = new Subject<ScanEvent>();
  readonly scanned = this.scannedSubject.asObservable();

  private isEnabled = false;
  private isClaimed = false;
  private burst: Burst | null = null;
  /** The last one that a silence has ended. */
  private ended: Burst | null = null;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private suppressEnterUntil = 0;
  /** Tells the codes of goods from numbers that belong into a text. */
  private isGoods: ((code: string) => boolean) | null = null;

  private readonly readers = signal<readonly (() => boolean)[]>([]);
  private readonly isAwaited = computed(() => this.readers().some((isComing) => isComing()));
  private waiting: ScanEvent[] = [];

  constructor() {
    // Once it is drawn, whoever reads them is there.
    afterRenderEffect(() => {
      if (!this.isAwaited()) queueMicrotask(() => this.passWaitingOn());
    });
    inject(DestroyRef).onDestroy(() => {
      this.disable();
      this.scannedSubject.complete();
    });
  }

  get enabled(): boolean {
    return this.isEnabled;
  }

  /** Scans are needed where one is: nobody leaves the page with them. */
  get claimed(): boolean {
    return this.isClaimed;
  }

  enable(): void {
    this.isEnabled = true;
    this.document.addEventListener('keydown', this.onKeydown, { capture: true });
  }

  disable(): void {
    this.isEnabled = false;
    this.document.removeEventListener('keydown', this.onKeydown, { capture: true });
    this.endBurst();
  }

  claim(): void {
    this.isClaimed = true;
  }

  /** Ends the claim, whoever made it: it is one flag, not a count. */
  release(): void {
    this.isClaimed = false;
  }

  /**
   * From now on, the code of goods is taken out of any text that it is scanned into. Called while a page
   * that sells is made; ends with it.
   */
  takeOutOfTexts(isGoods: (code: string) => boolean): void {
    this.isGoods = isGoods;
    inject(DestroyRef).onDestroy(() => {
      if (this.isGoods === isGoods) this.isGoods = null;
    });
  }

  /**
   * Scans wait for a page that somebody has opened, or for what it has still to load. Called by whoever
   * knows of it; ends with that.
   */
  waitWhile(isComing: () => boolean): void {
    this.readers.update((readers) => [...readers, isComing]);
    inject(DestroyRef).onDestroy(() =>
      this.readers.update((readers) => readers.filter((each) => each !== isComing)),
    );
  }

  /** For a text that takes a code out of itself: scans are for whoever reads them. */
  passOn(barcode: string): void {
    if (!this.isEnabled) return;
    this.waiting.push({ barcode, timestamp: Date.now() });
    if (!untracked(this.isAwaited)) this.passWaitingOn();
  }

  private passWaitingOn(): void {
    const scans = this.waiting;
    this.waiting = [];
    for (const scan of scans) {
      if (Date.now() - scan.timestamp < LONGEST_WAIT_MS) this.scannedSubject.next(scan);
    }
  }

  /**
   * Ends a scan that this key comes after. Called before the page is drawn for the key: a figure is for the
   * goods that were scanned, not for what had the focus before.
   */
  endBefore(event: KeyboardEvent): void {
    const focused = this.document.activeElement;
    if (isIgnored(event) || isSecret(focused)) return;
    if (this.burst && this.isOver(this.burst, event, focused)) this.finish();
  }

  private readonly onKeydown = (event: KeyboardEvent): void => {
    if (isIgnored(event)) return;
    const focused = this.document.activeElement;
    if (isSecret(focused)) return this.endBurst();
    const char = physicalKeyChar(event);
    this.endBefore(event);
    if (event.key === 'Enter') {
      this.takeEnter(event, focused);
    } else if (char !== null) {
      this.burst ??= this.cutOff(event);
      this.takeCharacter(event, char, focused);
      this.suppressEnterUntil = 0;
    } else if (!this.burst?.lockedIn || !SEPARATORS.has(event.key)) {
      // No scanner presses it. What was scanned before is in the cart when F9 sells that.
      this.finish();
      this.suppressEnterUntil = 0;
    }
  };

  /** Whether a key comes too late to belong to the burst, or where only a hand can have gone meanwhile. */
  private isOver(burst: Burst, event: KeyboardEvent, focused: Element | null): boolean {
    const pause = event.timeStamp - burst.lastKeyTime;
    if (burst.lockedIn) {
      // A scan that stutters goes on: cut in two, its end would pass for a code of its own.
      const isWhole =
        event.key !== 'Enter' && (this.isGoods?.(burst.code) || isValidEan13(burst.code));
      return pause > (isWhole ? THRESHOLD_MS : IDLE_FLUSH_MS);
    }
    if (burst.origin !== focused) return pause > SCANNER_GAP_MS;
    return pause > (event.key === 'Enter' ? MAX_BUFFER_AGE_MS : THRESHOLD_MS);
  }

  /** What was taken for a whole code, though a browser that had stalled still held back its last keys. */
  private cutOff(event: KeyboardEvent): Burst | null {
    const { ended } = this;
    this.ended = null;
    if (!ended || this.isGoods?.(ended.code)) return null;
    const isSameScan = event.timeStamp - ended.lastKeyTime <= SCANNER_GAP_MS;
    return isSameScan ? { ...ended, before: null, lockedIn: true } : null;
  }

  private takeEnter(event: KeyboardEvent, focused: Element | null): void {
    const { burst } = this;
    const scan = burst && this.scanBefore(event, burst, focused);
    if (scan && !isTaken(burst)) this.publish(scan);
    if (scan || event.timeStamp < this.suppressEnterUntil) withhold(event);
    this.suppressEnterUntil = 0;
    this.endBurst();
  }

  private takeCharacter(event: KeyboardEvent, char: string, focused: Element | null): void {
    const burst = this.addToBurst(event, char, focused);
    // Something has taken the focus in the middle of a code, such as the card of a sale.
    const hasMoved = burst.origin !== focused;
    const isScan = isDigitField(focused)
      ? burst.code.length - burst.quickest.from >= LOCK_IN_DIGITS
      : burst.fastStreak >= LOCK_IN_STREAK - 1;
    if (hasMoved || (isScan && !keepsItsKeys(focused))) burst.lockedIn = true;
    if (burst.lockedIn) withhold(event);
    this.waitForMore(event);
  }

  private addToBurst(event: KeyboardEvent, char: string, focused: Element | null): Burst {
    const gap = event.timeStamp - (this.burst?.lastKeyTime ?? -Infinity);
    const isNewPace = gap > SCANNER_GAP_MS;
    const before = isNewPace && isField(focused) ? new FieldContent(focused) : null;
    const burst = this.burst ?? {
      code: '',
      lastKeyTime: -Infinity,
      fastKeys: 0,
      fastStreak: 0,
      quickest: { from: 0, before },
      lockedIn: false,
      origin: focused,
      before,
    };
    this.burst = burst;

    const isFast = gap < FAST_BURST_MS;
    if (isNewPace) burst.quickest = { from: burst.code.length, before };
    burst.code += char;
    burst.lastKeyTime = event.timeStamp;
    burst.fastKeys += isFast ? 1 : 0;
    burst.fastStreak = isFast ? burst.fastStreak + 1 : 0;
    return burst;
  }

  /** Some scanners end without Enter. A till that brings the keys late is given as much longer. */
  private waitForMore(event: KeyboardEvent): void {
    clearTimeout(this.timer);
    const delay = Math.max(performance.now() - event.timeStamp, 0);
    this.timer = setTimeout(() => {
      const { burst } = this;
      if (!burst || !this.scanWithoutEnter(burst)) return;
      this.finish();
      this.ended = burst;
    }, IDLE_FLUSH_MS + delay);
  }

  /** No more keys of it come. */
  private finish(): void {
    const { burst } = this;
    const scan = burst && this.scanWithoutEnter(burst);
    this.endBurst();
    if (!scan) return;
    this.suppressEnterUntil = burst.lastKeyTime + IDLE_FLUSH_MS + TRAILING_ENTER_GRACE_MS;
    this.publish(scan);
  }

  private scanWithoutEnter(burst: Burst): Scan | null {
    const { lockedIn, before, origin } = burst;
    if (lockedIn || !before) {
      return this.scanOutside(burst, lockedIn ? MIN_LENGTH : MIN_SLOW_LENGTH);
    }
    const scan = this.scanIn(burst);
    return scan && this.isOutOfPlace(scan, origin) ? scan : null;
  }

  /** What a hand has typed into a field is no scan, wherever its Enter falls. */
  private scanBefore(enter: KeyboardEvent, burst: Burst, focused: Element | null): Scan | null {
    const { lockedIn, before, origin } = burst;
    if (lockedIn || !before) return this.scanOutside(burst, MIN_LENGTH);
    const scan = this.scanIn(burst, enter);
    const belongsThere = keepsItsKeys(origin) && origin === focused;
    return scan && (!belongsThere || this.isOutOfPlace(scan, origin)) ? scan : null;
  }

  /** Keys that have reached no field, or only the first of them. */
  private scanOutside(burst: Burst, minLength: number): Scan | null {
    const { code, before } = burst;
    return this.scanAfterTyping(burst) ?? (code.length >= minLength ? { code, before } : null);
  }

  /** The code that a scanner has typed into a field, however much it looks like an amount or a word. */
  private scanIn(burst: Burst, enter?: KeyboardEvent): Scan | null {
    const { code, lastKeyTime, fastKeys, quickest, before } = burst;
    const pause = enter ? enter.timeStamp - lastKeyTime : 0;
    // A practised hand types ten million pounds as fast as a slow scanner its code.
    const isCode = this.isGoods?.(code)
      ? code.length >= MIN_SLOW_LENGTH
      : SLOW_UNKNOWN_CODE.test(code);
    const isPaced = fastKeys >= code.length / 2 && pause <= THRESHOLD_MS;
    if (isCode && isPaced) return this.scanAfterTyping(burst) ?? { code, before };
    const last = code.slice(quickest.from);
    const isQuick = last.length >= MIN_LENGTH && pause <= SCANNER_GAP_MS;
    return isQuick ? { code: last, before: quickest.before } : null;
  }

  /** Somebody may type a quantity right before a scan. A code that merely stuttered is whole. */
  private scanAfterTyping({ code, quickest }: Burst): Scan | null {
    const last = code.slice(quickest.from);
    const isLast = last.length >= MIN_SLOW_LENGTH && this.isGoods?.(last) && !this.isGoods(code);
    return isLast ? { code: last, before: quickest.before } : null;
  }

  /** A code of goods in a text, where a serial number or the like would stay. */
  private isOutOfPlace({ code }: Scan, field: Element | null): boolean {
    return !isBarcodeField(field) && !!this.isGoods?.(code);
  }

  private publish({ code, before }: Scan): void {
    before?.putBack();
    this.passOn(code);
  }

  private endBurst(): void {
    clearTimeout(this.timer);
    this.burst = null;
  }
}

function isIgnored({ key, repeat, ctrlKey, metaKey }: KeyboardEvent): boolean {
  // A held key repeats as fast as a scanner types. Autofill sends key events without a key. The digit of a
  // shortcut would stand before the next code.
  return repeat || key === undefined || MODIFIERS.has(key) || ctrlKey || metaKey;
}

/** A field for barcodes has waited for the Enter in vain: it has read the code and is empty again. */
function isTaken({ origin, lockedIn }: Burst): boolean {
  return !lockedIn && isBarcodeField(origin) && origin.value === '';
}

function withhold(event: KeyboardEvent): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}
