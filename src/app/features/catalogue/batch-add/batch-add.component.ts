/*
 * Shows a sheet of product rows, passes scanned barcodes to them and hands saving over to the
 * batch. The batch owns the rows; this component gives it a default category and a way to close,
 * and starts it once the inputs are set. A scan goes to the row in hand if that can still change,
 * otherwise to the first row that can.
 */
import {
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  type OnInit,
  output,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ArrowLeftRight, Check, ListPlus, Plus } from 'lucide';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { Category } from '../../../core/records/catalogue';
import { BarcodeScannerService } from '../../../core/scanning/barcode-scanner.service';
import { refusesHalfTypedDay } from '../../../ui/form/half-typed-day';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FocusNextDirective } from '../../../ui/focus-next/focus-next.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { StateComponent } from '../../../ui/state/state.component';
import { filterSelectableCategories } from '../product-dialog/basics/categories';
import type { BatchRow } from './batch-row';
import { BatchRowComponent } from './batch-row.component';
import { ProductBatch } from './product-batch';

/** A sheet to enter many simple products at once. */
@Component({
  selector: 'app-batch-add',
  imports: [
    BatchRowComponent,
    BusyComponent,
    DialogComponent,
    FocusNextDirective,
    FocusSoonDirective,
    IconDirective,
    StateComponent,
  ],
  templateUrl: './batch-add.component.html',
  styleUrl: './batch-add.component.css',
})
export class BatchAddComponent implements OnInit {
  protected readonly icons = { arrowLeftRight: ArrowLeftRight, check: Check, plus: Plus };

  readonly categories = input.required<readonly Category[]>();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly config = inject(ClientConfigService);
  protected readonly money = inject(CurrencyService);
  protected readonly icon = ListPlus;

  protected readonly batchCategories = computed(() =>
    filterSelectableCategories(this.categories()),
  );
  /**
   * Both are passed as functions because the required categories cannot be read yet while the
   * fields are being set.
   */
  protected readonly batch = new ProductBatch(
    () => this.defaultCategory(),
    () => this.closed.emit(),
  );
  protected readonly form = viewChild<ElementRef<HTMLFormElement>>('form');
  /** Where somebody types: a scan that no field takes is its barcode. */
  protected current: BatchRow | null = null;

  /**
   * Empty when amounts are shown in the base currency, so there is no second currency to name.
   */
  protected readonly displayCurrency = computed(() => {
    const code = this.money.getModeValue();
    if (code === this.money.getBaseCurrency()) return '';
    return code === 'SYP' ? this.texts.instant('sypNew') : code;
  });

  constructor() {
    // Must stay in the constructor: inject() and takeUntilDestroyed() without an argument both
    // need the injection context. The subscription ends with the component.
    inject(BarcodeScannerService)
      .scanned.pipe(takeUntilDestroyed())
      .subscribe(({ barcode }) => this.take(barcode));
  }

  ngOnInit(): void {
    // The required categories are set by now, so the default category can be asked for.
    this.batch.start();
  }

  /**
   * Does nothing without a form, or while a date in it is only half typed.
   */
  protected save(form: HTMLFormElement | undefined): void {
    if (form && !refusesHalfTypedDay(form)) this.batch.save();
  }

  private take(barcode: string): void {
    if (!this.config.isFeatureEnabled('barcode')) return;
    // A row that already has its product is left alone, even if it is the one in hand.
    const open = this.batch.rows().filter((row) => !row.product());
    const row = open.find((each) => each === this.current) ?? open[0];
    // With no open row the scan is dropped.
    row?.setBarcode(barcode, 'MANUFACTURER');
  }

  /**
   * Takes the first category on offer where none is named "Uncategorized", and undefined where
   * there are none at all.
   */
  private defaultCategory(): number | undefined {
    const categories = this.batchCategories();
    return (categories.find(({ name }) => name === 'Uncategorized') ?? categories[0])?.id;
  }
}
