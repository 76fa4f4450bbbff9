/*
 * Turns a plan, a first day, an amount and notes into one request to create a subscription. The
 * plans are asked for when the dialog is made, and offer selects one of them; the period, the debt
 * left and the permission to save then follow from the signals. Currency, rate and today stay as
 * they were at opening, while the member follows the record except when a sale is without an
 * answer. saveSubscribe goes through fault, then the date field, then sends; success closes the
 * dialog, and a refusal loads the member again.
 */
import {
  Component,
  computed,
  type ElementRef,
  inject,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';

import { ShiftService } from '../../../core/data/shift.service';
import { SubscriptionService } from '../../../core/data/subscription.service';
import { addDays, periodEnd } from '../../../core/days/calendar';
import type { TextKey } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { convert } from '../../../core/money/conversion';
import { CurrencyService } from '../../../core/money/currency.service';
import { roundTo } from '../../../core/numbers/numbers';
import type { MemberDetail, Subscription, SubscriptionPlan } from '../../../core/records/gym';
import type { Day } from '../../../core/records/values';
import { takePresent } from '../../../core/server/error-text';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FormFootComponent } from '../../../ui/dialog/form-foot.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { refusesHalfTypedDay } from '../../../ui/form/half-typed-day';
import { ScannedTextDirective } from '../../../ui/form/scanned-text.directive';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { TextDirective } from '../../../ui/form/text.directive';
import { NumberDirective } from '../../../ui/number/number.directive';
import { todayIsoDate } from '../gym-rules';
import { GymSaving } from '../gym-saving';
import { MemberRecord, queuedOf } from './member-record';
import { autoStartDate, renewBlock } from './renewal';

/**
 * 'auto' sends no day and leaves it to the server, 'previousEnd' goes on from the old end even if
 * that is long past, and 'custom' sends the day that was entered.
 */
type StartOption = 'auto' | 'previousEnd' | 'custom';

