/*
 * Gives the stock section of the product dialog its texts, one feature flag and the current form.
 * It keeps no product state of its own; the form belongs to the editor that is handed in.
 */
import { Component, computed, inject, input } from '@angular/core';

import { ClientConfigService } from '../../../../core/config/client-config.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { FieldComponent } from '../../../../ui/field/field.component';
import { TextDirective } from '../../../../ui/form/text.directive';
import type { ProductEditor } from '../product-editor';

/** What is counted of the product, and what else it is used for. */
@Component({
  selector: 'app-stock-section',
  imports: [FieldComponent, TextDirective],
  templateUrl: './stock-section.component.html',
  styleUrls: ['../section.css', './stock-section.component.css'],
})
export class StockSectionComponent {
  readonly editor = input.required<ProductEditor>();

  protected readonly texts = inject(TranslationService);
  protected readonly hasManufacturingFeature =
    inject(ClientConfigService).isFeatureEnabled('manufacturing');
  /**
   * Computed rather than read directly, because a required input has no value yet while the fields
   * are set up and reading it then throws.
   */
  protected readonly form = computed(() => this.editor().form());
}
