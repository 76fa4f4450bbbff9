import {
  booleanAttribute,
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  viewChild,
} from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import type { Reservation } from '../../../../core/records/table-orders';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../../ui/field/field.component';
import { FormSaving } from '../../../../ui/form/form-saving';
import { SubmitDirective } from '../../../../ui/form/submit.directive';
import { TextDirective } from '../../../../ui/form/text.directive';
import type { FloorSeat } from '../floor-seats';
import type { TableFloor } from '../table-floor';

/** Keeps a table for guests who will come. */
@Component({
  selector: 'app-reservation-dialog',
  imports: [
    BannerComponent,
    BusyComponent,
    DialogComponent,
    FieldComponent,
    FocusSoonDirective,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './reservation-dialog.component.html',
  styleUrl: './reservation-dialog.component.css',
})
export class ReservationDialogComponent {
  readonly floor = input.required<TableFloor>();
  /** As it was when the dialog opened. */
  readonly seat = input.required<FloorSeat>();
  /** The next press of "Cancel booking" cancels it. */
  readonly armed = input(false, { transform: booleanAttribute });
  readonly reservationCancelled = output();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly saving = new FormSaving();
  private readonly timeField = viewChild.required<ElementRef<HTMLInputElement>>('timeField');

  protected readonly had = computed(() => this.seat().reservation);
  protected readonly reserveName = linkedSignal(() => this.had()?.name ?? '');
  protected readonly reservePhone = linkedSignal(() => this.had()?.phone ?? '');
  protected readonly reserveTime = linkedSignal(() => this.had()?.time?.slice(0, 16) ?? '');
  protected readonly reserveNote = linkedSignal(() => this.had()?.note ?? '');
  protected readonly reserveOk = computed(() => this.reserveName().trim() !== '');

  protected saveReservation(): void {
    const time = this.timeField().nativeElement;
    if (!this.reserveOk()) return;
    // Half a date reads as none, and the guests' time would be lost.
    if (!time.reportValidity()) return;
    this.saving.send(
      this.floor().reserve(this.seat().label, this.reservation()),
      this.texts.instant('tableChangeFailed'),
      () => this.closed.emit(),
    );
  }

  private reservation(): Reservation {
    const time = this.reserveTime();
    return {
      name: this.reserveName().trim(),
      phone: this.reservePhone().trim() || null,
      time: time.length === 16 ? `${time}:00` : time || null,
      note: this.reserveNote().trim() || null,
    };
  }
}
