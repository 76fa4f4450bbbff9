/*
 * Connects the purchase entry on the page with the classes that do its work. Key presses on the
 * document go to `PurchaseKeys`, scans to `screen.scanning`; a scan that yields a line has
 * `PurchaseGrid` focus its quantity. Confirming checks the date fields first, then the lines, and
 * only then asks the screen to go on. Submitting is left to the screen, which reports back through
 * a callback that emits `purchaseSaved`. Screen and grid are provided by the component, so every
 * entry has its own pair.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  type OnInit,
  output,
  signal,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Camera, Check, Plus, RotateCcw, ScanBarcode } from 'lucide';
import { filter, fromEvent } from 'rxjs';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { cashDialogsTexts } from '../../../core/i18n/cash-dialogs-texts';
import { catalogueTexts } from '../../../core/i18n/catalogue-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { posTexts } from '../../../core/i18n/pos-texts';
import { printingTexts } from '../../../core/i18n/printing-texts';
import { purchasingTexts } from '../../../core/i18n/purchasing-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { Product } from '../../../core/records/catalogue';
import type { Purchase, PurchaseDraft } from '../../../core/records/purchases';
import type { DiscountType } from '../../../core/records/values';
import { BarcodeScannerService } from '../../../core/scanning/barcode-scanner.service';
import { CameraScannerService } from '../../../core/scanning/camera-scanner.service';
import { CurrencySwitchComponent } from '../../../shell/top-bar/currency-switch/currency-switch.component';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BarcodeCameraModalComponent } from '../../../ui/barcode-camera/barcode-camera-modal.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DayFieldComponent } from '../../../ui/day-field/day-field.component';
import { DialogStack } from '../../../ui/dialog/dialog-stack';
import { ErrorModalComponent } from '../../../ui/error-modal/error-modal.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { NumberDirective } from '../../../ui/number/number.directive';
import { MoneyInPipe } from '../../../ui/pipes/money.pipes';
import { ProductModalComponent } from '../../catalogue/product-dialog/product-modal.component';
import { GoodsFailureComponent } from '../goods-failure.component';
import { ConfirmPurchaseDialogComponent } from './confirm-purchase-dialog/confirm-purchase-dialog.component';
import { ExtraCostsComponent } from './extra-costs/extra-costs.component';
import { localMinute } from './local-minute';
import { PurchaseGrid } from './purchase-grid';
import { PurchaseKeys } from './purchase-keys';
import { PurchaseLineComponent } from './purchase-line/purchase-line.component';
import { PurchaseReceiptComponent } from './purchase-receipt/purchase-receipt.component';
import { PurchaseScreen } from './purchase-screen';
import { SupplierChoiceComponent } from './supplier-choice/supplier-choice.component';

// Registers the texts at load time, ahead of the first instance and its lookups.
addTexts(accountsTexts, cashDialogsTexts, catalogueTexts, posTexts, printingTexts, purchasingTexts);

/** Goods received from a supplier, typed from the invoice. What it does is in `PurchaseScreen`. */
@Component({
  selector: 'app-add-purchase',
  imports: [
    AmountComponent,
    BannerComponent,
    BarcodeCameraModalComponent,
    BusyComponent,
    ConfirmPurchaseDialogComponent,
    CurrencySwitchComponent,
    DayFieldComponent,
    ErrorModalComponent,
    ExtraCostsComponent,
    GoodsFailureComponent,
    IconDirective,
    MoneyInPipe,
    NumberDirective,
    ProductModalComponent,
    PurchaseLineComponent,
    PurchaseReceiptComponent,
    SupplierChoiceComponent,
    TextDirective,
  ],
  providers: [PurchaseScreen, PurchaseGrid],
  templateUrl: './add-purchase.component.html',
  styleUrl: './add-purchase.component.css',
})
export class AddPurchaseComponent implements OnInit {
  protected readonly icons = {
    camera: Camera,
    check: Check,
    plus: Plus,
    rotateCcw: RotateCcw,
    scanBarcode: ScanBarcode,
  };

