import { Component, computed, inject, input, signal } from '@angular/core';
import { LucidePlus } from '@lucide/angular';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../../ui/field/field.component';
import { TextDirective } from '../../../../ui/form/text.directive';
import type { ProductEditor } from '../product-editor';

/** What the product is called and where it belongs. */
@Component({
  selector: 'app-product-basics',
  imports: [FieldComponent, FocusSoonDirective, LucidePlus, TextDirective],
  templateUrl: './basics.component.html',
  styleUrls: ['../section.css', './basics.component.css'],
})
export class ProductBasicsComponent {
  readonly editor = input.required<ProductEditor>();

  protected readonly texts = inject(TranslationService);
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

  protected error(field: 'name' | 'categoryId'): string {
    return this.editor().isWrong(field) ? this.texts.instant('fieldRequired') : '';
  }
}
