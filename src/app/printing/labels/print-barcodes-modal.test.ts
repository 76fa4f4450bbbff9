import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { TranslationService } from '../../core/i18n/translation.service';
import type { LabelPrintOptions } from '../../core/run/shell-bridge';
import { PrintBarcodesModalComponent } from './print-barcodes-modal.component';

const tea = { productId: 1, name: 'Tea', barcode: '6210001', quantity: 2 };

let fixture: ComponentFixture<PrintBarcodesModalComponent>;
/** What the shell was asked to print. */
let jobs: { labels: number; options: LabelPrintOptions }[];

const buttons = () => [...document.querySelectorAll<HTMLButtonElement>('.dialog button')];
/**
 * Gives undefined when no button has the text, despite the assertion; the test without a shell
 * relies on that.
 */
const button = (name: string) => buttons().find(({ textContent }) => textContent.includes(name))!;
const fields = (selector: string) => [
  ...document.querySelectorAll<HTMLInputElement>(`${selector} input`),
];

async function press(name: string): Promise<void> {
  button(name).click();
  await fixture.whenStable();
}

async function type(field: HTMLInputElement, text: string): Promise<void> {
  field.value = text;
  // Setting the value from code fires no event, so the dialog would not notice the text without
  // this one.
  field.dispatchEvent(new Event('input', { bubbles: true }));
  await fixture.whenStable();
}

async function enter(target: Element, options: KeyboardEventInit = {}): Promise<void> {
  // It has to bubble, as the dialog listens on the document, and to be cancelable, so that
  // preventDefault has an effect.
  const event = { key: 'Enter', bubbles: true, cancelable: true, ...options };
  target.dispatchEvent(new KeyboardEvent('keydown', event));
  await fixture.whenStable();
}

async function open(item = tea): Promise<void> {
  TestBed.inject(TranslationService).setLanguage('en');
  fixture = TestBed.createComponent(PrintBarcodesModalComponent);
  // Only inside the document do the queries above find the dialog and do its key events reach the
  // listener.
  document.body.append(fixture.nativeElement);
  fixture.componentRef.setInput('items', [item]);
  await fixture.whenStable();
}

beforeEach(() => {
  jobs = [];
  window.tavro = {
    printLabels: async (page, options) => {
      // Splitting gives one piece more than there are labels, hence the 1 taken off.
      jobs.push({ labels: page.split('class="label"').length - 1, options });
    },
    getPrinters: async () => ['Labels'],
  };
});

afterEach(() => {
  // Shell, stored values and spies all go, so that no test starts with what another one left.
  delete window.tavro;
  localStorage.clear();
  vi.restoreAllMocks();
});

it('prints the number just typed when Enter is pressed, once however long it is held', async () => {
  await open();
  const [copies] = fields('.rows');
  await type(copies, '5');
  await enter(copies);
  // The first Enter has finished its job by now, so only the repeat flag can hold this one back.
  await enter(copies, { repeat: true });
  expect(jobs).toEqual([
    {
      labels: 5,
      options: {
        output: 'label',
        labelWidthMm: 40,
        labelHeightMm: 30,
        rollWidthMm: 80,
        gapMm: 0,
        preview: false,
        labels: { print: 'Print', close: 'Close' },
      },
    },
  ]);
});

it('leaves Enter on a button to the button', async () => {
  await open();
  await enter(button('Cancel'));
  expect(jobs).toEqual([]);
});

it.each([
  ['-3', 0],
  ['2.7', 2],
  ['', 0],
])('takes "%s" for %s copies', async (typed, count) => {
  await open();
  await type(fields('.rows')[0], typed);
  expect(document.querySelector('.preview-head p')?.textContent).toContain(`Labels: ${count}`);
  expect(button('Print Labels').disabled).toBe(count === 0);
  // Goes past the disabled button, so the count of 0 must also be refused by the printing itself.
  await enter(document.body);
  expect(jobs.map(({ labels }) => labels)).toEqual(count ? [count] : []);
});

it('keeps a label of the user’s own within what printers take', async () => {
  await open();
  await press('Custom');
  const [width, height] = fields('.custom');
  await type(width, '5');
  await type(height, '40.6');
  await press('Preview & Print');
  expect(jobs[0].options).toMatchObject({ labelWidthMm: 10, labelHeightMm: 41, preview: true });
  // The limit applies to the label and leaves the typed text alone.
  expect(width.value).toBe('5');
});

it('says beforehand which barcode is too long for the label', async () => {
  // A label of 40 mm has 320 dots, too few to give each module of this code and its white edges a
  // whole one; the 80 mm typed below give 640.
  await open({ ...tea, barcode: 'PRODUCT-CODE-OF-THE-MAKER-123456' });
  const rows = document.querySelector('.rows')!;
  expect(rows.textContent).toContain('does not fit');
  await press('Custom');
  await type(fields('.custom')[0], '80');
  expect(rows.textContent).not.toContain('does not fit');
});

it('remembers where this device prints its labels', async () => {
  await open();
  await press('Receipt roll');
  await press('58mm');
  // The second dialog is a new component, so it can know the choice only from what was saved.
  fixture.destroy();
  await open();
  await press('Print Labels');
  expect(jobs[0].options).toMatchObject({ output: 'roll', rollWidthMm: 58 });
});

it('prints from a window where there is no shell', async () => {
  delete window.tavro;
  // Null is what a browser returns for a blocked window, so no real one opens and printing has to
  // cope with that.
  const openWindow = vi.spyOn(window, 'open').mockReturnValue(null);
  await open();
  expect(button('Preview & Print')).toBeUndefined();
  await press('Print Labels');
  expect(openWindow).toHaveBeenCalledOnce();
});
