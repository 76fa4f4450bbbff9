import { signal } from '@angular/core';

import { utcDay } from '../../../core/days/days';
import type { Day } from '../../../core/records/values';

/**
 * Where a statement ends: today, until somebody chooses another day. On a page that stays open over
 * midnight it would miss what moves afterwards, so whoever reloads the statement catches up first.
 */
export class LastDay {
  private today = utcDay();
  readonly day = signal<Day | ''>(this.today);

  catchUp(): void {
    if (this.day() !== this.today) return;
    this.today = utcDay();
    this.day.set(this.today);
  }
}
