import { openPaper, type Paper } from './print-window';

/** A window for a document that is still to come. */
export const openDocumentPaper = (): Paper | null =>
  openPaper({ width: 420, height: 640, delayMs: 400, prepare: fitRoll });

/** Prints a document from a small window; false when the browser refuses to open one. */
export function openPrintWindow(page: string): boolean {
  return openDocumentPaper()?.print(page) ?? false;
}

/** A roll is cut where the text ends. Style sheets know no such paper, so it is measured. */
function fitRoll({ head, body }: Document): void {
  if (!body.classList.contains('roll')) return;
  const { width, height } = body.getBoundingClientRect();
  const style = head.ownerDocument.createElement('style');
  // One pixel more: a fraction too little would feed a second, empty piece of paper.
  style.textContent = `@page { size: ${width}px ${Math.ceil(height) + 1}px; }`;
  head.append(style);
}
