/*
 * Lists the plans of the gym and opens one dialog for adding or editing them. The list is loaded
 * once on creation and again on each change that the subscription service announces, so the dialog
 * need not hand its result back. One signal decides whether the dialog is open and what it works
 * on.
 */
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Plus } from 'lucide';

import { SubscriptionService } from '../../../core/data/subscription.service';
import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { businessModulesTexts } from '../../../core/i18n/business-modules-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { SubscriptionPlan } from '../../../core/records/gym';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { ListFrameComponent } from '../../../ui/list/list-frame/list-frame.component';
import { WholeList } from '../../../ui/list/whole-list';
import { MoneyPipe } from '../../../ui/pipes/money.pipes';
import { PlanDialogComponent } from './plan-dialog.component';

// Runs when the module is loaded, before any instance of the component can ask for these texts.
addTexts(accountsTexts, businessModulesTexts);

/** What the gym sells: each plan with its length, its price and its rules. */
@Component({
  selector: 'app-gym-plans',
  imports: [AmountComponent, IconDirective, ListFrameComponent, MoneyPipe, PlanDialogComponent],
  templateUrl: './gym-plans.component.html',
  styles: `
    tbody tr {
      cursor: pointer;
    }
    .plan {
      padding: 0;
      border: 0;
      background: none;
      font-weight: var(--bold);
      text-align: start;
      cursor: pointer;
    }
    .lasts {
      white-space: nowrap;
    }
  `,
})
export class GymPlansComponent {
  protected readonly icons = { plus: Plus };

  private readonly subscriptions = inject(SubscriptionService);
  protected readonly texts = inject(TranslationService);

  /**
   * The request is wrapped in a function so that a later load can ask the server anew. The reply
   * is copied into an array of the list's own.
   */
  protected readonly plans = new WholeList(
    () => this.subscriptions.plans(),
    (plans) => [...plans],
  );
  /** What the dialog holds while it is open: a plan to edit, or none for a new one. */
  protected readonly form = signal<{ editing: SubscriptionPlan | null } | null>(null);

  constructor() {
    // The subscription below is made in the constructor because takeUntilDestroyed without an
    // argument needs an injection context.
    this.plans.load();
    // Also from a dialog that was closed before the reply came.
    this.subscriptions.changes$.pipe(takeUntilDestroyed()).subscribe(() => this.plans.load());
  }

  /**
   * The null sits inside an object, since a bare null in the signal means that no dialog is open.
   */
  protected openNew(): void {
    this.form.set({ editing: null });
  }

  protected openEdit(plan: SubscriptionPlan): void {
    this.form.set({ editing: plan });
  }

  /**
   * A plan with 7 days and 1 freeze fills the text with days 7 and times 1; with no days to
   * freeze, maxFreezes is not looked at.
   */
  protected freezing({ freezeDaysAllowed, maxFreezes }: SubscriptionPlan): string {
    if (freezeDaysAllowed <= 0) return '—';
    const places = { days: freezeDaysAllowed, times: maxFreezes };
    return fillText(this.texts.instant('gymSummaryFreeze'), places);
  }
}
