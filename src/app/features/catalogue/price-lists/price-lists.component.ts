/*
 * Shows the price lists and keeps the state of the dialogs that edit, price or delete them. Each
 * dialog hangs on a signal that is null while nothing is open. Closing the edit dialog or deleting
 * a list loads the lists again. Deletion takes two steps: `askDelete` remembers the list,
 * `answerDelete` sends the request with that list's revision.
 */
import { Component, inject, signal } from '@angular/core';
import { Check, Pencil, Plus, Tag, Trash2 } from 'lucide';

import { PriceListService } from '../../../core/data/price-list.service';
import { catalogueTexts } from '../../../core/i18n/catalogue-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { PriceList } from '../../../core/records/catalogue';
import { takePresent } from '../../../core/server/error-text';
import { ConfirmDialogComponent } from '../../../ui/confirm/confirm-dialog.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { ListFrameComponent } from '../../../ui/list/list-frame/list-frame.component';
import { WholeList } from '../../../ui/list/whole-list';
import { ListPricesComponent } from './list-prices.component';
import { PriceListModalComponent } from './price-list-modal.component';
import { priceListName } from './price-list-name';

// Runs when the module is loaded, so the texts are added before the component asks for them.
addTexts(catalogueTexts);

/** The tiers in which the shop sells: retail, wholesale and the like. */
@Component({
  selector: 'app-price-lists',
  imports: [
    ConfirmDialogComponent,
    IconDirective,
    ListFrameComponent,
    ListPricesComponent,
    PriceListModalComponent,
  ],
  templateUrl: './price-lists.component.html',
})
export class PriceListsComponent {
  protected readonly icons = { check: Check, pencil: Pencil, plus: Plus, tag: Tag, trash2: Trash2 };

  private readonly priceLists = inject(PriceListService);
  protected readonly texts = inject(TranslationService);

  /**
   * The rows keep the order in which they arrive; the spread only copies the array.
   */
  protected readonly list = new WholeList(
    () => this.priceLists.getAll(),
    (lists) => [...lists],
  );
  /** What the dialog holds while it is open: a list to edit, or none for a new one. */
  protected readonly modal = signal<{ list: PriceList | null } | null>(null);
  protected readonly managingList = signal<PriceList | null>(null);
  protected readonly deletingList = signal<PriceList | null>(null);
  protected readonly deleting = new FormSaving();

  constructor() {
    this.list.load();
  }

  protected nameOf(list: PriceList): string {
    return priceListName(list, this.texts.language());
  }

  protected closeModal(): void {
    // The modal's `closed` carries no word on whether something was saved, so the lists are loaded
    // in either case.
    this.modal.set(null);
    this.list.load();
  }

  protected askDelete(list: PriceList): void {
    // `deleting` is shared by successive deletions, so it is restarted before another list is
    // asked about.
    this.deleting.restart();
    this.deletingList.set(list);
  }

  protected answerDelete(isMeant: boolean): void {
    const list = this.deletingList();
    if (!isMeant || !list) {
      this.deletingList.set(null);
      return;
    }
    const request = this.priceLists.delete(list.id, list.revision);
    // If a current record comes back, it takes the place of the remembered one, so a second yes
    // sends its revision.
    const look = takePresent((now: PriceList) => this.deletingList.set(now));
    this.deleting.send(request.pipe(look), this.texts.instant('priceListNotDeleted'), () => {
      this.deletingList.set(null);
      this.list.load();
    });
  }
}
