/*
 * Edits the booking of one table: a name, and optionally a phone, a time and a note. `show` fills
 * the four field signals and `typed` reads them back as one booking, which is the value
 * `RecordEdit` works with. Opening starts from the entry the floor already holds and passes along
 * a fresh reading of it. Saving goes through the floor, which updates its own tables from the
 * reply, while cancelling a booking is left to the parent through an output.
 */
import {
  booleanAttribute,
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  type OnInit,
  output,
  signal,
  viewChild,
} from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import type { Reservation, TableLayoutEntry } from '../../../../core/records/table-orders';
import { asName } from '../../../../core/text/direction';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../../ui/field/field.component';
import { FormSaving } from '../../../../ui/form/form-saving';
import { RecordEdit } from '../../../../ui/form/record-edit';
import { SubmitDirective } from '../../../../ui/form/submit.directive';
import { TextDirective } from '../../../../ui/form/text.directive';
import { type FloorSeat, reservationTime } from '../floor-seats';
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
export class ReservationDialogComponent implements OnInit {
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

  /**
   * Follows the seat as it was handed in, so it does not change while somebody types.
   */
  protected readonly had = computed(() => this.seat().reservation !== null);
  protected readonly reserveName = signal('');
  protected readonly reservePhone = signal('');
  protected readonly reserveTime = signal('');
  protected readonly reserveNote = signal('');
  protected readonly reserveOk = computed(() => this.reserveName().trim() !== '');

  /** One guest's phone is no use under the name of another: all of it counts as one field. */
  private readonly edit = new RecordEdit<TableLayoutEntry, { booking: Reservation | null }>({
    read: ({ reservation }) => ({ booking: reservation }),
    typed: () => ({ booking: this.typed() }),
    // The default stands in for undefined only. A booking of null, meaning that all fields were
    // emptied, is shown as empty and not replaced by the one in the record.
    show: ({ reservation }, { booking = reservation }) => this.show(booking),
    names: { booking: ['tablesReserved', bookingText] },
  });

  ngOnInit(): void {
    const { label, seats, shape, reservation } = this.seat();
    // A table that was never set up or booked may have no entry in the layout. One is then built
    // from the seat, without a revision.
    const entry = this.floor().entryOf(label) ?? { label, seats, shape, reservation };
    this.edit.begin(entry, this.floor().readEntry(label));
  }

  protected saveReservation(): void {
    // The element itself is needed because only the browser knows of a half-filled date; the
    // signal cannot tell it from an empty one.
    const time = this.timeField().nativeElement;
    if (!this.reserveOk()) return;
    // Half a date reads as none, and the guests' time would be lost.
    if (!time.reportValidity()) return;
    // The name was checked above, so `typed()` has at least one value and is not null. The
    // revision from `edit.save` travels with the booking, which lets the server refuse it if the
    // table has changed meanwhile.
    this.saving.send(
      this.edit.save((revision) =>
        this.floor().reserve(this.seat().label, { ...this.typed()!, revision }),
      ),
      this.texts.instant('tableChangeFailed'),
      () => this.closed.emit(),
    );
  }

  private show(booking: Reservation | null): void {
    this.reserveName.set(booking?.name ?? '');
    this.reservePhone.set(booking?.phone ?? '');
    // Cuts the seconds off for the field: "2027-03-14T19:10:00" becomes "2027-03-14T19:10", which
    // is 16 characters. `typed` puts them back.
    this.reserveTime.set(booking?.time?.slice(0, 16) ?? '');
    this.reserveNote.set(booking?.note ?? '');
  }

  /**
   * Blank text becomes null, except for the name, which stays an empty string. A time of exactly
   * 16 characters gets ":00" added, a longer one is kept as it is, and an empty one becomes null.
   */
  private typed(): Reservation | null {
    const time = this.reserveTime();
    const booking = {
      name: this.reserveName().trim(),
      phone: this.reservePhone().trim() || null,
      time: time.length === 16 ? `${time}:00` : time || null,
      note: this.reserveNote().trim() || null,
    };
    // With nothing filled in there is no booking at all. A phone alone still makes one, so that it
    // is not lost from the comparison, though `reserveOk` prevents saving it without a name.
    return Object.values(booking).some(Boolean) ? booking : null;
  }
}

/**
 * Puts a booking on one line. Empty parts are dropped before joining, so a missing phone leaves no
 * doubled dot, and no booking gives an empty string.
 */
const bookingText = (booking: Reservation | null): string =>
  booking
    ? [booking.name, reservationTime(booking), booking.phone, booking.note]
        .filter(Boolean)
        .map((part) => asName(part!))
        .join(' · ')
    : '';
