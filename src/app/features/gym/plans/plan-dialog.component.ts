/*
 * Edits one plan in a dialog, with a live summary and an example end date beside the fields. A
 * single form signal holds what is typed; the handlers change it through one merging method, and
 * the computed texts follow from it. On saving, the form is checked first, then turned into a
 * request that creates or updates the plan, and the dialog closes once that has succeeded. An
 * existing plan is handed over in ngOnInit, while a new one starts from the first template.
 */
import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';
import { map } from 'rxjs';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { SubscriptionService } from '../../../core/data/subscription.service';
import type { TextKey } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { SubscriptionPlan } from '../../../core/records/gym';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FormFootComponent } from '../../../ui/dialog/form-foot.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../ui/field/field.component';
import { formIn, RecordEdit } from '../../../ui/form/record-edit';
import { ScannedTextDirective } from '../../../ui/form/scanned-text.directive';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { TextDirective } from '../../../ui/form/text.directive';
import { NumberDirective } from '../../../ui/number/number.directive';
import { QuantityComponent } from '../../../ui/quantity/quantity.component';
import { GymSaving } from '../gym-saving';
import { todayIsoDate } from '../gym-rules';
import {
  counted,
  exampleEnd,
  formOf,
  PLAN_TEMPLATES,
  planFault,
  planFieldNames,
  type PlanForm,
  planRequest,
  termsOf,
} from './plan-form';

/** The fields that count days, months, visits or times. */
type Counted = 'durationValue' | 'visitLimit' | 'freezeDaysAllowed' | 'maxFreezes' | 'graceDays';

/**
 * Filled in when the visit limit is switched on and there is no number yet, or it is 0.
 */
const DEFAULT_VISITS = 12;
const DEFAULT_FREEZE_DAYS = 7;

