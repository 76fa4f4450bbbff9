/*
 * Loads the gym's figures and lists, and offers what reception can do about a row: unfreeze, check
 * out or write a reminder. A timer and the service's change stream feed one pipeline, whose
 * replies land in `data` and whose failures raise `error`; the two are separate, so old figures
 * can stand beside a failure message. The actions send their requests through one shared
 * `FormSaving` and do not touch `data` themselves: new rows come with the next load.
 */
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { CalendarX, HandCoins, Hourglass, MessageCircle, Plus, Snowflake, UserCheck } from 'lucide';
import { catchError, EMPTY, merge, type Observable, switchMap, tap, timer } from 'rxjs';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { SubscriptionService } from '../../../core/data/subscription.service';
import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { businessModulesTexts } from '../../../core/i18n/business-modules-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { CheckIn, GymDashboard, GymDashboardRow } from '../../../core/records/gym';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { MoneyPipe } from '../../../ui/pipes/money.pipes';
import { StateComponent } from '../../../ui/state/state.component';
import { daysPercent, daysTone, messageText, whatsappLink } from '../gym-rules';
import { VisitComponent } from '../visit.component';
import { GymListComponent } from './gym-list.component';
import { MemberRowComponent } from './member-row.component';

// Runs when the module is loaded, so the texts are registered before an instance asks for them.
addTexts(accountsTexts, businessModulesTexts);

const REFRESH_MS = 60_000;

/**
 * The keys are the kinds that `whatsapp` accepts, and `as const` keeps the values as literal text
 * keys instead of plain strings.
 */
const reminders = {
  expiring: 'gymWaExpiring',
  expired: 'gymWaExpired',
  debt: 'gymWaDebt',
} as const;

/** The gym's day at a glance, and whom to talk to. It stays open at reception and keeps itself fresh. */
@Component({
  selector: 'app-gym-dashboard',
  imports: [
    AmountComponent,
    BannerComponent,
    GymListComponent,
    IconDirective,
    MemberRowComponent,
    MoneyPipe,
    RouterLink,
    StateComponent,
    VisitComponent,
  ],
  templateUrl: './gym-dashboard.component.html',
  styleUrl: './gym-dashboard.component.css',
})
export class GymDashboardComponent {
  protected readonly icons = {
    calendarX: CalendarX,
    handCoins: HandCoins,
    hourglass: Hourglass,
    messageCircle: MessageCircle,
    plus: Plus,
    snowflake: Snowflake,
    userCheck: UserCheck,
  };

  private readonly subscriptions = inject(SubscriptionService);
  private readonly notifications = inject(NotificationService);
  private readonly money = inject(CurrencyService);
  private readonly config = inject(ClientConfigService);
  protected readonly texts = inject(TranslationService);

  private readonly doing = new FormSaving({ inToasts: true });

  protected readonly data = signal<GymDashboard | null>(null);
  protected readonly error = signal(false);

  protected readonly daysTone = daysTone;
  protected readonly daysPercent = daysPercent;

  constructor() {
    // The timer fires at 0 ms and then every 60 seconds; a change in between loads at once and
    // does not move the timer. `switchMap` drops a load still under way, so a slow older reply
    // cannot overwrite a newer one.
    merge(timer(0, REFRESH_MS), this.subscriptions.changes$)
      .pipe(
        switchMap(() => this.load()),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  /** What was there stays until the next answer. */
  private load(): Observable<unknown> {
    return this.subscriptions.dashboard().pipe(
      tap((data) => {
        this.data.set(data);
        // A good answer takes back the message of an earlier failure.
        this.error.set(false);
      }),
      catchError(() => {
        this.error.set(true);
        // Caught inside the inner stream: `EMPTY` just ends this load, while an error let through
        // would end the outer pipeline and the refreshing with it.
        return EMPTY;
      }),
    );
  }

  protected unfreeze({ id }: GymDashboardRow): void {
    this.doing.send(this.subscriptions.unfreeze(id), this.texts.instant('gymActionFailed'), () =>
      this.notifications.showToast(this.texts.instant('gymUnfrozen'), 'info'),
    );
  }

  protected checkOut({ id }: CheckIn): void {
    this.doing.send(this.subscriptions.checkOut(id), this.texts.instant('gymActionFailed'));
  }

  /** A chat that begins with a reminder. */
  protected whatsapp(row: GymDashboardRow, kind: keyof typeof reminders): string | null {
    const message = messageText(this.texts.instant(reminders[kind]), {
      name: row.clientName,
      date: row.endDate,
      amount: this.money.format(row.amountDue),
    });
    // Null when the phone holds no digits. The link base is read at each call, not kept.
    return whatsappLink(row.clientPhone, message, this.config.get().chatLinkBase);
  }

  protected daysLeft({ daysLeft: n }: GymDashboardRow): string {
    return fillText(this.texts.instant('gymDaysLeft'), { n });
  }
}
