/*
 * Collects a supplier, commission terms and one or more product lines, then creates a consignment
 * lot from them. Suppliers and goods start loading as the dialog is created. The terms live in a
 * `LotTerms` and each product in its own `LotLine`; both check themselves and build their own part
 * of the request. `submit` goes on only when all parts are valid, and `saved` is emitted from the
 * callback given to `FormSaving`.
 */
import {
  afterNextRender,
  Component,
  ElementRef,
  inject,
  Injector,
  output,
  signal,
  viewChildren,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { PackagePlus, Plus, Trash2 } from 'lucide';
import { catchError, of } from 'rxjs';

import { ConsignmentService } from '../../../../core/data/consignment.service';
import { SupplierService } from '../../../../core/data/supplier.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import type { Supplier } from '../../../../core/records/accounts';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { FormFootComponent } from '../../../../ui/dialog/form-foot.component';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../../ui/field/field.component';
import { FormSaving } from '../../../../ui/form/form-saving';
import { SubmitDirective } from '../../../../ui/form/submit.directive';
import { TextDirective } from '../../../../ui/form/text.directive';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { FinderComponent } from '../../../../ui/list/finder/finder.component';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { NotesFieldComponent } from '../../../../ui/posting/notes-field.component';
import { ProductRowComponent } from '../../../../ui/product-row/product-row.component';
import { GoodsFailureComponent } from '../../goods-failure.component';
import { PurchaseGoods } from '../../purchase-goods.service';
import { LotTerms } from '../lot-terms';
import { LotTermsComponent } from '../lot-terms.component';
import { LotLine } from './lot-line';

/** Records goods that a supplier leaves to be sold on commission. */
@Component({
  selector: 'app-consignment-lot-modal',
  imports: [
    BannerComponent,
    DialogComponent,
    FieldComponent,
    FinderComponent,
    FocusSoonDirective,
    FormFootComponent,
    GoodsFailureComponent,
    IconDirective,
    LotTermsComponent,
    NotesFieldComponent,
    NumberDirective,
    ProductRowComponent,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './consignment-lot-modal.component.html',
  styleUrl: './consignment-lot-modal.component.css',
})
export class ConsignmentLotModalComponent {
  protected readonly icons = { packagePlus: PackagePlus, plus: Plus, trash: Trash2 };

  readonly saved = output();
  readonly closed = output();

  private readonly consignment = inject(ConsignmentService);
  protected readonly goods = inject(PurchaseGoods);
  protected readonly texts = inject(TranslationService);
  /**
   * Kept for `afterNextRender` in `addItem`, which runs on a click, outside any injection context.
   */
  private readonly injector = inject(Injector);

  /** Undefined while they load. */
  protected readonly suppliers = toSignal(
    inject(SupplierService)
      .getAll()
      .pipe(catchError(() => of<Supplier[]>([]))),
  );
  /**
   * A string, as the choice in a form yields; empty means none chosen. It becomes a number only in
   * `submit`.
   */
  protected readonly supplierId = signal('');
  protected readonly supplierLeft = signal(false);
  protected readonly terms = new LotTerms();
  /**
   * Starts with one empty line, and `removeItem` keeps the list from falling below one.
   */
  protected readonly items = signal([new LotLine()]);
  protected readonly saving = new FormSaving();

  /**
   * Reads the host elements of the finders, not their instances, so that `addItem` can reach the
   * input inside.
   */
  private readonly finders = viewChildren<unknown, ElementRef<HTMLElement>>(FinderComponent, {
    read: ElementRef,
  });

  constructor() {
    void this.goods.load();
  }

  /** An empty list must not look as if the shop had no such goods. */
  protected whyNoGoods(): string {
    // A failed load and one still under way get different texts.
    const { failed } = this.goods;
    return failed()
      ? this.texts.instant('failedToLoadProducts')
      : this.texts.instant('loading') + '…';
  }

  protected addItem(): void {
    this.items.update((items) => [...items, new LotLine()]);
    // The finder of the new line exists only after the next render, so the focus has to wait for
    // it. The new line is the last, hence `at(-1)`.
    afterNextRender(() => this.finders().at(-1)?.nativeElement.querySelector('input')?.focus(), {
      injector: this.injector,
    });
  }

  protected removeItem(line: LotLine): void {
    // Lines are told apart by identity, so two lines with the same product are still separate. The
    // last remaining line stays.
    this.items.update((items) =>
      items.length > 1 ? items.filter((item) => item !== line) : items,
    );
  }

  protected isValid(): boolean {
    // Every line counts, so a line left empty blocks saving until it is filled or removed.
    return !!this.supplierId() && this.terms.isValid() && this.items().every((i) => i.isValid());
  }

  protected submit(): void {
    // Set before the check, so that a missing supplier counts as passed over even if the field was
    // never entered.
    this.supplierLeft.set(true);
    if (!this.isValid()) return;
    // Reached only with valid parts, which the lines' `toRequest` relies on: it takes product and
    // quantity as present.
    this.saving.send(
      this.consignment.createLot({
        supplierId: Number(this.supplierId()),
        ...this.terms.toRequest(),
        items: this.items().map((item) => item.toRequest()),
      }),
      this.texts.instant('consignmentLotSaveFailed'),
      () => this.saved.emit(),
    );
  }
}
