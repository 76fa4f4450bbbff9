import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type {
  CheckIn,
  CheckInResult,
  GymDashboard,
  Member,
  MemberDetail,
  MemberFilter,
  MemberProfile,
  PlanRequest,
  SubscriptionPlan,
  SubscriptionRequest,
} from '../records/gym';
import type { Revised } from '../records/server';
import { ApiService } from '../server/api.service';
import { Changes } from './changes';
import { path } from './request';

/** A gym's plans, its members and who comes in. */
@Service()
export class SubscriptionService {
  private readonly api = inject(ApiService);

  private readonly changes = new Changes();
  /** Something of the gym was recorded on this device: what a page shows of it is out of date. */
  readonly changes$ = this.changes.changes$;

  plans(): Observable<SubscriptionPlan[]> {
    return this.api.get('/subscriptions/plans');
  }

  createPlan(plan: PlanRequest): Observable<void> {
    return this.changes.tell(this.api.post('/subscriptions/plans', plan));
  }

  updatePlan(id: number, plan: PlanRequest & Revised): Observable<void> {
    return this.changes.tell(this.api.put(path`/subscriptions/plans/${id}`, plan));
  }

  /** Sells a period: for a new member, or after the one before. */
  create(request: SubscriptionRequest): Observable<void> {
    return this.changes.tell(this.api.post('/subscriptions', request));
  }

  /** `override` goes beyond what the plan allows; only for administrators. */
  freeze(id: number, reason: string, override = false): Observable<void> {
    return this.changes.tell(
      this.api.post(path`/subscriptions/${id}/freeze`, { reason, override }),
    );
  }

  unfreeze(id: number): Observable<void> {
    return this.changes.tell(this.api.post(path`/subscriptions/${id}/unfreeze`, {}));
  }

  cancel(id: number, reason: string): Observable<void> {
    return this.changes.tell(this.api.post(path`/subscriptions/${id}/cancel`, { reason }));
  }

  members(search = '', status: MemberFilter = 'ALL'): Observable<Member[]> {
    return this.api.get(
      path`/subscriptions/members${{ search, status: status === 'ALL' ? null : status }}`,
    );
  }

  member(clientId: number): Observable<MemberDetail> {
    return this.api.get(path`/subscriptions/members/${clientId}`);
  }

  saveProfile(clientId: number, profile: MemberProfile & Revised): Observable<void> {
    return this.changes.tell(
      this.api.put(path`/subscriptions/members/${clientId}/profile`, profile),
    );
  }

  /** `override` lets in whom the door refuses; only for administrators. */
  checkIn(clientId: number, override = false): Observable<CheckInResult> {
    // Nobody comes in twice a day, and the next one in the queue waits for no question about the last.
    return this.changes.tell(
      this.api.post('/subscriptions/check-ins', { clientId, override }, { isNew: false }),
    );
  }

  checkOut(id: number): Observable<void> {
    return this.changes.tell(this.api.post(path`/subscriptions/check-ins/${id}/check-out`, {}));
  }

  checkInsToday(): Observable<CheckIn[]> {
    return this.api.get('/subscriptions/check-ins');
  }

  dashboard(): Observable<GymDashboard> {
    return this.api.get('/subscriptions/dashboard');
  }
}
