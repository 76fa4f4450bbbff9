import { computed, effect, inject, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';

import { ClientConfigService } from '../core/config/client-config.service';
import { BarcodeScannerService } from '../core/scanning/barcode-scanner.service';
import { AuthService } from '../core/session/auth.service';

/** Pages that read scans themselves. */
const SCANNING_PAGES = ['/add-sale', '/purchases', '/products', '/dashboard', '/table-orders'];

/** Turns the hand scanner on for signed-in users, and sells what is scanned on any other page. */
@Service()
export class GlobalScannerService {
  constructor() {
    const auth = inject(AuthService);
    const config = inject(ClientConfigService);
    const scanner = inject(BarcodeScannerService);
    const router = inject(Router);

    const isWanted = computed(() => !!auth.currentUser() && config.isFeatureEnabled('barcode'));
    effect(() => (isWanted() ? scanner.enable() : scanner.disable()));
    // What is scanned after a click on "Purchases" is bought, not sold.
    scanner.waitWhile(() => router.currentNavigation() !== null);

    scanner.scanned.pipe(takeUntilDestroyed()).subscribe(({ barcode }) => {
      if (scanner.claimed || SCANNING_PAGES.some((page) => router.url.startsWith(page))) return;
      void router.navigate(['/add-sale'], { queryParams: { barcode } });
    });
  }
}
