import type { Markup } from './html';

/**
 * Prints a page of its own in a small window, which closes afterwards. False when the browser refuses
 * the window; after a reply it may, so open it within the click where possible.
 */
export function printWindow(
  page: Markup,
  { width = 800, height = 900, delayMs = 300 } = {},
): boolean {
  const paper = window.open('', '_blank', `width=${width},height=${height}`);
  if (!paper) return false;
  paper.document.write(page.toString());
  paper.document.close();
  setTimeout(() => {
    paper.focus();
    paper.print();
    paper.close();
  }, delayMs);
  return true;
}
