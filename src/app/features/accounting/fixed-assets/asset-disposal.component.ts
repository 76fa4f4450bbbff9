/*
 * Takes the day, the proceeds and their currency for ending one asset, works out the expected gain
 * or loss, and sends the disposal. The proceeds are converted once, in proceedsBase, and both
 * facts() and the request read it, so the figure shown is the figure sent. canSubmit() and
 * missing() judge the same form signals, and PostingSteps does the sending and reports the closing
 * to the parent.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { PackageX } from 'lucide';

import { FixedAssetService } from '../../../core/data/fixed-asset.service';
import { utcDay } from '../../../core/days/days';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { entryRate, inBase } from '../../../core/money/typed-amount';
import type { Disposal, FixedAsset } from '../../../core/records/fixed-assets';
import type { CurrencyCode, Day } from '../../../core/records/values';
import { BannerComponent } from '../../../ui/banner/banner.component';
import type { Fact } from '../../../ui/facts/facts.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { MoneyEntryComponent } from '../../../ui/money-entry/money-entry.component';
import { PostingDialogComponent } from '../../../ui/posting/posting-dialog.component';
import { PostingSteps } from '../../../ui/posting/posting-steps';

/** Ends an asset that was sold or thrown away, and says beforehand what that gains or loses. */
@Component({
  selector: 'app-asset-disposal',
  imports: [
    BannerComponent,
    FieldComponent,
    MoneyEntryComponent,
    PostingDialogComponent,
    TextDirective,
  ],
  templateUrl: './asset-disposal.component.html',
})
export class AssetDisposalComponent {
  readonly asset = input.required<FixedAsset>();
  readonly closed = output();

  private readonly assets = inject(FixedAssetService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = PackageX;

  protected readonly disposeDate = signal<Day | ''>(utcDay());
  /**
   * Starts at 0 for an asset that is thrown away; an emptied field is null and counts as 0
   * wherever it is read.
   */
  protected readonly disposeProceeds = signal<number | null>(0);
  /**
   * Read once when the dialog is created, and only possible because `money` is injected further
   * up: fields are set in their order.
   */
  protected readonly disposeCurrency = signal<CurrencyCode>(this.money.getModeValue());
  protected readonly posting = new PostingSteps<unknown>({
    closed: () => this.closed.emit(),
    closeAfterMs: 0,
  });

  /**
   * Converted first, rounded after: 10,000 pounds at 140 to the dollar are stored as 71.428571,
   * not as whole cents.
   */
  private readonly proceedsBase = computed(() =>
    this.money.roundForBaseStorage(
      inBase(this.money, this.disposeProceeds() ?? 0, this.disposeCurrency()),
    ),
  );
  /** By the value that the list shows; the server works out the one that it books. */
  private readonly gainOrLoss = computed(
    () => this.proceedsBase() - (this.asset().netBookValue ?? 0),
  );

  /**
   * Days are text with the year first, so comparing them as text follows the calendar; a year
   * typed in part, such as 0202, stays below '1900' and is refused.
   */
  protected readonly canSubmit = (): boolean =>
    this.disposeDate() >= '1900' &&
    (this.disposeProceeds() ?? 0) >= 0 &&
    this.money.isUsable(this.disposeCurrency());

  /**
   * An unusable currency is named before anything else that may be missing, since filling in more
   * fields would not help.
   */
  protected readonly missing = (): string => {
    const hasRate = this.money.isUsable(this.disposeCurrency());
    return this.texts.instant(hasRate ? 'fieldRequired' : 'exchangeRateUnknownNote');
  };

  protected facts(): Fact[] {
    // The label carries the sign, so the amount is shown without one: 71.43 for a book value of
    // 100 reads as a loss of 28.57. Getting exactly the book value counts as a gain of 0.
    const isGain = this.gainOrLoss() >= 0;
    return [
      { label: this.texts.instant('fixedAssetName'), value: this.asset().name },
      { label: this.texts.instant('fixedAssetDisposalDate'), value: this.disposeDate() },
      {
        label: this.texts.instant('fixedAssetNetBookValue'),
        value: this.money.format(this.asset().netBookValue),
      },
      {
        label: this.texts.instant('fixedAssetDisposalProceeds'),
        value: this.money.format(this.proceedsBase()),
      },
      {
        label: this.texts.instant(isGain ? 'fixedAssetGainOnDisposal' : 'fixedAssetLossOnDisposal'),
        value: this.money.format(Math.abs(this.gainOrLoss())),
        tone: isGain ? 'up' : 'down',
      },
    ];
  }

  protected submitDispose(): void {
    const currencyMode = this.disposeCurrency();
    const disposal: Disposal = {
      disposalDate: this.disposeDate(),
      disposalProceeds: this.proceedsBase(),
    };
    // Pounds lie in the drawer as pounds.
    const received = {
      amount: this.disposeProceeds() ?? 0,
      currencyMode,
      currencyRate: entryRate(this.money, currencyMode),
    };
    // For the base currency the day and the base value say everything: 120 dollars go out as 120.
    // For another one the amount as received, its currency and the rate are added beside the
    // converted value.
    const isOther = currencyMode !== this.money.getBaseCurrency();
    this.posting.send(
      this.assets.dispose(this.asset().id, isOther ? { ...disposal, ...received } : disposal),
      this.texts.instant('errorDisposingFixedAsset'),
    );
  }
}
