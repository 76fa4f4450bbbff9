import { badRequest } from '../refusals.ts';

/** Widths of the bars and gaps of each symbol, by its value: 0 to 105, then the end. */
const symbols = `
  212222 222122 222221 121223 121322 131222 122213 122312 132212 221213 221312 231212
  112232 122132 122231 113222 123122 123221 223211 221132 221231 213212 223112 312131
  311222 321122 321221 312212 322112 322211 212123 212321 232121 111323 131123 131321
  112313 132113 132311 211313 231113 231311 112133 112331 132131 113123 113321 133121
  313121 211331 231131 213113 213311 213131 311123 311321 331121 312113 312311 332111
  314111 221411 431111 111224 111422 121124 121421 141122 141221 112214 112412 122114
  122411 142112 142211 241211 221114 413111 241112 134111 111242 121142 121241 114212
  124112 124211 411212 421112 421211 212141 214121 412121 111143 111341 131141 114113
  114311 411113 411311 113141 114131 311141 411131 211412 211214 211232 2331112`
  .trim()
  .split(/\s+/);

const startB = 104;
const end = 106;
/** The blank margin that readers need, in widths of the thinnest bar. */
const margin = 10;

/** A Code 128 barcode as an SVG picture. Letters, digits and signs of plain English can be drawn. */
export function code128(content: string, width: number, height: number): string {
  if (!/^[ -~]{1,80}$/.test(content)) throw badRequest('This text cannot be drawn as a barcode.');
  const values = [startB, ...[...content].map((letter) => letter.charCodeAt(0) - 32)];
  const check = values.reduce((sum, value, at) => sum + value * Math.max(at, 1), 0) % 103;
  let at = margin;
  let bars = '';
  for (const value of [...values, check, end]) {
    [...symbols[value]!].map(Number).forEach((size, index) => {
      if (index % 2 === 0) bars += `M${at} 0h${size}v1h-${size}z`;
      at += size;
    });
  }
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" ` +
    `viewBox="0 0 ${at + margin} 1" preserveAspectRatio="none" shape-rendering="crispEdges">` +
    `<path fill="#fff" d="M0 0H${at + margin}v1H0z"/><path d="${bars}"/></svg>`
  );
}
