import type { TranslationService } from '../../core/i18n/translation.service';
import type { CurrencyService } from '../../core/money/currency.service';
import { hasRateFor } from '../../core/money/priced-goods';
import type { NotificationService } from '../../core/notifications/notification.service';
import type { ProductLookupItem } from '../../core/records/catalogue';
import { asName } from '../../core/text/direction';

/** Says why goods do not go into a cart or onto a table. */
export class GoodsNotices {
  constructor(
    private readonly currency: CurrencyService,
    private readonly texts: TranslationService,
    private readonly notifications: Pick<NotificationService, 'showToast'>,
  ) {}

  tellMax({ name }: Pick<ProductLookupItem, 'name'>): void {
    this.notifications.showToast(`${asName(name)}: ${this.texts.instant('maxInCart')}`);
  }

  /** Whether the goods have a price in the books; says so when they have none yet. */
  hasRateFor(product: ProductLookupItem): boolean {
    const hasRate = hasRateFor(this.currency, product);
    if (!hasRate) {
      void this.currency.refreshSharedRate();
      const text = `${this.texts.instant('noExchangeRateYet')}: ${product.name}`;
      this.notifications.showToast(text);
    }
    return hasRate;
  }
}
