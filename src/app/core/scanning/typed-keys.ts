import { physicalKeyChar } from './physical-keys';

/** Only scanners press one key after the other at this pace. */
export const SCANNER_GAP_MS = 30;
const MIN_LENGTH = 3;
/** A scanner is done by then; only somebody who types goes on. */
export const SCAN_ENDED_MS = 150;

/** For codes without Enter, and for slow scanners. */
const MIN_SCAN_LENGTH = 8;
const SCANNER_KEY_MS = 50;

/** No scanner presses one: the code before it has ended. */
export function isFunctionKey({ key }: KeyboardEvent): boolean {
  return /^F\d/.test(key);
}

/**
 * The text of a field that a scanner types into, by its keys: under an Arabic layout, a scanner's
 * letters arrive as Arabic ones.
 */
export class TypedKeys {
  text = '';
  /** Where the last keys without a pause begin: a scan can come after a word that was left standing. */
  private from = 0;
  private firstAt = 0;
  private lastAt = 0;
  private widestGap = 0;

  /** To be told of each key before it changes the field. */
  press(event: KeyboardEvent, { selectionStart, selectionEnd, value }: HTMLInputElement): void {
    const isReplaced = selectionStart === 0 && selectionEnd === value.length;
    if (isReplaced) this.text = '';
    const char = physicalKeyChar(event);
    if (char === null || event.ctrlKey || event.metaKey) return;
    const gap = event.timeStamp - this.lastAt;
    if (this.text === '' || gap > SCAN_ENDED_MS) {
      this.from = this.text.length;
      [this.firstAt, this.widestGap] = [event.timeStamp, 0];
    } else {
      this.widestGap = Math.max(this.widestGap, gap);
    }
    this.text += char;
    this.lastAt = event.timeStamp;
  }

  /**
   * Whether a key comes after the code that stands there: the first of the next one, or one that no
   * scanner presses. To be asked before `press`; a timer may come too late for it.
   */
  isAfterScan(event: KeyboardEvent): boolean {
    const isNext = event.key.length === 1 && event.timeStamp - this.lastAt > SCAN_ENDED_MS;
    return this.text !== '' && (isNext || isFunctionKey(event)) && this.isScan();
  }

  /** No hand types a whole code this fast; with its Enter, a short one will do. */
  isScan(enter?: KeyboardEvent): boolean {
    const { length } = this.lastKeys();
    const lastGap = enter ? enter.timeStamp - this.lastAt : Infinity;
    if (length >= MIN_LENGTH && Math.max(this.widestGap, lastGap) <= SCANNER_GAP_MS) return true;
    return length >= MIN_SCAN_LENGTH && this.lastAt - this.firstAt < length * SCANNER_KEY_MS;
  }

  /**
   * The code that stands in the field; null for a text to search by. A scan is a code also when nobody knows
   * it: what merely holds it must not be taken in its place.
   */
  codeAt(text: string, isKnown: (code: string) => boolean, enter?: KeyboardEvent): string | null {
    if (text.trim() === '') return null;
    const scan = this.isScan(enter) ? this.lastKeys() : null;
    const codes = [text.trim(), this.text.trim(), scan ?? ''].filter((code) => code !== '');
    return codes.find(isKnown) ?? scan;
  }

  private lastKeys(): string {
    return this.text.slice(this.from).trim();
  }
}
