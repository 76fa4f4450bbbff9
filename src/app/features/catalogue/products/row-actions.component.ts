/*
 * Offers what can be done with one product: a system product gets a chip with a lock, others get
 * an edit button and a menu. The menu entries are worked out from the product, the user's role and
 * the barcode feature. Choices are just emitted; opening a dialog or asking for a PIN is left to
 * the host.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { Lock, Pencil } from 'lucide';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { Product } from '../../../core/records/catalogue';
import { PermissionsService } from '../../../core/session/permissions.service';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { RowMenuComponent } from '../../../ui/list/row-menu/row-menu.component';
import { type ProductAction, productActions } from './product-actions';

/** The buttons of a product's row; nobody changes what the system made. */
@Component({
  selector: 'app-row-actions',
  imports: [IconDirective, RowMenuComponent],
  template: `
    @if (product().system) {
      <span class="chip" [title]="texts.instant('systemProductProtected')">
        <svg [appIcon]="icons.lock" class="i i--s"></svg> {{ texts.instant('systemProduct') }}
      </span>
    } @else {
      <button
        type="button"
        class="btn btn--quiet btn--icon btn--sm"
        [title]="texts.instant('editProduct')"
        (click)="edited.emit()"
      >
        <svg [appIcon]="icons.pencil" class="i i--s"></svg>
      </button>
      <app-row-menu
        data-help="product-actions"
        [label]="texts.instant('moreActions')"
        [width]="244"
      >
        <ng-template #later>
          @for (action of actions(); track action.id) {
            @let removes = action.id === 'deleteProduct';
            @if (removes) {
              <hr />
            }
            <button
              type="button"
              role="menuitem"
              [class.is-danger]="removes"
              (click)="chosen.emit(action)"
            >
              <svg [appIcon]="action.icon" class="i"></svg> {{ texts.instant(action.id) }}
            </button>
          }
        </ng-template>
      </app-row-menu>
    }
  `,
})
export class RowActionsComponent {
  protected readonly icons = { lock: Lock, pencil: Pencil };

  readonly product = input.required<Product>();
  /**
   * Carries no product, since the host passed it in and knows which row this is.
   */
  readonly edited = output();
  /**
   * Emits the whole action, not just its id, because the products page also reads the title of its
   * PIN prompt.
   */
  readonly chosen = output<ProductAction>();

  protected readonly texts = inject(TranslationService);
  private readonly config = inject(ClientConfigService);
  private readonly permissions = inject(PermissionsService);

  /**
   * Which entries appear is decided in `productActions`, and this passes in the facts. The id of
   * an entry serves as its text key here and selects the dialog in the product task component, so
   * a renamed id has to be changed in those places too.
   */
  protected readonly actions = computed(() =>
    productActions(this.product(), {
      isAdmin: this.permissions.isAdmin(),
      barcode: this.config.isFeatureEnabled('barcode'),
    }),
  );
}
