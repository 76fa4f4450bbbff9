import { Component, computed, inject, input, output, signal } from '@angular/core';
import { Plus } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { ScanInText } from '../../../../core/scanning/scan-in-text';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../../ui/field/field.component';
import { TextDirective } from '../../../../ui/form/text.directive';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import type { ProductEditor } from '../product-editor';

/** What the product is called and where it belongs. */
@Component({
  selector: 'app-product-basics',
  imports: [FieldComponent, FocusSoonDirective, IconDirective, TextDirective],
  templateUrl: './basics.component.html',
  styleUrls: ['../section.css', './basics.component.css'],
})
export class ProductBasicsComponent {
  protected readonly icons = { plus: Plus };

  readonly editor = input.required<ProductEditor>();
  /** A code that was scanned into the name. */
  readonly scanned = output<string>();

  protected readonly texts = inject(TranslationService);
  private readonly scans = new ScanInText();
  protected readonly form = computed(() => this.editor().form());
  protected readonly nameLabel = computed(() =>
    this.texts.instant(this.editor().isServiceForm() ? 'serviceName' : 'productName'),
  );
  /** Seldom needed, and Enter never leaves a text area. */
  protected readonly asksDescription = signal(false);
  protected readonly showsDescription = computed(
    () => this.asksDescription() || this.form().description !== '',
  );
  /** A unit that is no longer offered stays until another one is chosen. */
  protected readonly units = computed(() => {
    const units = this.editor().availableBaseUnits();
    const { baseUnit } = this.form();
    return units.includes(baseUnit) ? units : [baseUnit, ...units];
  });

  /** The name has the focus when the dialog opens, and the first thing at hand is the scanner. */
  protected followScan(event: KeyboardEvent, field: HTMLInputElement): void {
    if (!this.editor().barcodeEnabled()) return;
    const code = this.scans.takeOut(event, field);
    if (code !== null) this.scanned.emit(code);
  }

  protected error(field: 'name' | 'categoryId'): string {
    return this.editor().isWrong(field) ? this.texts.instant('fieldRequired') : '';
  }
}
