/*
 * Works out what the kitchen still lacks of an order and sends it once the waiter has confirmed.
 * The order is read before the question is asked, and the one on the screen at the moment of
 * confirming is what goes out. The answer replaces the shared `OpenOrder`, from which the unsent
 * counts follow by themselves. When a refusal brings a newer order, that is taken over and the
 * question comes again. It has to be created in an injection context.
 */
import { computed, DestroyRef, inject, signal } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import { roundTo } from '../../../core/numbers/numbers';
import type { TableOrder } from '../../../core/records/table-orders';
import { errorText } from '../../../core/server/error-text';
import { presentRecord } from '../../../core/server/present-record';
import { KitchenSettingsService } from '../../../core/settings/kitchen-settings.service';
import { KitchenTickets } from './kitchen-tickets';
import type { OpenOrder } from './open-order';
import { unsentItems, unsentQuantity } from './order-figures';

/** What the kitchen gets of a table's order. */
export class TableKitchen {
  private readonly tickets = inject(KitchenTickets);
  private readonly notifications = inject(NotificationService);
  private readonly texts = inject(TranslationService);
  /**
   * Sending can outlast the page; once this is set, a failure is told through the tickets and no
   * dialog is opened.
   */
  private isLeft = false;

  /** Not every café has one that wants tickets. */
  readonly isOn = signal(false);
  /**
   * Empty as long as the kitchen is off, so the count is 0 then and holds up no bill.
   */
  readonly unsentItems = computed(() => (this.isOn() ? unsentItems(this.order.items()) : []));
  /**
   * The sum is rounded again, since fractions such as 0.1 + 0.2 do not add up exactly.
   */
  readonly unsentItemCount = computed(() =>
    roundTo(
      this.unsentItems().reduce((sum, item) => sum + unsentQuantity(item), 0),
      3,
    ),
  );

  private readonly opening = signal(false);
  /**
   * Busy from the first tap on: `opening` covers the read before the question, the tickets cover
   * the sending.
   */
  readonly sendingToKitchen = computed(() => {
    const table = this.order.table();
    return this.opening() || (!!table && this.tickets.isOnItsWay(table));
  });
  readonly sendToKitchenConfirmOpen = signal(false);
  /** The order is no longer what was about to be sent. */
  readonly hasChanged = signal(false);

  constructor(private readonly order: OpenOrder) {
    inject(DestroyRef).onDestroy(() => (this.isLeft = true));
    // If the settings cannot be had, `isOn` stays false.
    inject(KitchenSettingsService)
      .get()
      .subscribe({ next: ({ enabled }) => this.isOn.set(enabled), error: () => undefined });
  }

  /** With the order as it is now: others write on it too. */
  async openSendToKitchenConfirm(): Promise<void> {
    if (this.sendingToKitchen()) return;
    this.opening.set(true);
    try {
      await this.order.read();
      this.askAgain({ hasChanged: false });
    } catch {
      this.notifications.showToast(this.texts.instant('sendToKitchenFailed'), 'critical');
    }
    this.opening.set(false);
  }

  async confirmSendToKitchen(): Promise<void> {
    // Taken before waiting for a turn, so that what goes out is what the waiter saw, not what was
    // added later.
    const shown = this.order.table();
    this.sendToKitchenConfirmOpen.set(false);
    if (!shown || this.sendingToKitchen()) return;
    try {
      // The answer is taken over within the same turn; a change that waits behind it is then
      // worked out from the marked order.
      await this.order.inTurn(async () => this.order.takeOver(await this.tickets.send(shown)));
    } catch (failure) {
      this.explain(failure, shown);
    }
  }

  private explain(failure: unknown, shown: TableOrder): void {
    const present = presentRecord<TableOrder>(failure);
    if (this.isLeft) {
      this.tickets.tell('kitchenNotSent', shown);
    } else if (present) {
      this.order.takeOver(present);
      this.askAgain({ hasChanged: true });
    } else {
      const text = errorText(failure, this.texts.instant('sendToKitchenFailed'));
      this.notifications.showToast(text, 'critical');
      // Whether the server has marked anything is open here, so the order is read again. A second
      // failure stays silent, as the toast has told the first.
      this.order.read().catch(() => undefined);
    }
  }

  private askAgain({ hasChanged }: { hasChanged: boolean }): void {
    this.hasChanged.set(hasChanged);
    if (this.unsentItemCount() > 0) this.sendToKitchenConfirmOpen.set(true);
    else this.notifications.showToast(this.texts.instant('kitchenHasIt'));
  }
}
