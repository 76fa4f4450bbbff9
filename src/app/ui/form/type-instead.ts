/** Writes something else than was typed, or nothing, at the cursor; it can be undone. */
export function typeInstead(event: InputEvent, translate: (typed: string) => string): void {
  const typed = event.data ?? '';
  const text = translate(typed);
  if (text === typed || !event.cancelable) return;
  event.preventDefault();
  // Old, but nothing else can be undone.
  if (text) document.execCommand('insertText', false, text);
}
