import { afterNextRender, EnvironmentInjector, inject } from '@angular/core';

import type { TranslationService } from '../../../core/i18n/translation.service';
import type { PermissionsService } from '../../../core/session/permissions.service';
import { CellGrid, hasModifier, type Place } from '../../../ui/list/cell-grid';
import type { ProductSearch } from './product-search';
import type { SaleCart } from './sale-cart';
import type { SaleStock } from './sale-stock';

/** The fields of a line in their order. The first is the search of a product, or the name of a free line. */
const ITEM_CELL_ORDER = ['product', 'misccost', 'qty', 'price'] as const;
type Cell = (typeof ITEM_CELL_ORDER)[number];

const idPrefixes: [prefix: string, cell: Cell][] = [
  ['search-input-', 'product'],
  ['custom-select-', 'product'],
  ['misc-name-', 'product'],
  ['misc-cost-', 'misccost'],
  ['qty-input-', 'qty'],
  ['sell-price-', 'price'],
];

function parseItemCell(element: Element | null): Place<Cell> | null {
  const id = element?.id ?? '';
  const found = idPrefixes.find(([prefix]) => id.startsWith(prefix));
  return found ? { cell: found[1], index: Number(id.slice(found[0].length)) } : null;
}

/** Moves through the fields of the lines by arrow keys and Enter. */
export class ItemGrid {
  /** Not the screen's own: its turn would come after that of a dialog that opens at the same time. */
  private readonly injector = inject(EnvironmentInjector);
  private readonly arrows: CellGrid<Cell>;

  constructor(
    private readonly cart: SaleCart,
    private readonly stock: SaleStock,
    private readonly search: ProductSearch,
    texts: Pick<TranslationService, 'getCurrentLanguageValue'>,
    private readonly permissions: Pick<PermissionsService, 'hasPermission'>,
  ) {
    this.arrows = new CellGrid({
      order: ITEM_CELL_ORDER,
      cellsOf: (index) => this.cellsForRow(index),
      focus: (index, cell) => this.focusItemCell(index, cell),
      texts,
    });
  }

  /** True when the key was for the grid. */
  press(event: KeyboardEvent): boolean {
    const place = parseItemCell(document.activeElement);
    if (!place || event.defaultPrevented || hasModifier(event)) return false;
    if (event.key !== 'Enter') return this.arrows.pressArrow(event, place);
    // The product box is a button, which the key presses.
    return document.activeElement instanceof HTMLInputElement && this.enter(event, place);
  }

  private enter(event: KeyboardEvent, { cell, index }: Place<Cell>): boolean {
    event.preventDefault();
    const line = this.cart.lines()[index];
    if (cell === 'price') this.search.addSaleItemSmart();
    else this.focusItemCell(index, cell === 'qty' && line?.productId !== null ? 'price' : 'qty');
    return true;
  }

  private cellsForRow(index: number): Cell[] {
    const line = this.cart.lines()[index];
    if (!line) return [];
    const hasCost = this.stock.isMiscItem(line) && this.permissions.hasPermission('SHOW_COSTS');
    return ITEM_CELL_ORDER.filter(
      (cell) => (cell !== 'misccost' || hasCost) && (cell !== 'price' || line.productId !== null),
    );
  }

  focusItemCell(index: number, cell: Cell): void {
    const line = this.cart.lines()[index];
    if (!line) return;
    if (cell === 'product' && !this.stock.isMiscItem(line)) {
      this.search.openDropdown(line.id);
      return;
    }
    this.search.closeDropdown();
    const field = idPrefixes
      .filter(([, each]) => each === cell)
      .map(([prefix]) => document.getElementById(prefix + index))
      .find((element) => element instanceof HTMLInputElement);
    field?.focus({ preventScroll: true });
    field?.select();
    document.getElementById(`item-row-${index}`)?.scrollIntoView({ block: 'nearest' });
  }

  /** For a line that is still to be drawn. */
  focusSoon(lineId: number, cell: Cell): void {
    const focus = () =>
      this.focusItemCell(
        this.cart.lines().findIndex(({ id }) => id === lineId),
        cell,
      );
    afterNextRender(focus, { injector: this.injector });
  }
}
