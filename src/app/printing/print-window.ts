import type { Markup } from '../core/text/html';

/** A window whose print dialog was never answered goes by itself. */
const CLOSE_AFTER_MS = 60_000;

interface PrintWindowOptions {
  width: number;
  height: number;
  /** Time for the window to lay the page out. */
  delayMs: number;
  /** Last changes to the laid-out page. */
  prepare?: (page: Document) => void;
}

/**
 * Prints a page, built with `html`, from a small window of its own, which closes afterwards. False when
 * the browser refuses the window; after a reply it may, so open it within the click where possible.
 */
export function printWindow(
  page: Markup | string,
  { width, height, delayMs, prepare }: PrintWindowOptions,
): boolean {
  const paper = window.open('', '_blank', `width=${width},height=${height}`);
  if (!paper) return false;
  const close = () => {
    clearTimeout(closing);
    if (!paper.closed) paper.close();
  };
  const closing = setTimeout(close, CLOSE_AFTER_MS);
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
}
