import { DestroyRef, DOCUMENT, inject, Service } from '@angular/core';
import { Subject } from 'rxjs';

import { physicalKeyChar } from './physical-keys';
import {
  FieldContent,
  isBarcodeField,
  isDigitField,
  isField,
  keepsItsKeys,
} from './scanner-fields';
import { SCANNER_GAP_MS } from './typed-keys';

/** A longer pause between two keys begins a new code. */
const THRESHOLD_MS = 150;
/** No hand types faster. */
const FAST_BURST_MS = 80;
/** Keys in quick succession that make a scan; digits in a field for them may be an amount or a date. */
const LOCK_IN_STREAK = 2;
const LOCK_IN_STREAK_DIGIT_INPUT = 6;

const MIN_LENGTH = 3;
/** For codes of a slow scanner, never fast enough to be recognised by their keys alone. */
const MIN_ENTER_EMIT_IN_INPUT = 8;
const MIN_IDLE_EMIT_LENGTH = 8;

/** Some scanners end without Enter: this silence ends their code. */
const IDLE_FLUSH_MS = 300;
/** An Enter that comes this late after all still belongs to the scan. */
const TRAILING_ENTER_GRACE_MS = 250;
const MAX_BUFFER_AGE_MS = 1000;

/** Keys that may come in the middle of a code and mean nothing by themselves. */
const SILENT_KEYS = new Set(['Shift', 'Control', 'Alt', 'Meta', 'CapsLock', 'Tab', 'Escape']);

/** One code read by a hand scanner. */
export interface ScanEvent {
  barcode: string;
  /** Milliseconds since 1970. */
  timestamp: number;
}

/** Keys in quick succession: a scan, or somebody typing. */
interface Burst {
  code: string;
  lastKeyTime: number;
  fastKeys: number;
  /** Fast keys without a slower one between them. */
  fastStreak: number;
  /** Its last keys, as far back as only a scanner is that quick. */
  quickest: { from: number; before: FieldContent | null };
  /** Recognised: its further keys no longer reach the page. */
  lockedIn: boolean;
  /** What the field with the focus held before. */
  before: FieldContent | null;
}

