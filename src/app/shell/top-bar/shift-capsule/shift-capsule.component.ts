/*
 * Shows whether a shift is open and, except on Android, offers the one button that fits: open or
 * close. Everything follows from ShiftService's activeShift signal, which sets the dot, the label
 * and the choice of button. A press sets shiftModalMode, which both loads the deferred dialog and
 * tells it what to do; the dialog's closed event sets it back to null.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { Clock } from 'lucide';

import { ShiftService } from '../../../core/data/shift.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { platformKind } from '../../../core/run/run-settings';
import { ComingDialogComponent } from '../../../ui/dialog/coming-dialog.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { SessionLifeService } from '../../session/session-life.service';
import { ShiftModalComponent } from '../../shift/shift-modal.component';

/** Whether the signed-in user has a shift open; the drawer is counted from here. */
@Component({
  selector: 'app-shift-capsule',
  imports: [ComingDialogComponent, IconDirective, ShiftModalComponent],
  host: { class: 'cap cap--shift', 'data-help': 'shift', '[title]': 'label()' },
  template: `
    <span class="dot" [class.tone-ok]="isOpen()"></span>
    <svg [appIcon]="icons.clock" class="i i--s"></svg>
    <span>{{ label() }}</span>
    @if (countsDrawer) {
      <!-- Two buttons: the focus returns to the one that opened a shift, and would then close it. -->
      @if (isOpen()) {
        <button type="button" dir="auto" (click)="openShiftModal('close')">
          {{ texts.instant('closeShift') }}
        </button>
      } @else {
        <button type="button" dir="auto" (click)="openShiftModal('open')">
          {{ texts.instant('openShift') }}
        </button>
      }
    }
    @defer (when shiftModalMode(); prefetch on idle) {
      @if (shiftModalMode(); as mode) {
        <app-shift-modal
          [mode]="mode"
          [shift]="shifts.activeShift()"
          (closed)="shiftModalMode.set(null)"
        />
      }
    } @loading {
      <app-coming-dialog />
    }
  `,
})
export class ShiftCapsuleComponent {
  protected readonly icons = { clock: Clock };

  protected readonly shifts = inject(ShiftService);
  private readonly session = inject(SessionLifeService);
  protected readonly texts = inject(TranslationService);

  /** Phones carry no drawer: their shifts are opened and closed at the shop computer. */
  protected readonly countsDrawer = platformKind() !== 'android';
  /**
   * Only null means that there is no shift; the comparison is strict, so undefined would count as
   * open.
   */
  protected readonly isOpen = computed(() => this.shifts.activeShift() !== null);
  protected readonly label = computed(() =>
    this.texts.instant(this.isOpen() ? 'shiftOpen' : 'noShift'),
  );
  /**
   * A deferred block stays loaded once its condition has been true. The inner check on this signal
   * is therefore what takes the dialog away again when the mode returns to null.
   */
  protected readonly shiftModalMode = signal<'open' | 'close' | null>(null);

  /**
   * The reload is not waited for: the dialog opens at once with the shift known so far, and a
   * newer one reaches it through the binding to activeShift(). Opening a shift skips the reload.
   */
  protected openShiftModal(mode: 'open' | 'close'): void {
    // What the drawer should hold was last told when the shift began.
    if (mode === 'close') this.session.loadActiveShift();
    this.shiftModalMode.set(mode);
  }
}
