/** The browser's own question, which blocks the page; all other questions are drawn in it. */
export function askYesNo(text: string): boolean {
  return window.confirm(text);
}
