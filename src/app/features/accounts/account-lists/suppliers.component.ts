/*
 * Fits the shared account list page to suppliers: `supplierSource()` decides which accounts the
 * base class works on, and the fields give its state supplier names. Its one change in behaviour
 * is that notes are taken from the supplier's record.
 */
import { Component } from '@angular/core';

import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { catalogueTexts } from '../../../core/i18n/catalogue-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { posTexts } from '../../../core/i18n/pos-texts';
import type { Supplier } from '../../../core/records/accounts';
import { accountListParts } from './account-list-parts';
import { AccountListPage } from './account-list-page';
import { supplierSource } from './account-source';

addTexts(accountsTexts, catalogueTexts, posTexts);

/** Everybody whom the shop buys from, with what it owes them. */
@Component({
  selector: 'app-suppliers',
  imports: [accountListParts],
  templateUrl: './account-list-page.html',
  styleUrl: './account-list-page.css',
})
export class SuppliersComponent extends AccountListPage<Supplier> {
  /**
   * The same objects as in the base class, not copies; they exist by now because `super()` runs
   * before field initialisers.
   */
  readonly suppliers = this.list.all;
  readonly filtered = this.list.rows;
  readonly deletingSupplier = this.deletingAccount;
  readonly profileSupplier = this.profileAccount;
  readonly increaseDebitSupplier = this.increaseDebitAccount;

  constructor() {
    super(supplierSource());
  }

  protected override notesOf({ notes }: Supplier): string | null {
    return notes;
  }
}
