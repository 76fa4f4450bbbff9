import { afterRenderEffect, Component, ElementRef, inject } from '@angular/core';
import { Plus, X } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import type { CartTab } from '../held-carts';
import { SaleScreen } from '../sale-screen';

/** The carts that are open, each for a customer of its own. */
@Component({
  selector: 'app-cart-tabs',
  imports: [IconDirective],
  templateUrl: './cart-tabs.component.html',
  styleUrl: './cart-tabs.component.css',
})
export class CartTabsComponent {
  protected readonly icons = { plus: Plus, x: X };

  protected readonly heldCarts = inject(SaleScreen).heldCarts;
  protected readonly texts = inject(TranslationService);

  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    afterRenderEffect(() => {
      this.heldCarts.cartTabs();
      // On a phone, some tabs lie outside of the window.
      host.querySelector('.is-live')?.scrollIntoView?.({ block: 'nearest', inline: 'nearest' });
    });
  }

  protected hintOf({ isLive, label, slot }: CartTab): string {
    if (isLive) return label;
    return `${this.texts.instant('resumeHeldSale')}: ${label} (Ctrl+${slot})`;
  }
}
