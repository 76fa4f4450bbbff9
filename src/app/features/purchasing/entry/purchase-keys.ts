import type { PurchaseGrid } from './purchase-grid';
import type { PurchaseScreen } from './purchase-screen';

interface Actions {
  /** No dialog lies over the entry, and nothing is being sent: keys and scans are for its lines. */
  isInHand: () => boolean;
  confirm: () => void;
  submit: () => void;
}

/** The keys of the whole screen. A scanner's burst has been taken out before they come here. */
export class PurchaseKeys {
  constructor(
    private readonly screen: PurchaseScreen,
    private readonly grid: PurchaseGrid,
    private readonly actions: Actions,
  ) {}

  onGlobalKeydown(event: KeyboardEvent): void {
    const { key } = event;
    const act = {
      F2: () => this.screen.search.addItemSmart(),
      F9: () => this.actions.confirm(),
    }[key];
    if (act) {
      event.preventDefault();
      if (!event.repeat && this.actions.isInHand()) act();
    } else if (key === 'Enter' && this.screen.showConfirm()) {
      this.pressEnter(event);
    } else if (this.actions.isInHand()) {
      const isDelete = key === 'Delete' && !isInField(event);
      if (!this.grid.press(event) && isDelete) this.removeLast(event);
    }
  }

  /** Books what is confirmed; fields, buttons and a message above have a use of their own for the key. */
  private pressEnter(event: KeyboardEvent): void {
    const isTaken = (event.target as Element).closest('button, select, a, textarea');
    if (event.defaultPrevented || event.repeat || isTaken || this.screen.saving.error()) return;
    event.preventDefault();
    this.actions.submit();
  }

  private removeLast(event: KeyboardEvent): void {
    event.preventDefault();
    this.screen.lines.remove(this.screen.lines.lines().at(-1)!.id);
  }
}

function isInField({ target }: KeyboardEvent): boolean {
  return !!(target as Element).closest('input, textarea, select');
}
