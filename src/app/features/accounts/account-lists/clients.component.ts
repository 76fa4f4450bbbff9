/*
 * Fits the shared account list page to clients. The source given to `super` decides which accounts
 * the base class works on, and most fields here only give inherited state a client name. What it
 * adds is the price lists, the choice of a price list's name by language, and opening the add form
 * when the `addClient` quick action comes in.
 */
import { Component, DestroyRef, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { catchError, EMPTY } from 'rxjs';

import { PriceListService } from '../../../core/data/price-list.service';
import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { catalogueTexts } from '../../../core/i18n/catalogue-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { posTexts } from '../../../core/i18n/pos-texts';
import type { Client } from '../../../core/records/accounts';
import { ShopProfileService } from '../../../shell/navigation/shop-profile.service';
import { QuickActionsService } from '../../quick-actions/quick-actions.service';
import { accountListParts } from './account-list-parts';
import { AccountListPage } from './account-list-page';
import { clientSource } from './account-source';

addTexts(accountsTexts, catalogueTexts, posTexts);

/** Everybody who buys on account, with what they owe. */
@Component({
  selector: 'app-clients',
  imports: [accountListParts],
  templateUrl: './account-list-page.html',
  styleUrl: './account-list-page.css',
})
export class ClientsComponent extends AccountListPage<Client> {
  /**
   * These aliases point at the base class's own objects, so they stay in step with it. They can be
   * set here because field initialisers run after `super()` has returned.
   */
  readonly clients = this.list.all;
  readonly filteredClients = this.list.rows;
  readonly deletingClient = this.deletingAccount;
  readonly profileClient = this.profileAccount;
  readonly increaseDebitClient = this.increaseDebitAccount;

  /**
   * A failed request ends as an empty stream, so the signal keeps its initial empty list. Without
   * the catch, reading the signal would throw the error into the page.
   */
  private readonly loadedPriceLists = toSignal(
    inject(PriceListService)
      .getAll()
      .pipe(catchError(() => EMPTY)),
    { initialValue: [] },
  );
  private readonly profile = inject(ShopProfileService);
  /**
   * A function, so that `hidePriceLists` is looked at on each call and not once at creation.
   */
  protected override readonly priceLists = () =>
    this.profile.hidePriceLists ? [] : this.loadedPriceLists();

  constructor() {
    super(clientSource());
    // Unsubscribed with the component; otherwise a later quick action would call `openAddModal` on
    // a destroyed page.
    const addClient = inject(QuickActionsService).on('addClient', () => this.openAddModal());
    inject(DestroyRef).onDestroy(() => addClient.unsubscribe());
  }

  loadClients(): void {
    this.load();
  }

  protected override priceListName(client: Client): string | null {
    const { preferredPriceListNameEn: en, preferredPriceListNameAr: ar } = client;
    // `||` makes an empty Arabic name fall back to the English one, just as null does.
    return this.texts.getCurrentLanguageValue() === 'ar' ? ar || en : en;
  }
}
