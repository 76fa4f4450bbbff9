import { physicalKeyChar } from '../../../../core/scanning/physical-keys';

const MIN_SCAN_LENGTH = 8;
const SCANNER_KEY_MS = 50;

/** A field's text by its keys: under an Arabic layout, a scanner's letters arrive as Arabic ones. */
export class TypedKeys {
  text = '';
  private firstAt = 0;
  private lastAt = 0;

  /** To be told of each key before it changes the field. */
  press(event: KeyboardEvent, { selectionStart, selectionEnd, value }: HTMLInputElement): void {
    const isReplaced = selectionStart === 0 && selectionEnd === value.length;
    if (isReplaced) this.text = '';
    const char = physicalKeyChar(event);
    if (char === null || event.ctrlKey || event.metaKey) return;
    if (this.text === '') this.firstAt = event.timeStamp;
    this.text += char;
    this.lastAt = event.timeStamp;
  }

  /** No hand types a whole code this fast. */
  isScan(): boolean {
    const { length } = this.text;
    return length >= MIN_SCAN_LENGTH && this.lastAt - this.firstAt < length * SCANNER_KEY_MS;
  }
}
