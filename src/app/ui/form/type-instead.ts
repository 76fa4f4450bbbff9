/** Writes something else than was typed, at the cursor; it can be undone. */
export function typeInstead(event: InputEvent, translate: (typed: string) => string): void {
  const typed = event.data ?? '';
  const text = translate(typed);
  if (text === typed || !event.cancelable) return;
  event.preventDefault();
  // Old, but number fields know no other way.
  document.execCommand('insertText', false, text);
}
