import {
  booleanAttribute,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
} from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { entryRate } from '../../../core/money/typed-amount';
import type {
  Client,
  ClientRequest,
  Supplier,
  SupplierRequest,
} from '../../../core/records/accounts';
import type { PriceList } from '../../../core/records/catalogue';
import type { CurrencyCode } from '../../../core/records/values';
import { isPhoneInvalid } from '../../../core/text/phone';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FormFootComponent } from '../../../ui/dialog/form-foot.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../ui/field/field.component';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { TextDirective } from '../../../ui/form/text.directive';
import { MoneyEntryComponent } from '../../../ui/money-entry/money-entry.component';
import { priceListName } from '../../catalogue/price-lists/price-list-name';
import type { AccountKind } from '../ledger-dialog/ledger-money';
import type { AccountWords } from './account-source';

const LEAST_NAME = 2;

/** A client or supplier, new or changed. The host sends what comes out and removes the dialog. */
@Component({
  selector: 'app-account-form',
  imports: [
    BannerComponent,
    DialogComponent,
    FieldComponent,
    FocusSoonDirective,
    FormFootComponent,
    MoneyEntryComponent,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './account-form.component.html',
  styles: `
    form {
      display: grid;
      gap: 14px;
    }
    .hint {
      margin-block-start: 5px;
    }
  `,
})
export class AccountFormComponent {
  readonly kind = input.required<AccountKind>();
  readonly words = input.required<AccountWords>();
  /** Null for a new one. */
  readonly account = input.required<Client | Supplier | null>();
  /** Balances are kept, so a new account can begin with one. */
  readonly hasLedger = input(false, { transform: booleanAttribute });
  /** Of which a client may have one. */
  readonly priceLists = input<readonly PriceList[]>([]);
  readonly busy = input(false, { transform: booleanAttribute });
  readonly error = input('');
  readonly saved = output<ClientRequest & SupplierRequest>();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly money = inject(CurrencyService);
  protected readonly currencies: readonly CurrencyCode[] = ['USD', 'SYP'];

  protected readonly isSupplier = computed(() => this.kind() === 'SUPPLIER');
  protected readonly name = linkedSignal(() => this.account()?.name ?? '');
  protected readonly phoneNumber = linkedSignal(() => this.account()?.phoneNumber ?? '');
  protected readonly address = linkedSignal(() => this.account()?.address ?? '');
  protected readonly notes = linkedSignal(() => this.of<Supplier>()?.notes ?? '');
  /** As text, as a choice has it; empty for the standard prices. */
  protected readonly priceListId = linkedSignal(() =>
    String(this.of<Client>()?.preferredPriceListId ?? ''),
  );
  protected readonly preferredCurrency = linkedSignal(
    () => this.account()?.preferredCurrency ?? null,
  );
  protected readonly openingBalance = signal<number | null>(null);
  protected readonly openingBalanceCurrency = signal(this.money.getBaseCurrency());

  protected readonly nameTouched = signal(false);
  protected readonly phoneTouched = signal(false);
  protected readonly isNameInvalid = computed(() => this.name().trim().length < LEAST_NAME);
  protected readonly isPhoneInvalid = computed(() => isPhoneInvalid(this.phoneNumber()));

  private of<Kind>(): Kind | null {
    return this.account() as Kind | null;
  }

  protected priceListName(list: PriceList): string {
    return priceListName(list, this.texts.getCurrentLanguageValue());
  }

  protected save(): void {
    this.nameTouched.set(true);
    this.phoneTouched.set(true);
    if (this.isNameInvalid() || this.isPhoneInvalid()) return;
    const currency = this.openingBalanceCurrency();
    const own = this.isSupplier()
      ? { notes: this.notes() }
      : { priceListId: Number(this.priceListId()) || null };
    this.saved.emit({
      name: this.name().trim(),
      phoneNumber: this.phoneNumber().trim(),
      address: this.address(),
      ...own,
      preferredCurrency: this.preferredCurrency(),
      openingBalance: this.openingBalance(),
      openingBalanceCurrency: currency,
      openingBalanceRate: entryRate(this.money, currency),
    });
  }
}
