/*
 * Offers the price list entries that fit one cart line and applies the one picked. The line's
 * product drives a request for its packaging prices, which are then narrowed to the packaging now
 * on the line. With none left, the template draws no menu at all. A pick goes to the sale's lines
 * by line id; nothing is stored here.
 */
import { Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Tag } from 'lucide';

import { PriceListService } from '../../../../core/data/price-list.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import type { PackagingPrice } from '../../../../core/records/catalogue';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { RowMenuComponent } from '../../../../ui/list/row-menu/row-menu.component';
import { SaleScreen } from '../sale-screen';
import type { CartLine } from '../sale-cart';

/** What the line's packaging costs on each price list, to pick one for this line alone. */
@Component({
  selector: 'app-price-picker',
  imports: [AmountComponent, RowMenuComponent],
  template: `
    @if (prices().length > 0) {
      <app-row-menu [icon]="icon" [label]="texts.instant('selectPriceList')" [width]="270">
        @for (price of prices(); track price.priceListId) {
          <button role="menuitem" type="button" (click)="apply(price)">
            <span class="grow"
              ><bdi>{{ nameOf(price) }}</bdi></span
            >
            <app-amount [text]="sale.prices.formatCurrency(price.price, price.currency)" />
          </button>
        }
      </app-row-menu>
    }
  `,
})
export class PricePickerComponent {
  readonly line = input.required<CartLine>();

  protected readonly sale = inject(SaleScreen);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = Tag;
  private readonly service = inject(PriceListService);

  private readonly listed = rxResource({
    // A null product becomes undefined, which keeps the resource idle: an empty line sends no
    // request.
    params: () => this.line().productId ?? undefined,
    stream: ({ params: productId }) => this.service.getPackagingPricesForProduct(productId),
  });
  protected readonly prices = computed(() => {
    const packaging = this.sale.stock.getPackagingForItem(this.line());
    // Reading value() of a failed resource throws, so hasValue() is asked first. While loading or
    // after an error the list is empty and the menu stays away.
    const listed = this.listed.hasValue() ? this.listed.value() : [];
    // The answer covers the whole product. If it has packagings 7 and 9 on two lists each, a line
    // sold in 9 keeps two of the four prices.
    return listed.filter(({ packagingId }) => packagingId === packaging?.id);
  });

  protected nameOf({ priceListName, priceListNameAr }: PackagingPrice): string {
    const isArabic = this.texts.getCurrentLanguageValue() === 'ar';
    // A null or empty Arabic name falls back to the general one, so an entry is not left blank for
    // lack of a translation.
    return (isArabic && priceListNameAr) || priceListName;
  }

  protected apply({ price, currency }: PackagingPrice): void {
    this.sale.lines.pickPrice(this.line().id, price, currency);
  }
}
