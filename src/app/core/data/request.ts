/** Fields of a query. Those that are empty, null or missing are not sent; 0 and false are. */
export type Query = Record<string, string | number | boolean | null | undefined>;

/**
 * The address of a resource, every inserted value encoded; a record becomes the query:
 * `` path`/clients/${7}/payments${{ page: 0, search: 'a & b' }}` ``
 */
export function path(texts: TemplateStringsArray, ...values: (string | number | Query)[]): string {
  return texts.reduce((address, text, index) => address + encoded(values[index - 1]) + text);
}

function encoded(value: string | number | Query): string {
  if (typeof value !== 'object') return encodeURIComponent(value);
  const fields = Object.entries(value)
    .filter(([, field]) => field !== null && field !== undefined && field !== '')
    .map(([name, field]) => `${name}=${encodeURIComponent(field as string | number | boolean)}`);
  return fields.length ? `?${fields.join('&')}` : '';
}

/** The form in which the server takes a file. */
export function fileForm(file: File): FormData {
  const form = new FormData();
  form.append('file', file);
  return form;
}
