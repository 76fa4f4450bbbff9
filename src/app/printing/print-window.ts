/** Time for the window to lay the page out. */
const PRINT_AFTER_MS = 400;

/** A window whose print dialog was never answered goes by itself. */
const CLOSE_AFTER_MS = 60_000;

/** Prints a page from a small window of its own; false when the browser refuses to open one. */
export function openPrintWindow(page: string): boolean {
  const printWindow = window.open('', '_blank', 'width=420,height=640');
  if (!printWindow) return false;
  const close = () => {
    clearTimeout(closing);
    if (!printWindow.closed) printWindow.close();
  };
  const closing = setTimeout(close, CLOSE_AFTER_MS);
  try {
    printWindow.document.write(page);
    printWindow.document.close();
    printWindow.focus();
    printWindow.addEventListener('afterprint', close, { once: true });
  } catch {
    close();
    return false;
  }
  setTimeout(() => {
    if (printWindow.closed) return;
    fitRoll(printWindow.document);
    printWindow.print();
  }, PRINT_AFTER_MS);
  return true;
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
