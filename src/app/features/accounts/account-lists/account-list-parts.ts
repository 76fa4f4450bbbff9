import { NgTemplateOutlet } from '@angular/common';

import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { ImportResultComponent } from '../../../ui/import-progress/import-result.component';
import { ListFileButtonsComponent } from '../../../ui/import-progress/list-file-buttons.component';
import { SeenDirective } from '../../../ui/layer/seen.directive';
import { ListFrameComponent } from '../../../ui/list/list-frame/list-frame.component';
import { IncreaseDebitModalComponent } from '../increase-debit/increase-debit-modal.component';
import { AccountLedgerComponent } from '../ledger-dialog/account-ledger.component';
import { AccountFormComponent } from './account-form.component';
import { BalanceButtonComponent } from './balance-button.component';
import { DeleteAccountComponent } from './delete-account.component';

/** What the template of both lists is made of. */
export const accountListParts = [
  AccountFormComponent,
  AccountLedgerComponent,
  AmountComponent,
  BalanceButtonComponent,
  BannerComponent,
  BusyComponent,
  DeleteAccountComponent,
  FieldComponent,
  IconDirective,
  ImportResultComponent,
  IncreaseDebitModalComponent,
  ListFileButtonsComponent,
  ListFrameComponent,
  NgTemplateOutlet,
  SeenDirective,
  TextDirective,
] as const;