/** Sells the member a subscription, the first one or the next. What is not paid now is owed. */
@Component({
  selector: 'app-subscribe-dialog',
  imports: [
    AmountComponent,
    BannerComponent,
    DialogComponent,
    FieldComponent,
    FormFootComponent,
    NumberDirective,
    RouterLink,
    ScannedTextDirective,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './subscribe-dialog.component.html',
  styleUrl: './subscribe-dialog.component.css',
})
export class SubscribeDialogComponent {
  readonly closed = output();

  private readonly subscriptions = inject(SubscriptionService);
  private readonly shifts = inject(ShiftService);
  private readonly currency = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  protected readonly record = inject(MemberRecord);
  private readonly form = viewChild.required<ElementRef<HTMLFormElement>>('form');

  /** As they were when the dialog opened: the amount that is typed belongs to them. */
  protected readonly mode = this.currency.getModeValue();
  /**
   * Plain copies and not signals: a rate that goes from 140 to 150 while the dialog is open leaves
   * a price of 30 at 4200. This one converts the prices; the effective rate is what the request
   * carries.
   */
  private readonly rate = this.currency.getRateValue();
  private readonly effectiveRate = this.currency.getEffectiveRate();
  /**
   * Has to stand above customStart, whose first value reads it.
   */
  private readonly today = todayIsoDate();

  protected readonly plans = signal<readonly SubscriptionPlan[]>([]);
  protected readonly plansLoaded = signal(false);
  protected readonly selectedPlan = signal<SubscriptionPlan | null>(null);
  protected readonly startOption = signal<StartOption>('auto');
  protected readonly customStart = signal(this.today);
  /**
   * Null is an empty field and counts as 0, in the debt left as well as in the request.
   */
  protected readonly paidDisplay = signal<number | null>(null);
  protected readonly notes = signal('');
  protected readonly confirmActive = signal(false);
  protected readonly saving = new GymSaving();

  /**
   * Without an answer the member stays as before the sale, which may be in the books by now: only the
   * same entry, sent again, is booked once.
   */
  private readonly detail = linkedSignal<
    { detail: MemberDetail | null; isUnknown: boolean },
    MemberDetail | null
  >({
    source: () => ({ detail: this.record.detail(), isUnknown: this.saving.unanswered() }),
    // Suppose a first sale gets no answer and the reload shows an ACTIVE subscription. The value
    // from before is kept, so renewingEarly stays false and the repeated request has the same
    // body. Once the outcome is known, the newest detail comes through.
    computation: ({ detail, isUnknown }, before) => (isUnknown && before ? before.value : detail),
  });
  protected readonly current = computed(() => this.detail()?.member.current ?? null);
  protected readonly renewBlock = computed(() =>
    renewBlock(this.current(), queuedOf(this.detail())),
  );
  /**
   * GRACE is not early and needs no confirmation, although autoStartDate may still start after its
   * end.
   */
  protected readonly renewingEarly = computed(() => this.current()?.status === 'ACTIVE');
  /**
   * Days are written year first, so comparing them as text puts them in order. One that ends today
   * has not ended yet.
   */
  protected readonly previousEnded = computed(() => {
    const current = this.current();
    return !!current && current.endDate < this.today;
  });
  /** What the member gets, to be said before it is paid for; it may even be over by now. */
  protected readonly period = computed(() => {
    const plan = this.selectedPlan();
    const start = this.firstDay();
    // Nothing is promised while the plan or the day is missing, or while a frozen or queued
    // subscription blocks the sale.
    if (!plan || !start || this.renewBlock()) return null;
    const end = periodEnd(start, plan);
    return { start, end, isOver: end < this.today };
  });
  protected readonly remainingDisplay = computed(() => {
    const plan = this.selectedPlan();
    if (!plan) return 0;
    // 4200 less 4000 leaves 200; paying 4500 leaves 0 and not -300. Rounding takes away the crumbs
    // of decimal fractions, as in 0.3 - 0.1.
    return Math.max(roundTo(this.priceDisplay(plan) - (this.paidDisplay() ?? 0), 2), 0);
  });
  /**
   * Price and amount are not looked at here; fault refuses those on saving and says why.
   */
  protected readonly canSave = computed(
    () =>
      !!this.selectedPlan() &&
      !this.renewBlock() &&
      (!this.renewingEarly() || this.confirmActive()),
  );

  private hasTypedAmount = false;

  constructor() {
    this.subscriptions
      .plans()
      .pipe(takeUntilDestroyed())
      .subscribe({
        // Plans that are no longer active are not offered, not even the one the member has now.
        next: (plans) => this.offer(plans.filter(({ active }) => active)),
        error: () => this.saving.refuse(this.texts.instant('gymLoadFailed')),
      });
  }

  /** The plan that the member has is the likeliest; an amount that was typed meanwhile stays. */
  private offer(plans: SubscriptionPlan[]): void {
    this.plans.set(plans);
    this.plansLoaded.set(true);
    // If the member's plan is not among those offered, the first one is taken; with no plans at
    // all the selection is null.
    const likely = plans.find(({ id }) => id === this.current()?.planId) ?? plans[0] ?? null;
    this.selectedPlan.set(likely);
    if (likely && !this.hasTypedAmount) this.paidDisplay.set(this.priceDisplay(likely));
  }

  /**
   * Here the price replaces even a typed amount, as that was meant for the plan chosen before.
   */
  protected selectPlan(plan: SubscriptionPlan): void {
    this.selectedPlan.set(plan);
    this.paidDisplay.set(this.priceDisplay(plan));
  }

  /** It costs something else by now. */
  private reprice(plan: SubscriptionPlan): void {
    // Exchanged in the list as well as in the selection, so both show the new price. The amount
    // paid is set to it too.
    this.plans.update((plans) => plans.map((each) => (each.id === plan.id ? plan : each)));
    this.selectPlan(plan);
  }

  protected typePaid(amount: number | null): void {
    // Emptying the field counts as typing too, so plans that come later do not fill it again.
    this.hasTypedAmount = true;
    this.paidDisplay.set(amount);
  }

  /** None while the date is half typed. */
  private firstDay(): Day | '' {
    const current = this.current();
    const option = this.startOption();
    if (option === 'custom') return this.customStart();
    // Without a current subscription there is no old end to go on from, and 'previousEnd' gives
    // the same day as 'auto'. With an end on 2027-01-31 it gives 2027-02-01.
    return option === 'previousEnd' && current
      ? addDays(current.endDate, 1)
      : autoStartDate(current, this.today);
  }

  private priceDisplay({ price }: SubscriptionPlan): number {
    return roundTo(convert(price, this.currency.getBaseCurrency(), this.mode, this.rate), 2);
  }

  protected priceText(plan: SubscriptionPlan): string {
    return this.amountText(this.priceDisplay(plan));
  }

  protected amountText(amount: number): string {
    return this.currency.formatInCurrency(amount, this.mode);
  }

  protected fill(key: TextKey, subscription: Subscription | null): string {
    const text = this.texts.instant(key);
    // Returned as it is, with its placeholders unfilled.
    if (!subscription) return text;
    const { planName: plan, startDate: start, endDate: end, daysLeft: n } = subscription;
    return fillText(text, { plan, start, end, n });
  }

  protected earlyText(): string {
    const current = this.current();
    const start = autoStartDate(current, this.today);
    const begins = fillText(this.texts.instant('gymRenewActiveStart'), { start });
    const runs = this.fill('gymRenewActiveText', current);
    // The sentence about the first day holds only if the day is left to the server's own rule.
    return this.startOption() === 'auto' ? `${runs}\n${begins}` : runs;
  }

  protected saveSubscribe(): void {
    const fault = this.fault();
    if (fault) {
      this.saving.refuse(fault);
      return;
    }
    // A half typed day reaches customStart as an empty text, so the form element itself is asked.
    // Without this stop the request would go out with no proper day.
    if (refusesHalfTypedDay(this.form().nativeElement)) return;
    const startOption = this.startOption();
    const notes = this.notes().trim();
    // Never null here: without a plan, fault has already given a text.
    const plan = this.selectedPlan()!;
    // paidAmount is in the currency of the dialog and shown in the base currency, for example 4000
    // SYP beside 30. Empty notes are left out altogether; confirmActive can simply be true, since
    // fault lets no early renewal through without the tick.
    const request = this.subscriptions.create({
      clientId: this.record.clientId(),
      planId: plan.id,
      shown: plan.price,
      startDate: startOption === 'custom' ? this.customStart() : null,
      fromPreviousEnd: startOption === 'previousEnd',
      paidAmount: this.paidDisplay() ?? 0,
      currencyMode: this.mode,
      currencyRate: this.effectiveRate,
      shiftId: this.shifts.activeShift()?.id ?? null,
      ...(notes && { notes }),
      ...(this.renewingEarly() && { confirmActive: true }),
    });
    // If the reply brings the plan as it is now, its price is taken over, and the next press sells
    // at that price.
    this.saving.send(request.pipe(takePresent((now: SubscriptionPlan) => this.reprice(now))), {
      done: 'gymSubscriptionSaved',
      saved: () => this.closed.emit(),
      refused: () => this.record.load(),
    });
  }

  /** What is missing before anything can be sold. */
  private fault(): string {
    // The order decides which reason is given: a block comes first, as no other entry could lift
    // it.
    const plan = this.selectedPlan();
    const block = this.renewBlock();
    if (block) return this.fill(block.key, block.by);
    const say = (key: TextKey) => this.texts.instant(key);
    if (this.renewingEarly() && !this.confirmActive()) return say('gymErr_SUB_ACTIVE_CONFIRM');
    if (!plan) return say('gymPickPlan');
    // Written as a negation so that a price which is not a number is refused together with zero
    // and less.
    if (!(Number(plan.price) > 0)) return say('gymPlanNoPrice');
    // Zero or an empty field passes: the whole price is then owed.
    return (this.paidDisplay() ?? 0) < 0 ? say('gymInvalidAmount') : '';
  }
}