/** One plan, new or changed; every rule is explained where it is set. */
@Component({
  selector: 'app-plan-dialog',
  imports: [
    BannerComponent,
    DialogComponent,
    FieldComponent,
    FocusSoonDirective,
    FormFootComponent,
    NumberDirective,
    QuantityComponent,
    ScannedTextDirective,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './plan-dialog.component.html',
  styleUrl: './plan-dialog.component.css',
})
export class PlanDialogComponent implements OnInit {
  /** Null for a new one. */
  readonly editing = input.required<SubscriptionPlan | null>();
  readonly closed = output();

  private readonly subscriptions = inject(SubscriptionService);
  protected readonly texts = inject(TranslationService);
  /**
   * An empty setting falls back to USD.
   */
  protected readonly baseCurrency = inject(ClientConfigService).get().baseCurrency || 'USD';
  protected readonly templates = PLAN_TEMPLATES;
  protected readonly saving = new GymSaving();

  /**
   * Starts as the first template: 1 month, 7 freeze days, 1 freeze, 3 grace days. The initial
   * value reads texts, so that field must be declared above this one, and this one above edit.
   */
  protected readonly form = signal<PlanForm>({
    ...termsOf(PLAN_TEMPLATES[0]!.terms),
    name: this.texts.instant(PLAN_TEMPLATES[0]!.name),
    price: 0,
    active: true,
  });
  private readonly edit = new RecordEdit(formIn(this.form, formOf, planFieldNames));

  /**
   * Recomputed when the form or the language changes. Today's date is no signal, so midnight alone
   * does not refresh it.
   */
  protected readonly exampleEnd = computed(() => {
    const end = exampleEnd(this.form(), todayIsoDate());
    if (!end) return '';
    // The suffix keeps Latin digits in the Arabic date.
    const locale = this.texts.language() === 'ar' ? 'ar-SY-u-nu-latn' : 'en-GB';
    // With a time and no zone the text is read as local midnight. A bare date would be read as UTC
    // and could show the day before, west of Greenwich.
    return new Intl.DateTimeFormat(locale, { dateStyle: 'long' }).format(new Date(`${end}T00:00`));
  });

  /** The rules in a line, as somebody would tell a new member. */
  protected readonly summary = computed(() => {
    const form = this.form();
    const say = (key: TextKey) => this.texts.instant(key);
    // Holds the number of days, or something falsy when freezing is off, empty or 0; all of these
    // read as no freezing.
    const days = form.allowFreeze && form.freezeDaysAllowed;
    return [
      `${form.durationValue ?? ''} ${say(this.unit())}`,
      form.hasVisitLimit && form.visitLimit
        ? `${form.visitLimit} ${say('gymVisitsUnit')}`
        : say('gymSummaryUnlimited'),
      days
        ? fillText(say('gymSummaryFreeze'), { days, times: form.maxFreezes || 1 })
        : say('gymSummaryNoFreeze'),
      form.graceDays
        ? fillText(say('gymSummaryGrace'), { n: form.graceDays })
        : say('gymSummaryNoGrace'),
    ].join(' · ');
  });

  /**
   * A required input cannot be read in the constructor yet, so the plan is taken up here.
   */
  ngOnInit(): void {
    const plan = this.editing();
    if (!plan) return;
    // Asks for the whole list again and picks the plan by id; the result is undefined if the plan
    // is no longer in it.
    const present = this.subscriptions
      .plans()
      .pipe(map((plans) => plans.find(({ id }) => id === plan.id)));
    this.edit.begin(plan, present);
  }

  protected unit(): TextKey {
    return this.form().durationUnit === 'MONTH' ? 'gymUnitMonths' : 'gymUnitDays';
  }

  protected endsOn(date: string): string {
    return fillText(this.texts.instant('gymHelpDuration'), { date });
  }

  /**
   * Makes a new object each time, because the signal would not notice a change inside the old one.
   */
  protected change(change: Partial<PlanForm>): void {
    this.form.update((form) => ({ ...form, ...change }));
  }

  /**
   * The terms contain neither price nor active, so a price typed earlier survives a change of
   * template.
   */
  protected applyTemplate({ name, terms }: (typeof PLAN_TEMPLATES)[number]): void {
    this.change({ ...termsOf(terms), name: this.texts.instant(name) });
  }

  /**
   * Switching off keeps the number for later: 8 stays 8, off and on again. Switching on with an
   * empty field gives 12.
   */
  protected setVisitLimit(hasVisitLimit: boolean): void {
    const visitLimit = this.form().visitLimit || (hasVisitLimit ? DEFAULT_VISITS : null);
    this.change({ hasVisitLimit, visitLimit });
  }

  /**
   * Switching off changes only the flag, as spreading false adds nothing. Switching on replaces an
   * empty or zero number, so 0 days and 0 times become 7 and 1.
   */
  protected setAllowFreeze(allowFreeze: boolean): void {
    const { freezeDaysAllowed, maxFreezes } = this.form();
    this.change({
      allowFreeze,
      ...(allowFreeze && {
        freezeDaysAllowed: freezeDaysAllowed || DEFAULT_FREEZE_DAYS,
        maxFreezes: maxFreezes || 1,
      }),
    });
  }

  /**
   * An empty field counts as 0. With a least of 1, a step down from 1 stays at 1.
   */
  protected step(field: Counted, by: -1 | 1, least: number): void {
    this.change({ [field]: Math.max((this.form()[field] ?? 0) + by, least) });
  }

  protected type(field: Counted, value: number | null): void {
    this.change({ [field]: counted(value) });
  }

  /**
   * A fault is shown in the dialog and nothing is sent.
   */
  protected save(): void {
    const fault = planFault(this.form());
    if (fault) {
      this.saving.refuse(this.texts.instant(fault));
      return;
    }
    const plan = this.editing();
    const request = this.edit.save((revision) => {
      // The revision comes from the edit and travels with the plan's own fields.
      const body = { ...planRequest(this.form()), revision };
      return plan
        ? this.subscriptions.updatePlan(plan.id, body)
        : this.subscriptions.createPlan(body);
    });
    this.saving.send(request, { done: 'gymPlanSaved', saved: () => this.closed.emit() });
  }
}
