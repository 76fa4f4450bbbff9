/** For a key that answers a question: the press that brought the question up may still be held. */
export function ignoreHeld(event: Event): void {
  if ((event as KeyboardEvent).repeat) event.preventDefault();
}
