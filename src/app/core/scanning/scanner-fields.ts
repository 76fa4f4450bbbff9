/** Fields for barcodes: the scanner types into them, and they take its Enter. */
const BARCODE_INPUT_SELECTOR =
  '.barcode-bar-input, .barcode-input, .batch-barcode-input, .pm-barcode-input, [data-scanner-input]';

const TEXT_TYPES = new Set(['text', 'search', 'url', 'password', 'email', 'tel']);

const DIGIT_TYPES = new Set(['date', 'time', 'month', 'datetime-local']);

type Field = HTMLInputElement | HTMLTextAreaElement | HTMLSelectElement;

export function isField(element: Element | null): element is Field {
  return (
    element instanceof HTMLInputElement ||
    element instanceof HTMLTextAreaElement ||
    element instanceof HTMLSelectElement
  );
}

export function isNumberField(element: Element | null): boolean {
  return element instanceof HTMLInputElement && element.matches('[inputmode="decimal"]');
}

/** Where people type digits one after the other, and quickly. */
export function isDigitField(element: Element | null): boolean {
  if (!(element instanceof HTMLInputElement)) return false;
  return isNumberField(element) || DIGIT_TYPES.has(element.type);
}

export function isBarcodeField(element: Element | null): element is HTMLInputElement {
  return element instanceof HTMLInputElement && element.matches(BARCODE_INPUT_SELECTOR);
}

/** What is typed there is nobody else's, whatever it looks like. */
export function isSecret(element: Element | null): boolean {
  return element instanceof HTMLInputElement && element.type === 'password';
}

/** True where every key belongs to the field, a scanner's too: in texts and in fields for barcodes. */
export function keepsItsKeys(element: Element | null): boolean {
  // A text area is marked for the opposite reason: so that scans are taken out of it.
  if (element instanceof HTMLTextAreaElement) return !element.hasAttribute('data-scanner-input');
  if (!(element instanceof HTMLInputElement) || isNumberField(element)) return false;
  return TEXT_TYPES.has(element.type) || isBarcodeField(element);
}

/**
 * What a field held before a scanner typed into it. The first digits arrive before the scan is
 * recognised: they replace a selected amount, clear a date and choose another option of a list.
 */
export class FieldContent {
  private readonly value: string;
  private readonly selected: boolean;

  constructor(private readonly field: Field) {
    this.value = field.value;
    this.selected = isSelected(field);
  }

  putBack(): void {
    const { field, value } = this;
    // Half a date has no value, and leaving the field would make a whole one of it.
    if (field.value === value && !field.validity.badInput) return;
    field.value = value;
    field.dispatchEvent(new Event('input', { bubbles: true }));
    if (field instanceof HTMLSelectElement) {
      field.dispatchEvent(new Event('change', { bubbles: true }));
    } else if (this.selected && field.ownerDocument.activeElement === field) {
      field.select();
    }
  }
}

function isSelected(field: Field): boolean {
  if (!('selectionStart' in field) || field.selectionStart === null) {
    return field.ownerDocument.getSelection()?.toString() === field.value;
  }
  return field.selectionStart === 0 && field.selectionEnd === field.value.length;
}
