/*
 * Shows the drawer figures of the day by currency and picks the colours for signs and net amounts.
 * The rows come from the given part, and drawerColumns turns them into lines.
 */
import { Component, computed, inject, input } from '@angular/core';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { drawerColumns } from '../../../core/money/drawer-columns';
import type { CashDrawerRow } from '../../../core/records/cash';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { MoneyInPipe } from '../../../ui/pipes/money.pipes';
import { DayFailureComponent } from './day-failure.component';
import type { DayPart } from './day-part';

/** Less than this is a remainder of the arithmetic. */
const NO_MONEY = 0.0001;

/** What the day made of the drawer: a column for each currency, the net on top. */
@Component({
  selector: 'app-day-drawer',
  imports: [AmountComponent, DayFailureComponent, MoneyInPipe],
  templateUrl: './day-drawer.component.html',
  styleUrl: './day-drawer.component.css',
  host: { class: 'card' },
})
export class DayDrawerComponent {
  readonly part = input.required<DayPart<CashDrawerRow>>();

  protected readonly texts = inject(TranslationService);
  private readonly config = inject(ClientConfigService);

  /**
   * The net line is taken out because the net already stands on top.
   */
  protected readonly columns = computed(() =>
    drawerColumns(this.part().rows(), this.config.isFeatureEnabled('currencyExchange')).filter(
      ({ label }) => label !== 'net',
    ),
  );

  /**
   * The second sign is the typographic minus, not a hyphen. A line without a sign gets no tone.
   */
  protected toneOf(sign: '+' | '−' | undefined): string {
    return sign === '+' ? 'up' : sign ? 'care' : '';
  }

  /**
   * A net of 0.00005 gets no tone, 0.5 gets up and -0.5 gets down.
   */
  protected netTone(net: number): string {
    return net > NO_MONEY ? 'up' : net < -NO_MONEY ? 'down' : '';
  }
}
