/*
 * Holds a repair ticket as signals while it is typed and turns it into a request. The record
 * description reads a ticket into plain form values and ties each value to its signal and its
 * label key, so isAsIn can compare what is typed with what a ticket reads as. Accessories are one
 * comma-separated text on the ticket and in the request, and a list of known keys in between.
 */
import { signal } from '@angular/core';

import {
  ACCESSORY_KEYS,
  type AccessoryKey,
  type RepairTicket,
  type RepairTicketRequest,
} from '../../../core/records/repairs';
import type { CurrencyCode } from '../../../core/records/values';
import { fieldsForm } from '../../../ui/form/record-edit';

/** The keys in a ticket's accessories text; whatever else it holds is dropped. */
export function parseAccessories(text: string | null | undefined): readonly AccessoryKey[] {
  // Blanks around the commas do not count, and a missing text gives no keys.
  const pieces = (text ?? '').split(',').map((piece) => piece.trim());
  // Going through the known keys, not the pieces, drops duplicates and gives a fixed order, so the
  // same accessories written in another order read alike.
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
  /**
   * Stays in the order of ACCESSORY_KEYS, since both parseAccessories and toggle filter that list.
   */
  readonly accessories = signal<readonly AccessoryKey[]>([]);
  readonly conditionNotes = signal('');
  /**
   * Null means nothing was entered; 0 is an amount.
   */
  readonly estimatedCost = signal<number | null>(null);
  readonly depositAmount = signal<number | null>(null);
  /** Of both amounts. */
  readonly currencyMode = signal<CurrencyCode>('USD');
  /**
   * A day as text, the first ten characters of the ticket's value; empty for none, which is sent
   * as null.
   */
  readonly promisedAt = signal('');
  readonly diagnosisNotes = signal('');
  readonly workDone = signal('');

  /** A ticket that others may change as well. */
  readonly record = fieldsForm(
    (ticket: Partial<RepairTicket>) => ({
      customerName: ticket.customerName ?? '',
      customerPhone: ticket.customerPhone ?? '',
      deviceBrand: ticket.deviceBrand ?? '',
      deviceModel: ticket.deviceModel ?? '',
      deviceSerial: ticket.deviceSerial ?? '',
      technician: ticket.technician ?? '',
      reportedFault: ticket.reportedFault ?? '',
      accessories: parseAccessories(ticket.accessories),
      conditionNotes: ticket.conditionNotes ?? '',
      estimatedCost: ticket.estimatedCost ?? null,
      depositAmount: ticket.depositAmount ?? null,
      currencyMode: ticket.currencyMode ?? this.baseCurrency,
      promisedAt: ticket.promisedAt?.slice(0, 10) ?? '',
      diagnosisNotes: ticket.diagnosisNotes ?? '',
      workDone: ticket.workDone ?? '',
    }),
    {
      customerName: [this.customerName, 'repairFieldCustomerName'],
      customerPhone: [this.customerPhone, 'repairFieldCustomerPhone'],
      deviceBrand: [this.deviceBrand, 'repairFieldDeviceBrand'],
      deviceModel: [this.deviceModel, 'repairFieldDeviceModel'],
      deviceSerial: [this.deviceSerial, 'repairFieldDeviceSerial'],
      technician: [this.technician, 'repairFieldTechnician'],
      reportedFault: [this.reportedFault, 'repairFieldReportedFault'],
      accessories: [
        this.accessories,
        'repairFieldAccessories',
        (keys, texts) => keys.map((key) => texts.instant(`repairAcc_${key}`)),
      ],
      conditionNotes: [this.conditionNotes, 'repairFieldConditionNotes'],
      estimatedCost: [this.estimatedCost, 'repairFieldEstimatedCost'],
      depositAmount: [this.depositAmount, 'repairFieldDepositAmount'],
      currencyMode: [this.currencyMode, 'currency'],
      promisedAt: [this.promisedAt, 'repairFieldPromisedAt'],
      diagnosisNotes: [this.diagnosisNotes, 'repairFieldDiagnosis'],
      workDone: [this.workDone, 'repairFieldWorkDone'],
    },
  );

  constructor(private readonly baseCurrency: CurrencyCode) {
    // A ticket without a currency reads as the base currency. Were the signal left at USD, an
    // untouched form in a shop with another base would differ from an empty ticket in isAsIn.
    this.currencyMode.set(baseCurrency);
  }

  /** Nothing is typed that closing would lose. */
  isAsIn(ticket: Partial<RepairTicket> = {}): boolean {
    // Compared as JSON text, so the order of accessories matters as well as the choice.
    return JSON.stringify(this.record.typed()) === JSON.stringify(this.record.read(ticket));
  }

  /**
   * The inequality acts as an exclusive or: the given key flips and the others stay. Toggling a
   * chosen key removes it, and a new one takes its place in the fixed order, not at the end.
   */
  toggle(key: AccessoryKey): void {
    this.accessories.update((keys) =>
      ACCESSORY_KEYS.filter((each) => keys.includes(each) !== (each === key)),
    );
  }

  isComplete(): boolean {
    // A name of blanks alone is missing, as toRequest trims it to nothing.
    return !!this.customerName().trim();
  }

  /** Empty texts are left out. */
  toRequest(): RepairTicketRequest {
    // These go as typed, untrimmed; the joined accessories are what parseAccessories takes apart
    // again.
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
    // The filter sees only the texts, so both amounts are sent even when null or 0.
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
