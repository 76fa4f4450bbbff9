/*
 * Draws a table top with its chairs from the number of seats and the shape. A change of either
 * input recomputes the drawing; the template then places one element per chair, and the width and
 * height reach the stylesheet as `--w` and `--h`. Chairs are given by their centres, so half their
 * size is taken off for the left and top edges.
 */
import { booleanAttribute, Component, computed, input } from '@angular/core';
import { Lock } from 'lucide';

import type { TableShape } from '../../../core/records/table-orders';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { tableDrawing } from './table-drawing';

/** A table with its chairs, seen from above, in the tone that stands around it. */
@Component({
  selector: 'app-table-plan',
  imports: [IconDirective],
  template: `
    @for (chair of drawing().chairs; track $index) {
      <i
        [style.inline-size.px]="chair.w"
        [style.left.px]="chair.x - chair.w / 2"
        [style.top.px]="chair.y - chair.h / 2"
        [style.rotate.deg]="chair.rot"
      ></i>
    }
    <b class="n">{{ label() }}</b>
    @if (locked()) {
      <svg [appIcon]="icons.lock" class="i"></svg>
    }
  `,
  styleUrl: './table-plan.component.css',
  host: {
    '[class.is-round]': "shape() === 'ROUND'",
    '[style.--w]': 'drawing().width',
    '[style.--h]': 'drawing().height',
    // A name in place of a number.
    '[class.is-named]': 'label().length > 3',
  },
})
export class TablePlanComponent {
  protected readonly icons = { lock: Lock };

  readonly seats = input.required<number>();
  readonly shape = input.required<TableShape>();
  readonly label = input('');
  /** Kept for somebody. */
  readonly locked = input(false, { transform: booleanAttribute });

  /**
   * The seats are clamped to 1 to 12 on the way, so 0 still shows one chair.
   */
  protected readonly drawing = computed(() => tableDrawing(this.seats(), this.shape()));
}
