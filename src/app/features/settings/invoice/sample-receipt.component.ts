/*
 * Draws a small receipt from the shop's name, contact details and logo, with made-up goods and
 * prices. Width and logo come in as inputs, so the drawing follows choices that are not saved yet.
 * Prices run through the currency service in the base currency. It is decoration only:
 * `aria-hidden` keeps it from screen readers.
 */
import { Component, inject, input } from '@angular/core';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { ReceiptWidthMm } from '../../../core/records/settings';
import { InvoiceSettingsService } from '../../../core/settings/invoice-settings.service';

/** A drawing of a receipt with the shop's own head, as large as its paper allows. */
@Component({
  selector: 'app-sample-receipt',
  template: `
    <div class="paper" aria-hidden="true" [attr.data-mm]="widthMm()">
      <header>
        @if (logo(); as picture) {
          <img class="own-logo" alt="" [src]="picture" />
        } @else {
          <span class="no-logo">{{ texts.instant('receiptLogoLabel') }}</span>
        }
        <b><bdi>{{ config.get().appName }}</bdi></b>
        <bdi>{{ contact.address }}</bdi>
        <span class="n">{{ contact.phone1 }}</span>
      </header>
      <hr />
      @for (line of lines; track line) {
        <p class="line">
          <i [style.inline-size.%]="line.widthPercent"></i>
          <span class="n">{{ currency.formatInCurrency(line.price, base) }}</span>
        </p>
      }
      <hr />
      <p class="line sum">
        <span>{{ texts.instant('total') }}</span>
        <span class="n">{{ currency.formatInCurrency(total, base) }}</span>
      </p>
      <hr />
      <footer>{{ texts.instant('receiptThankYou') }}</footer>
    </div>
  `,
  styleUrl: './sample-receipt.component.css',
})
export class SampleReceiptComponent {
  readonly widthMm = input.required<ReceiptWidthMm>();
  /**
   * Null or an empty string shows the labelled placeholder instead of a picture.
   */
  readonly logo = input.required<string | null>();

  protected readonly texts = inject(TranslationService);
  protected readonly config = inject(ClientConfigService);
  protected readonly currency = inject(CurrencyService);
  /**
   * Fetched once on creation, unlike the name, for which the template calls `config.get()` itself.
   */
  protected readonly contact = inject(InvoiceSettingsService).get();
  /**
   * Must stay below `currency`, which it uses while the fields are being initialised.
   */
  protected readonly base = this.currency.getBaseCurrency();

  /** Goods are lines here: whatever the shop sells, it has other names. */
  protected readonly lines = [
    { widthPercent: 52, price: 3.3 },
    { widthPercent: 40, price: 9 },
    { widthPercent: 34, price: 2.85 },
  ];
  /**
   * Written out by hand as 3.3 + 9 + 2.85; change it together with the prices above.
   */
  protected readonly total = 15.15;
}
