import type { Sale } from './sale';

/** The keys of the whole screen. A scanner's burst has been taken out before they come here. */
export class SaleKeys {
  /** These never do what the browser would do with them. */
  private readonly functionKeys: Partial<Record<string, () => void>> = {
    F2: () => this.nextItem(),
    F6: () => this.isConfirming() || this.sale.addMiscItemInline(),
    F7: () => this.hasDialog() || this.sale.heldCarts.holdCartAndStartNew(),
    F8: () => this.hasDialog() || this.sale.heldCarts.cycleToNextCart(),
    F9: () => this.sale.cart.hasCartLines() && this.sale.checkout.onSubmit(),
  };

  constructor(private readonly sale: Sale) {}

  onGlobalKeydown(event: KeyboardEvent): void {
    const { key } = event;
    const isCommand = (event.ctrlKey || event.metaKey) && !event.altKey;
    const act = this.functionKeys[key];
    if (isCommand && (event.code === 'KeyF' || key.toLowerCase() === 'f')) {
      event.preventDefault();
      this.sale.focusProductSearch();
    } else if (isCommand && cartSlotOf(event)) {
      if (this.hasDialog()) return;
      event.preventDefault();
      this.sale.heldCarts.switchToCartSlot(cartSlotOf(event));
    } else if (act) {
      event.preventDefault();
      act();
    } else if (event.defaultPrevented || (!this.hasDialog() && this.sale.grid.press(event))) {
      return;
    } else if (key === 'Enter') {
      this.pressEnter(event);
    } else if (key === 'Escape') {
      this.closeTopmost();
    } else if (key === 'Delete' && !this.hasDialog() && !isInField(event)) {
      event.preventDefault();
      this.sale.cart.removeLine(this.sale.cart.lines().at(-1)!.id);
    }
  }

  private isConfirming(): boolean {
    return this.sale.checkout.showConfirmationModal();
  }

  private hasDialog(): boolean {
    return this.isConfirming() || !!this.sale.result.successSale() || !!this.sale.targetTotalLine();
  }

  private nextItem(): void {
    // Its list would open behind the confirmation, and take the keys with it.
    if (this.isConfirming()) return;
    this.sale.result.closeSuccessModal();
    this.sale.search.addSaleItemSmart();
  }

  /** Goes on with what is open. A held key must not run through question after question. */
  private pressEnter(event: KeyboardEvent): void {
    const { checkout, result } = this.sale;
    const target = event.target as Element;
    const isWarning = checkout.salePriceOutliers().length > 0;
    if (event.repeat) return;
    if (result.successSale()) {
      if (target.closest('button')) return;
      result.closeSuccessModal();
    } else if (isWarning && !target.closest('button')) {
      checkout.confirmSalePriceWarning();
    } else if (
      !isWarning &&
      this.isConfirming() &&
      !target.closest('button, select, a, textarea, [role="combobox"]')
    ) {
      checkout.confirmSale();
    } else {
      return;
    }
    event.preventDefault();
  }

  private closeTopmost(): void {
    const { checkout, result } = this.sale;
    if (result.successSale()) result.closeSuccessModal();
    else if (this.sale.targetTotalLine()) this.sale.closeTargetTotalDialog();
    else if (checkout.salePriceOutliers().length > 0) checkout.cancelSalePriceWarning();
    else if (this.isConfirming()) checkout.closeConfirmationModal();
  }
}

/** 1 to 5 by the character or, under a layout with other digits, by the key; 0 for all others. */
function cartSlotOf({ key, code }: KeyboardEvent): number {
  return Number(/^[1-5]$/.exec(key)?.[0] ?? /^Digit([1-5])$/.exec(code)?.[1] ?? 0);
}

function isInField({ target }: KeyboardEvent): boolean {
  return !!(target as Element).closest('input, textarea, select');
}
