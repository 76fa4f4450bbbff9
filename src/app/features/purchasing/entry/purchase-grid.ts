/*
 * Moves the keyboard focus between the fields of the purchase lines. No position is kept here:
 * each key press reads it from the id of the focused element, so ids of the form `purchase-qty-3`
 * are a contract with whatever draws the fields. Arrow keys go to the shared `CellGrid`, Enter
 * follows its own route, and both ask which cells a line has and end in the same focusing method.
 */
import { afterNextRender, EnvironmentInjector, inject, Injectable } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import { CellGrid, hasModifier, type Place } from '../../../ui/list/cell-grid';
import { missingIn, type PurchaseLine } from './purchase-lines';
import { PurchaseScreen } from './purchase-screen';

/** The fields of a line in their order. */
const PURCHASE_CELLS = ['product', 'qty', 'cost', 'sell', 'expiry', 'total'] as const;
type Cell = (typeof PURCHASE_CELLS)[number];

/** Where Enter leads from each field; from the last one to the next goods. */
const AFTER: Partial<Record<Cell, Cell>> = {
  qty: 'cost',
  cost: 'sell',
  sell: 'expiry',
  expiry: 'total',
};

function parsePurchaseCell(element: Element | null): Place<Cell> | null {
  const [, name, index] = /^purchase-([a-z]+)-(\d+)$/.exec(element?.id ?? '') ?? [];
  const cell = name === 'search' ? 'product' : PURCHASE_CELLS.find((each) => each === name);
  return cell ? { cell, index: Number(index) } : null;
}

/** Moves through the fields of the lines by arrow keys and Enter. */
@Injectable()
export class PurchaseGrid {
  private readonly injector = inject(EnvironmentInjector);
  private readonly screen = inject(PurchaseScreen);
  private readonly arrows = new CellGrid<Cell>({
    order: PURCHASE_CELLS,
    cellsOf: (index) => this.purchaseCellsForRow(index),
    focus: (index, cell) => this.focusPurchaseCell(index, cell),
    texts: inject(TranslationService),
  });

  /** True when the key was for the grid. */
  press(event: KeyboardEvent): boolean {
    const place = parsePurchaseCell(document.activeElement);
    // False leaves the key to the caller, which may still act on it, as `PurchaseKeys` does with
    // Delete.
    if (!place || event.defaultPrevented || hasModifier(event)) return false;
    if (event.key !== 'Enter') return this.arrows.pressArrow(event, place);
    event.preventDefault();
    // A held Enter is swallowed but goes nowhere, or it would run through the fields and add
    // lines.
    if (!event.repeat) this.enter(place);
    return true;
  }

  private enter({ cell, index }: Place<Cell>): void {
    const cells = this.purchaseCellsForRow(index);
    if (cell === 'total') this.screen.search.addItemSmart();
    // An empty line has nothing to go on to.
    if (!cells.includes('total')) return;
    const next = AFTER[cell];
    // While a purchase is corrected there is no `sell`, so Enter on `cost` skips to `expiry`. One
    // skip is enough: no other cell that `AFTER` leads to can be absent here.
    if (next) this.focusPurchaseCell(index, cells.includes(next) ? next : AFTER[next]!);
  }

  private purchaseCellsForRow(index: number): readonly Cell[] {
    const line = this.screen.lines.lines()[index];
    if (!line) return [];
    if (line.productId === null) return ['product', 'qty', 'cost'];
    const isLocked = line.recorded !== null;
    return PURCHASE_CELLS.filter(
      (cell) =>
        (cell !== 'sell' || this.screen.editSource() === null) && (cell !== 'product' || !isLocked),
    );
  }

  /**
   * An index without a line does nothing; that covers the -1 of a line removed meanwhile.
   */
  focusPurchaseCell(index: number, cell: Cell): void {
    const line = this.screen.lines.lines()[index];
    if (!line) return;
    if (cell === 'product') {
      if (!line.recorded) this.screen.search.openDropdown(line.id);
      return;
    }
    this.screen.search.closeDropdown();
    const field = document.getElementById(`purchase-${cell}-${index}`);
    // The browser would scroll to the field alone; the whole row is brought into view below.
    field?.focus({ preventScroll: true });
    if (field instanceof HTMLInputElement) field.select();
    this.scrollItemRowIntoView(line);
  }

  scrollItemRowIntoView({ id }: PurchaseLine, block: ScrollLogicalPosition = 'nearest'): void {
    const row = document.getElementById(`purchase-item-row-${this.screen.lines.indexOf(id)}`);
    row?.scrollIntoView?.({ block });
  }

  /** For a line that is still to be drawn. */
  focusSoon({ id }: PurchaseLine, cell: Cell): void {
    // The index is looked up after drawing, as lines may have moved by then. The injector is
    // passed because this runs outside an injection context.
    afterNextRender(() => this.focusPurchaseCell(this.screen.lines.indexOf(id), cell), {
      injector: this.injector,
    });
  }

  /** What keeps the purchase from being saved. */
  focusMissing(): void {
    const lines = this.screen.lines.lines();
    // With nothing missing, -1 becomes 0, and the first line is there because the list is never
    // empty.
    const index = Math.max(
      lines.findIndex((line) => missingIn(line) !== null),
      0,
    );
    this.focusPurchaseCell(index, missingIn(lines[index]!) ?? 'product');
  }
}