  /** The posted purchase to correct; null for a new one. */
  readonly editSource = input<Purchase | null>(null);
  /** The unfinished purchase to go on with. */
  readonly draft = input<PurchaseDraft | null>(null);
  readonly purchaseSaved = output();
  readonly cancelled = output();

  /**
   * From the component's own providers: its state begins and ends with this entry.
   */
  protected readonly screen = inject(PurchaseScreen);
  protected readonly texts = inject(TranslationService);
  protected readonly money = inject(CurrencyService);
  private readonly grid = inject(PurchaseGrid);
  /**
   * The element of this entry, needed to tell whether a dialog encloses it and to find its date
   * fields.
   */
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly dialogs = inject(DialogStack);

  /**
   * Read once, when the entry is created. Scans are dropped without the feature.
   */
  protected readonly barcodeEnabled = inject(ClientConfigService).isFeatureEnabled('barcode');
  protected readonly camera = inject(CameraScannerService);
  protected readonly showCameraScanner = signal(false);
  protected readonly showsNotes = signal(false);
  protected readonly discountTypes: readonly DiscountType[] = ['NONE', 'PERCENTAGE', 'FIXED'];

  /** Being sent, it must not be changed or left. */
  readonly submitting = this.screen.saving.busy;

  /**
   * Formatted in the currency of the purchase, which need not be the one the rest of the shop is
   * shown in.
   */
  protected readonly total = computed(() =>
    this.money.formatInCurrency(this.screen.totals.net(), this.screen.currency.code()),
  );
  /**
   * Null for no supplier and for a settled balance. A negative balance is a credit; the amount
   * goes out without its sign, so `credit` is the only thing that tells the direction.
   */
  protected readonly selectedSupplierBalance = computed(() => {
    const supplier = this.screen.supplier.supplier();
    const sign = this.money.baseAmountSign(supplier?.balance);
    if (!supplier || sign === 0) return null;
    const { balance, nativeBalanceAmount: native } = supplier;
    // `native &&` hands on a missing native amount as it is, where `Math.abs` would turn undefined
    // into NaN and null into 0.
    const amount = this.money.formatBalanceExact(
      Math.abs(balance),
      native && Math.abs(native),
      supplier.nativeBalanceCurrency,
      supplier.preferredCurrency,
    );
    return { credit: sign < 0, amount };
  });
  /**
   * Null instead of a formatted zero, so that the label can be left out when there is no credit.
   */
  protected readonly availableSupplierCreditLabel = computed(() => {
    const { payment, currency } = this.screen;
    const credit = payment.credit();
    return credit > 0 ? this.money.formatInCurrency(credit, currency.code(), true) : null;
  });

  constructor() {
    // The keys get callbacks instead of the component, so `isInHand` is answered at the time of
    // the key and not when this is built.
    const keys = new PurchaseKeys(this.screen, this.grid, {
      isInHand: () => this.isInHand(),
      confirm: () => this.requestConfirm(),
      submit: () => this.submit(),
    });
    // Not as a listener of the component, which would draw it anew for every key.
    fromEvent<KeyboardEvent>(document, 'keydown')
      .pipe(takeUntilDestroyed())
      .subscribe((event) => keys.onGlobalKeydown(event));

    const scanner = inject(BarcodeScannerService);
    // By its goods it tells a scan from the quantity that was typed right before it.
    scanner.takeOutOfTexts((code) => this.screen.goods.findByCode(code) !== null);
    // Three conditions are asked anew for each scan: the feature is on, nobody else has claimed
    // the scanner, and no other dialog or sending is in the way. `takeUntilDestroyed` without an
    // argument works only here, in an injection context.
    scanner.scanned
      .pipe(
        filter(() => this.barcodeEnabled && !scanner.claimed && this.isInHand()),
        takeUntilDestroyed(),
      )
      .subscribe(({ barcode }) => void this.handleScan(barcode));

    // The line that goods are looked for rises, so that the list under it has room.
    afterRenderEffect(() => {
      // Only the line searched for is tracked. The scrolling is untracked, as signals it reads
      // would otherwise run the effect again and move the page without a new search.
      const line = this.screen.search.line();
      if (line) untracked(() => this.grid.scrollItemRowIntoView(line, 'center'));
    });
  }

