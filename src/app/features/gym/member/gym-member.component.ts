/*
 * Follows the member id in the route, has `MemberRecord` load that member, and runs the dialogs
 * and actions around the record. The component can outlive one member, so `arrive` clears what
 * belonged to the last one before it opens the next. A `renew` or `pay` in the query is kept as a
 * wish until the record's detail is there, then carried out once. Profile edits go through
 * `savingProfile`, direct actions through `doing`, and the payment dialog waits for its own pair
 * of requests.
 */
import {
  afterNextRender,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  Injector,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { Check, ChevronLeft, HandCoins, IdCard, MessageCircle, RefreshCw } from 'lucide';
import { distinctUntilChanged, forkJoin, map, type Observable, of } from 'rxjs';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { ClientService } from '../../../core/data/client.service';
import { SubscriptionService } from '../../../core/data/subscription.service';
import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { businessModulesTexts } from '../../../core/i18n/business-modules-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import {
  NotificationService,
  type ToastVariant,
} from '../../../core/notifications/notification.service';
import type { Client } from '../../../core/records/accounts';
import type { CheckInResult } from '../../../core/records/gym';
import { SaleService } from '../../../core/sales/sale.service';
import { errorText } from '../../../core/server/error-text';
import { NewestReply } from '../../../core/server/newest-reply';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { formIn, RecordEdit } from '../../../ui/form/record-edit';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { MoneyPipe } from '../../../ui/pipes/money.pipes';
import { StateComponent } from '../../../ui/state/state.component';
import { AccountLedgerComponent } from '../../accounts/ledger-dialog/account-ledger.component';
import { type LinkedInvoice, linkedInvoiceOf } from '../../accounts/ledger-dialog/ledger-money';
import { FaceComponent } from '../face.component';
import { blankMemberProfile } from '../gym-rules';
import { GymSaving } from '../gym-saving';
import { copyOf, memberRefusal, profileFieldNames, profileRequest } from '../members/member-form';
import { MemberDialogComponent } from '../members/member-dialog.component';
import { AboutMemberComponent } from './about-member.component';
import { CurrentSubscriptionComponent } from './current-subscription.component';
import { MemberLogsComponent } from './member-logs.component';
import { MemberRecord } from './member-record';
import { memberChat } from './member-chat';
import { StopDialogComponent } from './stop-dialog.component';
import { SubscribeDialogComponent } from './subscribe-dialog.component';

addTexts(accountsTexts, businessModulesTexts);

/**
 * One signal holds the open one, so two of these cannot be open together. The payment dialog
 * stands apart in `payment`, because it needs loaded data to open.
 */
type MemberDialog = 'subscribe' | 'freeze' | 'cancel' | 'profile';

/** The card of one member: what they have bought, what they owe, and all that is done for them. */
@Component({
  selector: 'app-gym-member',
  imports: [
    AboutMemberComponent,
    AccountLedgerComponent,
    AmountComponent,
    BannerComponent,
    BusyComponent,
    CurrentSubscriptionComponent,
    FaceComponent,
    IconDirective,
    MemberDialogComponent,
    MemberLogsComponent,
    MoneyPipe,
    RouterLink,
    StateComponent,
    StopDialogComponent,
    SubscribeDialogComponent,
  ],
  providers: [MemberRecord],
  templateUrl: './gym-member.component.html',
  styleUrls: ['../gym.css', './gym-member.component.css'],
})
export class GymMemberComponent {
  protected readonly icons = {
    check: Check,
    chevronLeft: ChevronLeft,
    handCoins: HandCoins,
    idCard: IdCard,
    messageCircle: MessageCircle,
    refreshCw: RefreshCw,
  };

  private readonly subscriptions = inject(SubscriptionService);
  private readonly clients = inject(ClientService);
  private readonly sales = inject(SaleService);
  private readonly notifications = inject(NotificationService);
  private readonly money = inject(CurrencyService);
  private readonly config = inject(ClientConfigService);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  protected readonly texts = inject(TranslationService);
  /**
   * Provided by this component, so it lives and ends with the page and is shared with no other
   * one.
   */
  protected readonly record = inject(MemberRecord);

