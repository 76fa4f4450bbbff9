/*
 * Shows one BatchRow as a table row and writes what is typed or scanned straight into that row's
 * signals, so it keeps no draft of its own. A code scanned in the name field or in the barcode
 * field ends in the same call, setBarcode with the type MANUFACTURER. The host classes follow the
 * row too: an error marks it as bad, a product marks it as saved and also locks it. The sheet
 * around it can call focusBarcodeInput to make the row ready for a scan.
 */
import { Component, computed, type ElementRef, inject, input, viewChild } from '@angular/core';
import { ScanBarcode, X, Zap } from 'lucide';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { Category } from '../../../core/records/catalogue';
import { ScanInText } from '../../../core/scanning/scan-in-text';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { LatinDigitsDirective } from '../../../ui/form/latin-digits.directive';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { NearDirective } from '../../../ui/layer/near.directive';
import { NumberDirective } from '../../../ui/number/number.directive';
import { OtherCurrencyComponent } from '../../../ui/other-currency/other-currency.component';
import { BASE_UNITS } from '../base-units';
import type { BatchRow } from './batch-row';
import type { ProductBatch } from './product-batch';

/** A row of the sheet; its cells are the fields. */
@Component({
  selector: 'tr[appBatchRow]',
  imports: [
    BusyComponent,
    IconDirective,
    LatinDigitsDirective,
    NumberDirective,
    OtherCurrencyComponent,
    TextDirective,
  ],
  templateUrl: './batch-row.component.html',
  styleUrl: './batch-row.component.css',
  hostDirectives: [NearDirective],
  host: { '[class.is-bad]': '!!row().error()', '[class.is-saved]': '!!row().product()' },
})
export class BatchRowComponent {
  protected readonly icons = { scanBarcode: ScanBarcode, x: X, zap: Zap };

  readonly row = input.required<BatchRow>({ alias: 'appBatchRow' });
  readonly number = input.required<number>();
  readonly batch = input.required<ProductBatch>();
  readonly categories = input.required<readonly Category[]>();

  protected readonly texts = inject(TranslationService);
  protected readonly config = inject(ClientConfigService);
  protected readonly near = inject(NearDirective);
  private readonly money = inject(CurrencyService);
  protected readonly units = BASE_UNITS;
  /**
   * Shared by the name and the barcode handlers of this row; another row has its own.
   */
  private readonly scans = new ScanInText();
  private readonly barcodeField = viewChild<ElementRef<HTMLInputElement>>('barcode');

  protected readonly baseCurrency = computed(() => this.money.getBaseCurrency());
  /**
   * The counterpart of the base currency: SYP when the base is USD, and USD for any other base.
   */
  protected readonly otherCurrency = computed(() =>
    this.baseCurrency() === 'USD' ? 'SYP' : 'USD',
  );
  protected readonly currency = computed(() =>
    this.money.resolvePricingCurrency(this.row().pricingCurrency()),
  );
  /**
   * A row with a product has been created on the server, and saving again skips creating it, so
   * later edits here would not be sent as a new product.
   */
  protected readonly isLocked = computed(() => !!this.row().product());

  /**
   * The error comes from the last attempt to save and may be about the old name, such as a missing
   * or a repeated one, so it goes as soon as the name changes.
   */
  protected nameChanged(name: string): void {
    this.row().name.set(name);
    this.row().error.set('');
  }

  /** The name has the focus when the sheet opens, and the first thing at hand is the scanner. */
  protected scanInName(event: KeyboardEvent, field: HTMLInputElement): void {
    // Without the barcode feature the key press is left to ordinary typing, and no code is looked
    // for.
    if (!this.config.isFeatureEnabled('barcode')) return;
    // Null means that this key press yielded no code; then the barcode and its type stay as they
    // are.
    const code = this.scans.takeOut(event, field);
    if (code !== null) this.row().setBarcode(code, 'MANUFACTURER');
  }

  /** Under an Arabic layout the letters of a scanner arrive as Arabic ones. */
  protected scanInBarcode(event: KeyboardEvent, field: HTMLInputElement): void {
    const code = this.scans.press(event, field);
    if (code !== null) this.row().setBarcode(code, 'MANUFACTURER');
  }

  /** The next scan replaces what stands there. */
  focusBarcodeInput(): void {
    // The field is looked up at each call, and nothing happens while it is not rendered.
    const field = this.barcodeField()?.nativeElement;
    field?.focus();
    field?.select();
  }
}
