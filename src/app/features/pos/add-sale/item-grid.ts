import { afterNextRender, EnvironmentInjector, inject } from '@angular/core';

import type { TranslationService } from '../../../core/i18n/translation.service';
import type { PermissionsService } from '../../../core/session/permissions.service';
import type { ProductSearch } from './product-search';
import type { SaleCart } from './sale-cart';
import type { SaleStock } from './sale-stock';

/** The fields of a line in their order. The first is the search of a product, or the name of a free line. */
const ITEM_CELL_ORDER = ['product', 'misccost', 'qty', 'price'] as const;
type Cell = (typeof ITEM_CELL_ORDER)[number];

interface Place {
  cell: Cell;
  /** The line's place in the cart. */
  index: number;
}

const idPrefixes: [prefix: string, cell: Cell][] = [
  ['search-input-', 'product'],
  ['custom-select-', 'product'],
  ['misc-name-', 'product'],
  ['misc-cost-', 'misccost'],
  ['qty-input-', 'qty'],
  ['sell-price-', 'price'],
];

function parseItemCell(element: Element | null): Place | null {
  const id = element?.id ?? '';
  const found = idPrefixes.find(([prefix]) => id.startsWith(prefix));
  return found ? { cell: found[1], index: Number(id.slice(found[0].length)) } : null;
}

/** Moves through the fields of the lines by arrow keys and Enter. */
export class ItemGrid {
  /** Not the screen's own: its turn would come after that of a dialog that opens at the same time. */
  private readonly injector = inject(EnvironmentInjector);

  constructor(
    private readonly cart: SaleCart,
    private readonly stock: SaleStock,
    private readonly search: ProductSearch,
    private readonly texts: Pick<TranslationService, 'getCurrentLanguageValue'>,
    private readonly permissions: Pick<PermissionsService, 'hasPermission'>,
  ) {}

  /** True when the key was for the grid. */
  press(event: KeyboardEvent): boolean {
    const place = parseItemCell(document.activeElement);
    if (!place || event.defaultPrevented || hasModifier(event)) return false;
    if (event.key !== 'Enter') return this.handleItemGridArrow(event, place);
    // The product box is a button, which the key presses.
    return document.activeElement instanceof HTMLInputElement && this.enter(event, place);
  }

  private enter(event: KeyboardEvent, { cell, index }: Place): boolean {
    event.preventDefault();
    const line = this.cart.lines()[index];
    if (cell === 'price') this.search.addSaleItemSmart();
    else this.focusItemCell(index, cell === 'qty' && line?.productId !== null ? 'price' : 'qty');
    return true;
  }

  private handleItemGridArrow(event: KeyboardEvent, place: Place): boolean {
    const { key } = event;
    const isVertical = key === 'ArrowUp' || key === 'ArrowDown';
    if (!isVertical && key !== 'ArrowLeft' && key !== 'ArrowRight') return false;
    const onward = this.texts.getCurrentLanguageValue() === 'ar' ? 'ArrowLeft' : 'ArrowRight';
    const step = key === 'ArrowDown' || key === onward ? 1 : -1;
    if (!isVertical && !isCaretAtEdge(document.activeElement, step)) return false;

    const target = isVertical ? this.above(place, step) : this.beside(place, step);
    // The arrows of a number field would count.
    if (isVertical || target) event.preventDefault();
    if (target) this.focusItemCell(target.index, target.cell);
    return isVertical || !!target;
  }

  private above({ cell, index }: Place, step: number): Place | null {
    const next = this.resolveCell(index + step, cell);
    return next ? { cell: next, index: index + step } : null;
  }

  private beside({ cell, index }: Place, step: number): Place | null {
    const next = this.cellsForRow(index)[this.cellsForRow(index).indexOf(cell) + step];
    if (next) return { cell: next, index };
    const first = this.cellsForRow(index + step).at(step > 0 ? 0 : -1);
    return first ? { cell: first, index: index + step } : null;
  }

  private cellsForRow(index: number): Cell[] {
    const line = this.cart.lines()[index];
    if (!line) return [];
    const hasCost = this.stock.isMiscItem(line) && this.permissions.hasPermission('SHOW_COSTS');
    return ITEM_CELL_ORDER.filter(
      (cell) => (cell !== 'misccost' || hasCost) && (cell !== 'price' || line.productId !== null),
    );
  }

  /** The same field of another line, or the nearest before it that the line has. */
  private resolveCell(index: number, cell: Cell): Cell | undefined {
    const cells = this.cellsForRow(index);
    const order = ITEM_CELL_ORDER.indexOf(cell);
    return cells.filter((each) => ITEM_CELL_ORDER.indexOf(each) <= order).at(-1) ?? cells[0];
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

function hasModifier({ ctrlKey, altKey, metaKey, shiftKey }: KeyboardEvent): boolean {
  return ctrlKey || altKey || metaKey || shiftKey;
}

/** In a text the arrows move the caret first. */
function isCaretAtEdge(element: Element | null, step: number): boolean {
  if (!(element instanceof HTMLInputElement) || element.selectionStart === null) return true;
  const edge = step > 0 ? element.value.length : 0;
  return element.selectionStart === edge && element.selectionEnd === edge;
}
