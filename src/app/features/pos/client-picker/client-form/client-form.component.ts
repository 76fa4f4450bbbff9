/*
 * Enters a new client or changes an existing one in a dialog. The fields are signals that
 * `RecordEdit` fills from a client and that `body` turns back into a request. Saving goes through
 * `FormSaving`, and the client that the server returns is emitted as the result, which tells the
 * parent to close the form.
 */
import {
  booleanAttribute,
  Component,
  computed,
  inject,
  input,
  type OnInit,
  output,
  signal,
} from '@angular/core';

import { ClientService } from '../../../../core/data/client.service';
import { addTexts } from '../../../../core/i18n/dictionary';
import { posTexts } from '../../../../core/i18n/pos-texts';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { accountRefusal } from '../../../../core/server/account-refusal';
import { phoneFault } from '../../../../core/text/phone';
import { CurrencyService } from '../../../../core/money/currency.service';
import type { Client, ClientRequest } from '../../../../core/records/accounts';
import type { CurrencyCode } from '../../../../core/records/values';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { FormFootComponent } from '../../../../ui/dialog/form-foot.component';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../../ui/field/field.component';
import { FormSaving } from '../../../../ui/form/form-saving';
import { fieldsForm, RecordEdit } from '../../../../ui/form/record-edit';
import { SubmitDirective } from '../../../../ui/form/submit.directive';
import { TextDirective } from '../../../../ui/form/text.directive';

// Runs when the module is loaded, so the texts are in the dictionary before a form is created.
addTexts(posTexts);

/** What a till needs to know of a client; the rest is on the clients page. */
@Component({
  selector: 'app-client-form',
  imports: [
    BannerComponent,
    DialogComponent,
    FieldComponent,
    FocusSoonDirective,
    FormFootComponent,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './client-form.component.html',
  styleUrl: './client-form.component.css',
})
export class ClientFormComponent implements OnInit {
  /** The client to change; null for a new one. */
  readonly client = input.required<Client | null>();
  /**
   * Also decides whether a new client starts with a preferred currency; without it that stays null
   * and is left undefined in the request.
   */
  readonly asksCurrency = input(false, { transform: booleanAttribute });
  /** The client as saved; null when the cashier changed their mind. */
  readonly result = output<Client | null>();

  protected readonly texts = inject(TranslationService);
  private readonly clients = inject(ClientService);
  private readonly money = inject(CurrencyService);

  protected readonly newClientName = signal('');
  protected readonly newClientPhone = signal('');
  protected readonly newClientAddress = signal('');
  protected readonly newClientPreferredCurrency = signal<CurrencyCode | null>(null);
  /**
   * Pairs each field's signal with its key in the record. A missing phone number or address
   * becomes '' here, because the text fields hold strings; `body` makes the reverse change.
   */
  private readonly edit = new RecordEdit(
    fieldsForm(
      (client: Client) => ({
        name: client.name,
        phoneNumber: client.phoneNumber ?? '',
        address: client.address ?? '',
        preferredCurrency: client.preferredCurrency,
      }),
      {
        name: [this.newClientName, 'name'],
        phoneNumber: [this.newClientPhone, 'phoneNumber'],
        address: [this.newClientAddress, 'address'],
        preferredCurrency: [this.newClientPreferredCurrency, 'preferredCurrency'],
      },
    ),
  );
  /**
   * Without multiple currencies the base currency is the one choice.
   */
  protected readonly newClientAvailableCurrencies = computed<CurrencyCode[]>(() =>
    this.money.isMultiCurrencyEnabled() ? ['USD', 'SYP'] : [this.money.getBaseCurrency()],
  );
  /**
   * Inside the arrow function the name means the imported function, not this field. It gets the
   * phone number as typed, untrimmed, so surrounding spaces count too.
   */
  protected readonly phoneFault = computed(() => phoneFault(this.newClientPhone(), this.texts));
  protected readonly isComplete = computed(
    () => this.newClientName().trim() !== '' && !this.phoneFault(),
  );

  protected readonly saving = new FormSaving();

  /**
   * Not in the constructor, since a required input can't be read before Angular has set it.
   */
  ngOnInit(): void {
    const client = this.client();
    // The fields start from the client at hand, while the second argument asks the service for the
    // same client by id. The form can be used before that answer is there.
    if (client) this.edit.begin(client, this.clients.getClientById(client.id));
    // A new client is taken to pay in the currency that the till shows.
    else if (this.asksCurrency()) this.newClientPreferredCurrency.set(this.money.getModeValue());
  }

  protected saveNewClient(): void {
    // Stops an incomplete form however it was submitted, not just through the button.
    if (!this.isComplete()) return;
    const edited = this.client();
    // The callback is given the revision that goes with the edit and adds it to the body, for a
    // new client and a changed one alike.
    const request = this.edit.save((revision) => {
      const body = { ...this.body(), revision };
      return edited ? this.clients.updateClient(edited.id, body) : this.clients.createClient(body);
    });
    // A refusal is turned into a text for the cashier and emits nothing, so the form stays open
    // with what was typed.
    this.saving.send(
      request,
      (error) => accountRefusal(error, 'CLIENT', this.texts),
      (client) => this.result.emit(client),
    );
  }

  private body(): ClientRequest {
    // Blank fields become undefined and so drop out of the JSON: ' Layla ' with no phone number
    // sends the name 'Layla' and no `phoneNumber`.
    return {
      name: this.newClientName().trim(),
      phoneNumber: this.newClientPhone().trim() || undefined,
      address: this.newClientAddress().trim() || undefined,
      preferredCurrency: this.newClientPreferredCurrency() ?? undefined,
    };
  }
}
