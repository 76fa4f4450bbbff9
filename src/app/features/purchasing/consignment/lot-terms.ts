/*
 * Holds the commission of a consignment lot as signals that form fields write to. `isValid` has to
 * pass before `toRequest` turns them into the terms to send; `record` ties the same signals to
 * stored terms.
 */
import { signal } from '@angular/core';

import type { TextKey } from '../../../core/i18n/dictionary';
import type { CommissionType, ConsignmentTerms } from '../../../core/records/consignment';
import { fieldsForm } from '../../../ui/form/record-edit';

export const commissionTypes = {
  PERCENTAGE: 'consignmentCommissionPercentage',
  FIXED_PER_UNIT: 'consignmentCommissionFixedPerUnit',
  FIXED_TOTAL: 'consignmentCommissionFixedTotal',
} as const satisfies Record<CommissionType, TextKey>;

/** The commission agreed for a lot, while it is typed. */
export class LotTerms {
  /**
   * A plain string, as a select yields one; it is cast back to `CommissionType` on the way out.
   */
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
      commission: [
        this.commissionType,
        'consignmentCommissionType',
        (type, texts) => texts.instant(commissionTypes[type as CommissionType]),
      ],
      commissionValue: [this.commissionValue, 'consignmentCommissionValue'],
      notes: [this.notes, 'notes'],
    },
  );

  isValid(): boolean {
    // An emptied field counts as -1 and fails, while a commission of 0 passes.
    return (this.commissionValue() ?? -1) >= 0;
  }

  toRequest(): ConsignmentTerms {
    // Empty notes are left out of the request altogether, not sent as an empty string.
    return {
      commissionType: this.commissionType() as CommissionType,
      commissionValue: this.commissionValue() ?? 0,
      ...(this.notes() && { notes: this.notes() }),
    };
  }
}
