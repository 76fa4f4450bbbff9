/*
 * Asks for a number of tables next to a sample drawing and hands the answer to the parent through
 * `started`; nothing is saved here. What is typed lands in `countInput`, and `count` derives the
 * parsed number from it. Both the Next button and `startSetup` go by `count`, so they agree on
 * which answers are good enough.
 */
import { Component, computed, inject, output, signal } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { SubmitDirective } from '../../../../ui/form/submit.directive';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { MAX_TABLE_COUNT, parseTableCount } from '../../table-count';
import { TablePlanComponent } from '../../table-plan/table-plan.component';

/** Asks a shop without a floor how many tables it has. */
@Component({
  selector: 'app-first-setup',
  imports: [NumberDirective, SubmitDirective, TablePlanComponent],
  template: `
    <app-table-plan [seats]="4" shape="SQUARE" />
    <h2>{{ texts.instant('tablesCountAsk') }}</h2>
    <p>{{ texts.instant('tablesCountHint') }}</p>
    <form (appSubmit)="startSetup()">
      <span class="input input--lg">
        <input
          placeholder="10"
          min="1"
          [max]="max"
          [attr.aria-label]="texts.instant('tablesCountTitle')"
          [(appNumber)]="countInput"
        />
      </span>
      <button class="btn btn--primary btn--lg" [disabled]="!count()">
        {{ texts.instant('next') }}
      </button>
    </form>
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: 12px;
      max-inline-size: 460px;
      margin: 6vh auto 0;
      padding: 0 16px 32px;
      text-align: center;
    }
    app-table-plan {
      margin-block: 22px;
    }
    p {
      color: var(--text-2);
    }
    form {
      display: flex;
      gap: 10px;
    }
    .input {
      inline-size: 130px;
    }
    .input input[inputmode='decimal'] {
      font-size: var(--text-2xl);
      text-align: center;
    }
  `,
  host: { class: 'tone-ok' },
})
export class FirstSetupComponent {
  protected readonly max = MAX_TABLE_COUNT;
  readonly started = output<number>();

  protected readonly texts = inject(TranslationService);
  protected readonly countInput = signal<number | null>(null);
  /**
   * Holds the parsed number, not the raw input. Null and 0 both count as no answer, because the
   * button and `startSetup` test it for truth.
   */
  protected readonly count = computed(() => parseTableCount(this.countInput()));

  protected startSetup(): void {
    const count = this.count();
    // Keeps null and 0 from reaching the parent, whatever way the form was submitted.
    if (count) this.started.emit(count);
  }
}