  protected readonly dialog = signal<MemberDialog | null>(null);
  protected readonly profileForm = signal(blankMemberProfile());
  private readonly profileEdit = new RecordEdit({
    ...formIn(this.profileForm, copyOf, profileFieldNames),
    // The same `profileRequest` shapes the body in `saveProfile`, so the edit and the request see
    // the form in one form.
    typed: () => profileRequest(this.profileForm()),
  });
  protected readonly savingProfile = new GymSaving();
  /** One press, one request: a member is not let in twice. */
  private readonly doing = new FormSaving({ inToasts: true });
  protected readonly acting = this.doing.busy;

  /**
   * Null while the dialog is closed. A null `sale` inside means that it opens for the client
   * without a certain sale.
   */
  protected readonly payment = signal<{ client: Client; sale: LinkedInvoice | null } | null>(null);
  protected readonly loadingPayment = signal(false);
  /**
   * Lets `openPay` tell whether its reply is still wanted; `arrive` ends the waiting, so that a
   * reply for the last member does not open a dialog on the next one's page.
   */
  private readonly paymentReply = new NewestReply();

  /** What the page was opened for; done once, as soon as the member is there. */
  private wish: 'renew' | 'pay' | null = null;
  /**
   * `doWish` runs outside an injection context, where `afterNextRender` has to be given an
   * injector.
   */
  private readonly injector = inject(Injector);
  private readonly renewButton = viewChild<ElementRef<HTMLElement>>('renew');
  /**
   * `read` asks for the element itself, also where the reference sits on a component.
   */
  private readonly payButton = viewChild('pay', { read: ElementRef<HTMLElement> });

  /**
   * Null until the member is loaded.
   */
  protected readonly whatsapp = computed(() => {
    const member = this.record.detail()?.member;
    return member
      ? memberChat(member, this.texts, this.money, this.config.get().chatLinkBase)
      : null;
  });
  protected readonly queuedText = computed(() => {
    const start = this.record.queued()?.startDate;
    return start ? fillText(this.texts.instant('gymQueuedFrom'), { start }) : '';
  });

  constructor() {
    // The router keeps this component when just the id in the address changes, so the id is
    // watched, not read once.
    this.route.paramMap
      .pipe(
        map((params) => Number(params.get('id'))),
        distinctUntilChanged(),
        takeUntilDestroyed(),
      )
      .subscribe((id) => this.arrive(id));
    // Tracks `detail` alone: `untracked` keeps signals that `doWish` may read from running the
    // effect again. Later reloads also get here, but by then the wish is gone.
    effect(() => {
      if (this.record.detail()) untracked(() => this.doWish());
    });
  }

  private arrive(clientId: number): void {
    this.dialog.set(null);
    this.payment.set(null);
    this.paymentReply.end();
    this.loadingPayment.set(false);
    const asked = this.route.snapshot.queryParamMap;
    // Set before the record is opened, because the effect on its detail uses it up. With both
    // parameters present, `renew` wins.
    this.wish = asked.get('renew') === '1' ? 'renew' : asked.get('pay') === '1' ? 'pay' : null;
    this.record.open(clientId);
  }

  private doWish(): void {
    const { wish } = this;
    if (!wish) return;
    // Cleared before anything else happens, so that a reload of the record cannot open the dialog
    // a second time.
    this.wish = null;
    // Waits for the render that follows the loaded detail; before that the buttons may not be on
    // the page, and the queries would give undefined.
    afterNextRender(
      () => {
        // Its dialog gives the focus back to the button that opens it here.
        const button = wish === 'renew' ? this.renewButton() : this.payButton();
        button?.nativeElement.focus({ preventScroll: true });
        if (wish === 'renew') this.openSubscribe();
        else this.openPay();
      },
      { injector: this.injector },
    );
    // Going back or reloading must not do it again.
    const clean = { relativeTo: this.route, queryParams: {}, replaceUrl: true };
    // The id stays the same, so `arrive` does not run again and close the dialog just opened.
    void this.router.navigate([], clean);
  }

  protected openSubscribe(): void {
    this.dialog.set('subscribe');
  }

