/** Half a date reads as none and would be lost without a word: tells the user, and whether there is one. */
export function refusesHalfTypedDay(form: HTMLFormElement): boolean {
  const fields = [...form.querySelectorAll('input')];
  const half = fields.find(({ type, validity }) => type === 'date' && !validity.valid);
  half?.reportValidity();
  return !!half;
}

/** While 2026 is being typed, browsers report the years 0002, 0020 and 0202; without its month, no day. */
export const isDayHalfTyped = ({ value, validity }: HTMLInputElement): boolean =>
  validity.badInput || value.startsWith('0');
