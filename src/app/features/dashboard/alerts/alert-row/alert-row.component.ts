import { Component, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import type { IconNode } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { PermissionsService } from '../../../../core/session/permissions.service';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import type { Severity } from '../alert-severity';

/**
 * One product that needs attention; its name leads to it on the products page. Takes its `state` and
 * further details.
 */
@Component({
  selector: 'app-alert-row',
  imports: [IconDirective, RouterLink],
  templateUrl: './alert-row.component.html',
  styleUrl: './alert-row.component.css',
  host: { '[class]': "'tone-' + severity().tone" },
})
export class AlertRowComponent {
  readonly icon = input.required<IconNode>();
  readonly name = input.required<string>();
  readonly category = input<string | null>();
  readonly severity = input.required<Severity>();
  /** Length of the bar in percent. */
  readonly at = input.required<number>();

  protected readonly texts = inject(TranslationService);
  protected readonly opensProducts = inject(PermissionsService).hasPermission('PAGE_PRODUCTS');
}
