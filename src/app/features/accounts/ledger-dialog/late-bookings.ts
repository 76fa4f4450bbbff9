import { Service } from '@angular/core';
import { Subject } from 'rxjs';

/**
 * Tells pages with accounts or invoices of bookings that were answered after the money dialog was closed:
 * what they loaded on closing it may be older.
 */
@Service()
export class LateBookings {
  private readonly booked = new Subject<void>();
  readonly booked$ = this.booked.asObservable();

  tell(): void {
    this.booked.next();
  }
}
