/*
 * Lists the gym's members by search text and filter, and enrols new ones. Each change of the
 * filter, each pause in typing and each change announced by the subscription service loads the
 * list again, but only a part of the rows is drawn. Enrolling creates the client account first and
 * its profile second, then leads to the member's card to sell a subscription. If the account is
 * refused, the clients are searched for one who has that name or phone already.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router, RouterLink } from '@angular/router';
import { CalendarDays, IdCard, Plus, Search } from 'lucide';
import {
  catchError,
  debounceTime,
  forkJoin,
  map,
  type Observable,
  of,
  Subject,
  switchMap,
} from 'rxjs';

import { ClientService } from '../../../core/data/client.service';
import { SubscriptionService } from '../../../core/data/subscription.service';
import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { businessModulesTexts } from '../../../core/i18n/business-modules-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { Client } from '../../../core/records/accounts';
import {
  type Member,
  MEMBER_FILTERS,
  type MemberFilter,
  type MemberProfile,
} from '../../../core/records/gym';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { SeenDirective } from '../../../ui/layer/seen.directive';
import { ListFrameComponent } from '../../../ui/list/list-frame/list-frame.component';
import { WholeList } from '../../../ui/list/whole-list';
import { MoneyPipe } from '../../../ui/pipes/money.pipes';
import { FaceComponent } from '../face.component';
import { blankMemberProfile, daysPercent, daysTone, statusTone } from '../gym-rules';
import { GymSaving } from '../gym-saving';
import { MemberDialogComponent } from './member-dialog.component';
import { clientRequest, memberRefusal, newMemberFrom, profileRequest } from './member-form';

// Runs as the module is loaded, so the texts are there before the component is made.
addTexts(accountsTexts, businessModulesTexts);

const TYPING_PAUSE_MS = 300;
/** Rows drawn at first, and more each time the list is scrolled to their end. */
const ROWS_AT_ONCE = 60;

/** Everybody who has, or had, a subscription; new members are enrolled here. */
@Component({
  selector: 'app-gym-members',
  imports: [
    AmountComponent,
    FaceComponent,
    IconDirective,
    ListFrameComponent,
    MemberDialogComponent,
    MoneyPipe,
    RouterLink,
    SeenDirective,
    TextDirective,
  ],
  templateUrl: './gym-members.component.html',
  styleUrl: './gym-members.component.css',
})
export class GymMembersComponent {
  protected readonly icons = {
    calendarDays: CalendarDays,
    idCard: IdCard,
    plus: Plus,
    search: Search,
  };

  private readonly subscriptions = inject(SubscriptionService);
  private readonly clients = inject(ClientService);
  private readonly notifications = inject(NotificationService);
  private readonly router = inject(Router);
  protected readonly texts = inject(TranslationService);

  protected readonly filters = MEMBER_FILTERS;
  protected readonly filter = signal<MemberFilter>('ALL');
  protected readonly search = signal('');
  /**
   * Search and filter are read at the moment of loading. Setting either signal does not fetch
   * anything; load has to be called after it.
   */
  protected readonly members = new WholeList(
    () => this.subscriptions.members(this.search().trim(), this.filter()),
    (members) => [...members],
  );

  private readonly scrolledTo = signal(ROWS_AT_ONCE);
  /**
   * All rows are in memory and only the first ones are drawn: 60, then 120, and so on. Going past
   * the end does no harm, as slice stops at the last row.
   */
  protected readonly drawn = computed(() => this.members.rows().slice(0, this.scrolledTo()));

  protected readonly showNew = signal(false);
  protected readonly newMember = signal(blankMemberProfile());
  protected readonly saving = new GymSaving();
  /** The shop's own client who has the name or phone that was entered. */
  protected readonly known = signal<Client | null>(null);

  protected readonly statusTone = statusTone;
  protected readonly daysTone = daysTone;
  protected readonly daysPercent = daysPercent;

  private readonly typed = new Subject<void>();