  protected openProfile(): void {
    const profile = this.record.detail()?.profile;
    if (!profile) return;
    // Comes before the form is filled, so that the outcome of an earlier save does not reach this
    // opening.
    this.savingProfile.restart();
    const present = this.subscriptions.member(this.record.clientId());
    // Gets both the profile that the page holds and a request for the one that the server has now.
    this.profileEdit.begin(profile, present.pipe(map((member) => member.profile)));
    this.dialog.set('profile');
  }

  protected saveProfile(): void {
    // Read once, so the request goes to the member who was shown when the button was pressed.
    const id = this.record.clientId();
    // A name of blanks counts as empty and is refused here, without a request.
    if (!this.profileForm().name.trim()) {
      this.savingProfile.refuse(this.texts.instant('gymNameRequired'));
      return;
    }
    // The edit supplies the `revision`, which is sent along with the typed fields.
    const request = this.profileEdit.save((revision) =>
      this.subscriptions.saveProfile(id, { ...profileRequest(this.profileForm()), revision }),
    );
    this.savingProfile.send(request, {
      done: 'gymProfileSaved',
      // Asked after `GymSaving` has dealt with codes that begin with `SUB_`; the form is passed
      // along so that the answer can depend on what was typed.
      refusal: (message) => memberRefusal(message, this.profileForm()),
      saved: () => this.dialog.set(null),
    });
  }

  protected unfreeze(): void {
    const current = this.record.current();
    if (!current) return;
    this.act(this.subscriptions.unfreeze(current.id), () =>
      this.toast(this.texts.instant('gymUnfrozen')),
    );
  }

  protected checkInNow(): void {
    this.act(
      this.subscriptions.checkIn(this.record.clientId()),
      ({ admitted, result }: CheckInResult) => {
        // A reply can be a success and still keep the member out, so `admitted` is looked at
        // first. Admitted with `ALLOWED` is info; admitted with, say, `ALLOWED_DEBT` is a warning.
        const variant = !admitted ? 'critical' : result === 'ALLOWED' ? 'info' : 'warning';
        this.toast(this.texts.translate(`gymResult_${result}`), variant);
      },
    );
  }

  /**
   * Unfreezing and checking in share `doing` through this method, and with it the `acting` state;
   * `done` gets the server's reply.
   */
  private act<Reply>(request: Observable<Reply>, done: (reply: Reply) => void): void {
    this.doing.send(request, this.texts.instant('gymActionFailed'), done);
  }

  /** Opens the money dialog, on the sale of the debt where there is only one. */
  protected openPay(): void {
    // A second press while the first is loading does nothing.
    if (this.loadingPayment()) return;
    const owing = (this.record.detail()?.subscriptions ?? []).filter(
      ({ amountDue, saleId }) => amountDue > 0 && saleId,
    );
    // One debt with a sale gives that sale's id. Two debts, say 10 and 5, give null, as it would
    // be unclear which one is meant.
    const saleId = owing.length === 1 ? owing[0]!.saleId : null;
    const isAwaited = this.paymentReply.next();
    this.loadingPayment.set(true);
    // Emits once, when both have answered; if either fails, the error branch runs and the dialog
    // stays shut. `of(null)` keeps the pair complete when there is no sale to fetch.
    forkJoin([
      this.clients.getClientById(this.record.clientId()),
      saleId ? this.sales.getById(saleId) : of(null),
    ]).subscribe({
      next: ([client, sale]) => {
        // Leaves before `loadingPayment` is touched, since by now it may belong to a newer
        // request.
        if (!isAwaited()) return;
        this.loadingPayment.set(false);
        this.payment.set({ client, sale: sale && linkedInvoiceOf(sale) });
      },
      error: (error: unknown) => {
        if (!isAwaited()) return;
        this.loadingPayment.set(false);
        this.fail(error);
      },
    });
  }

  protected onPaymentClosed({ paymentRecorded }: { paymentRecorded: boolean }): void {
    this.payment.set(null);
    // Closing without a payment leaves the debts as they were, so nothing is loaded again.
    if (paymentRecorded) this.record.load();
  }

  private fail(error: unknown): void {
    // `errorText` is given the general text to fall back on.
    this.toast(errorText(error, this.texts.instant('gymActionFailed')), 'critical');
  }

  private toast(text: string, variant: ToastVariant = 'info'): void {
    this.notifications.showToast(text, variant);
  }
}
