import { inject, Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BehaviorSubject, defer, finalize, type Observable, share, Subject, tap } from 'rxjs';

import type { Shift, ShiftCloseRequest, ShiftDetail, ShiftOpenRequest } from '../records/cash';
import type { PagedResult } from '../records/server';
import { ApiService } from '../server/api.service';
import { deviceStorage } from '../storage/device-storage';
import { parseJson } from '../text/json';
import { path } from './request';

const OPEN_SHIFT_KEY = 'open_shift';

/** Cash shifts, and the one that the signed-in user has open. */
@Service()
export class ShiftService {
  private readonly api = inject(ApiService);

  /** Until the server has answered, the one known last: a question without an answer is no "none". */
  private readonly activeShiftSubject = new BehaviorSubject(remembered());
  readonly activeShift$ = this.activeShiftSubject.asObservable();
  readonly activeShift = toSignal(this.activeShift$, { requireSync: true });

  private readonly changes = new Subject<Shift>();
  /** Each shift as it is opened or closed on this device. */
  readonly changes$ = this.changes.asObservable();

  private asking: { turn: number; reply: Observable<Shift | null> } | null = null;
  private lastAsked = 0;
  private lastTaken = 0;

  /** An empty reply means that none is open. Whoever asks the same meanwhile gets the same reply. */
  loadMyOpenShift(): Observable<Shift | null> {
    return defer(() => {
      if (this.asking?.turn !== this.lastAsked) {
        const request = this.api.get<Shift | null>('/shifts/my/open');
        const reply = this.follow(request, (shift) => shift).pipe(
          finalize(() => (this.asking = null)),
          share(),
        );
        this.asking = { turn: this.lastAsked + 1, reply };
      }
      return this.asking!.reply;
    });
  }

  openShift(body: ShiftOpenRequest): Observable<Shift> {
    const opened = this.follow(this.api.post<Shift>('/shifts/open', body), (shift) => shift);
    return opened.pipe(tap((shift) => this.changes.next(shift)));
  }

  closeShift(id: number, body: ShiftCloseRequest): Observable<Shift> {
    return this.api.post<Shift>(path`/shifts/${id}/close`, body).pipe(
      // Whatever was asked meanwhile: this shift takes no more sales.
      tap(() => this.activeShift()?.id === id && this.clearActiveShift()),
      tap((shift) => this.changes.next(shift)),
    );
  }

  /** Also at sign-out. */
  clearActiveShift(): void {
    this.take(++this.lastAsked, null);
  }

  getMyShifts(): Observable<Shift[]> {
    return this.api.get('/shifts/my');
  }

  getShift(id: number): Observable<Shift> {
    return this.api.get(path`/shifts/${id}`);
  }

  getAllShifts(page = 0, size = 20): Observable<PagedResult<Shift>> {
    return this.api.get(path`/shifts${{ page, size }}`);
  }

  getShiftDetail(id: number): Observable<ShiftDetail> {
    return this.api.get(path`/shifts/${id}/detail`);
  }

  private follow<T>(request: Observable<T>, activeAfter: (reply: T) => Shift | null) {
    return defer(() => {
      const turn = ++this.lastAsked;
      return request.pipe(tap((reply) => this.take(turn, activeAfter(reply))));
    });
  }

  /**
   * A reply that comes after a newer one, or after sign-out, is out of date: sales would be booked
   * into a shift that is closed or belongs to somebody else.
   */
  private take(turn: number, shift: Shift | null): void {
    if (turn < this.lastTaken) return;
    this.lastTaken = turn;
    if (shift) deviceStorage.write(OPEN_SHIFT_KEY, JSON.stringify(shift));
    else deviceStorage.remove(OPEN_SHIFT_KEY);
    this.activeShiftSubject.next(shift);
  }
}

function remembered(): Shift | null {
  return parseJson(deviceStorage.read(OPEN_SHIFT_KEY)) as Shift | null;
}
