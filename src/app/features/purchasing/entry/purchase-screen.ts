/*
 * Holds the state of one purchase, new or corrected, and turns it into the request that is sent.
 * Its helpers share the same lines and currency, so an amount typed in one place reaches totals,
 * payment and request through signals. A correction or a stored draft is filled in only once the
 * goods are loaded. From then on requestConfirm() opens the confirmation and submit() sends,
 * either as an edit with a revision or as a new purchase under the draft's key. Leaving the screen
 * keeps the draft, while an answer still under way is handled without touching the screen.
 */
import { computed, DestroyRef, effect, inject, Injectable, signal, untracked } from '@angular/core';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { PaymentService } from '../../../core/data/payment.service';
import { PurchaseService } from '../../../core/data/purchase.service';
import { ShiftService } from '../../../core/data/shift.service';
import { SupplierService } from '../../../core/data/supplier.service';
import { backdatedDateTime, calendarDayKey } from '../../../core/days/days';
import { PurchaseDraftService } from '../../../core/drafts/purchase-draft.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { Purchase, PurchaseDraft, PurchaseRequest } from '../../../core/records/purchases';
import type { CurrencyCode, Day } from '../../../core/records/values';
import { RoundingSettingsService } from '../../../core/settings/rounding-settings.service';
import { RecordEdit } from '../../../ui/form/record-edit';
import { PurchaseGoods } from '../purchase-goods.service';
import { localMinute } from './local-minute';
import { purchaseForm } from './purchase-correction';
import { PurchaseCurrency } from './purchase-currency';
import { draftLine, PurchaseDraftKeeper } from './purchase-draft-keeper';
import { PurchaseFilling } from './purchase-filling';
import { newLine, PurchaseLines } from './purchase-lines';
import { bookedTotal, switchedAmount } from './purchase-money';
import { PurchasePayment } from './purchase-payment';
import { isLineChanged, isRecordOf, requestItem, sellingPrice } from './purchase-request';
import { PurchaseSaving } from './purchase-saving';
import { PurchaseScanning } from './purchase-scanning';
import { PurchaseSearch } from './purchase-search';
import { PurchaseSupplier } from './purchase-supplier';
import { extraCost, PurchaseTotals } from './purchase-totals';

