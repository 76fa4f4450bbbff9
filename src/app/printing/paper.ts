/** A roll as receipt printers take it. Other widths are pages, or rolls of a width of their own. */
export function isThermalWidth(widthMm: number): boolean {
  return widthMm === 58 || widthMm === 80;
}

/** The width that a document is laid out for: printers leave the edges of an 80 mm roll blank. */
export function printableWidthMm(widthMm: number): number {
  return widthMm === 80 ? 72 : widthMm;
}

export function isPageSize(widthMm: number): boolean {
  return widthMm === 210 || widthMm === 148;
}

export function pageSizeName(widthMm: number): 'A4' | 'A5' {
  return widthMm === 148 ? 'A5' : 'A4';
}
