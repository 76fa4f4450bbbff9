/*
 * Records money that an owner pays into the business, in steps run by PostingSteps inside a
 * posting card. First an owner has to be settled through OwnerChoice, and until then the card has
 * no form. The amount, currency and notes live in a CashEntry, which also judges whether they are
 * valid and turns them into the request. Confirming sends that request for the chosen owner, and
 * starting again empties the entry but keeps the owner.
 */
import {
  Component,
  effect,
  inject,
  Injector,
  input,
  runInInjectionContext,
  signal,
  untracked,
} from '@angular/core';

import { ShareholderService } from '../../../../core/data/shareholder.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { asName } from '../../../../core/text/direction';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { MoneyEntryComponent } from '../../../../ui/money-entry/money-entry.component';
import { CashEntry } from '../../../../ui/posting/cash-entry';
import { NotesFieldComponent } from '../../../../ui/posting/notes-field.component';
import { PostingSteps } from '../../../../ui/posting/posting-steps';
import { OwnerChoice } from '../../../cash-dialogs/owner-choice/owner-choice';
import { OwnerPickerComponent } from '../../../cash-dialogs/owner-choice/owner-picker.component';
import { PostingCardComponent } from './posting-card.component';

/** Cash that an owner puts into the business. */
@Component({
  selector: 'app-capital-deposit',
  imports: [
    BannerComponent,
    MoneyEntryComponent,
    NotesFieldComponent,
    OwnerPickerComponent,
    PostingCardComponent,
  ],
  template: `
    @let owner = choice().owner();
    <app-posting-card
      [posting]="posting"
      [heading]="texts.instant('accCapitalContrib')"
      [description]="texts.instant('accCapitalContribDesc')"
      [entryLines]="[
        { side: 'DR 1100', label: texts.instant('cash') },
        { side: 'CR 3150', label: texts.instant('shareholderCapitalAccount') },
      ]"
      [hasForm]="owner !== null"
      [canSubmit]="canSubmit"
      [submitText]="texts.instant('accCapitalRecord')"
      [question]="texts.instant('accCapitalConfirmText')"
      [amounts]="entry.amountText()"
      [yesText]="texts.instant('accCapitalYes')"
      [doneText]="texts.instant('accCapitalSuccess') + ' · ' + asName(owner?.name ?? '')"
      (confirmed)="confirmDeposit()"
      (again)="resetDeposit()"
    >
      <ng-container beforeForm>
        @if (owner) {
          <p>
            {{ texts.instant('withdrawProfitForOwner') }}:
            <b
              ><bdi>{{ owner.name }}</bdi></b
            >
          </p>
        } @else {
          <app-banner [text]="choice().error()" />
          <app-owner-picker
            [choice]="choice()"
            [hint]="texts.instant('contributeCapitalChoosePartnerHint')"
          />
        }
      </ng-container>
      <app-money-entry
        [label]="texts.instant('amount')"
        [hint]="texts.instant('accInBaseCurrency')"
        [(amount)]="entry.amount"
        [(currency)]="entry.currencyMode"
      />
      <app-notes-field
        [placeholder]="texts.instant('accCapitalNotesPlaceholder')"
        [(notes)]="entry.notes"
      />
    </app-posting-card>
  `,
})
export class CapitalDepositComponent {
  /** The tab is open; an owner who could not be found is looked for again each time. */
  readonly active = input.required<boolean>();

  protected readonly asName = asName;
  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);
  private readonly shareholders = inject(ShareholderService);
  private readonly injector = inject(Injector);

  /**
   * chooseOwner() runs while the fields are set up and uses texts and injector, so both must be
   * declared above. The signal holds the whole OwnerChoice, because a failed one is replaced and
   * not repaired.
   */
  protected readonly choice = signal(this.chooseOwner());
  protected readonly entry = new CashEntry();
  protected readonly posting = new PostingSteps<void>({});

  /**
   * Handed to the card as a function, so it reads the choice and the entry as they are when it is
   * called.
   */
  protected readonly canSubmit = () => this.choice().isSettled() && this.entry.isValid();

  constructor() {
    // The form starts in the base currency, and resetDeposit() goes back to it.
    this.entry.currencyMode.set(this.money.getBaseCurrency());
    effect(() => {
      // active() is the only signal the effect depends on. Were error() read outside untracked,
      // each new failure would start another search at once, and a lasting failure would loop.
      if (!this.active()) return;
      // Once for each visit, not for each failure.
      untracked(() => this.choice().error() && this.choice.set(this.chooseOwner()));
    });
  }

  private chooseOwner(): OwnerChoice {
    const failure = this.texts.instant('accCapitalError');
    // The effect calls this long after construction, when there is no injection context any more.
    // Running it with the kept injector lets OwnerChoice inject what it needs at that time too.
    return runInInjectionContext(this.injector, () => new OwnerChoice(failure));
  }

  protected confirmDeposit(): void {
    const owner = this.choice().owner();
    // Without an owner there is no id to send to, so nothing is posted.
    if (!owner) return;
    this.posting.send(
      this.shareholders.contribute(owner.id, this.entry.toRequest()),
      this.texts.instant('accCapitalError'),
    );
  }

  /**
   * The choice is left alone, so another deposit can follow for the same owner without a new
   * search.
   */
  protected resetDeposit(): void {
    this.entry.amount.set(null);
    this.entry.notes.set('');
    // A currency picked for the last deposit does not carry over to the next one.
    this.entry.currencyMode.set(this.money.getBaseCurrency());
    this.posting.restart();
  }
}
