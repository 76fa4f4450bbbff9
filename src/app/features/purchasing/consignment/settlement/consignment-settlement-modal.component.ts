/*
 * Shows the settlement of a consignment lot and finalizes it with the expenses typed in. On start
 * it asks for the lot anew and for a preview of the settlement, independently of each other. While
 * the preview is not final, the net sum follows the expense lines; afterwards the figure of the
 * settlement itself counts. `finalize` checks the lines, sends them with the sum on display, and
 * emits `finalized` from the callback for success.
 */
import {
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  type OnInit,
  output,
  signal,
} from '@angular/core';
import { HandCoins, Plus, Trash2 } from 'lucide';

import { ConsignmentService } from '../../../../core/data/consignment.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { formatQty } from '../../../../core/numbers/numbers';
import type {
  ConsignmentExpense,
  ConsignmentLot,
  ConsignmentSettlement,
} from '../../../../core/records/consignment';
import { takePresent } from '../../../../core/server/error-text';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { FormSaving } from '../../../../ui/form/form-saving';
import { SubmitDirective } from '../../../../ui/form/submit.directive';
import { TextDirective } from '../../../../ui/form/text.directive';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { BaseMoneyPipe } from '../../../../ui/pipes/money.pipes';
import { StateComponent } from '../../../../ui/state/state.component';
import { commissionText, quantitySold } from '../lot-figures';

/**
 * The smallest expense that passes; a line left empty or at 0 does not.
 */
const LEAST_AMOUNT = 0.01;

class ExpenseLine {
  readonly expenseType = signal<string>('LOADING');
  readonly amount = signal<number | null>(null);
  readonly notes = signal('');

  isValid(): boolean {
    return (this.amount() ?? 0) >= LEAST_AMOUNT;
  }

  /**
   * Call it only after `isValid`, since the amount is taken as present. Empty notes are left out.
   */
  toRequest(): ConsignmentExpense {
    return {
      expenseType: this.expenseType() as ConsignmentExpense['expenseType'],
      amount: this.amount()!,
      ...(this.notes() && { notes: this.notes() }),
    };
  }
}

