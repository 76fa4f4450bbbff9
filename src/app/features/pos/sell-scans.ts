import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';

import { BarcodeScannerService } from '../../core/scanning/barcode-scanner.service';
import { DialogStack } from '../../ui/dialog/dialog-stack';

interface Scanning {
  find(code: string): object | null;
  handleScannedBarcode(code: string): Promise<boolean>;
}

/**
 * For a page that sells: what is scanned gets into its cart, also from behind a dialog that has no use for
 * it, and out of a text that it does not belong in. Called while the page is made; ends with it.
 */
export function sellScans(scanning: Scanning): void {
  inject(BarcodeScannerService).takeOutOfTexts((code) => scanning.find(code) !== null);
  inject(DialogStack)
    .scansForPage.pipe(takeUntilDestroyed())
    .subscribe(({ barcode }) => void scanning.handleScannedBarcode(barcode));
}
