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
      // On a phone, some tabs lie outside of the row. The page itself stays where it is.
      const row = host.querySelector('ul')!;
      const tab = host.querySelector('.is-live')?.getBoundingClientRect();
      const { left, right } = row.getBoundingClientRect();
      if (tab) row.scrollLeft += Math.min(tab.left - left, 0) || Math.max(tab.right - right, 0);
    });
  }

  protected hintOf({ isLive, label, slot }: CartTab): string {
    if (isLive) return label;
    return `${this.texts.instant('resumeHeldSale')}: ${label} (Ctrl+${slot})`;
  }
}