/** What the supplier of a lot gets for what has sold; finalizing credits him with it. */
@Component({
  selector: 'app-consignment-settlement-modal',
  imports: [
    AmountComponent,
    BannerComponent,
    BaseMoneyPipe,
    BusyComponent,
    DialogComponent,
    FocusSoonDirective,
    IconDirective,
    NumberDirective,
    StateComponent,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './consignment-settlement-modal.component.html',
  styleUrls: ['../../sums.css', './consignment-settlement-modal.component.css'],
})
export class ConsignmentSettlementModalComponent implements OnInit {
  protected readonly icons = { handCoins: HandCoins, plus: Plus, trash: Trash2 };

  /**
   * Required, so it cannot be read before Angular has set it; the loading therefore starts in
   * `ngOnInit`, not in a constructor.
   */
  readonly lot = input.required<ConsignmentLot>();
  readonly finalized = output();
  readonly closed = output();

  private readonly consignment = inject(ConsignmentService);
  protected readonly texts = inject(TranslationService);

  /** The list may be from this morning, and the lot has sold since. */
  protected readonly present = linkedSignal(() => this.lot());
  /**
   * Null until the preview has arrived, and still null if loading it failed; `finalize` does
   * nothing then.
   */
  protected readonly preview = signal<ConsignmentSettlement | null>(null);
  /**
   * Concerns the preview alone. The lot is fetched beside it without holding anything up.
   */
  protected readonly loading = signal(true);
  protected readonly expenses = signal<ExpenseLine[]>([]);
  /**
   * Tells that finalizing was tried with the lines as they stand. A new expense line resets it, so
   * that it does not count as wrong before it was typed in.
   */
  protected readonly checked = signal(false);
  /**
   * Carries the failure to load the preview too, not just that of finalizing.
   */
  protected readonly finalizing = new FormSaving();

  protected readonly isFinalized = computed(() => this.preview()?.status === 'FINALIZED');
  /**
   * With gross sales of 100, a commission of 10 and expenses of 5 and one still empty, the result
   * is 85: an empty amount counts as 0.
   */
  protected readonly netPayable = computed(() => {
    const preview = this.preview();
    if (!preview) return 0;
    // A final settlement brings its own net amount. Deducting the lines typed here as well would
    // make the sum differ from what was settled.
    if (this.isFinalized()) return preview.netPayableAmount;
    const totalExpenses = this.expenses().reduce((sum, { amount }) => sum + (amount() ?? 0), 0);
    return preview.grossSalesAmount - preview.commissionAmount - totalExpenses;
  });

  /**
   * An imported function is out of a template's reach unless the class has it as a member.
   */
  protected readonly commissionText = commissionText;
  protected readonly expenseLabels = {
    LOADING: 'consignmentExpenseLoading',
    TRANSPORT: 'consignmentExpenseTransport',
    STORAGE: 'consignmentExpenseStorage',
    OTHER: 'consignmentExpenseOther',
  } as const;
  /**
   * Gives the order of the choices; each needs its entry in `expenseLabels`.
   */
  protected readonly expenseTypes = ['LOADING', 'TRANSPORT', 'STORAGE', 'OTHER'] as const;

  ngOnInit(): void {
    this.loadLot();
    this.loadPreview();
  }

  private loadLot(): void {
    // Uses the id from the input, which stays the same, while `present` takes the fresh answer.
    this.consignment.getLot(this.lot().id).subscribe({
      next: (lot) => this.present.set(lot),
      // A failure is passed over: `present` then keeps the lot it had, at first the one handed in.
      error: () => undefined,
    });
  }

  private loadPreview(): void {
    this.consignment.previewSettlement(this.lot().id).subscribe({
      next: (preview) => {
        this.preview.set(preview);
        this.loading.set(false);
      },
      error: () => {
        this.finalizing.refuse(this.texts.instant('consignmentSettlementLoadFailed'));
        // Ends the loading here too, or a failed preview would leave the dialog waiting for good.
        this.loading.set(false);
      },
    });
  }

  protected soldOf(item: ConsignmentLot['items'][number]): string {
    // Sold over received: 8 received with 5 remaining gives 3 over 8.
    return `${formatQty(quantitySold(item))}/${formatQty(item.quantityReceived)}`;
  }

  protected addExpense(): void {
    this.checked.set(false);
    this.expenses.update((expenses) => [...expenses, new ExpenseLine()]);
  }

  protected removeExpense(line: ExpenseLine): void {
    // Compares by identity, so of two lines with equal contents only the one meant goes.
    this.expenses.update((expenses) => expenses.filter((expense) => expense !== line));
  }

  protected finalize(): void {
    // Without a preview there is no sum to agree to, and a final settlement must not be sent
    // twice.
    if (!this.preview() || this.isFinalized()) return;
    this.checked.set(true);
    // With no expense lines at all `every` is true, so a settlement without expenses goes through.
    if (!this.expenses().every((expense) => expense.isValid())) return;
    // `shown` is the net sum as displayed at this moment, sent along with the expenses it was
    // reckoned from.
    const request = this.consignment.finalizeSettlement(this.lot().id, {
      expenses: this.expenses().map((expense) => expense.toRequest()),
      shown: this.netPayable(),
    });
    this.finalizing.send(
      request.pipe(
        takePresent((preview: ConsignmentSettlement) => {
          // A settlement handed to this callback replaces the preview, and the lot is read again
          // so that the quantities sold belong to the same state as the sums.
          this.preview.set(preview);
          this.loadLot();
        }),
      ),
      this.texts.instant('consignmentSettlementFinalizeFailed'),
      () => this.finalized.emit(),
    );
  }
}