  ngOnInit(): void {
    // The inputs are set by now, which they are not in the constructor. A purchase to correct
    // comes before a draft if both are given.
    const [purchase, draft] = [this.editSource(), this.draft()];
    if (purchase) {
      this.screen.edit(purchase);
      // Opens the notes only if the purchase has some, so that they are not overlooked.
      this.showsNotes.set(!!purchase.notes);
    } else if (draft) {
      this.restoreDraft(draft);
    }
  }

  restoreDraft(draft: PurchaseDraft): void {
    this.screen.restoreDraft(draft);
  }

  /** No dialog lies over the entry, and nothing is being sent: keys and scans are for its lines. */
  private isInHand(): boolean {
    // The entry may itself stand in a dialog. If the topmost dialog contains it, the entry is
    // still in front; any other dialog on top takes keys and scans away from it.
    const box = this.dialogs.top()?.box();
    return !this.submitting() && (!box || box.contains(this.host));
  }

  /** What is typed next is how many came. */
  private async handleScan(code: string): Promise<void> {
    const line = await this.screen.scanning.handleScan(code);
    // Asked again after the wait, because a dialog may have opened meanwhile and the focus must
    // not be pulled out from under it. Without a line there is nothing to focus.
    if (line && this.isInHand()) this.grid.focusSoon(line, 'qty');
  }

  protected async onCameraScan(code: string): Promise<void> {
    const line = await this.screen.scanning.handleScan(code);
    // The camera stays open for the next code if it is set to keep scanning. A code that leads to
    // a new product closes it in any case, as that product has to be entered first.
    if (!this.screen.scanning.newProduct() && this.camera.keepScanning) return;
    this.showCameraScanner.set(false);
    if (line) this.grid.focusSoon(line, 'qty');
  }

  protected onProductCreated(product: Product): void {
    // The new product becomes a line, and the focus moves to its quantity as after a scan.
    this.grid.focusSoon(this.screen.scanning.onProductCreated(product), 'qty');
  }

  protected requestConfirm(): void {
    // Half a date reads as none, and one of the year 26 is not taken: both would be lost without a word.
    const dates = this.host.querySelectorAll<HTMLInputElement>('input[type^="date"]');
    // The selector takes in `date` and `datetime-local` alike. The first field at fault shows the
    // browser's own message, and confirming stops there; incomplete lines are looked at only once
    // the dates are in order.
    const half = [...dates].find(({ validity }) => validity.badInput || validity.rangeUnderflow);
    if (half) half.reportValidity();
    else if (this.screen.lines.areComplete()) this.screen.requestConfirm();
    else this.grid.focusMissing();
  }

  /**
   * The event goes out from the screen's callback, not right after the call, since sending takes
   * time and may fail.
   */
  protected submit(): void {
    this.screen.submit(() => this.purchaseSaved.emit());
  }

  protected discountText(type: DiscountType): string {
    if (type === 'NONE') return this.texts.instant('discountNone');
    // A fixed discount is an amount in the currency of the purchase, so its code stands in for a
    // sign.
    return type === 'PERCENTAGE' ? '%' : this.screen.currency.code();
  }

  protected now(): string {
    return localMinute(new Date());
  }

  protected isDateMoved(): boolean {
    const source = this.screen.editSource();
    // Both sides are brought to the same form, precise to the minute, so seconds in the stored
    // date do not count as a change. A new purchase has no source and gives false.
    return !!source && this.screen.editPurchaseDateTimeInput() !== localMinute(source.purchaseDate);
  }
}
