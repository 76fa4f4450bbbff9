/*
 * Shows one subscription with its tone and remaining share, and works out from the status which
 * actions fit. It sends no request itself: the outputs tell the parent what was asked for, and
 * `busy` comes back from there.
 */
import { Component, inject, input, output } from '@angular/core';
import { Snowflake } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import type { Subscription } from '../../../core/records/gym';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { daysPercent, daysTone, statusTone } from '../gym-rules';

/** The subscription that a member comes with: how much of it is left, and what can be done to it. */
@Component({
  selector: 'app-current-subscription',
  imports: [BusyComponent, IconDirective],
  templateUrl: './current-subscription.component.html',
  styleUrls: ['../gym.css', './current-subscription.component.css'],
  host: { class: 'card' },
})
export class CurrentSubscriptionComponent {
  protected readonly icons = { snowflake: Snowflake };

  readonly subscription = input.required<Subscription>();
  readonly visitsThisMonth = input.required<number>();
  readonly busy = input.required<boolean>();
  /**
   * Emitted for the parent to act on; this component has changed nothing at that point.
   */
  readonly frozen = output();
  readonly unfrozen = output();
  readonly cancelled = output();

  protected readonly texts = inject(TranslationService);
  protected readonly statusTone = statusTone;
  protected readonly daysTone = daysTone;
  protected readonly daysPercent = daysPercent;

  /**
   * One already frozen is left out, and so are the two states that are over; one that has yet to
   * start may be frozen.
   */
  protected mayFreeze({ status }: Subscription): boolean {
    return status === 'ACTIVE' || status === 'UPCOMING' || status === 'GRACE';
  }

  protected isOver({ status }: Subscription): boolean {
    return status === 'EXPIRED' || status === 'CANCELLED';
  }
}
