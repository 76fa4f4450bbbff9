/*
 * Supplies the preview shown before an account is cleared. The figures and the chosen credit mode
 * come from `LedgerErase`, and the account's currencies and rate from `LedgerAccount`. From these
 * it works out whether something will remain and which hint explains the fate of a credit. Both
 * are computed, so they follow the chosen mode.
 */
import { Component, computed, inject } from '@angular/core';
import { CircleCheck, Info } from 'lucide';

import type { TextKey } from '../../../../core/i18n/dictionary';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { MoneyOfPipe } from '../../../../ui/pipes/money.pipes';
import { StateComponent } from '../../../../ui/state/state.component';
import { LedgerAccount } from '../ledger-account';
import { LedgerErase } from '../ledger-erase';
import { LedgerInvoices } from '../ledger-invoices';
import { balanceSign } from '../ledger-money';
import { LedgerParty } from '../ledger-party';
import { InvoiceTitleComponent } from '../parts/invoice-title.component';

/** Shows all that clearing the account will do, before it is done. */
@Component({
  selector: 'app-erase-view',
  imports: [
    AmountComponent,
    BannerComponent,
    IconDirective,
    InvoiceTitleComponent,
    MoneyOfPipe,
    StateComponent,
  ],
  templateUrl: './erase-view.component.html',
  styleUrl: '../ledger.css',
})
export class EraseViewComponent {
  protected readonly icons = { info: Info };

  protected readonly texts = inject(TranslationService);
  protected readonly account = inject(LedgerAccount);
  protected readonly invoices = inject(LedgerInvoices);
  protected readonly erase = inject(LedgerErase);
  private readonly party = inject(LedgerParty);

  protected readonly check = CircleCheck;
  /**
   * Goes through `balanceSign`, as the account's own sign does, so both agree on what counts as
   * settled. A remainder on either side, positive or negative, counts.
   */
  protected readonly hasRest = computed(
    () => balanceSign(this.erase.eraseResidualPreview(), this.account.exchange()) !== 0,
  );
  /**
   * Keeping the credit reads the same for both kinds of account. For any other mode the hint is a
   * refund, and its wording depends on whether the party is a client or a supplier.
   */
  protected readonly creditHint = computed<TextKey>(() =>
    this.erase.eraseCreditMode() === 'keep'
      ? 'eraseBalanceKeepHint'
      : this.party.pick('eraseBalanceRefundHintClient', 'eraseBalanceRefundHintSupplier'),
  );
}
