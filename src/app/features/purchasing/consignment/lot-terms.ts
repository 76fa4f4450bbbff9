import { signal } from '@angular/core';

import type { CommissionType, ConsignmentTerms } from '../../../core/records/consignment';
import { fieldsForm } from '../../../ui/form/record-edit';

/** The commission agreed for a lot, while it is typed. */
export class LotTerms {
  readonly commissionType = signal<string>('PERCENTAGE');
  readonly commissionValue = signal<number | null>(0);
  readonly notes = signal('');

  /** Of a lot that others may change as well. */
  readonly record = fieldsForm(
    ({ commissionType, commissionValue, notes }: ConsignmentTerms) => ({
      commission: commissionType as string,
      commissionValue,
      notes: notes ?? '',
    }),
    {
      commission: [this.commissionType, 'consignmentCommissionType'],
      commissionValue: [this.commissionValue, 'consignmentCommissionValue'],
      notes: [this.notes, 'notes'],
    },
  );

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
