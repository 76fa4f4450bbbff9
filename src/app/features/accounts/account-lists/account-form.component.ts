/*
 * Holds the state of the dialog in which a client or supplier is entered. The fields are signals
 * tied to a RecordEdit: a change of the account input fills them, and save() checks name and
 * phone, builds the request from the signals and hands it to the store function given by the
 * parent. FormSaving carries the request and its refusal, and a success emits closed. The kind of
 * the source decides which extra field is sent and how a refusal is worded.
 */
import {
  booleanAttribute,
  Component,
  computed,
  inject,
  input,
  type OnChanges,
  output,
  signal,
  type SimpleChanges,
} from '@angular/core';
import type { Observable } from 'rxjs';

import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { entryRate } from '../../../core/money/typed-amount';
import type { Account, Client, Supplier } from '../../../core/records/accounts';
import type { PriceList } from '../../../core/records/catalogue';
import type { CurrencyCode } from '../../../core/records/values';
import { accountRefusal } from '../../../core/server/account-refusal';
import { phoneFault } from '../../../core/text/phone';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FormFootComponent } from '../../../ui/dialog/form-foot.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../ui/field/field.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { fieldsForm, RecordEdit } from '../../../ui/form/record-edit';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { TextDirective } from '../../../ui/form/text.directive';
import { MoneyEntryComponent } from '../../../ui/money-entry/money-entry.component';
import { priceListName } from '../../catalogue/price-lists/price-list-name';
import type { AccountRequest, AccountSource } from './account-source';

/**
 * Counted after trimming: "R" is refused, and so is " R ", while "Rana" passes.
 */
const LEAST_NAME = 2;

/** A client or supplier, new or changed. */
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
export class AccountFormComponent implements OnChanges {
  readonly source = input.required<AccountSource>();
  /** Null for a new one. */
  readonly account = input.required<Account | null>();
  /** Sends what was entered; null makes a new account. */
  readonly store =
    input.required<(id: number | null, body: AccountRequest) => Observable<Account>>();
  /** Balances are kept, so a new account can begin with one. */
  readonly hasLedger = input(false, { transform: booleanAttribute });
  /** Of which a client may have one. */
  readonly priceLists = input<readonly PriceList[]>([]);
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly money = inject(CurrencyService);
  protected readonly currencies: readonly CurrencyCode[] = ['USD', 'SYP'];

  protected readonly words = computed(() => this.source().words);
  protected readonly isSupplier = computed(() => this.source().kind === 'SUPPLIER');
  protected readonly name = signal('');
  protected readonly phoneNumber = signal('');
  protected readonly address = signal('');
  protected readonly notes = signal('');
  /** As text, as a choice has it; empty for the standard prices. */
  protected readonly priceListId = signal('');
  protected readonly preferredCurrency = signal<CurrencyCode | null>(null);
  /**
   * The first function turns a record into field values, with defaults for whatever is missing, so
   * an empty object gives a blank form. The second part ties those values to the signals by the
   * same keys; a field added to one has to be added to the other. The price list also brings a
   * function that puts a name in place of its id.
   */
  private readonly edit = new RecordEdit(
    fieldsForm(
      (account: Partial<Client & Supplier>) => ({
        name: account.name ?? '',
        phoneNumber: account.phoneNumber ?? '',
        address: account.address ?? '',
        notes: account.notes ?? '',
        priceListId: String(account.preferredPriceListId ?? ''),
        preferredCurrency: account.preferredCurrency ?? null,
      }),
      {
        name: [this.name, 'name'],
        phoneNumber: [this.phoneNumber, 'phoneNumber'],
        address: [this.address, 'address'],
        notes: [this.notes, 'notes'],
        priceListId: [this.priceListId, 'preferredPriceList', (id) => this.priceListNamed(id)],
        preferredCurrency: [this.preferredCurrency, 'preferredCurrency'],
      },
    ),
  );
  protected readonly saving = new FormSaving();
  protected readonly openingBalance = signal<number | null>(null);
  /**
   * Begins with the base currency as it stands when the form is created.
   */
  protected readonly openingBalanceCurrency = signal(this.money.getBaseCurrency());

  protected readonly nameTouched = signal(false);
  protected readonly phoneTouched = signal(false);
  protected readonly isNameInvalid = computed(() => this.name().trim().length < LEAST_NAME);
  protected readonly phoneFault = computed(() => phoneFault(this.phoneNumber(), this.texts));

  ngOnChanges({ account }: SimpleChanges): void {
    // Other inputs, such as the price lists, may change while someone is typing. Going on for
    // those would begin the edit again over what was entered.
    if (!account) return;
    this.saving.restart();
    const row = this.account();
    // An existing account begins with the row from the list and also hands over a request for the
    // same account by id. A new one begins with an empty object and has nothing to fetch.
    this.edit.begin(row ?? {}, row ? this.source().get(row.id) : undefined);
  }

  protected priceListName(list: PriceList): string {
    return priceListName(list, this.texts.getCurrentLanguageValue());
  }

  /**
   * Ids are compared as text because the field holds text. An empty id matches no list and gives
   * the name of standard pricing, and so does an id that is missing from priceLists.
   */
  private priceListNamed(id: string): string {
    const list = this.priceLists().find((each) => String(each.id) === id);
    return list ? this.priceListName(list) : this.texts.instant('standardPricing');
  }

  protected save(): void {
    // Both fields count as touched from here on, even if the user never entered them, and this has
    // to come before the return below so that a refused save still marks them.
    this.nameTouched.set(true);
    this.phoneTouched.set(true);
    if (this.isNameInvalid() || this.phoneFault()) return;
    const id = this.account()?.id ?? null;
    // The id is read before sending, while the body is built inside the callback, from the fields
    // as they are when edit.save calls it. The revision that edit.save supplies is added to that
    // body.
    this.saving.send(
      this.edit.save((revision) => this.store()(id, { ...this.request(), revision })),
      (error) => accountRefusal(error, this.source().kind, this.texts),
      () => this.closed.emit(),
    );
  }

  private request(): AccountRequest {
    // Read once, so that the currency sent and the rate sent belong together.
    const currency = this.openingBalanceCurrency();
    // A supplier sends notes and a client sends a price list, not both. Number('') is 0, which
    // becomes null and so means standard prices; "7" is sent as 7.
    const own = this.isSupplier()
      ? { notes: this.notes() }
      : { priceListId: Number(this.priceListId()) || null };
    return {
      name: this.name().trim(),
      phoneNumber: this.phoneNumber().trim(),
      address: this.address(),
      ...own,
      preferredCurrency: this.preferredCurrency(),
      openingBalance: this.openingBalance(),
      openingBalanceCurrency: currency,
      openingBalanceRate: entryRate(this.money, currency),
    };
  }
}
