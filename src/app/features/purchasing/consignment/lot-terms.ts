import { signal } from '@angular/core';

import type { CommissionType, ConsignmentTerms } from '../../../core/records/consignment';

/** The commission agreed for a lot, while it is typed. */
export class LotTerms {
  readonly commissionType = signal<string>('PERCENTAGE');
  readonly commissionValue = signal<number | null>(0);
  readonly notes = signal('');

  fill(terms: ConsignmentTerms): void {
    this.commissionType.set(terms.commissionType);
    this.commissionValue.set(terms.commissionValue);
    this.notes.set(terms.notes ?? '');
  }

  isValid(): boolean {
    return (this.commissionValue() ?? -1) >= 0;
  }

  toRequest(): ConsignmentTerms {
    return {
      commissionType: this.commissionType() as CommissionType,
      commissionValue: this.commissionValue() ?? 0,
      ...(this.notes() && { notes: this.notes() }),
    };
  }
}