  constructor() {
    this.members.load();
    // Five keys in quick succession give one load, 300 ms after the last of them.
    this.typed
      .pipe(debounceTime(TYPING_PAUSE_MS), takeUntilDestroyed())
      .subscribe(() => this.members.load());
    this.subscriptions.changes$.pipe(takeUntilDestroyed()).subscribe(() => this.members.load());
  }

  protected setFilter(filter: MemberFilter): void {
    this.filter.set(filter);
    this.members.load();
  }

  protected drawMore(): void {
    this.scrolledTo.update((rows) => rows + ROWS_AT_ONCE);
  }

  protected onSearchInput(): void {
    this.typed.next();
  }

  /**
   * The query tells the card what to open at once, such as the payment or the sale.
   */
  protected open({ clientId }: Member, queryParams = {}): void {
    void this.router.navigate(['/gym/members', clientId], { queryParams });
  }

  protected pay(member: Member): void {
    this.open(member, { pay: 1 });
  }

  protected openNew(): void {
    this.saving.restart();
    this.known.set(null);
    // What was searched for without success becomes the beginning of the new entry. A new object
    // each time also lets findKnown tell this entry from the one before.
    this.newMember.set(newMemberFrom(this.search()));
    this.showNew.set(true);
  }

  protected saveNew(): void {
    const member = this.newMember();
    if (!member.name.trim()) {
      this.saving.refuse(this.texts.instant('gymNameRequired'));
      return;
    }
    // The client found after an earlier refusal may not fit what is entered now.
    this.known.set(null);
    let clientId = 0;
    // The saved callback takes no value, so map puts the id aside as it passes through. It is set
    // by the time afterCreate needs it.
    this.saving.send(this.enrol(member).pipe(map((id) => (clientId = id))), {
      refusal: (message) => memberRefusal(message, member),
      refused: () => this.findKnown(member),
      saved: () => this.afterCreate(clientId),
    });
  }

  /** The account comes first: a member without the other details is one all the same. */
  private enrol(member: MemberProfile): Observable<number> {
    // The profile can only be saved under the id that the new account gets. A failure of
    // createClient passes by the inner catchError and reaches saving as a refusal.
    return this.clients.createClient(clientRequest(member)).pipe(
      switchMap(({ id }) =>
        this.subscriptions.saveProfile(id, profileRequest(member)).pipe(
          catchError(() => {
            // Only a warning: the account exists by now, and reporting a failure would invite a
            // second attempt to create it.
            const text = this.texts.instant('gymProfileSaveFailed');
            this.notifications.showToast(text, 'warning');
            // A value has to come out here, or the map below would never hand on the id.
            return of(null);
          }),
          map(() => id),
        ),
      ),
    );
  }

  /** Whoever has an account already needs no second one to become a member. */
  private findKnown(member: MemberProfile): void {
    // Taken from the request and not from the form, so the comparison uses the name and phone just
    // as they were sent.
    const { name, phoneNumber } = clientRequest(member);
    // Without a phone number the name is searched for twice, which keeps the call the same.
    // forkJoin waits for both searches and gives up if either fails.
    forkJoin([name, phoneNumber ?? name].map((each) => this.clients.searchClients(each))).subscribe(
      {
        next: (found) => {
          // A search may find more than exact matches, so each one is compared again: the name
          // regardless of case, or the phone if there is one.
          const same = (client: Client) =>
            client.name.toLowerCase() === name.toLowerCase() ||
            (!!phoneNumber && client.phoneNumber === phoneNumber);
          // If the dialog was opened anew during the search, newMember holds another object, and
          // this result is dropped.
          if (this.newMember() === member) this.known.set(found.flat().find(same) ?? null);
        },
        // The refusal has been shown already; finding the client is only a help, so a failed
        // search stays silent.
        error: () => undefined,
      },
    );
  }

  private afterCreate(clientId: number): void {
    this.showNew.set(false);
    // The renew in the query opens the sale on the card, as a new member has no subscription yet.
    void this.router.navigate(['/gym/members', clientId], { queryParams: { renew: 1 } });
  }
}
