/*
 * Edits a worker's name, two percentages, login and active state, or starts a new worker from the
 * defaults in the signals. An existing worker is handed to the record edit together with a request
 * for the same worker as the server has them now. Saving checks name and rates, sends the fields
 * with the edit's revision through the desk and closes on success, while known refusals get a text
 * of their own. A login held by another active worker is neither offered nor carried over.
 */
import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import type { Worker, WorkerRequest } from '../../../core/records/workers';
import { errorText } from '../../../core/server/error-text';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FormFootComponent } from '../../../ui/dialog/form-foot.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../ui/field/field.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { fieldsForm, RecordEdit } from '../../../ui/form/record-edit';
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
  /**
   * The rates a new worker starts with; an emptied field is null and is sent as 0.
   */
  protected readonly serviceRate = signal<number | null>(40);
  protected readonly goodsRate = signal<number | null>(0);
  /** As text, as a choice has it; empty for none. */
  protected readonly userId = signal('');
  protected readonly active = signal(true);

  /** Each login belongs to one active worker at most. */
  protected readonly freeLogins = computed(() => {
    // The edited worker is left out of the others, so their own login stays on offer. For a new
    // worker the id is undefined and every active worker counts. Logins of inactive workers are
    // free.
    const others = this.desk()
      .activeWorkers()
      .filter(({ id }) => id !== this.worker()?.id);
    return this.desk()
      .logins()
      .filter((login) => !others.some(({ userId }) => userId === login.id));
  });

  private readonly edit = new RecordEdit(
    fieldsForm(
      (worker: Worker) => ({
        name: worker.name,
        serviceRate: Number(worker.serviceRate),
        goodsRate: Number(worker.goodsRate),
        userId: this.freeLogin(worker),
        active: worker.active,
      }),
      {
        name: [this.name, 'wkName'],
        serviceRate: [this.serviceRate, 'wkServiceRate'],
        goodsRate: [this.goodsRate, 'wkGoodsRate'],
        userId: [this.userId, 'wkLogin', (id) => this.loginName(id)],
        active: [this.active, 'wkActive'],
      },
    ),
  );

  ngOnInit(): void {
    const worker = this.worker();
    // The second argument asks for the worker anew, as the row behind the dialog may be old by
    // now. A new worker has nothing to begin from.
    if (worker) this.edit.begin(worker, this.desk().present(worker.id));
  }

  /** Somebody else's by now, it could not be saved again. */
  private freeLogin(worker: Worker): string {
    // Two workers without a login match too, null with null, but that gives the same empty text as
    // the other branch.
    const isTaken = this.desk()
      .activeWorkers()
      .some(({ id, userId }) => id !== worker.id && userId === worker.userId);
    return isTaken ? '' : String(worker.userId ?? '');
  }

  private loginName(userId: string): string {
    // The form holds the id as text, so ids are compared as text. An empty or unknown id reads as
    // no login.
    const login = this.desk()
      .logins()
      .find(({ id }) => String(id) === userId);
    return login?.username ?? this.texts.instant('wkNoLogin');
  }

  protected save(): void {
    const { name, serviceRate, goodsRate } = this.request();
    // Both ends are allowed: 0 and 100 pass, 100.5 is refused.
    const areRates = [serviceRate, goodsRate].every((rate) => rate >= 0 && rate <= 100);
    if (!name || !areRates) {
      // A missing name is told first, even when a rate is wrong too.
      this.saving.refuse(this.texts.instant(name ? 'wkErrRate' : 'wkErrName'));
      return;
    }
    const id = this.worker()?.id ?? null;
    // The request is built again inside the callback, so it holds the fields as they are when the
    // edit calls it, not as they were at the check above.
    this.saving.send(
      this.edit.save((revision) => this.desk().save(id, { ...this.request(), revision })),
      (error) => {
        const message = errorText(error, '');
        // The word may stand anywhere in the message. When none is found, the empty array lets the
        // default text apply.
        const [, text = 'wkErrSave'] = REFUSALS.find(([word]) => message.includes(word)) ?? [];
        return this.texts.instant(text);
      },
      () => this.closed.emit(),
    );
  }

  private request(): WorkerRequest {
    return {
      name: this.name().trim(),
      serviceRate: this.serviceRate() ?? 0,
      goodsRate: this.goodsRate() ?? 0,
      userId: this.userId() ? Number(this.userId()) : null,
      active: this.active(),
    };
  }
}
