/*
 * Fills one quantity from three sources, the live scale, a scanned weight label and the cashier's
 * typing, and emits it once it is above 0 and within the limit. Scale readings arrive in take,
 * scanned codes in takeCode. Labels and typing both end in type, which sets manualOverride, so
 * later readings change only the displayed weight. Validity is computed from quantity and
 * maxQuantity, and confirm checks it again before it emits. The scale is connected on creation and
 * let go on destroy.
 */
import { Component, computed, DestroyRef, inject, input, output, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Check, Scale } from 'lucide';

import { parseScaleBarcode } from '../../../core/goods/scale-barcode';
import { addTexts } from '../../../core/i18n/dictionary';
import { posTexts } from '../../../core/i18n/pos-texts';
import { tablesTexts } from '../../../core/i18n/tables-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import type { ScaleReading } from '../../../core/run/shell-bridge';
import { BarcodeScannerService } from '../../../core/scanning/barcode-scanner.service';
import { LiveScaleService } from '../../../core/scanning/live-scale.service';
import { ScaleSettingsService } from '../../../core/settings/scale-settings.service';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../ui/field/field.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { NumberDirective } from '../../../ui/number/number.directive';
import { isCompatibleUnit } from './scale-unit';

addTexts(posTexts, tablesTexts);

/** In base units of the product, and above 0. */
export interface WeighingResult {
  quantity: number;
}

/**
 * Three decimals whatever the value, so 0.75 reads 0.750, and the fixed locale keeps Latin digits
 * in the Arabic interface too.
 */
const weightFormat = new Intl.NumberFormat('en-US', {
  minimumFractionDigits: 3,
  maximumFractionDigits: 3,
});

/** Asks how much of weighed goods is sold: the scale says it, a label, or the cashier. */
@Component({
  selector: 'app-weighing-dialog',
  imports: [
    BannerComponent,
    DialogComponent,
    FieldComponent,
    FocusSoonDirective,
    IconDirective,
    NumberDirective,
  ],
  templateUrl: './weighing-dialog.component.html',
  styleUrl: './weighing-dialog.component.css',
})
export class WeighingDialogComponent {
  protected readonly icons = { check: Check };

  readonly product = input.required<Pick<ProductLookupItem, 'name' | 'baseUnit'>>();
  /** The most that can still be added, in base units; null where nothing limits it. */
  readonly maxQuantity = input<number | null>(null);
  /** Null when the cashier changed their mind. */
  readonly result = output<WeighingResult | null>();
  /** The code of other goods. */
  readonly scanned = output<string>();

  protected readonly texts = inject(TranslationService);
  private readonly scale = inject(LiveScaleService);
  private readonly scaleSettings = inject(ScaleSettingsService);
  protected readonly icon = Scale;

  /**
   * requireSync makes toSignal throw unless connectionState$ emits at once on subscription, so the
   * stream must hold a current state; in return the signal is never undefined.
   */
  protected readonly connectionState = toSignal(this.scale.connectionState$, {
    requireSync: true,
  });
  protected readonly reading = signal<ScaleReading | null>(null);
  protected readonly liveWeight = computed(() => weightFormat.format(this.reading()?.value ?? 0));
  /** 750 g on the scale are not to be read as 750 kg. */
  protected readonly liveUnit = computed(() => {
    // Before the first reading unit is undefined and the product's own unit is shown. A compatible
    // scale unit also gives way to the product's spelling: kg on the scale shows as كغ for goods
    // kept in كغ.
    const { unit } = this.reading() ?? {};
    const { baseUnit } = this.product();
    return unit && !isCompatibleUnit(unit, baseUnit) ? unit : baseUnit;
  });
  protected readonly unitMismatch = signal(false);

  protected readonly quantity = signal<number | null>(null);
  /** Typed, or read from a label: the scale no longer changes it. */
  private manualOverride = false;

  /**
   * No quantity counts as 0 and no limit as infinity. The limit itself is allowed: with 2.5 left,
   * 2.5 passes and 2.6 does not.
   */
  protected readonly isTooMuch = computed(
    () => (this.quantity() ?? 0) > (this.maxQuantity() ?? Infinity),
  );
  protected readonly maxText = computed(() => {
    const max = this.maxQuantity();
    return max === null ? '' : `${this.texts.instant('weighingMaxAvailable')}: ${max}`;
  });
  protected readonly isValid = computed(() => (this.quantity() ?? 0) > 0 && !this.isTooMuch());

  constructor() {
    // Subscribed before connect is called, so readings that follow the connection already have a
    // listener.
    this.scale.weight$.pipe(takeUntilDestroyed()).subscribe((reading) => this.take(reading));
    inject(BarcodeScannerService)
      .scanned.pipe(takeUntilDestroyed())
      .subscribe(({ barcode }) => this.takeCode(barcode));
    if (this.scale.available) void this.scale.connect();
    // Runs whether or not the connection has been answered yet, so closing the dialog early still
    // asks for the port to be released.
    inject(DestroyRef).onDestroy(() => this.scale.disconnect());
  }

  private take(reading: ScaleReading): void {
    this.reading.set(reading);
    // The reading is stored before this check, so the display keeps following the scale while it
    // settles and after an override; only the quantity is held back.
    if (!reading.stable || this.manualOverride) return;
    const isCompatible = isCompatibleUnit(reading.unit, this.product().baseUnit);
    this.unitMismatch.set(!isCompatible);
    // The number is taken over without conversion, which is why units must agree: 750 g would
    // otherwise become 750 kg. On a mismatch the quantity keeps its former value.
    if (isCompatible) this.quantity.set(reading.value);
  }

  private takeCode(code: string): void {
    const label = parseScaleBarcode(code, this.scaleSettings.get());
    // A weight label counts as typed, so the goods still lying on the scale cannot replace its
    // value. Codes that do not parse, and labels of another mode, go to the parent instead.
    if (label?.mode === 'weight') this.type(label.value);
    else this.scanned.emit(code);
  }

  /**
   * A null sets the override too, so the scale does not refill a field the cashier has emptied.
   */
  protected type(quantity: number | null): void {
    this.manualOverride = true;
    this.quantity.set(quantity);
  }

  protected pressEnter(event: Event): void {
    event.preventDefault();
    // A held key fires repeated events; only the first press may confirm, or an Enter still held
    // from before could sell at once.
    if (!(event as KeyboardEvent).repeat) this.confirm();
  }

  protected confirm(): void {
    const quantity = this.quantity();
    // isValid already rules out null; the second test narrows the type for the emitted value.
    if (this.isValid() && quantity !== null) this.result.emit({ quantity });
  }

  protected cancel(): void {
    this.result.emit(null);
  }
}