/** One purchase that is entered or corrected, with everything that works on it. */
@Injectable()
export class PurchaseScreen {
  private readonly config = inject(ClientConfigService);
  private readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);
  private readonly purchases = inject(PurchaseService);
  private readonly shifts = inject(ShiftService);
  readonly goods = inject(PurchaseGoods);

  /** The posted purchase that is corrected; null for a new one. */
  readonly editSource = signal<Purchase | null>(null);
  readonly notes = signal('');
  readonly purchaseDateInput = signal<Day | ''>(calendarDayKey(new Date()));
  /** Of a posted purchase: "2026-03-07T14:05". */
  readonly editPurchaseDateTimeInput = signal('');

  readonly lines = new PurchaseLines();
  /**
   * The callback reaches totals and payment, which are created further down, so it must not run
   * before the fields are all set.
   */
  readonly currency = new PurchaseCurrency(this.editSource, this.money, (from) =>
    this.convertTyped(from),
  );
  readonly filling = new PurchaseFilling(this.lines, this.goods, this.currency);
  readonly totals = new PurchaseTotals(this.lines, this.filling, this.currency);
  /**
   * The supplier list is requested as soon as this is constructed.
   */
  readonly supplier = new PurchaseSupplier(
    inject(SupplierService),
    inject(PaymentService),
    this.currency,
  );
  readonly payment = new PurchasePayment(
    this.totals,
    this.currency,
    this.supplier,
    this.money,
    this.texts,
    inject(RoundingSettingsService),
    this.config.isFeatureEnabled('supplierLedger'),
  );
  readonly search = new PurchaseSearch(this.lines, this.goods);
  readonly scanning = new PurchaseScanning(this.lines, this.goods, this.filling, this.texts);
  /**
   * It calls inject() itself, so it has to be created here, while the screen is being constructed,
   * and not later in a method.
   */
  readonly saving = new PurchaseSaving(this.texts);
  readonly showConfirm = signal(false);
  /** The confirmation names the day, because it is not today's. */
  readonly namesDay = signal(false);

  readonly noShiftBlock = computed(
    () => this.config.isFeatureEnabled('shifts') && !this.shifts.activeShift(),
  );
  /** The correction moves stock, or what the goods cost. */
  readonly editTouchesLines = computed(() => {
    // A different number of lines is enough, and so is one changed line or changed extra costs.
    // The discount is not looked at, and without a source the result is false.
    const source = this.editSource();
    const lines = this.lines.filled();
    return (
      !!source &&
      (lines.length !== source.items.length ||
        lines.some(isLineChanged) ||
        this.totals.extraCostsChangedIn(source))
    );
  });

  /**
   * It is handed the screen while that is still being built: the fields above exist by now, those
   * below do not.
   */
  private readonly record = new RecordEdit(purchaseForm(this));

  /**
   * The snapshot is computed, so it follows every signal that it reads. An empty day becomes null,
   * and extra costs go without their key and id, which mean nothing in a draft.
   */
  private readonly draftKeeper = new PurchaseDraftKeeper(
    computed(() => ({
      supplierId: this.supplier.supplierId(),
      supplierName: this.supplier.supplier()?.name ?? null,
      items: this.lines.lines().map(draftLine),
      purchaseDate: this.purchaseDateInput() || null,
      paidAmountInput: this.payment.paidAmountInput(),
      discountType: this.totals.discountType(),
      discountValue: this.totals.discountValue(),
      extraCosts: this.totals.extraCosts().map(({ label, amount }) => ({ label, amount })),
      currencyMode: this.money.getModeValue(),
      currencyRate: this.money.getRateValue(),
    })),
    this.totals.extraCosts,
    inject(PurchaseDraftService),
    this.saving,
  );

  /** What an earlier purchase needs the goods for: in which currency a line is typed. */
  private readonly fillIn = signal<(() => void) | null>(null);

  constructor() {
    void this.goods.load();
    // Runs again when either a filling is requested or the goods arrive, whichever is later. A
    // second request before that replaces the first.
    effect(() => {
      const fillIn = this.fillIn();
      if (!fillIn || !this.goods.isLoaded()) return;
      // What the filling reads must not become a dependency of this effect, or later typing would
      // run it again. It is cleared before it is called, so it is used once.
      untracked(() => {
        this.fillIn.set(null);
        fillIn();
      });
    });
    inject(DestroyRef).onDestroy(() => {
      // In this order: the draft is kept in the currency that it was typed in.
      this.draftKeeper.saveDraft();
      // From here on isLeft is true: an answer that is still to come opens no receipt and does not
      // call done, and a warning about it becomes a toast.
      this.saving.leave();
      this.currency.leave();
    });
  }

  private convertTyped(from: CurrencyCode): void {
    // The currency as it stands now is the target, so the switch has to be made before this is
    // called; `from` is the one that the amounts were typed in.
    const [money, decimals] = [this.currency.money(), this.currency.decimals()];
    // Null and 0 come back as they are: an empty field stays empty and is not turned into a
    // number.
    const convert = <Amount extends number | null>(amount: Amount) =>
      amount && switchedAmount(amount, from, money, decimals);
    // Goods locked to a currency keep their amounts, as those are not typed in the purchase's
    // currency.
    this.lines.changeAll((line) =>
      this.currency.lockedTo(this.filling.productOf(line))
        ? line
        : {
            ...line,
            costPerItem: convert(line.costPerItem),
            sellingPriceOverride: convert(line.sellingPriceOverride),
          },
    );
    const { discountType, discountValue, extraCosts } = this.totals;
    // Only a fixed discount is money. A percentage is the same in either currency.
    if (discountType() === 'FIXED') discountValue.update(convert);
    extraCosts.update((costs) => costs.map((cost) => ({ ...cost, amount: convert(cost.amount) })));
    this.payment.reset();
  }

  // What was entered before

  edit(purchase: Purchase): void {
    // Set at once, before the goods are there, so that the screen already counts as a correction
    // while it waits.
    this.editSource.set(purchase);
    this.draftKeeper.pause();
    this.editPurchaseDateTimeInput.set(localMinute(purchase.purchaseDate));
    // getById is called when the filling runs, not here, so nothing is asked for until the goods
    // are loaded.
    this.fillIn.set(() => this.record.begin(purchase, this.purchases.getById(purchase.id)));
  }

  restoreDraft(draft: PurchaseDraft): void {
    // It stays stored until it is on the screen.
    this.draftKeeper.pause();
    this.fillIn.set(() => this.applyDraft(draft));
  }

  private applyDraft(draft: PurchaseDraft): void {
    // The currency goes first, because the draft's amounts are already in it. Switched after they
    // are on the screen, they would be open to conversion by convertTyped.
    this.currency.setTransactionCurrency(draft.currencyMode);
    this.lines.restore(draft.items.map((line) => newLine(draftLine(line))));
    // Not choose(), which would replace the draft's currency by the one that the supplier prefers.
    this.supplier.take(draft.supplierId);
    if (draft.purchaseDate) this.purchaseDateInput.set(draft.purchaseDate);
    this.totals.discountType.set(draft.discountType);
    this.totals.discountValue.set(draft.discountValue);
    // Stored values are checked again: an amount that is not a number, such as "12" in quotes,
    // becomes null. Each cost gets a new key for this screen.
    this.totals.extraCosts.set(
      draft.extraCosts.map(({ label, amount }) =>
        extraCost({
          label: String(label ?? ''),
          amount: typeof amount === 'number' ? amount : null,
        }),
      ),
    );
    this.draftKeeper.restored(draft);
  }

  // The confirmation

  requestConfirm(): void {
    if (this.showConfirm() || this.saving.busy() || !this.lines.areComplete()) return;
    const refusal = this.whyNotOpen();
    // An empty text clears the refusal of an earlier attempt.
    this.saving.refuse(refusal ? this.texts.instant(refusal) : '');
    if (refusal) return;
    this.search.closeDropdown();
    this.lines.removeBlank();
    this.payment.start(this.editSource());
    // Remembered as it was on opening, so that submit() can tell when midnight has passed in
    // between.
    this.namesDay.set(this.isOtherDay());
    this.showConfirm.set(true);
  }

  /** A draft keeps its day, and so does a purchase that was left open over midnight. */
  private isOtherDay(): boolean {
    return !this.editSource() && !!backdatedDateTime(this.purchaseDateInput());
  }

  resetToToday(): void {
    this.purchaseDateInput.set(calendarDayKey(new Date()));
    this.namesDay.set(false);
  }

  private whyNotOpen() {
    if (this.noShiftBlock()) return 'noOpenShiftError';
    // Both sides are texts with the year first, so comparing them as text compares the times:
    // "2026-03-07T14:06" is later than "2026-03-07T14:05". The present minute or day is allowed,
    // and an empty input is never later.
    const now = new Date();
    const isLater = this.editSource()
      ? this.editPurchaseDateTimeInput() > localMinute(now)
      : this.purchaseDateInput() > calendarDayKey(now);
    return isLater ? 'purchaseDateInFuture' : null;
  }

  cancelConfirm(): void {
    if (this.saving.busy()) return;
    this.showConfirm.set(false);
    this.payment.reset();
  }

  canSubmit(): boolean {
    return !this.payment.validationError() && this.payment.roundingWithinCap();
  }

  /** `done` is told of a correction that was taken over; a new purchase shows its receipt first. */
  submit(done: () => void): void {
    if (!this.showConfirm() || this.saving.busy() || !this.canSubmit()) return;
    const source = this.editSource();
    if (source) {
      // The revision comes from the record that was begun in edit() and is added last, so nothing
      // in the request can replace it.
      const request = this.record.save((revision) =>
        this.purchases.edit(source.id, { ...this.editRequest(), revision }),
      );
      this.saving.send(request, null, () => {
        if (!this.saving.isLeft) done();
      });
      return;
    }
    // Opened at 23:59 for the same day, the confirmation named no day. At 00:01 the first submit
    // only makes it name the day, and the second one sends.
    if (this.isOtherDay() && !this.namesDay()) {
      // Midnight has passed since it was asked.
      this.namesDay.set(true);
      return;
    }
    const key = this.draftKeeper.keyForSending();
    // Built once and kept, because the answer is compared with what was sent and not with what is
    // on the screen by then.
    const request = this.newRequest();
    this.saving.send(this.purchases.create(request), key, (purchase) => {
      // recorded() stands first so that the draft keeper hears of every booked purchase, whatever
      // the comparison says.
      const isAsShown = this.draftKeeper.recorded(key) && isRecordOf(purchase, request);
      if (!isAsShown) this.saving.warnOfRecorded(purchase);
      else if (!this.saving.isLeft) this.showReceipt(purchase);
    });
  }

  private showReceipt(purchase: Purchase): void {
    this.draftKeeper.pause();
    this.saving.refuse('');
    this.showConfirm.set(false);
    this.saving.savedPurchase.set(purchase);
  }

  private newRequest(): PurchaseRequest {
    const items = this.lines.filled().map((line) => {
      // A price that is null or 0 is left out of the item.
      const price = sellingPrice(line, this.filling, this.currency);
      return {
        ...requestItem(line, this.filling, this.currency),
        ...(price && { sellingPriceOverride: price }),
      };
    });
    const total = this.payment.total();
    // The total is sent only where it differs from what the items come to. If they make 99.99 and
    // 100 is to be paid, amountToPay is 100; if both are 100 it is left out.
    const isAgreed = total !== bookedTotal(items, this.totals.discount(), this.currency.money());
    // May be false or undefined; spreading either below adds no field.
    const shiftId = this.config.isFeatureEnabled('shifts') && this.shifts.activeShift()?.id;
    const purchaseDate = backdatedDateTime(this.purchaseDateInput());
    return {
      ...this.sharedRequest(),
      ...(purchaseDate && { purchaseDate }),
      ...(shiftId && { shiftId }),
      ...(isAgreed && { amountToPay: total }),
      ...(this.extraCosts().length > 0 && { extraCosts: this.extraCosts() }),
      items,
    };
  }

  private editRequest(): PurchaseRequest {
    const moved = this.editPurchaseDateTimeInput();
    // Needs a correction: without a source this throws. The credit that was applied is passed on
    // unchanged.
    const { purchaseDate, creditApplied } = this.editSource()!;
    // Compared by the minute, as the input shows it. An untouched time is not sent, so cutting it
    // to the minute can't change the posted one.
    const isMoved = !!moved && moved !== localMinute(purchaseDate);
    // Extra costs are sent even when there are none, unlike in a new purchase, so that removing
    // the last one is told too. A time of 16 characters gets its seconds: "2026-03-07T14:05"
    // becomes "2026-03-07T14:05:00".
    return {
      ...this.sharedRequest(),
      creditApplied,
      ...(isMoved && { purchaseDate: moved.length === 16 ? `${moved}:00` : moved }),
      extraCosts: this.extraCosts(),
      items: this.lines.filled().map((line) => requestItem(line, this.filling, this.currency)),
    };
  }

  private extraCosts() {
    return this.totals.sentExtraCosts(this.texts.instant('extraCostDefaultLabel'));
  }

  private sharedRequest() {
    const supplierId = this.supplier.supplierId();
    // Only undefined leaves it out; a paid amount of 0 is sent as 0.
    const paidAmount = this.payment.sentPaidAmount();
    const { discountType, discountValue } = this.totals.discount();
    return {
      ...(supplierId !== null && { supplierId }),
      ...(this.notes() && { notes: this.notes() }),
      currencyMode: this.currency.code(),
      currencyRate: this.currency.sentRate(),
      ...(paidAmount !== undefined && { paidAmount }),
      discountType,
      ...(discountType !== 'NONE' && discountValue && { discountValue }),
    };
  }
}
