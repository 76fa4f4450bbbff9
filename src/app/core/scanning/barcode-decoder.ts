import type { BarcodeDetector, BarcodeFormat, DetectedBarcode } from 'barcode-detector/ponyfill';

export const CAMERA_BARCODE_FORMATS: readonly BarcodeFormat[] = [
  'code_128',
  'ean_13',
  'ean_8',
  'upc_a',
  'upc_e',
  'code_39',
  'itf',
  'qr_code',
];

/** Turns a picture into the text of the first barcode on it. */
export interface BarcodeDecoder {
  /** Null when there is none, or none that can be read. */
  decode(image: HTMLCanvasElement): Promise<string | null>;
}

/** The browser's own engine where it has one. Fails when the other one can't be loaded. */
export async function createBarcodeDecoder(): Promise<BarcodeDecoder> {
  return (await createNativeBarcodeDecoder()) ?? createFallbackBarcodeDecoder();
}

export async function createNativeBarcodeDecoder(): Promise<BarcodeDecoder | null> {
  const { BarcodeDetector: Native } = globalThis as { BarcodeDetector?: typeof BarcodeDetector };
  if (!Native) return null;
  try {
    const supported = await Native.getSupportedFormats();
    const formats = CAMERA_BARCODE_FORMATS.filter((format) => supported.includes(format));
    return formats.length ? decoderOf(new Native({ formats })) : null;
  } catch {
    // Some devices have the interface and nothing behind it.
    return null;
  }
}

export async function createFallbackBarcodeDecoder(): Promise<BarcodeDecoder> {
  const { loadBarcodeReader } = await import('./barcode-reader');
  const Reader = await loadBarcodeReader();
  return decoderOf(new Reader({ formats: [...CAMERA_BARCODE_FORMATS] }));
}

function decoderOf(detector: BarcodeDetector): BarcodeDecoder {
  return {
    async decode(image) {
      try {
        const [barcode] = await detector.detect(image);
        return (barcode && textOf(barcode)) || null;
      } catch {
        // One frame lost; the next comes at once.
        return null;
      }
    },
  };
}

/**
 * A UPC-A code is an EAN-13 code that begins with 0, and some engines take it for one. Hand scanners
 * leave that 0 out, and so does the catalogue.
 */
function textOf({ format, rawValue }: DetectedBarcode): string {
  const text = rawValue.trim();
  return format === 'ean_13' ? text.replace(/^0/, '') : text;
}
