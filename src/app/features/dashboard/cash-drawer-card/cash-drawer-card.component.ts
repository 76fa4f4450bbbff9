/*
 * Shows the cash of the day in columns, which drawerColumns forms from the rows that the parent
 * passes in.
 */
import { Component, computed, inject, input } from '@angular/core';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { drawerColumns } from '../../../core/money/drawer-columns';
import type { CashDrawerRow } from '../../../core/records/cash';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { MoneyInPipe } from '../../../ui/pipes/money.pipes';

/** The cash of the day as it lies in the drawer: each currency by itself, nothing converted. */
@Component({
  selector: 'app-cash-drawer-card',
  imports: [AmountComponent, MoneyInPipe],
  templateUrl: './cash-drawer-card.component.html',
  styleUrl: './cash-drawer-card.component.css',
  host: { class: 'card' },
})
export class CashDrawerCardComponent {
  readonly rows = input.required<readonly CashDrawerRow[]>();

  protected readonly texts = inject(TranslationService);
  private readonly config = inject(ClientConfigService);
  /**
   * Worked out again when the parent passes new rows. Whether the shop exchanges currencies is a
   * setting that drawerColumns needs besides the rows, so it is handed over here.
   */
  protected readonly columns = computed(() =>
    drawerColumns(this.rows(), this.config.isFeatureEnabled('currencyExchange')),
  );
}
