const BARCODE_CHARS_PATTERN = /^[\w.-]*$/;

/** Anything else can be neither scanned nor printed. */
export const hasInvalidBarcodeChars = (code: string): boolean => !BARCODE_CHARS_PATTERN.test(code);
