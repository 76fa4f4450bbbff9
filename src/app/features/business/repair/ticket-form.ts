import { signal, untracked, type WritableSignal } from '@angular/core';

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

const TEXTS = [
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
] as const;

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

  constructor(
    private readonly baseCurrency: CurrencyCode,
    ticket?: RepairTicket,
  ) {
    this.currencyMode.set(baseCurrency);
    if (ticket) this.take(ticket);
  }

  /** Shows the ticket; what was changed here since it was as `before` stays as typed. */
  take(ticket: RepairTicket, before?: RepairTicket): void {
    const fill = <T>(field: WritableSignal<T>, read: (from: RepairTicket) => T) => {
      if (!before || String(field()) === String(read(before))) field.set(read(ticket));
    };
    for (const name of TEXTS) fill(this[name], (from) => from[name] ?? '');
    fill(this.accessories, (from) => parseAccessories(from.accessories));
    fill(this.estimatedCost, (from) => from.estimatedCost ?? null);
    fill(this.depositAmount, (from) => from.depositAmount ?? null);
    fill(this.currencyMode, (from) => from.currencyMode ?? this.baseCurrency);
    fill(this.promisedAt, (from) => from.promisedAt?.slice(0, 10) ?? '');
  }

  /** Nothing is typed that closing would lose. */
  isAsIn(ticket?: RepairTicket): boolean {
    // Templates ask, and in them nothing may be set.
    const saved = untracked(() => new TicketForm(this.baseCurrency, ticket));
    return JSON.stringify(this.toRequest()) === JSON.stringify(saved.toRequest());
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
