import { BarcodeDetector, prepareZXingModule, purgeZXingModule } from 'barcode-detector/ponyfill';
import readerFile from 'zxing-wasm/reader/zxing_reader.wasm';

// From the application's own files: a till may reach its server and nothing beyond.
const overrides = { locateFile: () => new URL(readerFile, document.baseURI).href };

/** The barcode reader for browsers without one. This module is large: import it on first use. */
export async function loadBarcodeReader(): Promise<typeof BarcodeDetector> {
  try {
    await prepareZXingModule({ overrides, fireImmediately: true });
  } catch (error) {
    // Otherwise the failure would be kept, and "try again" would never load anything.
    purgeZXingModule();
    throw error;
  }
  return BarcodeDetector;
}
