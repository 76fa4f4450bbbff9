/** What a printed page says: the text of each element that matches, with single blanks. */
export function printed(page: string, selector: string): string[] {
  const { body } = new DOMParser().parseFromString(page, 'text/html');
  return [...body.querySelectorAll(selector)].map((element) =>
    (element.textContent ?? '').replace(/\s+/g, ' ').trim(),
  );
}
