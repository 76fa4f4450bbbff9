/*
 * Shows the workers' month and opens the dialogs for editing, paying and statements. It creates
 * the desk that holds month, rows and the open statement, and loads it at once. The editor and
 * paying signals say which of those two dialogs is open and for whom, while the statement lives in
 * the desk.
 */
import { Component, inject, signal } from '@angular/core';
import { ChevronLeft, ChevronRight, FileText, HandCoins, Pencil, Plus, Smartphone } from 'lucide';

import { businessModulesTexts } from '../../../core/i18n/business-modules-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { posTexts } from '../../../core/i18n/pos-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { Worker, WorkerCommissionSummary } from '../../../core/records/workers';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { ListFrameComponent } from '../../../ui/list/list-frame/list-frame.component';
import { PayWorkerComponent } from './pay-worker.component';
import { WorkerDesk } from './worker-desk';
import { WorkerEditorComponent } from './worker-editor.component';
import { WorkerStatementComponent } from './worker-statement.component';

// Runs as the module loads, so the texts are there before the page is created.
addTexts(businessModulesTexts, posTexts);

/** What each worker did in a month, what it earned them, and what they are still owed. */
@Component({
  selector: 'app-workers',
  imports: [
    AmountComponent,
    IconDirective,
    ListFrameComponent,
    PayWorkerComponent,
    WorkerEditorComponent,
    WorkerStatementComponent,
  ],
  templateUrl: './workers.component.html',
  styleUrl: './workers.component.css',
})
export class WorkersComponent {
  protected readonly icons = {
    earlier: ChevronLeft,
    later: ChevronRight,
    pay: HandCoins,
    pencil: Pencil,
    phone: Smartphone,
    plus: Plus,
    statement: FileText,
  };
  /**
   * The fields are the keys of what totals returns, kept as literal types by the const assertion.
   */
  protected readonly figures = [
    { field: 'work', label: 'wkKpiWork' },
    { field: 'earned', label: 'wkKpiEarned' },
    { field: 'paid', label: 'wkKpiPaid' },
    { field: 'owed', label: 'wkKpiOwed' },
  ] as const;

  protected readonly texts = inject(TranslationService);
  /**
   * The desk calls inject in its own fields, so it must be created during construction, as here.
   */
  protected readonly desk = new WorkerDesk();
  /** Null in it stands for a new worker. */
  protected readonly editor = signal<{ worker: Worker | null } | null>(null);
  protected readonly paying = signal<WorkerCommissionSummary | null>(null);

  constructor() {
    this.desk.load();
  }

  /**
   * Rows and workers come from separate requests, so a row may be shown before its worker is
   * known; openEdit then does nothing.
   */
  protected worker({ workerId }: WorkerCommissionSummary): Worker | undefined {
    return this.desk.workers().find(({ id }) => id === workerId);
  }

  protected openEdit(row: WorkerCommissionSummary): void {
    const worker = this.worker(row);
    if (worker) this.editor.set({ worker });
  }

  protected payFromStatement(): void {
    // Callable only while a statement is open.
    const { id } = this.desk.statement()!.of.worker;
    // Taking the row from the summary gives the payment its latest loaded balance; without a row
    // no payment opens.
    this.paying.set(this.desk.summary.rows().find(({ workerId }) => workerId === id) ?? null);
  }
}
