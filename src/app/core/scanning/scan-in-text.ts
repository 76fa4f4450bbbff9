import { FieldContent } from './scanner-fields';
import { SCAN_ENDED_MS, TypedKeys } from './typed-keys';

/** Finds the code that a scanner types into a text field, and can take it out again. */
export class ScanInText {
  private keys = new TypedKeys();
  private lastAt = -Infinity;
  private before: FieldContent | null = null;

  /** To be told of each key before it changes the field; with the Enter of a scan comes its code. */
  press(event: KeyboardEvent, field: HTMLInputElement): string | null {
    if (event.key === 'Enter') {
      const code = this.keys.isScan(event) ? this.keys.text : null;
      // Another Enter is not the same scan again, and the next code is another, however soon it comes.
      this.keys = new TypedKeys();
      this.lastAt = -Infinity;
      return code;
    }
    if (event.timeStamp - this.lastAt > SCAN_ENDED_MS) {
      this.keys = new TypedKeys();
      this.before = new FieldContent(field);
    }
    this.lastAt = event.timeStamp;
    this.keys.press(event, field);
    return null;
  }

  /** As `press`, for a text that codes don't belong in: it gets back what it held before the scan. */
  takeOut(event: KeyboardEvent, field: HTMLInputElement): string | null {
    const code = this.press(event, field);
    if (code !== null) {
      event.preventDefault();
      event.stopPropagation();
      this.before?.putBack();
    }
    return code;
  }
}
