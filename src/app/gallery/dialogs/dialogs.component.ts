/*
 * Holds the state behind the dialog samples: which are open, what has been typed into them, and
 * how a refused request looks. Dialogs are opened and closed by name through one shared list,
 * which the template asks with isOpen. The answer to the short dialog runs a simulated server call
 * that fails, moving busy and refusal through the states of a real request. The import sample runs
 * on its own ImportRun object and a timer.
 */
import { Component, signal } from '@angular/core';
import { Clock } from 'lucide';
import { delay, of, switchMap, throwError } from 'rxjs';

import { ImportRun } from '../../ui/import-progress/import-run';
import { PrintBarcodesModalComponent } from '../../printing/labels/print-barcodes-modal.component';
import { BannerComponent } from '../../ui/banner/banner.component';
import { BusyComponent } from '../../ui/busy/busy.component';
import { ConfirmDialogComponent } from '../../ui/confirm/confirm-dialog.component';
import { DialogComponent } from '../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../ui/dialog/focus-soon.directive';
import { ErrorModalComponent } from '../../ui/error-modal/error-modal.component';
import { type Fact, FactsComponent } from '../../ui/facts/facts.component';
import { FieldComponent } from '../../ui/field/field.component';
import { FinderComponent } from '../../ui/list/finder/finder.component';
import { ImportProgressOverlayComponent } from '../../ui/import-progress/import-progress-overlay.component';
import { InlineQuestionComponent } from '../../ui/inline-question/inline-question.component';
import { NumberDirective } from '../../ui/number/number.directive';
import { WizardShellComponent } from '../../ui/wizard/wizard-shell.component';
import { injectSay } from '../say';

/**
 * The names by which the template opens, tests and closes a dialog; as a union, a misspelt name
 * fails to compile.
 */
type Opened = 'shift' | 'short' | 'error' | 'right' | 'wizard' | 'labels';

@Component({
  selector: 'app-gallery-dialogs',
  imports: [
    BannerComponent,
    BusyComponent,
    ConfirmDialogComponent,
    DialogComponent,
    ErrorModalComponent,
    FactsComponent,
    FieldComponent,
    FinderComponent,
    FocusSoonDirective,
    ImportProgressOverlayComponent,
    InlineQuestionComponent,
    NumberDirective,
    PrintBarcodesModalComponent,
    WizardShellComponent,
  ],
  templateUrl: './dialogs.component.html',
  styleUrl: '../gallery-section.css',
})
export class GalleryDialogsComponent {
  protected readonly say = injectSay();
  protected readonly clock = Clock;

  /**
   * A list instead of a single name, so that one dialog can lie over another; names stand in the
   * order of opening.
   */
  private readonly opened = signal<readonly Opened[]>([]);
  protected readonly counted = signal<number | null>(119000);
  protected readonly client = signal('');
  protected readonly busy = signal(false);
  protected readonly refusal = signal('');
  protected readonly asked = signal(false);
  protected readonly report = signal<string | null>(null);
  protected readonly step = signal(0);
  protected readonly importRun = new ImportRun();
  /**
   * Both entries share productId 1 and differ in barcode, a packet and its box, so the id alone
   * does not identify a label.
   */
  protected readonly labels = [
    { productId: 1, name: 'شاي سيلاني 450 غ', barcode: '6210001004128', quantity: 3 },
    { productId: 1, name: 'شاي سيلاني 450 غ — صندوق', barcode: '6210001004999', quantity: 1 },
  ];

  /**
   * A function and not a fixed array, so the texts are built anew at each call and follow the
   * language. The samples include a toned value, one with a line break and one that is null.
   */
  protected readonly facts = (): Fact[] => [
    { label: this.say('المبلغ', 'Amount'), value: '15000 SYP ≈ $1.00' },
    { label: this.say('الفرق', 'Difference'), value: '−$3.80', tone: 'down' },
    { label: this.say('العميل', 'Client'), value: this.say('رنا الحلبي', 'Rana Halabi') },
    { label: this.say('ملاحظات', 'Notes'), value: this.say('سطر أول\nسطر ثانٍ', 'One\nTwo') },
    { label: this.say('المرجع', 'Reference'), value: null },
  ];

  protected isOpen(dialog: Opened): boolean {
    return this.opened().includes(dialog);
  }

  protected open(dialog: Opened): void {
    this.opened.update((opened) => [...opened, dialog]);
  }

  protected close(dialog: Opened): void {
    // Removes every entry of that name, so a dialog opened twice still closes with one call, and
    // the others keep their order.
    this.opened.update((opened) => opened.filter((other) => other !== dialog));
  }

  protected answer(yes: boolean): void {
    // Clears the refusal of an earlier try, so it does not stand beside the new busy state.
    this.refusal.set('');
    if (!yes) {
      this.close('short');
      return;
    }
    this.busy.set(true);
    // RxJS delay holds back values but not errors, so a value is delayed for 1.2 seconds and only
    // then switched to the error. A delayed throwError would fail at once and busy would never be
    // seen.
    const refused = of(0).pipe(
      delay(1200),
      switchMap(() => throwError(() => 0)),
    );
    // The stream never emits a value, so only the error is handled. The dialog stays open with the
    // refusal, and the question can be answered again.
    refused.subscribe({
      error: () => {
        this.busy.set(false);
        this.refusal.set(this.say('الخادم لا يجيب.', 'The server does not answer.'));
      },
    });
  }

  protected startImport(): void {
    this.importRun.start('products-2026-03-07.xlsx');
    // Nothing is imported; the run is simply ended after 3.5 seconds, long enough to see the
    // progress overlay.
    setTimeout(() => this.importRun.end(), 3500);
  }
}
