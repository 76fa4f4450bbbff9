/*
 * Shows consignment lots in a list filtered by supplier and status, and opens the dialogs that
 * record, show or settle one. The supplier goes along with the request, while the status is
 * applied to the lots that came back. `dialog` and `selectedLot` together say what is open and for
 * which lot; `close` clears both. The list is loaded once at the start and again whenever the
 * service reports a change, so the handlers for finished dialogs just close and show a toast.
 */
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Eye, Plus } from 'lucide';
import { catchError, of } from 'rxjs';

import { ConsignmentService } from '../../../core/data/consignment.service';
import { SupplierService } from '../../../core/data/supplier.service';
import { dateText } from '../../../core/days/days';
import { addTexts } from '../../../core/i18n/dictionary';
import { purchasingTexts } from '../../../core/i18n/purchasing-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { Supplier } from '../../../core/records/accounts';
import type { ConsignmentLot } from '../../../core/records/consignment';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { ListFrameComponent } from '../../../ui/list/list-frame/list-frame.component';
import { WholeList } from '../../../ui/list/whole-list';
import { ConsignmentLotDetailModalComponent } from './lot-detail/consignment-lot-detail-modal.component';
import { commissionText, quantitySoldFraction } from './lot-figures';
import { ConsignmentLotModalComponent } from './lot/consignment-lot-modal.component';
import { LotStatusComponent } from './lot-status.component';
import { ConsignmentSettlementModalComponent } from './settlement/consignment-settlement-modal.component';

addTexts(purchasingTexts);

/** What suppliers have left to be sold on commission, how far it has sold, and its settlement. */
@Component({
  selector: 'app-consignment',
  imports: [
    ConsignmentLotDetailModalComponent,
    ConsignmentLotModalComponent,
    ConsignmentSettlementModalComponent,
    FieldComponent,
    IconDirective,
    ListFrameComponent,
    LotStatusComponent,
    TextDirective,
  ],
  templateUrl: './consignment.component.html',
  styleUrl: './consignment.component.css',
})
export class ConsignmentComponent {
  protected readonly icons = { eye: Eye, plus: Plus };

  private readonly consignment = inject(ConsignmentService);
  private readonly notifications = inject(NotificationService);
  protected readonly texts = inject(TranslationService);

  /**
   * A failed request leaves the filter without suppliers. Uncaught, the error would be thrown
   * wherever this signal is read, and the page with it.
   */
  protected readonly suppliers = toSignal(
    inject(SupplierService)
      .getAll()
      .pipe(catchError(() => of<Supplier[]>([]))),
    { initialValue: [] },
  );
  /**
   * An empty string stands for all suppliers and is sent as null; otherwise it holds the id as
   * text, turned into a number for the request.
   */
  protected readonly supplierFilter = signal('');
  protected readonly statusFilter = signal('OPEN');

  /**
   * The type is written out because the second function reads `list` inside its own initializer,
   * where TypeScript could not infer it.
   */
  protected readonly list: WholeList<ConsignmentLot> = new WholeList<ConsignmentLot>(
    () => this.consignment.getLots(this.supplierFilter() ? Number(this.supplierFilter()) : null),
    (lots) => {
      // What was loaded before may be another supplier's.
      if (this.list.failure()) return [];
      // 'ALL' lets every lot through; other values must equal the lot's status exactly. With
      // 'OPEN' at the start, settled lots are hidden at first.
      const status = this.statusFilter();
      return lots.filter((lot) => status === 'ALL' || lot.status === status);
    },
  );

  /**
   * One value for all three, so two dialogs can't be open at once. Null means none.
   */
  protected readonly dialog = signal<'lot' | 'detail' | 'settlement' | null>(null);
  /**
   * Set for 'detail' and 'settlement'. It stays null for 'lot', which is opened without one.
   */
  protected readonly selectedLot = signal<ConsignmentLot | null>(null);

  protected readonly commissionText = commissionText;
  protected readonly quantitySoldFraction = quantitySoldFraction;

  constructor() {
    this.list.load();
    // `takeUntilDestroyed` without an argument works only in an injection context, so this
    // subscription belongs in the constructor.
    this.consignment.changes$.pipe(takeUntilDestroyed()).subscribe(() => this.list.load());
  }

  protected openLotModal(): void {
    this.dialog.set('lot');
  }

  protected openDetail(lot: ConsignmentLot): void {
    this.selectedLot.set(lot);
    this.dialog.set('detail');
  }

  protected openSettlement(lot: ConsignmentLot): void {
    this.selectedLot.set(lot);
    this.dialog.set('settlement');
  }

  protected close(): void {
    this.dialog.set(null);
    this.selectedLot.set(null);
  }

  protected onLotSaved(): void {
    // No reload here: that comes by way of `changes$`, and a second one would ask for the same
    // list twice.
    this.close();
    this.notifications.showToast(this.texts.instant('consignmentLotSavedToast'), 'info');
  }

  protected onSettlementFinalized(): void {
    this.close();
    this.notifications.showToast(this.texts.instant('consignmentSettlementFinalizedToast'), 'info');
  }

  protected formatDate(lot: ConsignmentLot): string {
    return dateText(lot.receivedDate, 'date', '-');
  }
}
