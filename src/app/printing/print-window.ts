import type { Markup } from '../core/text/html';

/** A window whose print dialog was never answered goes by itself. */
const CLOSE_AFTER_MS = 60_000;

interface PaperOptions {
  width: number;
  height: number;
  /** Time for the window to lay the page out. */
  delayMs: number;
  /** Last changes to the laid-out page. */
  prepare?: (page: Document) => void;
}

/** A small window that waits for what it is to print. */
export interface Paper {
  /** Prints a page, built with `html`, and closes; false when the window has gone. */
  print(page: Markup | string): boolean;
  /** Nothing comes. */
  close(): void;
}

/** Opened within the click, for a page that only a reply brings: after it, browsers may refuse. */
export function openPaper({ width, height, delayMs, prepare }: PaperOptions): Paper | null {
  const paper = window.open('', '_blank', `width=${width},height=${height}`);
  if (!paper) return null;
  let closing: ReturnType<typeof setTimeout> | undefined;
  const close = () => {
    clearTimeout(closing);
    if (!paper.closed) paper.close();
  };
  const print = (page: Markup | string) => {
    if (paper.closed) return false;
    closing = setTimeout(close, CLOSE_AFTER_MS);
    try {
      paper.document.write(String(page));
      paper.document.close();
      paper.focus();
      paper.addEventListener('afterprint', close, { once: true });
    } catch {
      close();
      return false;
    }
    setTimeout(() => {
      if (paper.closed) return;
      prepare?.(paper.document);
      paper.print();
    }, delayMs);
    return true;
  };
  return { print, close };
}

/** Prints a page from a window of its own, at once. False when the browser refuses the window. */
export function printWindow(page: Markup | string, options: PaperOptions): boolean {
  return openPaper(options)?.print(page) ?? false;
}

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
