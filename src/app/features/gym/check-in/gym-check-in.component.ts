/*
 * Runs the reception screen: `search` finds a member, `checkIn` asks the server to admit them, and
 * `last` with `lastMember` keeps the answer on show. These two are set together, and `override`
 * and `openLast` act on that member, not on what is being typed meanwhile. Today's entries are
 * loaded separately; the counts and the filtered list are computed from them.
 */
import {
  afterNextRender,
  Component,
  computed,
  type ElementRef,
  inject,
  Injector,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router, RouterLink } from '@angular/router';
import { Check, IdCard, Search, UserCheck } from 'lucide';

import { SubscriptionService } from '../../../core/data/subscription.service';
import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { businessModulesTexts } from '../../../core/i18n/business-modules-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { CheckIn, CheckInResult, Member, Subscription } from '../../../core/records/gym';
import { mediaQuery } from '../../../core/run/media-query';
import { NewestReply } from '../../../core/server/newest-reply';
import { FormSaving } from '../../../ui/form/form-saving';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { FaceComponent } from '../face.component';
import { statusTone, todayIsoDate } from '../gym-rules';
import { isInside, VisitComponent } from '../visit.component';
import { DoorSearch } from './door-search';
import { VerdictComponent } from './verdict.component';

addTexts(accountsTexts, businessModulesTexts);

/** The desk at the door: find a member, press Enter, and read from afar whether they may come in. */
@Component({
  selector: 'app-gym-check-in',
  imports: [
    FaceComponent,
    IconDirective,
    RouterLink,
    TextDirective,
    VerdictComponent,
    VisitComponent,
  ],
  templateUrl: './gym-check-in.component.html',
  styleUrl: './gym-check-in.component.css',
})
export class GymCheckInComponent {
  protected readonly icons = { check: Check, idCard: IdCard, search: Search, userCheck: UserCheck };

  private readonly subscriptions = inject(SubscriptionService);
  private readonly router = inject(Router);
  private readonly injector = inject(Injector);
  protected readonly texts = inject(TranslationService);
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  /**
   * `DoorSearch` calls `takeUntilDestroyed()` in its constructor, so it has to be created here, in
   * an injection context.
   */
  protected readonly search = new DoorSearch((term) => this.subscriptions.members(term));
  /** A member is being let in. */
  private readonly admitting = new FormSaving({ inToasts: true });
  protected readonly busy = this.admitting.busy;
  protected readonly last = signal<CheckInResult | null>(null);
  protected readonly lastMember = signal<Member | null>(null);

  protected readonly today = signal<readonly CheckIn[]>([]);
  protected readonly todayFilter = signal<'ALL' | 'INSIDE'>('ALL');
  protected readonly admittedToday = computed(
    () => this.today().filter(({ admitted }) => admitted).length,
  );
  protected readonly insideNow = computed(() => this.today().filter(isInside).length);
  /**
   * Whoever was not admitted counts as denied: 3 entries with 2 admitted give 1.
   */
  protected readonly deniedToday = computed(() => this.today().length - this.admittedToday());
  protected readonly visibleToday = computed(() =>
    this.todayFilter() === 'INSIDE' ? this.today().filter(isInside) : this.today(),
  );
  private readonly todayReply = new NewestReply();
  private readonly hasNoMouse = mediaQuery('(hover: none)');

  protected readonly statusTone = statusTone;

  constructor() {
    this.loadToday();
    // Neither `checkIn` nor `checkOut` reloads the list itself; they rely on `changes$` for that.
    this.subscriptions.changes$.pipe(takeUntilDestroyed()).subscribe(() => this.loadToday());
    this.focusSearch();
  }

  /** A failure leaves the list as it was. */
  private loadToday(): void {
    // Loads can overlap when changes follow quickly. Only the reply to the newest is taken, so a
    // slow older one cannot put back an outdated list.
    const isAwaited = this.todayReply.next();
    this.subscriptions.checkInsToday().subscribe({
      next: (entries) => isAwaited() && this.today.set(entries),
      error: () => undefined,
    });
  }

  protected onEnter(event: Event): void {
    event.preventDefault();
    // After a failed search Enter only asks again: `type` marks the search as typing, which makes
    // `first` undefined, so the next line finds nobody and this press lets no one in.
    if (this.search.failed()) this.search.type(this.search.text());
    const member = this.search.first();
    // A key held down goes on firing keydown with `repeat` set; only the first press may check in.
    if (member && !(event as KeyboardEvent).repeat) this.checkIn(member);
  }

  protected checkIn(member: Member, override = false): void {
    // Remembered for when the answer comes: if "rana" is still in the field it is cleared, but
    // "om", typed meanwhile, stays.
    const searched = this.search.text();
    this.admitting.send(
      this.subscriptions.checkIn(member.clientId, override),
      this.texts.instant('gymActionFailed'),
      (result) => {
        this.last.set(result);
        this.lastMember.set(member);
        // The next one may be half typed by now.
        if (this.search.text() === searched) this.search.type('');
        this.focusSearch();
      },
    );
  }

  protected override(): void {
    const member = this.lastMember();
    // Sends a second check-in for the same member, whose answer then replaces the refusal on show.
    if (member) this.checkIn(member, true);
  }

  protected openLast(queryParams = {}): void {
    const member = this.lastMember();
    if (member) void this.router.navigate(['/gym/members', member.clientId], { queryParams });
  }

  protected checkOut({ id }: CheckIn): void {
    // Without an error handler RxJS would rethrow a failure as an uncaught error.
    this.subscriptions.checkOut(id).subscribe({ error: () => undefined });
  }

  protected inToday({ clientId }: Member): boolean {
    // The list may be yesterday's: the page stays open over night.
    const day = todayIsoDate();
    // Times are ISO texts, so '2027-03-21T19:00:00' belongs to the day '2027-03-21'. A member who
    // has left again still counts, a refused one does not.
    return this.today().some(
      (entry) => entry.admitted && entry.clientId === clientId && entry.checkedInAt.startsWith(day),
    );
  }

  protected daysLeft({ status, daysLeft: n }: Subscription): string {
    // For any other status the text is empty, whatever number the subscription carries.
    const isRunning = status === 'ACTIVE' || status === 'GRACE';
    return isRunning ? fillText(this.texts.instant('gymDaysLeft'), { n }) : '';
  }

  /** Ready for the next member. On a phone the keyboard would cover the answer. */
  private focusSearch(): void {
    const focus = () => {
      // Asked when the callback runs, not when it is scheduled, and `field` is read just as late:
      // the required view child would throw if read in the constructor, before the view exists.
      if (!this.hasNoMouse()) this.field().nativeElement.focus();
    };
    // The injector is passed because `checkIn` calls this from a reply, outside any injection
    // context, where `afterNextRender` would throw without one.
    afterNextRender(focus, { injector: this.injector });
  }
}
