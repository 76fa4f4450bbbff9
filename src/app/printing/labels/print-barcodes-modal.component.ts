/*
 * Lets the user choose copies, label size and kind of printer, shows the labels and prints them.
 * The rows and the selected size feed one computed markup, which goes both into the preview and
 * into the printed page, so the two cannot differ in content. Device settings are saved at each
 * change, while size and copies last only as long as the dialog. Printing goes through the desktop
 * shell when it can print labels, and otherwise through a browser window.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';

import { addTexts } from '../../core/i18n/dictionary';
import { printingTexts } from '../../core/i18n/printing-texts';
import { TranslationService } from '../../core/i18n/translation.service';
import { css, html } from '../../core/text/html';
import { printWindow } from '../print-window';
import { shellBridge } from '../../core/run/shell-bridge';
import { BusyComponent } from '../../ui/busy/busy.component';
import { DialogComponent } from '../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../ui/field/field.component';
import { NumberDirective } from '../../ui/number/number.directive';
import {
  a4Grid,
  buildPrintHtml,
  feedMm,
  type LabelPrintItem,
  type LabelPrintSettings,
  labelsMarkup,
  labelStyles,
  MAX_LABEL_MM,
  MIN_LABEL_MM,
} from './label-page';
import { isTooLongFor } from './barcode-drawing';
import { LabelSettingsService } from './label-settings.service';

// Runs once as the module loads, so the words are there before a dialog is created.
addTexts(printingTexts);

const SIZES = {
  '40x30': { widthMm: 40, heightMm: 30 },
  '50x30': { widthMm: 50, heightMm: 30 },
  '50x40': { widthMm: 50, heightMm: 40 },
};
type SizeKey = keyof typeof SIZES | 'custom';

/** More than that is a barcode that was scanned into the field. */
const MAX_COPIES = 9999;

/**
 * For the screen only: these rules go into the preview's shadow root and not into the page that is
 * printed.
 */
const PREVIEW_STYLES = css`
  .label {
    outline: 1px dashed #cbd5e1;
    /* A delivery can have a thousand labels; only those in sight are drawn. */
    content-visibility: auto;
  }
`;

/** A label of the dialog; its number of copies is null while the field is empty. */
type LabelRow = Omit<LabelPrintItem, 'quantity'> & { quantity: number | null };

/** Prints barcode labels for products, on whatever printer the shop has for them. */
@Component({
  selector: 'app-print-barcodes-modal',
  imports: [BusyComponent, DialogComponent, FieldComponent, FocusSoonDirective, NumberDirective],
  templateUrl: './print-barcodes-modal.component.html',
  styleUrl: './print-barcodes-modal.component.css',
  host: { '(document:keydown.enter)': 'onDocumentKeyDown($event)' },
})
export class PrintBarcodesModalComponent {
  readonly items = input.required<readonly LabelPrintItem[]>();
  readonly closed = output<void>();

  protected readonly texts = inject(TranslationService);
  private readonly labelSettings = inject(LabelSettingsService);
  private readonly preview = viewChild.required<ElementRef<HTMLElement>>('preview');

  /** Older shells, and browsers, leave the printer to the print dialog. */
  protected readonly hasLabelPrinting = !!shellBridge()?.printLabels;
  /**
   * Read once, at creation. It has to stand above the printers and the gap, whose first values are
   * taken from it, and below the injected service.
   */
  protected readonly settings = signal(this.labelSettings.get());
  /** With the chosen one, also when it is switched off. */
  protected readonly printers = signal([this.settings().deviceName].filter(Boolean));
  /**
   * What the field shows, null while it is empty. The settings hold the length made from it, so an
   * emptied field stays empty while 0 is stored.
   */
  protected readonly gap = signal<number | null>(this.settings().gapMm);

  protected readonly rollWidths = [58, 80] as const;
  protected readonly sizes = Object.entries(SIZES) as [SizeKey, (typeof SIZES)['40x30']][];
  protected readonly size = signal<SizeKey>('40x30');
  /**
   * Kept as typed and limited only in selectedSize, so that a 5 on the way to 50 is not changed
   * under the user's fingers.
   */
  protected readonly customWidth = signal<number | null>(40);
  protected readonly customHeight = signal<number | null>(30);
  protected readonly selectedSize = computed(() => {
    const size = this.size();
    return size === 'custom'
      ? { widthMm: labelMm(this.customWidth()), heightMm: labelMm(this.customHeight()) }
      : SIZES[size];
  });

  /**
   * Starts as a copy of the items and can then be edited; a new list from the parent replaces it,
   * typed numbers included.
   */
  protected readonly rows = linkedSignal<LabelRow[]>(() => [...this.items()]);
  protected readonly totalLabelCount = computed(() =>
    this.rows().reduce((sum, { quantity }) => sum + (quantity ?? 0), 0),
  );
  protected readonly a4Grid = computed(() => a4Grid(this.selectedSize()));
  /**
   * Labels of 40×30 mm stand 4 by 9 on a sheet, so 36 of them need one sheet and 37 need two.
   */
  protected readonly a4SheetCount = computed(() => {
    const { columns, rows } = this.a4Grid();
    return Math.ceil(this.totalLabelCount() / (columns * rows));
  });

