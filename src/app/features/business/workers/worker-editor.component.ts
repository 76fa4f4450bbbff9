import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import type { Worker } from '../../../core/records/workers';
import { errorText } from '../../../core/server/error-text';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FormFootComponent } from '../../../ui/dialog/form-foot.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../ui/field/field.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { TextDirective } from '../../../ui/form/text.directive';
import { NumberDirective } from '../../../ui/number/number.directive';
import type { WorkerDesk } from './worker-desk';

/** Words in the server's refusal, and what they mean here. */
const REFUSALS = [
  ['WORKER_NAME_TAKEN', 'wkErrNameTaken'],
  ['WORKER_USER_TAKEN', 'wkErrUserTaken'],
  ['WORKER_RATE_RANGE', 'wkErrRate'],
] as const;

/** A worker with the percentages of what they earn, new or changed. */
@Component({
  selector: 'app-worker-editor',
  imports: [
    BannerComponent,
    DialogComponent,
    FieldComponent,
    FocusSoonDirective,
    FormFootComponent,
    NumberDirective,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './worker-editor.component.html',
  styles: `
    form {
      display: grid;
      gap: 14px;
    }
  `,
})
export class WorkerEditorComponent implements OnInit {
  readonly desk = input.required<WorkerDesk>();
  /** Null for a new one. */
  readonly worker = input.required<Worker | null>();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly saving = new FormSaving();

  protected readonly name = signal('');
  protected readonly serviceRate = signal<number | null>(40);
  protected readonly goodsRate = signal<number | null>(0);
  /** As text, as a choice has it; empty for none. */
  protected readonly userId = signal('');
  protected readonly active = signal(true);

  /** Each login belongs to one active worker at most. */
  protected readonly freeLogins = computed(() => {
    const others = this.desk()
      .activeWorkers()
      .filter(({ id }) => id !== this.worker()?.id);
    return this.desk()
      .logins()
      .filter((login) => !others.some(({ userId }) => userId === login.id));
  });

  ngOnInit(): void {
    const worker = this.worker();
    if (!worker) return;
    this.name.set(worker.name);
    this.serviceRate.set(Number(worker.serviceRate));
    this.goodsRate.set(Number(worker.goodsRate));
    this.active.set(worker.active);
    // Somebody else's by now, it could not be saved again.
    const isTaken = this.desk()
      .activeWorkers()
      .some(({ id, userId }) => id !== worker.id && userId === worker.userId);
    this.userId.set(isTaken ? '' : String(worker.userId ?? ''));
  }

  protected save(): void {
    const name = this.name().trim();
    const rates = { serviceRate: this.serviceRate() ?? 0, goodsRate: this.goodsRate() ?? 0 };
    const areRates = Object.values(rates).every((rate) => rate >= 0 && rate <= 100);
    if (!name || !areRates) {
      this.saving.refuse(this.texts.instant(name ? 'wkErrRate' : 'wkErrName'));
      return;
    }
    const request = {
      name,
      ...rates,
      userId: this.userId() ? Number(this.userId()) : null,
      active: this.active(),
    };
    this.saving.send(
      this.desk().save(this.worker()?.id ?? null, request),
      (error) => {
        const message = errorText(error, '');
        const [, text = 'wkErrSave'] = REFUSALS.find(([word]) => message.includes(word)) ?? [];
        return this.texts.instant(text);
      },
      () => this.closed.emit(),
    );
  }
}
