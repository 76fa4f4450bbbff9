/*
 * Draws an EAN-13 code as bars on a white picture and writes it as an uncompressed YUV4MPEG2 file
 * of two equal frames.
 */
import { writeFileSync } from 'node:fs';

import JsBarcode from 'jsbarcode';

const width = 640;
const height = 480;
const barWidth = 4;

/** Writes a video for Chromium's camera stand-in: an EAN-13 code, held still in the middle. */
export function writeBarcodeVideo(file: string, code: string): void {
  const drawing: { encodings?: { data: string }[] } = {};
  JsBarcode(drawing, code, { format: 'EAN13', flat: true });
  const bars = drawing.encodings!.map(({ data }) => data).join('');

  const row = Buffer.alloc(width, 235);
  // 95 modules of 4 pixels make 380, so the first bar starts at 130.
  const start = (width - bars.length * barWidth) / 2;
  Array.from(bars, (bar, index) => {
    if (bar === '1') row.fill(16, start + index * barWidth, start + (index + 1) * barWidth);
  });
  // Both quarter-size colour planes at once; 128 is no colour.
  const grey = Buffer.alloc((width * height) / 2, 128);
  const frame = Buffer.concat([Buffer.from('FRAME\n'), ...Array(height).fill(row), grey]);
  const header = Buffer.from(`YUV4MPEG2 W${width} H${height} F10:1 Ip A1:1 C420jpeg\n`);
  writeFileSync(file, Buffer.concat([header, frame, frame]));
}
