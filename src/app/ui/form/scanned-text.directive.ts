import { Directive } from '@angular/core';

import { ScanInText } from '../../core/scanning/scan-in-text';

/**
 * Text that a code may be scanned into, such as the number of a receipt. The Enter that ends the scan
 * sends no form: nobody has agreed to book anything.
 */
@Directive({
  selector: 'input[appScannedText]',
  host: { '(keydown)': 'press($event)' },
})
export class ScannedTextDirective {
  private readonly scans = new ScanInText();

  protected press(event: KeyboardEvent): void {
    const code = this.scans.press(event, event.target as HTMLInputElement);
    if (code !== null) event.preventDefault();
  }
}
