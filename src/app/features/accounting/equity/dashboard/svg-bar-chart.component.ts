/*
 * Turns amounts into columns whose heights are relative to the largest amount by size. The
 * calculation is a plain function, and the component merely applies it anew whenever its input
 * changes. An empty list shows a dash instead of columns.
 */
import { Component, computed, input } from '@angular/core';

import { AmountComponent } from '../../../../ui/amount/amount.component';

export interface BarDatum {
  label: string;
  value: number;
  /**
   * Missing or empty, it gives way to the default colour.
   */
  color?: string;
  /** Stands above the label in place of the plain number. */
  displayValue?: string;
}

/**
 * A bar with its gaps filled, so that the template needs no fallbacks.
 */
interface RenderedBar {
  label: string;
  displayValue: string;
  color: string;
  /** Of its track. */
  heightPercent: number;
}

const DEFAULT_COLOR = '#4f46e5';
/** Nothing, too, has to be seen. */
const LEAST_HEIGHT = 2;

/** By size: a debt is as high as what somebody has, only its text shows the sign. */
export function renderBars(bars: readonly BarDatum[]): RenderedBar[] {
  // The 1 keeps the scale above zero, so an empty list or nothing but zeros causes no division by
  // zero. For 1000, -1000 and 0 the scale is 1000 and the heights are 100, 100 and, by the least
  // height, 2. Amounts that all lie below 1 do not reach the top.
  const scale = Math.max(1, ...bars.map(({ value }) => Math.abs(value)));
  return bars.map(({ label, value, color, displayValue }) => ({
    label,
    displayValue: displayValue ?? String(value),
    color: color || DEFAULT_COLOR,
    heightPercent: Math.max(LEAST_HEIGHT, (Math.abs(value) / scale) * 100),
  }));
}

/** Columns of amounts side by side. */
@Component({
  selector: 'app-svg-bar-chart',
  imports: [AmountComponent],
  template: `
    @for (bar of renderedBars(); track $index) {
      <div role="listitem">
        <span class="track">
          <i [style.background]="bar.color" [style.block-size.%]="bar.heightPercent"></i>
        </span>
        <b><app-amount [text]="bar.displayValue" /></b>
        <bdi>{{ bar.label }}</bdi>
      </div>
    } @empty {
      <span class="none">—</span>
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: 8px;
      min-block-size: 190px;
      padding: 6px 16px 12px;
      overflow-x: auto;
    }
    div {
      flex: 1 1 40px;
      display: grid;
      justify-items: center;
      align-content: start;
      text-align: center;
    }
    .track {
      display: flex;
      align-items: flex-end;
      inline-size: min(36px, 100%);
      block-size: 120px;
      margin-block-end: 6px;
      border-radius: 4px;
      background: var(--muted-soft);
    }
    i {
      inline-size: 100%;
      border-radius: 4px;
      transition: block-size 0.2s;
    }
    b {
      font-weight: var(--heavy);
      line-height: 1.4;
    }
    bdi {
      color: var(--text-2);
      font-size: var(--text-sm);
      line-height: 1.35;
    }
    .none {
      margin: auto;
    }
  `,
  host: { role: 'list', tabindex: '0' },
})
export class SvgBarChartComponent {
  /**
   * Replace the array to redraw: a change inside it does not notify the signal.
   */
  readonly bars = input<readonly BarDatum[]>([]);

  protected readonly renderedBars = computed(() => renderBars(this.bars()));
}
