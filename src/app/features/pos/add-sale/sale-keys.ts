import type { DialogStack } from '../../../ui/dialog/dialog-stack';
import type { SaleScreen } from './sale-screen';

/** The keys of the whole screen. A scanner's burst has been taken out before they come here. */
export class SaleKeys {
  /** These never do what the browser would do with them. */
  private readonly functionKeys: Partial<Record<string, () => void>> = {
    F2: () => this.makeRoom() && this.sale.search.addSaleItemSmart(),
    F4: () => this.toggleExpense(),
    F6: () => this.makeRoom() && this.sale.addMiscItemInline(),
    F7: () => this.canServe() && this.sale.heldCarts.holdCartAndStartNew(),
    F8: () => this.canServe() && this.sale.heldCarts.cycleToNextCart(),
    F9: () => this.sale.cart.hasCartLines() && this.canServe() && this.sale.checkout.onSubmit(),
  };
  /** For administrators; anybody else reloads the page with F5. */
  private readonly adminKeys: Partial<Record<string, () => void>> = {
    F3: () => this.makeRoom() && this.sale.dialogs.open.set('capital'),
    F5: () => this.makeRoom() && this.sale.dialogs.open.set('goods'),
  };

  constructor(
    private readonly sale: SaleScreen,
    private readonly dialogStack: DialogStack,
  ) {}

  onGlobalKeydown(event: KeyboardEvent): void {
    const { key } = event;
    const isCommand = (event.ctrlKey || event.metaKey) && !event.altKey;
    const act =
      this.functionKeys[key] ??
      (this.sale.dialogs.canOpen('goods') ? this.adminKeys[key] : undefined);
    if (isCommand && (event.code === 'KeyF' || key.toLowerCase() === 'f')) {
      event.preventDefault();
      this.sale.focusProductSearch();
    } else if (isCommand && cartSlotOf(event)) {
      if (!this.makeRoom()) return;
      event.preventDefault();
      this.sale.heldCarts.switchToCartSlot(cartSlotOf(event));
    } else if (act) {
      event.preventDefault();
      if (event.repeat) return;
      if (this.mustWait(key)) this.dialogStack.pressOnceSent(event);
      else act();
    } else if (event.defaultPrevented || (!this.hasDialog() && this.sale.grid.press(event))) {
      return;
    } else if (key === 'Enter') {
      this.pressEnter(event);
    } else if (key === 'Escape') {
      // Used up: the dialog under the closed one would take it for its own.
      if (!event.repeat && this.closeTopmost()) event.preventDefault();
    } else if (key === 'Delete' && !this.hasDialog() && !isInField(event)) {
      event.preventDefault();
      this.sale.cart.removeLine(this.sale.cart.lines().at(-1)!.id);
    }
  }

  private isConfirming(): boolean {
    return this.sale.checkout.showConfirmationModal();
  }

  private hasDialog(): boolean {
    return this.dialogStack.isOpen();
  }

  /** The card of the last sale gives way. False with any other dialog: nothing may open behind it. */
  private makeRoom(): boolean {
    return this.dialogStack.makeRoom();
  }

  private toggleExpense(): void {
    const { dialogs } = this.sale;
    if (this.makeRoom()) dialogs.open.set('expense');
    else if (dialogs.open() === 'expense') dialogs.open.set(null);
  }

  /** What is being sent must not be lost out of sight. */
  private isBusy(): boolean {
    return !!this.dialogStack.top()?.locked();
  }

  private mustWait(key: string): boolean {
    const isServing = ['F7', 'F8', 'F9'].includes(key);
    return this.isBusy() && !(isServing && this.isSendingCash());
  }

  /** Customers don't wait for an expense that is on its way; without the server, no answer may come. */
  private canServe(): boolean {
    return this.makeRoom() || this.isSendingCash();
  }

  private isSendingCash(): boolean {
    const isOnItsWay = this.isBusy() || !!this.dialogStack.top()?.canWait?.();
    return isOnItsWay && this.sale.dialogs.open() !== null && !this.isCovered();
  }

  /** By a dialog that is none of the screen's: the keys are not for those beneath it. */
  private isCovered(): boolean {
    const { checkout, dialogs, result, targetTotalLine } = this.sale;
    const own = [
      result.successSale(),
      targetTotalLine(),
      checkout.salePriceOutliers().length > 0,
      this.isConfirming(),
      dialogs.open(),
    ];
    return this.hasDialog() && this.dialogStack.size() > own.filter(Boolean).length;
  }

  /** Goes on with what is open. A held key must not run through question after question. */
  private pressEnter(event: KeyboardEvent): void {
    const { checkout, result } = this.sale;
    const target = event.target as Element;
    const isWarning = checkout.salePriceOutliers().length > 0;
    if (event.repeat || this.isCovered()) return;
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

  /** True when there was something to close. */
  private closeTopmost(): boolean {
    const { checkout, dialogs, result } = this.sale;
    // Some dialogs answer the key by themselves, step by step.
    if (this.isBusy() || this.isCovered() || this.dialogStack.top()?.closeOnEscape()) return false;
    if (result.successSale()) result.closeSuccessModal();
    else if (this.sale.targetTotalLine()) this.sale.closeTargetTotalDialog();
    else if (checkout.salePriceOutliers().length > 0) checkout.cancelSalePriceWarning();
    else if (this.isConfirming()) checkout.closeConfirmationModal();
    else if (dialogs.open()) dialogs.open.set(null);
    else return false;
    return true;
  }
}

/** 1 to 5 by the character or, under a layout with other digits, by the key; 0 for all others. */
function cartSlotOf({ key, code }: KeyboardEvent): number {
  return Number(/^[1-5]$/.exec(key)?.[0] ?? /^Digit([1-5])$/.exec(code)?.[1] ?? 0);
}

function isInField({ target }: KeyboardEvent): boolean {
  return !!(target as Element).closest('input, textarea, select');
}
