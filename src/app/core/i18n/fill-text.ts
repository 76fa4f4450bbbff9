import { asFigure, asName } from '../text/direction';

/**
 * Puts values into the places of a text, `{{name}}` or `{name}`. Each keeps its own direction: a minus
 * or a bracket beside it stays where it is in an Arabic sentence, and so does the # of "#{id}".
 */
export function fillText(text: string, values: Record<string, string | number>): string {
  return text.replace(
    /(#?)(?:\{\{(\w+)\}\}|\{(\w+)\})/g,
    (place, sign: string, double?: string, single?: string) => {
      const value = values[double ?? single ?? ''];
      if (value === undefined) return place;
      // A minus alone tells no browser where it belongs.
      return Number(value) < 0 ? asFigure(value) : asName(`${sign}${value}`);
    },
  );
}
