/*
 * Keeps the list of fixed assets, the total of their book values, the Excel export and import, and
 * the signals for the dialogs. The list is loaded when the page is created, and again whenever the
 * service reports a change or ListFiles calls for it; the total follows from the rows. The dialogs
 * for detail, disposal and depreciation make their own requests, so their effect on the list comes
 * back through the service and not from the dialogs.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { CalendarClock, Plus } from 'lucide';

import { FixedAssetService } from '../../../core/data/fixed-asset.service';
import { utcDay } from '../../../core/days/days';
import { accountingTexts } from '../../../core/i18n/accounting-texts';
import { cashBookTexts } from '../../../core/i18n/cash-book-texts';
import { cashDialogsTexts } from '../../../core/i18n/cash-dialogs-texts';
import { catalogueTexts } from '../../../core/i18n/catalogue-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { FixedAsset, FixedAssetImportResult } from '../../../core/records/fixed-assets';
import type { Day } from '../../../core/records/values';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { ImportResultComponent } from '../../../ui/import-progress/import-result.component';
import { ListFileButtonsComponent } from '../../../ui/import-progress/list-file-buttons.component';
import { ListFiles } from '../../../ui/import-progress/list-files';
import { ListFrameComponent } from '../../../ui/list/list-frame/list-frame.component';
import { WholeList } from '../../../ui/list/whole-list';
import { BaseMoneyPipe, MoneyInPipe, MoneyPipe } from '../../../ui/pipes/money.pipes';
import { knownCategory } from './asset-category';
import { AssetDetailComponent } from './asset-detail.component';
import { AssetDisposalComponent } from './asset-disposal.component';
import { DepreciationRunComponent } from './depreciation-run.component';
import { NewAssetComponent } from './new-asset.component';

// Runs once when this module is loaded, before the page can be created, so the words are there
// when the templates ask for them.
addTexts(accountingTexts, cashBookTexts, cashDialogsTexts, catalogueTexts);

/** The shop's fridges, shelves and vans with what they are still worth. */
@Component({
  selector: 'app-fixed-assets',
  imports: [
    AmountComponent,
    AssetDetailComponent,
    AssetDisposalComponent,
    BannerComponent,
    BaseMoneyPipe,
    DepreciationRunComponent,
    IconDirective,
    ImportResultComponent,
    ListFileButtonsComponent,
    ListFrameComponent,
    MoneyInPipe,
    MoneyPipe,
    NewAssetComponent,
  ],
  templateUrl: './fixed-assets.component.html',
  styleUrl: './fixed-assets.component.css',
})
export class FixedAssetsComponent {
  protected readonly icons = { calendarClock: CalendarClock, plus: Plus };

  private readonly service = inject(FixedAssetService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);

  /**
   * The second function passes on a copy of everything, in the order in which the server sent it.
   */
  protected readonly assets = new WholeList<FixedAsset>(
    () => this.service.getAll(),
    (all) => [...all],
  );
  /**
   * Disposed assets stay in the list but add nothing, and a missing book value counts as 0: an
   * active 100, an active null and a disposed 100 make 100.
   */
  protected readonly totalNetBookValue = computed(() =>
    this.assets
      .rows()
      .filter(({ status }) => status === 'ACTIVE')
      .reduce((sum, { netBookValue }) => sum + (netBookValue ?? 0), 0),
  );
  /**
   * The last argument loads the list again, so that imported assets show up in it.
   */
  protected readonly files = new ListFiles<FixedAssetImportResult>(
    {
      fileName: 'fixed-assets.xlsx',
      exportExcel: () => this.service.exportExcel(),
      importExcel: (file) => this.service.importExcel(file),
    },
    () => this.assets.load(),
  );

  protected readonly showAddForm = signal(false);
  protected readonly showRunDepreciation = signal(false);
  /** Kept from one opening to the next. */
  protected readonly runDepreciationAsOf = signal<Day | ''>(utcDay());
  /**
   * Holds the asset itself and not its id, so loading the list again does not exchange it under an
   * open dialog.
   */
  protected readonly viewedAsset = signal<FixedAsset | null>(null);
  protected readonly disposeTarget = signal<FixedAsset | null>(null);

  /**
   * The subscription belongs here because takeUntilDestroyed() without an argument works only
   * while the component is being created; it ends with the page.
   */
  constructor() {
    this.assets.load();
    // Also when the dialog was closed before the reply came.
    this.service.changes$.pipe(takeUntilDestroyed()).subscribe(() => this.assets.load());
  }

  protected categoryLabel({ category }: FixedAsset): string {
    if (!category) return '-';
    // Only the exact spelling is known: 'Equipment' gets its translation, while 'vehicle' in small
    // letters is shown as it was written.
    const key = knownCategory(category);
    return key ? this.texts.instant(key) : category;
  }

  /** What was paid, in the currency and at the rate of that day. */
  protected purchaseCost({ purchaseCost, basePurchaseCost, ...paid }: FixedAsset): number {
    // A cost of 0 is kept; only a missing one is worked out from the base cost. `paid` is the rest
    // of the record with its own currency and rate: 1000 at 140 gives 140,000, whatever the rate
    // is today.
    return purchaseCost ?? this.money.toDocument(basePurchaseCost, paid);
  }
}
