import { signal } from '@angular/core';

import {
  ACCESSORY_KEYS,
  type AccessoryKey,
  type RepairTicket,
  type RepairTicketRequest,
} from '../../../core/records/repairs';
import type { CurrencyCode } from '../../../core/records/values';

/** The keys in a ticket's accessories text; whatever else it holds is dropped. */
export function parseAccessories(text: string | null | undefined): AccessoryKey[] {
  const pieces = (text ?? '').split(',').map((piece) => piece.trim());
  return ACCESSORY_KEYS.filter((key) => pieces.includes(key));
}

/** A ticket while it is typed. */
export class TicketForm {
  readonly customerName = signal('');
  readonly customerPhone = signal('');
  readonly deviceBrand = signal('');
  readonly deviceModel = signal('');
  readonly deviceSerial = signal('');
  readonly technician = signal('');
  readonly reportedFault = signal('');
  readonly accessories = signal<readonly AccessoryKey[]>([]);
  readonly conditionNotes = signal('');
  readonly estimatedCost = signal<number | null>(null);
  readonly depositAmount = signal<number | null>(null);
  /** Of both amounts. */
  readonly currencyMode = signal<CurrencyCode>('USD');
  readonly promisedAt = signal('');
  readonly diagnosisNotes = signal('');
  readonly workDone = signal('');

  constructor(baseCurrency: CurrencyCode, ticket?: RepairTicket) {
    this.currencyMode.set(ticket?.currencyMode ?? baseCurrency);
    if (!ticket) return;
    for (const field of [
      'customerName',
      'customerPhone',
      'deviceBrand',
      'deviceModel',
      'deviceSerial',
      'technician',
      'reportedFault',
      'conditionNotes',
      'diagnosisNotes',
      'workDone',
    ] as const) {
      this[field].set(ticket[field] ?? '');
    }
    this.accessories.set(parseAccessories(ticket.accessories));
    this.estimatedCost.set(ticket.estimatedCost ?? null);
    this.depositAmount.set(ticket.depositAmount ?? null);
    this.promisedAt.set(ticket.promisedAt?.slice(0, 10) ?? '');
  }

  toggle(key: AccessoryKey): void {
    this.accessories.update((keys) =>
      ACCESSORY_KEYS.filter((each) => keys.includes(each) !== (each === key)),
    );
  }

  isComplete(): boolean {
    return !!this.customerName().trim();
  }

  /** Empty texts are left out. */
  toRequest(): RepairTicketRequest {
    const texts = {
      customerPhone: this.customerPhone(),
      deviceBrand: this.deviceBrand(),
      deviceModel: this.deviceModel(),
      deviceSerial: this.deviceSerial(),
      reportedFault: this.reportedFault(),
      conditionNotes: this.conditionNotes(),
      technician: this.technician(),
      accessories: this.accessories().join(','),
      diagnosisNotes: this.diagnosisNotes(),
      workDone: this.workDone(),
    };
    return {
      customerName: this.customerName().trim(),
      ...Object.fromEntries(Object.entries(texts).filter(([, text]) => text)),
      estimatedCost: this.estimatedCost(),
      depositAmount: this.depositAmount(),
      currencyMode: this.currencyMode(),
      promisedAt: this.promisedAt() || null,
    };
  }
}
