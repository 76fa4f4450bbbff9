import { computed, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';

import { ProductService } from '../../../../core/data/product.service';
import { BarcodeScannerService } from '../../../../core/scanning/barcode-scanner.service';
import { CameraScannerService } from '../../../../core/scanning/camera-scanner.service';
import { ScanInText } from '../../../../core/scanning/scan-in-text';
import type { ProductEditor } from '../product-editor';
import type { PackagingRow, ProductForm } from '../product-form';

/** A scan this soon after the field was left still belongs to it. */
const FOCUS_GRACE_MS = 200;

/** Codes that are scanned or made for the product and its packagings. The base unit's row stands for the product. */
export class BarcodeEntry {
  private readonly products = inject(ProductService);
  private readonly camera = inject(CameraScannerService);

  /** The rows that wait for a code from the server. */
  private readonly generating = signal<ReadonlySet<number>>(new Set());
  /** The row that the camera scans for. */
  readonly cameraTarget = signal<PackagingRow | null>(null);
  private readonly settledCode = signal('');
  /** The product's code was stored, scanned or made, and not typed. */
  readonly isSettled = computed(() => {
    const { barcode } = this.editor.form();
    return barcode === this.settledCode() || barcode === this.editor.product()?.barcode;
  });
  /** The packaging that the next scan goes to. */
  private focused: PackagingRow | null = null;
  private readonly scans = new ScanInText();
  private blurTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly editor: ProductEditor) {
    inject(BarcodeScannerService)
      .scanned.pipe(takeUntilDestroyed())
      .subscribe(({ barcode }) => this.take(barcode));
    inject(DestroyRef).onDestroy(() => clearTimeout(this.blurTimer));
  }

  /** A code from the scanner. */
  take(barcode: string): void {
    if (!this.editor.barcodeEnabled()) return;
    const { packagings } = this.editor.form();
    const row = packagings.find(({ key }) => key === this.focused?.key) ?? packagings[0];
    this.setCode(row, barcode, { barcodeType: 'MANUFACTURER' });
  }

  /** A packaging that has gone meanwhile takes no code any more. */
  private setCode(row: PackagingRow, barcode: string, product: Partial<ProductForm> = {}): void {
    if (row.key === this.editor.form().packagings[0].key) {
      this.settledCode.set(barcode);
      this.editor.set({ barcode, ...product });
    } else {
      this.editor.setRow(row, { barcode });
    }
  }

  /** Under an Arabic layout the letters of a scanner arrive as Arabic ones. */
  followScan(event: KeyboardEvent, field: HTMLInputElement): void {
    const code = this.scans.press(event, field);
    if (code === null || code === field.value) return;
    field.value = code;
    field.dispatchEvent(new Event('input', { bubbles: true }));
  }

  /** A code scanned into a packaging's name is that packaging's. */
  followScanInName(event: KeyboardEvent, field: HTMLInputElement, row: PackagingRow): void {
    if (!this.editor.barcodeEnabled()) return;
    const code = this.scans.takeOut(event, field);
    if (code !== null) this.setCode(row, code);
  }

  onFocus(row: PackagingRow): void {
    clearTimeout(this.blurTimer);
    this.focused = row;
  }

  onFocusLost(): void {
    clearTimeout(this.blurTimer);
    this.blurTimer = setTimeout(() => (this.focused = null), FOCUS_GRACE_MS);
  }

  /** With the camera, or with the scanner that types into the field. */
  scanInto(row: PackagingRow, field: HTMLInputElement): void {
    if (this.camera.available) {
      this.cameraTarget.set(row);
    } else {
      field.focus();
      field.select();
    }
  }

  onCameraScan(code: string): void {
    const row = this.cameraTarget();
    this.cameraTarget.set(null);
    if (row) this.setCode(row, code);
  }

  isGenerating(row: PackagingRow): boolean {
    return this.generating().has(row.key);
  }

  generate(row: PackagingRow): void {
    const { categoryId, name, packagings } = this.editor.form();
    if (categoryId === null || this.isGenerating(row)) return;
    const isProduct = row.key === packagings[0].key;
    const brandHint = (isProduct ? name : row.name) || undefined;
    this.generating.update((rows) => new Set(rows).add(row.key));
    const done = () =>
      this.generating.update((rows) => new Set([...rows].filter((key) => key !== row.key)));
    this.products
      .generateSku({ categoryId, brandHint, alreadyUsed: this.collectOtherBarcodes(row) })
      .subscribe({
        next: ({ sku }) => {
          done();
          this.setCode(row, sku, { barcodeType: 'INTERNAL' });
        },
        error: done,
      });
  }

  private collectOtherBarcodes(row: PackagingRow): string[] {
    const { barcode, packagings } = this.editor.form();
    const isProduct = row.key === packagings[0].key;
    const others = packagings.filter((each) => isProduct || each.key !== row.key);
    return [isProduct ? '' : barcode, ...others.map((each) => each.barcode)].filter(Boolean);
  }
}
