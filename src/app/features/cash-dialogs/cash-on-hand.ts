import { inject, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { catchError, map, of } from 'rxjs';

import { DashboardService } from '../../core/data/dashboard.service';
import type { DashboardStats } from '../../core/records/dashboard';

/** The cash in the safe in each currency; null while it is not known, also when it cannot be had. */
export function cashOnHand(): Signal<DashboardStats['safeBalanceByCurrency'] | null> {
  const balances = inject(DashboardService)
    .getDashboardStats()
    .pipe(
      map((stats) => stats.safeBalanceByCurrency ?? []),
      catchError(() => of(null)),
    );
  return toSignal(balances, { initialValue: null });
}
