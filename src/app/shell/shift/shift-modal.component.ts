import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { CircleCheck, Clock, LockKeyhole } from 'lucide';

import { ShiftService } from '../../core/data/shift.service';
import { fillText } from '../../core/i18n/fill-text';
import { TranslationService } from '../../core/i18n/translation.service';
import { roundTo, signedText } from '../../core/numbers/numbers';
import { takePresent } from '../../core/server/error-text';
import { IconDirective } from '../../ui/icon/icon.directive';
import { PostingSteps } from '../../ui/posting/posting-steps';
import { CurrencyService } from '../../core/money/currency.service';
import type { Shift } from '../../core/records/cash';
import { ConnectionStatusService } from '../../core/server/connection-status.service';
import { BannerComponent } from '../../ui/banner/banner.component';
import { BusyComponent } from '../../ui/busy/busy.component';
import { DialogComponent } from '../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../ui/dialog/focus-soon.directive';
import { type Fact, FactsComponent } from '../../ui/facts/facts.component';
import { FieldComponent } from '../../ui/field/field.component';
import { SubmitDirective } from '../../ui/form/submit.directive';
import { TextDirective } from '../../ui/form/text.directive';
import { NumberDirective } from '../../ui/number/number.directive';

/** Opens or closes a cash shift with the cash counted in the drawer, in the display currency. */
@Component({
  selector: 'app-shift-modal',
  imports: [
    BannerComponent,
    BusyComponent,
    DialogComponent,
    FactsComponent,
    FieldComponent,
    FocusSoonDirective,
    IconDirective,
    NumberDirective,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './shift-modal.component.html',
  styleUrl: './shift-modal.component.css',
})
export class ShiftModalComponent {
  protected readonly icons = { circleCheck: CircleCheck };

  readonly mode = input<'open' | 'close'>('open');
  /** The shift to close. */
  readonly shift = input<Shift | null>(null);
  /** The shift as the server recorded it; null when the dialog was dismissed. */
  readonly closed = output<Shift | null>();

  /** Closed elsewhere meanwhile, it stays: the server then says so. */
  private readonly shiftToClose = linkedSignal<Shift | null, Shift | null>({
    source: this.shift,
    computation: (shift, previous) => shift ?? previous?.value ?? null,
  });

  private readonly shifts = inject(ShiftService);
  private readonly connection = inject(ConnectionStatusService);
  private readonly currency = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);

  protected readonly isClosing = computed(() => this.mode() === 'close');
  protected readonly icon = computed(() => (this.isClosing() ? LockKeyhole : Clock));
  protected readonly currencyLabel = computed(() => this.currency.getModeValue());

  /** In the base currency; follows the server's figure for as long as the dialog is open. */
  private readonly expected = computed(() =>
    this.isClosing() ? (this.shiftToClose()?.expectedCash ?? null) : null,
  );
  /** Undefined until something is typed. */
  private readonly typedCount = signal<number | null | undefined>(undefined);
  /** Counted in the drawer, at the start of the shift or at its end; what is expected stands there first. */
  protected readonly counted = computed(() => {
    const typed = this.typedCount();
    if (typed !== undefined) return typed;
    // Where more was paid out than the shift had, the drawer holds nothing, not less.
    const expected = this.currency.toDisplay(Math.max(this.expected() ?? 0, 0));
    return roundTo(expected, 2);
  });
  protected readonly notes = signal('');
  protected readonly resultShift = signal<Shift | null>(null);
  protected readonly posting = new PostingSteps<Shift>({
    saved: (shift) => this.resultShift.set(shift),
    closed: () => this.closed.emit(this.resultShift()),
    // The difference takes longer to read.
    closeAfterMs: () => (this.isClosing() ? 3000 : 1800),
  });

  /** The server reckons the expected cash without the sales that have not reached it. */
  protected readonly waitingSales = computed(() => {
    const count = this.connection.status().pendingSyncCount;
    return this.isClosing() && count
      ? fillText(this.texts.instant('shiftCloseSalesWaiting'), { count })
      : null;
  });

  protected readonly expectedText = computed(() => {
    const expected = this.expected();
    return expected === null ? null : this.currency.format(expected);
  });

  protected readonly resultFacts = computed<Fact[]>(() => {
    const shift = this.resultShift();
    const money = (amount: number | null | undefined) => this.currency.format(amount ?? 0);
    if (!this.isClosing()) {
      return [{ label: this.texts.instant('startingCash'), value: money(shift?.startingCash) }];
    }
    const difference = shift?.difference ?? 0;
    return [
      { label: this.texts.instant('expectedCash'), value: money(shift?.expectedCash) },
      { label: this.texts.instant('actualCash'), value: money(shift?.actualCash) },
      {
        label: this.texts.instant('difference'),
        value: signedText(difference, money, { minus: '-' }),
        tone: difference < 0 ? 'down' : difference > 0 ? 'care' : 'up',
      },
    ];
  });

  protected count(amount: number | null): void {
    this.typedCount.set(amount);
  }

  protected confirm(): void {
    const notes = this.notes();
    // An emptied field goes out as null; the server says what is missing.
    const cash = this.counted() as number;
    const entry = {
      currencyMode: this.currency.getModeValue(),
      currencyRate: this.currency.getEffectiveRate(),
      ...(notes && { notes }),
    };
    const { posting, shifts } = this;
    if (!this.isClosing()) {
      const request = shifts.openShift({ startingCash: cash, ...entry });
      posting.send(request, this.texts.instant('shiftOpenFailed'));
      return;
    }
    const shift = this.shiftToClose();
    if (!shift) return;
    const counted = { actualCash: cash, shown: shift.expectedCash };
    // Somebody has sold, or changed the rate, while the cash was being counted.
    const request = shifts
      .closeShift(shift.id, { ...counted, ...entry })
      .pipe(takePresent((present: Shift) => this.shiftToClose.set(present)));
    posting.send(request, this.texts.instant('shiftCloseFailed'));
  }

  protected dismiss(): void {
    this.closed.emit(null);
  }
}
