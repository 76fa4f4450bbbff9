import type { TranslationService } from '../../core/i18n/translation.service';
import { isNumberField } from '../../core/scanning/scanner-fields';

export interface Place<Cell> {
  cell: Cell;
  /** The line's place in the list. */
  index: number;
}

interface Grid<Cell> {
  /** All the fields that a line can have. */
  order: readonly Cell[];
  /** Those that a line has; none for a line that does not exist. */
  cellsOf: (index: number) => readonly Cell[];
  focus: (index: number, cell: Cell) => void;
  texts: Pick<TranslationService, 'getCurrentLanguageValue'>;
}

/** Arrow keys that move through the fields of lines: up and down, and on in the direction of reading. */
export class CellGrid<Cell> {
  constructor(private readonly grid: Grid<Cell>) {}

  /** True when the key was for the grid. */
  pressArrow(event: KeyboardEvent, place: Place<Cell>): boolean {
    const { key } = event;
    const isVertical = key === 'ArrowUp' || key === 'ArrowDown';
    if (!isVertical && key !== 'ArrowLeft' && key !== 'ArrowRight') return false;
    const onward = this.grid.texts.getCurrentLanguageValue() === 'ar' ? 'ArrowLeft' : 'ArrowRight';
    const step = key === 'ArrowDown' || key === onward ? 1 : -1;
    if (!isVertical && !isCaretAtEdge(document.activeElement, step)) return false;

    const target = isVertical ? this.above(place, step) : this.beside(place, step);
    if (isVertical || target) event.preventDefault();
    if (target) this.grid.focus(target.index, target.cell);
    return isVertical || !!target;
  }

  /** The same field of another line, or the nearest before it that the line has. */
  private above({ cell, index }: Place<Cell>, step: number): Place<Cell> | null {
    const { order, cellsOf } = this.grid;
    const cells = cellsOf(index + step);
    const next =
      cells.filter((each) => order.indexOf(each) <= order.indexOf(cell)).at(-1) ?? cells[0];
    return next === undefined ? null : { cell: next, index: index + step };
  }

  private beside({ cell, index }: Place<Cell>, step: number): Place<Cell> | null {
    const cells = this.grid.cellsOf(index);
    const next = cells[cells.indexOf(cell) + step];
    if (next !== undefined) return { cell: next, index };
    const first = this.grid.cellsOf(index + step).at(step > 0 ? 0 : -1);
    return first === undefined ? null : { cell: first, index: index + step };
  }
}

export function hasModifier({ ctrlKey, altKey, metaKey, shiftKey }: KeyboardEvent): boolean {
  return ctrlKey || altKey || metaKey || shiftKey;
}

/** In a text the arrows move the caret first; an amount is short, and typed anew. */
function isCaretAtEdge(element: Element | null, step: number): boolean {
  if (!(element instanceof HTMLInputElement) || isNumberField(element)) return true;
  if (element.selectionStart === null) return true;
  const edge = step > 0 ? element.value.length : 0;
  return element.selectionStart === edge && element.selectionEnd === edge;
}