  /**
   * An empty field has to become 0 here: labelsMarkup makes an array of that length, and
   * Array(null) has one entry, which would print one label.
   */
  private readonly labels = computed(() =>
    labelsMarkup(
      this.rows().map((row) => ({ ...row, quantity: row.quantity ?? 0 })),
      this.selectedSize(),
    ),
  );
  /** Codes whose bars would be too fine to be read from a label of this width. */
  protected readonly tooLong = computed(() => {
    const codes = this.rows().map(({ barcode }) => barcode);
    return new Set(codes.filter((code) => isTooLongFor(this.selectedSize(), code)));
  });
  protected readonly printing = signal(false);

  constructor() {
    // The names found come first and the chosen one last; the Set drops it there if it was found
    // as well. listPrinters answers a failure with an empty list, so nothing is caught here.
    void this.labelSettings
      .listPrinters()
      .then((names) => this.printers.update((chosen) => [...new Set([...names, ...chosen])]));
    // Waits for the rendered element, and runs again when the labels or the selected size change.
    afterRenderEffect(() => this.renderBarcodes());
  }

  /** Shows the labels as they print: with the paper's styles and none of the application's. */
  private renderBarcodes(): void {
    const host = this.preview().nativeElement;
    // An element takes only one shadow root, and a second attachShadow would throw. The open mode
    // matters: a closed root would read as null on the next run.
    const root = host.shadowRoot ?? host.attachShadow({ mode: 'open' });
    root.innerHTML = String(
      html`<style>
          ${labelStyles(this.selectedSize())} ${PREVIEW_STYLES}
        </style>
        ${this.labels()}`,
    );
  }

  protected setOutput(output: LabelPrintSettings['output']): void {
    this.onSettingsChange({ output });
  }

  protected onGapChange(gapMm: number | null): void {
    this.gap.set(gapMm);
    this.onSettingsChange({ gapMm: feedMm(gapMm) });
  }

  protected onSettingsChange(change: Partial<LabelPrintSettings>): void {
    // The change is merged before saving, so that a single changed field does not lose the others.
    this.settings.update((settings) => ({ ...settings, ...change }));
    this.labelSettings.save(this.settings());
  }

  protected onQuantityChange(row: LabelRow, typed: number | null): void {
    // Null and 0 pass as they are; 2.7 becomes 2, -3 becomes 0 and 12000 becomes 9999.
    const quantity = typed && Math.min(Math.max(0, Math.trunc(typed)), MAX_COPIES);
    // The row is found by identity, so it must be the object now in the list. It is replaced and
    // not altered, as the parent's items are the same objects at first.
    this.rows.update((rows) => rows.map((other) => (other === row ? { ...row, quantity } : other)));
  }

  /** Enter prints from anywhere but a button, which has an action of its own. */
  protected onDocumentKeyDown(event: Event): void {
    const { repeat, defaultPrevented, target } = event as KeyboardEvent;
    // A held key would print again and again, and an event already handled elsewhere is left
    // alone.
    if (repeat || defaultPrevented || (target as Element).closest('button')) return;
    event.preventDefault();
    void this.printLabels(false);
  }

  protected async printLabels(preview: boolean): Promise<void> {
    // Enter gets here without the print button, so its disabled state is not enough to stop an
    // empty or a second job.
    if (!this.totalLabelCount() || this.printing()) return;
    const { widthMm, heightMm } = this.selectedSize();
    const { output, deviceName, rollWidthMm, gapMm } = this.settings();
    const page = buildPrintHtml(this.labels(), this.selectedSize(), this.settings());
    const shell = shellBridge();
    // A browser window has no use for the preview flag or the printer's name; the user picks the
    // printer in the print dialog.
    if (!shell?.printLabels) {
      printWindow(page, { width: 480, height: 640, delayMs: 400 });
      return;
    }
    this.printing.set(true);
    try {
      // An empty printer name is left out of the options altogether.
      await shell.printLabels(page, {
        output,
        labelWidthMm: widthMm,
        labelHeightMm: heightMm,
        rollWidthMm,
        gapMm,
        ...(deviceName && { deviceName }),
        preview,
        labels: { print: this.texts.instant('print'), close: this.texts.instant('close') },
      });
    } catch (error) {
      // A failed job leaves the dialog open with everything chosen, ready for another try.
      console.error('PrintBarcodesModalComponent.printLabels failed', error);
    } finally {
      this.printing.set(false);
    }
  }

  protected close(): void {
    this.closed.emit();
  }
}

/** A side of a label as it can be printed, whatever was typed. */
function labelMm(typed: number | null): number {
  // An empty field counts as 0 and so becomes 10 mm; 40.6 becomes 41 and 200 becomes 150.
  return Math.min(Math.max(MIN_LABEL_MM, Math.round(typed ?? 0)), MAX_LABEL_MM);
}
