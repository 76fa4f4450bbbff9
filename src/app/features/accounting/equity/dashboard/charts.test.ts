/*
 * Pins down the arithmetic of both charts without rendering a component: arc positions and legend
 * percentages of the ring, and column heights.
 */
import { renderBars } from './svg-bar-chart.component';
import { donutArcs } from './svg-donut-chart.component';

const slices = (...values: number[]) =>
  values.map((value) => ({ label: String(value), value, color: 'red' }));

it('draws a ring that closes, without what is nothing', () => {
  const arcs = donutArcs(slices(50, 0, 30, 20));
  expect(arcs.map(({ percentage }) => percentage)).toEqual([50, 30, 20]);
  const round = 2 * Math.PI * 60;
  arcs.forEach(({ dashOffset }, index) =>
    expect(dashOffset).toBeCloseTo([0, -0.5, -0.8][index]! * round),
  );
  expect(donutArcs(slices(1, 1, 1))[0]!.percentage).toBe(33.3);
  // The total is 0 here, so there is no whole to take shares of.
  expect(donutArcs(slices(5, -5))).toEqual([]);
});

it.each([
  [
    [44.45, 55.55],
    [44.5, 55.5],
  ],
  [
    [50, 12.56, 12.56, 24.88],
    [50, 12.5, 12.6, 24.9],
  ],
])('names the shares %s without giving away more than there is', (shares, expected) => {
  // 44.45 and 55.55 would round to 44.5 and 55.6, together 100.1. Both were raised equally, so the
  // larger gives up the tenth.
  expect(donutArcs(slices(...shares)).map(({ percentage }) => percentage)).toEqual(expected);
});

it.each([
  [
    [1000, -1000, 0],
    [100, 100, 2],
  ],
  // A few cents do not fill the page.
  [
    [0.5, -0.1],
    [50, 10],
  ],
])('draws columns of %s', (values, heights) => {
  // The scale is at least 1, so 0.5 fills half the track.
  const bars = renderBars(values.map((value) => ({ label: '', value })));
  expect(bars.map(({ heightPercent }) => heightPercent)).toEqual(heights);
});