/**
 * Hand scanners that work as a keyboard. Tells their bursts from typing, keeps them out of the field
 * that has the focus, and publishes each code on `scanned`.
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
  private timer: ReturnType<typeof setTimeout> | undefined;
  private suppressEnterUntil = 0;

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.disable();
      this.scannedSubject.complete();
    });
  }

  get enabled(): boolean {
    return this.isEnabled;
  }

  /** A dialog reads the scans; everybody else who hears them leaves them alone. */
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

  /** For a text that takes a code out of itself: scans are for whoever reads them. */
  passOn(barcode: string): void {
    if (this.isEnabled) this.scannedSubject.next({ barcode, timestamp: Date.now() });
  }

  private readonly onKeydown = (event: KeyboardEvent): void => {
    // A held key repeats as fast as a scanner types. Autofill sends key events without a key.
    if (event.repeat || event.key === undefined || SILENT_KEYS.has(event.key)) return;
    // The digit of a shortcut would stand before the next code.
    if (event.ctrlKey || event.metaKey) return;

    const focused = this.document.activeElement;
    const char = physicalKeyChar(event);
    if (char !== null) this.endAfterPause(event);
    if (keepsItsKeys(focused) && !this.burst?.lockedIn) {
      if (char !== null && isBarcodeField(focused)) this.follow(event, char, focused);
      else this.endBurst();
    } else if (event.key === 'Enter') {
      this.takeEnter(event, focused);
    } else if (char !== null) {
      this.takeCharacter(event, char, focused);
    }
  };

  /** The field has the code, unless the card of a sale takes the focus in the middle of it. */
  private follow(event: KeyboardEvent, char: string, field: HTMLInputElement): void {
    this.addToBurst(event, char, field);
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.endBurst(), THRESHOLD_MS);
  }

  private takeEnter(event: KeyboardEvent, focused: Element | null): void {
    const { burst } = this;
    if (!burst) {
      if (event.timeStamp < this.suppressEnterUntil) withhold(event);
      this.suppressEnterUntil = 0;
    } else if (isCode(burst, focused)) {
      withhold(event);
      this.publish(burst);
    } else if (endsAtScannerPace(burst, event)) {
      withhold(event);
      const { from, before } = burst.quickest;
      this.publish({ ...burst, code: burst.code.slice(from), before });
    } else {
      this.endBurst();
    }
  }

  private takeCharacter(event: KeyboardEvent, char: string, focused: Element | null): void {
    const burst = this.addToBurst(event, char, focused);
    const streak = isDigitField(focused) ? LOCK_IN_STREAK_DIGIT_INPUT : LOCK_IN_STREAK;
    if (!burst.lockedIn && burst.fastStreak >= streak - 1) {
      burst.lockedIn = true;
      burst.before?.putBack();
    }
    if (burst.lockedIn) withhold(event);
    this.waitForMore(burst);
  }

  private addToBurst(event: KeyboardEvent, char: string, focused: Element | null): Burst {
    // The time of the key press, not of its handling: a busy till handles them late and all at once.
    const gap = event.timeStamp - (this.burst?.lastKeyTime ?? -Infinity);
    const isNewPace = gap > SCANNER_GAP_MS;
    // Reading what is selected lays out the page: once for a scan, not for each of its keys.
    const before = isNewPace && isField(focused) ? new FieldContent(focused) : null;
    const burst = this.burst ?? {
      code: '',
      lastKeyTime: -Infinity,
      fastKeys: 0,
      fastStreak: 0,
      quickest: { from: 0, before },
      lockedIn: false,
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

  private endAfterPause(event: KeyboardEvent): void {
    const { burst } = this;
    if (!burst) return;
    // A scan that stutters goes on: cut in two, its end would pass for a code of its own.
    const pause = burst.lockedIn ? IDLE_FLUSH_MS : THRESHOLD_MS;
    if (event.timeStamp - burst.lastKeyTime <= pause) return;
    // On a busy till the next code can begin before the timer has ended this one.
    if (isComplete(burst)) this.publish(burst);
    else this.endBurst();
  }

  private waitForMore(burst: Burst): void {
    clearTimeout(this.timer);
    this.timer = isComplete(burst)
      ? setTimeout(() => {
          this.suppressEnterUntil = performance.now() + TRAILING_ENTER_GRACE_MS;
          this.publish(burst);
        }, IDLE_FLUSH_MS)
      : setTimeout(() => this.endBurst(), MAX_BUFFER_AGE_MS);
  }

  private publish(burst: Burst): void {
    this.endBurst();
    if (!burst.lockedIn) burst.before?.putBack();
    this.passOn(burst.code);
  }

  private endBurst(): void {
    clearTimeout(this.timer);
    this.burst = null;
  }
}

/** Whether the keys are a code by themselves, once no more of them come. */
function isComplete({ code, lockedIn, before }: Burst): boolean {
  return lockedIn ? code.length >= MIN_LENGTH : code.length >= MIN_IDLE_EMIT_LENGTH && !before;
}

/** Whether the keys before an Enter were a code. */
function isCode({ code, lockedIn, fastKeys }: Burst, focused: Element | null): boolean {
  if (code.length < MIN_LENGTH) return false;
  if (lockedIn || !isField(focused)) return true;
  // Ten million pounds are eight digits too, and a practised hand needs no 150 ms for each of them.
  return code.length >= MIN_ENTER_EMIT_IN_INPUT && fastKeys >= code.length / 2;
}

/** A short code in a number field, however much it looks like an amount. */
function endsAtScannerPace({ code, lastKeyTime, quickest }: Burst, enter: KeyboardEvent): boolean {
  const isQuick = enter.timeStamp - lastKeyTime <= SCANNER_GAP_MS;
  return isQuick && code.length - quickest.from >= MIN_LENGTH;
}

function withhold(event: KeyboardEvent): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}
