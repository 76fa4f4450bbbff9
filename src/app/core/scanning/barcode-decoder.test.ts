/*
 * Checks the decoder built on the browser's BarcodeDetector against a fake one, whose formats and
 * detect result are set up before the decoder is created.
 */
import { createNativeBarcodeDecoder } from './barcode-decoder';

const picture = document.createElement('canvas');

function browserWith(formats: string[], detect: () => Promise<unknown[]>) {
  const asked: string[][] = [];
  vi.stubGlobal(
    'BarcodeDetector',
    class {
      static getSupportedFormats = () => Promise.resolve(formats);
      detect = detect;
      constructor(options: { formats: string[] }) {
        // Filled when the decoder is created, so a test can see which formats were requested.
        asked.push(options.formats);
      }
    },
  );
  return asked;
}

afterEach(() => vi.unstubAllGlobals());

it('asks the browser for the barcodes of goods that it knows', async () => {
  const asked = browserWith(['aztec', 'ean_13', 'code_128'], () => Promise.resolve([]));
  const decoder = await createNativeBarcodeDecoder();
  // In the order of CAMERA_BARCODE_FORMATS, not the browser's; aztec is not in that list.
  expect(asked).toEqual([['code_128', 'ean_13']]);
  expect(await decoder?.decode(picture)).toBeNull();
});

// Only ean_13 loses a leading 0, and just one: 13 digits become 12, while code_128 keeps 0042
// whole.
it.each([
  ['blanks around the text', 'code_128', ' A 1 ', 'A 1'],
  ['a UPC-A code taken for an EAN-13 one', 'ean_13', '0036000291452', '036000291452'],
  ['a code that begins with 0 by itself', 'code_128', '0042', '0042'],
])('gives what a hand scanner would: %s', async (_, format, rawValue, text) => {
  browserWith([format], () => Promise.resolve([{ format, rawValue }]));
  expect(await (await createNativeBarcodeDecoder())?.decode(picture)).toBe(text);
});

it('passes over a picture that the browser fails at', async () => {
  browserWith(['ean_13'], () => Promise.reject(new Error('service unavailable')));
  expect(await (await createNativeBarcodeDecoder())?.decode(picture)).toBeNull();
});

it('does without a browser that knows no barcodes of goods', async () => {
  // No detector is defined yet; the second case has one that supports no formats.
  expect(await createNativeBarcodeDecoder()).toBeNull();
  browserWith([], () => Promise.resolve([]));
  expect(await createNativeBarcodeDecoder()).toBeNull();
});
