/*
 * Draws one table and turns taps into outputs, without changing any data itself. Colour, state
 * text and labels are derived from the `seat` input, so a new seat is enough to redraw the card.
 * Whether an order is being opened or a cancellation waits for its second tap is kept by the
 * parent and comes in through `opening` and `armed`. A click or Enter on the card sends `tapped`,
 * while its buttons are left to their own outputs.
 */
import { booleanAttribute, Component, computed, inject, input, output } from '@angular/core';
import { Lock, Users } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { MoneyPipe } from '../../../../ui/pipes/money.pipes';
import { chairCountLabel } from '../../table-plan/table-drawing';
import { TablePlanComponent } from '../../table-plan/table-plan.component';
import {
  type FloorSeat,
  itemCount,
  minutesOpen,
  reservationLate,
  reservationTime,
} from '../floor-seats';

/**
 * Both maps are looked up by the seat's state, so a further state needs an entry in each.
 */
const TONES = { free: 'tone-ok', busy: 'tone-warn', reserved: 'tone-info' };
/**
 * The literal types let the compiler check these values as text keys; plain strings would lose
 * that.
 */
const STATES = { free: 'tablesFree', busy: 'tablesBusy', reserved: 'tablesReserved' } as const;

/** A table of the floor. The card as a whole is one target; its buttons act alone. */
@Component({
  selector: 'app-seat-card',
  imports: [AmountComponent, IconDirective, MoneyPipe, TablePlanComponent],
  templateUrl: './seat-card.component.html',
  styleUrl: './seat-card.component.css',
  host: {
    role: 'group',
    tabindex: '0',
    '[attr.aria-label]': 'name()',
    '[attr.data-state]': 'seat().state',
    '[class]': 'tone()',
    '(click)': 'tap($event)',
    '(keydown.enter)': 'tap($event)',
  },
})
export class SeatCardComponent {
  protected readonly icons = { lock: Lock, users: Users };

  readonly seat = input.required<FloorSeat>();
  readonly canReserve = input(false, { transform: booleanAttribute });
  /** Its new order is on the way. */
  readonly opening = input(false, { transform: booleanAttribute });
  /** The next tap on "Cancel booking" cancels it. */
  readonly armed = input(false, { transform: booleanAttribute });

  readonly tapped = output();
  readonly opened = output();
  readonly billed = output();
  readonly reserved = output();
  readonly reservationCancelled = output();

  protected readonly texts = inject(TranslationService);
  protected readonly name = computed(() => `${this.texts.instant('table')} ${this.seat().label}`);
  protected readonly tone = computed(() => TONES[this.seat().state]);
  protected readonly stateText = computed(() => this.texts.instant(STATES[this.seat().state]));
  protected readonly seatsLabel = computed(() =>
    chairCountLabel(this.seat().seats, this.texts.getCurrentLanguageValue()),
  );

  /**
   * A template reaches only members of its class, so the imported functions are made available as
   * fields.
   */
  protected readonly itemCount = itemCount;
  protected readonly minutesOpen = minutesOpen;
  protected readonly reservationTime = reservationTime;
  protected readonly reservationLate = reservationLate;

  protected tap(event: Event): void {
    // Events from the inner buttons bubble up to the host. `closest` also finds the button when
    // the target is an icon inside it; without this check, pressing such a button would send
    // `tapped` as well and set off a second action.
    if (!(event.target as Element).closest('button')) this.tapped.emit();
  }
}
