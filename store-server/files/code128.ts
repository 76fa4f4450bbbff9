import { barsOf } from '../../src/app/core/goods/barcode-bars.ts';
import { badRequest } from '../refusals.ts';

/** The blank margin that readers need, in widths of the thinnest bar. */
const margin = 10;
const longest = 80;

/** A Code 128 barcode as an SVG picture. Letters, digits and signs of plain English can be drawn. */
export function code128(content: string, width: number, height: number): string {
  const bars = content && content.length <= longest ? barsOf(content) : null;
  if (!bars) {
    throw badRequest({
      en: `"${content}" cannot be drawn as a barcode.`,
      ar: `لا يمكن رسم "${content}" كباركود.`,
    });
  }
  const drawn = Array.from(
    bars.matchAll(/1+/g),
    ({ index, 0: bar }) => `M${margin + index} 0h${bar.length}v1h-${bar.length}z`,
  ).join('');
  const whole = bars.length + 2 * margin;
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" ` +
    `viewBox="0 0 ${whole} 1" preserveAspectRatio="none" shape-rendering="crispEdges">` +
    `<path fill="#fff" d="M0 0H${whole}v1H0z"/><path d="${drawn}"/></svg>`
  );
}
