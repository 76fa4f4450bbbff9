/*
 * Collects what is needed to register a fixed asset and sends it as one FixedAssetRequest. The
 * fields are signals which the form fills. On submit, a day that is only half typed stops
 * everything, then request() either builds the record or gives null, and null becomes a refusal
 * shown through saving. A complete record goes to FixedAssetService, and the callback handed to
 * saving emits closed.
 */
import { Component, type ElementRef, inject, output, signal, viewChild } from '@angular/core';
import { PackagePlus } from 'lucide';

import { FixedAssetService } from '../../../core/data/fixed-asset.service';
import { utcDay } from '../../../core/days/days';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { entryRate } from '../../../core/money/typed-amount';
import type { FixedAssetRequest } from '../../../core/records/fixed-assets';
import type { CurrencyCode, Day } from '../../../core/records/values';
import { withPatience } from '../../../core/server/patience';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FormFootComponent } from '../../../ui/dialog/form-foot.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../ui/field/field.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { refusesHalfTypedDay } from '../../../ui/form/half-typed-day';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { TextDirective } from '../../../ui/form/text.directive';
import { MoneyEntryComponent } from '../../../ui/money-entry/money-entry.component';
import { NumberDirective } from '../../../ui/number/number.directive';
import { categoryKey, fixedAssetCategories } from './asset-category';

/** The choice that lets the user name a category; it never reaches the server. */
const OTHER_CATEGORY = '__OTHER__';

/** Registers something that the shop has bought, or had already. */
@Component({
  selector: 'app-new-asset',
  imports: [
    BannerComponent,
    DialogComponent,
    FieldComponent,
    FocusSoonDirective,
    FormFootComponent,
    MoneyEntryComponent,
    NumberDirective,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './new-asset.component.html',
  styleUrl: './new-asset.component.css',
})
export class NewAssetComponent {
  readonly closed = output();

  private readonly assets = inject(FixedAssetService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = PackagePlus;
  protected readonly categories = fixedAssetCategories;
  protected readonly categoryKey = categoryKey;
  protected readonly otherCategory = OTHER_CATEGORY;

  protected readonly name = signal('');
  protected readonly categoryChoice = signal('');
  protected readonly ownCategory = signal('');
  /**
   * The empty string stands for no day at all, and request() treats it as missing.
   */
  protected readonly purchaseDate = signal<Day | ''>(utcDay());
  protected readonly amount = signal<number | null>(null);
  /**
   * Read while the fields are being set up, so the injected money has to be declared above it.
   */
  protected readonly currency = signal<CurrencyCode>(this.money.getModeValue());
  protected readonly usefulLifeMonths = signal<number | null>(null);
  /**
   * Starts at 0 instead of null, and request() passes it on unchecked: it is no required field.
   */
  protected readonly residualValue = signal<number | null>(0);
  protected readonly openingBalance = signal(false);

  protected readonly saving = new FormSaving();
  private readonly form = viewChild.required<ElementRef<HTMLFormElement>>('form');

  /** Only whole months are charged. */
  protected typeUsefulLife(months: number | null): void {
    // Null and 0 pass through as they are, since the truncation runs only for other numbers. 18.7
    // becomes 18, while 0.5 becomes 0, which request() then counts as missing.
    this.usefulLifeMonths.set(months && Math.trunc(months));
  }

  protected submitNewAsset(): void {
    // Has to come before request() is built: when it refuses, neither the general message about
    // required fields nor a call to the server follows.
    if (refusesHalfTypedDay(this.form().nativeElement)) return;
    const request = this.request();
    if (!request) {
      this.saving.refuse(this.texts.instant('fixedAssetRequiredFields'));
      return;
    }
    this.saving.send(
      withPatience(this.assets.create(request)),
      this.texts.instant('errorSavingFixedAsset'),
      () => this.closed.emit(),
    );
  }

  /** Null while something is missing. */
  private request(): FixedAssetRequest | null {
    const [amount, usefulLifeMonths] = [this.amount(), this.usefulLifeMonths()];
    const currencyMode = this.currency();
    // Spaces alone are no name, but the trimming serves this test only: the name is sent as it was
    // typed. An amount or a life of 0 counts as missing, just like null.
    if (!this.name().trim() || !this.purchaseDate() || !amount || !usefulLifeMonths) return null;
    // The category is optional: an empty one is sent as undefined. The rate is worked out for the
    // same currency that goes into the request.
    return {
      name: this.name(),
      category: this.category() || undefined,
      purchaseDate: this.purchaseDate(),
      amount,
      usefulLifeMonths,
      residualValue: this.residualValue(),
      openingBalance: this.openingBalance(),
      currencyMode,
      currencyRate: entryRate(this.money, currencyMode),
    };
  }

  /**
   * Swaps the marker for the user's own words, which keeps OTHER_CATEGORY out of the request. With
   * the marker chosen and nothing typed the result is '', so the asset goes out without a
   * category.
   */
  private category(): string {
    const choice = this.categoryChoice();
    return choice === OTHER_CATEGORY ? this.ownCategory() : choice;
  }
}
