/*
 * Turns weighted slices into arcs of one ring and a legend with percentages. Each arc is a full
 * circle of which a dash pattern shows just one stretch, moved on to where the arc before it
 * ended. The arcs use exact lengths while the legend uses rounded shares, so rounding leaves no
 * gaps in the ring.
 */
import { Component, computed, input } from '@angular/core';

import { roundTo } from '../../../../core/numbers/numbers';

export interface DonutSlice {
  label: string;
  /** Its weight among the others; nothing is drawn for 0 or less. */
  value: number;
  color: string;
}

interface DonutArc {
  color: string;
  label: string;
  /** Of the whole, with one decimal. */
  percentage: number;
  /**
   * The visible stretch, then a gap for the rest of the circle, so the pattern does not repeat
   * within one turn.
   */
  dashArray: string;
  /**
   * Zero or negative: a negative offset moves the start of the stretch forward along the circle.
   */
  dashOffset: number;
}

const DONUT_RADIUS = 60;
/**
 * Dash lengths are measured along the path, so they have to be worked out from the same radius
 * that the template draws with.
 */
const DONUT_CIRCUMFERENCE = 2 * Math.PI * DONUT_RADIUS;

/** Rounded to one decimal, but together never more than the whole. */
function legendShares(shares: readonly number[]): number[] {
  const rounded = shares.map((share) => roundTo(share, 1));
  // How much rounding added to a share. The six decimals remove floating-point remains, which
  // would otherwise decide between shares that were raised equally.
  const raisedBy = (index: number) => roundTo(rounded[index]! - shares[index]!, 6);
  // The excess in tenths: 44.5 and 55.6 make 100.1, which gives 1. Three times 33.3 makes 99.9 and
  // gives -1; nothing is lowered then, and the legend stays at 99.9.
  const tooMuch = Math.round(rounded.reduce((sum, share) => sum + share, -100) * 10);
  // Picks as many shares as there are tenths too many, those raised most first and the larger one
  // on a tie.
  const lowered = [...rounded.keys()]
    .sort((a, b) => raisedBy(b) - raisedBy(a) || rounded[b]! - rounded[a]!)
    .slice(0, Math.max(tooMuch, 0));
  // Rounded again because subtracting 0.1 can leave a remainder in the last digits.
  return rounded.map((share, index) => (lowered.includes(index) ? roundTo(share - 0.1, 1) : share));
}

/** One arc after the other, clockwise from the top. */
export function donutArcs(slices: readonly DonutSlice[]): DonutArc[] {
  const total = slices.reduce((sum, { value }) => sum + value, 0);
  // Without a positive total there are no shares, and dividing by 0 must not happen.
  if (total <= 0) return [];
  const drawn = slices.filter(({ value }) => value > 0);
  const percentages = legendShares(drawn.map(({ value }) => (value / total) * 100));
  let start = 0;
  return drawn.map(({ value, color, label }, index) => {
    const length = (value / total) * DONUT_CIRCUMFERENCE;
    // Taking the start from 0, instead of negating it, makes the first offset 0 and not -0. With
    // weights 50 and 30 of 100, the circle of about 377 gives the second arc an offset of about
    // -188.5.
    const arc = {
      color,
      label,
      percentage: percentages[index]!,
      dashArray: `${length} ${DONUT_CIRCUMFERENCE - length}`,
      dashOffset: 0 - start,
    };
    // Moved on only after the arc is built, since an arc begins where the one before it ended.
    start += length;
    return arc;
  });
}

/** A ring of shares with its legend. */
@Component({
  selector: 'app-svg-donut-chart',
  template: `
    @if (arcs().length > 0) {
      <svg viewBox="0 0 160 160" fill="none" stroke-width="20" aria-hidden="true">
        <circle cx="80" cy="80" [attr.r]="radius" stroke="#e5e7eb" />
        @for (arc of arcs(); track $index) {
          <circle
            cx="80"
            cy="80"
            transform="rotate(-90 80 80)"
            [attr.r]="radius"
            [attr.stroke]="arc.color"
            [attr.stroke-dasharray]="arc.dashArray"
            [attr.stroke-dashoffset]="arc.dashOffset"
          />
        }
      </svg>
      <ul>
        @for (arc of arcs(); track $index) {
          <li>
            <i [style.background]="arc.color"></i>
            <bdi>{{ arc.label }}</bdi>
            <b class="n">{{ arc.percentage }}%</b>
          </li>
        }
      </ul>
    } @else {
      —
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: center;
      gap: 12px 32px;
      min-block-size: 190px;
      padding: 6px 16px 18px;
    }
    svg {
      flex: none;
      inline-size: 160px;
    }
    ul {
      display: grid;
      grid-template-columns: auto auto auto;
      align-items: center;
      gap: 8px 10px;
      /* long names go on below the ring where they would get a word a line beside it */
      max-inline-size: 300px;
      list-style: none;
    }
    li {
      display: contents;
    }
    i {
      inline-size: 12px;
      block-size: 12px;
      border-radius: 50%;
    }
    /* beside its colour, whatever its own direction */
    bdi {
      justify-self: start;
      text-align: -webkit-match-parent;
    }
    b {
      margin-inline-start: 10px;
      font-size: var(--text-lg);
    }
    @media (max-width: 1100px) {
      :host {
        column-gap: 18px;
        padding-inline: 10px;
      }
      svg {
        inline-size: 130px;
      }
    }
  `,
})
export class SvgDonutChartComponent {
  readonly slices = input<readonly DonutSlice[]>([]);

  protected readonly radius = DONUT_RADIUS;
  protected readonly arcs = computed(() => donutArcs(this.slices()));
}
