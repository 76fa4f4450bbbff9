import JsBarcode from 'jsbarcode';

/** The bars of a code as text, "1" for each black module; null when CODE128 has no signs for it. */
export function barsOf(code: string): string | null {
  const drawing: { encodings?: { data: string }[] } = {};
  let isValid = false;
  JsBarcode(drawing, code, { format: 'CODE128', valid: (valid) => (isValid = valid) });
  return isValid ? drawing.encodings!.map(({ data }) => data).join('') : null;
}
