/*
 * Asks for a day, has the server charge depreciation up to it, and says in the same dialog how
 * many assets were charged and how much was posted. A submit first turns away a half-typed date,
 * then goes through FormSaving, whose states drive the button and the error banner. The reply is
 * kept in lastRunSummary, and the summary text is computed from it.
 */
import {
  Component,
  computed,
  type ElementRef,
  inject,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { CalendarClock } from 'lucide';

import { FixedAssetService } from '../../../core/data/fixed-asset.service';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { DepreciationRun } from '../../../core/records/fixed-assets';
import type { Day } from '../../../core/records/values';
import { withPatience } from '../../../core/server/patience';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { refusesHalfTypedDay } from '../../../ui/form/half-typed-day';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { TextDirective } from '../../../ui/form/text.directive';

/** Charges all assets up to a day. Stays open to say what that came to. */
@Component({
  selector: 'app-depreciation-run',
  imports: [
    BannerComponent,
    BusyComponent,
    DialogComponent,
    FieldComponent,
    SubmitDirective,
    TextDirective,
  ],
  template: `
    <app-dialog
      closeOnEscape
      holdsScanner
      [icon]="icon"
      [width]="440"
      [heading]="texts.instant('fixedAssetRunDepreciation')"
      (closed)="closed.emit()"
    >
      <form #form id="depreciation-form" (appSubmit)="submitRunDepreciation()">
        <app-banner [tone]="saving.unanswered() ? 'warn' : 'bad'" [text]="saving.error()" />
        <app-field [label]="texts.instant('fixedAssetRunDepreciationAsOf')">
          <span class="input">
            <input type="date" min="1900-01-01" required [(appText)]="asOf" />
          </span>
        </app-field>
        <app-banner tone="ok" [text]="summaryText()" />
      </form>
      <button dialogFoot type="button" class="btn" (click)="closed.emit()">
        {{ texts.instant('close') }}
      </button>
      <button
        dialogFoot
        type="submit"
        form="depreciation-form"
        class="btn btn--primary btn--lg"
        [appBusy]="saving.busy()"
      >
        {{ texts.instant('fixedAssetRunDepreciation') }}
      </button>
    </app-dialog>
  `,
  styles: `
    form {
      display: grid;
      gap: 14px;
    }
  `,
})
export class DepreciationRunComponent {
  /**
   * A model, so that a changed day reaches the parent and is still there when the dialog is opened
   * again.
   */
  readonly asOf = model.required<Day | ''>();
  readonly closed = output();

  private readonly assets = inject(FixedAssetService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = CalendarClock;

  protected readonly saving = new FormSaving();
  /**
   * Null until a run has been answered; each later success takes the place of the one before.
   */
  private readonly lastRunSummary = signal<DepreciationRun | null>(null);
  protected readonly summaryText = computed(() => {
    const run = this.lastRunSummary();
    // Asks whether there was a run, not whether it charged anything: a run over 0 assets still
    // gets its summary.
    if (!run) return '';
    return fillText(this.texts.instant('fixedAssetRunDepreciationSummary'), {
      count: run.assetsCharged,
      total: this.money.format(run.totalPosted),
    });
  });
  /**
   * The element itself is needed: a date input gives an empty value while only a part is typed, so
   * `asOf` cannot tell that from an empty field.
   */
  private readonly form = viewChild.required<ElementRef<HTMLFormElement>>('form');

  protected submitRunDepreciation(): void {
    // Has to come before the sending: a refused day leaves no request behind and the button free.
    if (refusesHalfTypedDay(this.form().nativeElement)) return;
    // Success only fills in the summary and leaves the dialog open. The page hears of the charge
    // from the service, so its list is loaded again even when this dialog was closed before the
    // reply.
    this.saving.send(
      withPatience(this.assets.runDepreciation(this.asOf())),
      this.texts.instant('errorRunningDepreciation'),
      (run) => this.lastRunSummary.set(run),
    );
  }
}
