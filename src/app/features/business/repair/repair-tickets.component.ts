/*
 * Runs the page of repair tickets: the filtered list, the figures, and the dialogs for taking a
 * device in and for one ticket. It creates one desk and one receipts object, which belong to the
 * page and not to a dialog, so a reply that comes after a dialog has closed still finds them.
 * Loading and changing are left to the desk; what remains here is mostly turning ticket data into
 * text.
 */
import { Component, inject, signal } from '@angular/core';
import { Plus, Printer, Search } from 'lucide';

import { dateText } from '../../../core/days/days';
import { businessModulesTexts } from '../../../core/i18n/business-modules-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import {
  REPAIR_STATUSES,
  type RepairStatus,
  type RepairTicket,
} from '../../../core/records/repairs';
import { namesBeside } from '../../../core/text/direction';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { DayRangeComponent } from '../../../ui/list/day-range/day-range.component';
import { ListFrameComponent } from '../../../ui/list/list-frame/list-frame.component';
import { RepairDesk } from './repair-desk';
import { RepairDetailComponent } from './repair-detail.component';
import { RepairIntakeComponent } from './repair-intake.component';
import { RepairReceipts } from './repair-receipts';
import { statusClass, statusLabel } from './repair-status.component';

// Runs as the module loads, so the texts are there before the component asks for its first one.
addTexts(businessModulesTexts);

/** The devices in the shop: whose they are, how far their repair is, and when they were promised. */
@Component({
  selector: 'app-repair-tickets',
  imports: [
    DayRangeComponent,
    FieldComponent,
    IconDirective,
    ListFrameComponent,
    RepairDetailComponent,
    RepairIntakeComponent,
    TextDirective,
  ],
  templateUrl: './repair-tickets.component.html',
  styleUrls: ['./repair-status.css', './repair-tickets.component.css'],
})
export class RepairTicketsComponent {
  protected readonly icons = { plus: Plus, printer: Printer, search: Search };
  protected readonly statuses = REPAIR_STATUSES;
  /**
   * Each field names a number in the stats reply and each label a text key; as const keeps them as
   * literal types. Three labels reuse the texts of the statuses.
   */
  protected readonly figures = [
    { field: 'totalOpen', label: 'repairStatOpen' },
    { field: 'inProgress', label: 'repairStatus_IN_PROGRESS' },
    { field: 'waitingParts', label: 'repairStatus_WAITING_PARTS' },
    { field: 'ready', label: 'repairStatus_READY' },
    { field: 'overdue', label: 'repairStatOverdue' },
    { field: 'deliveredThisMonth', label: 'repairStatDeliveredThisMonth' },
  ] as const;
  protected readonly statusLabel = statusLabel;
  protected readonly statusClass = statusClass;

  protected readonly texts = inject(TranslationService);
  /**
   * Has to be made in a field or the constructor: the desk calls inject, toSignal and
   * takeUntilDestroyed, which need an injection context and end its subscriptions with this page.
   */
  protected readonly desk = new RepairDesk();
  protected readonly receipts = new RepairReceipts();
  protected readonly showIntake = signal(false);

  constructor() {
    // The first load, with the filters still empty, asks for the list and the figures together.
    this.desk.onFilterChange();
  }

  protected changeRowStatus(ticket: RepairTicket, status: string): void {
    // The value arrives as a plain string and the cast checks nothing, so the choices on offer
    // have to be real statuses.
    this.desk.changeRowStatus(ticket, status as RepairStatus);
  }

  protected deviceSummary({ deviceBrand, deviceModel }: RepairTicket): string {
    return namesBeside(deviceBrand, deviceModel) || '—';
  }

  protected receivedText({ receivedAt }: RepairTicket): string {
    return dateText(receivedAt, 'short');
  }

  protected promisedText({ promisedAt }: RepairTicket): string {
    // Ten characters are the day: 2025-02-12T09:30:00 is cut to 2025-02-12. Without a promised day
    // the dash is passed as the substitute.
    return dateText(promisedAt?.slice(0, 10), 'shortDay', '—');
  }
}
