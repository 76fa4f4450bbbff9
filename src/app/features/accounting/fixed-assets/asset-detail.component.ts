/*
 * Fetches one asset by its id and shows its book value and the months charged so far. The asset
 * handed in by the parent gives the id and, at once, the heading; the figures come from the reply,
 * not from the parent's copy. The template asks for loading first, then for a failure, then for
 * the value. Closing is only reported, and the parent has to take the dialog away.
 */
import { Component, inject, input, output } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';

import { FixedAssetService } from '../../../core/data/fixed-asset.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { FixedAsset } from '../../../core/records/fixed-assets';
import { errorText } from '../../../core/server/error-text';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { MoneyPipe } from '../../../ui/pipes/money.pipes';
import { StateComponent } from '../../../ui/state/state.component';

/** What an asset is still worth, and the months that were charged for it. */
@Component({
  selector: 'app-asset-detail',
  imports: [AmountComponent, BannerComponent, DialogComponent, MoneyPipe, StateComponent],
  template: `
    <app-dialog closeOnEscape [heading]="asset().name" (closed)="closed.emit()">
      @if (detail.isLoading()) {
        <app-state kind="loading" [heading]="texts.instant('fixedAssetLoadingDetail')" />
      } @else if (detail.error()) {
        <app-banner
          [text]="failure(detail.error(), texts.instant('errorLoadingFixedAssetDetail'))"
        />
      } @else if (detail.value(); as shown) {
        <p class="worth">
          {{ texts.instant('fixedAssetNetBookValue') }}:
          <b><app-amount [text]="shown.asset.netBookValue | money" /></b>
        </p>
        <h3>{{ texts.instant('fixedAssetDepreciationSchedule') }}</h3>
        @if (shown.schedule.length > 0) {
          <table class="table">
            <thead>
              <tr>
                <th>{{ texts.instant('month') }}</th>
                <th class="num">{{ texts.instant('amount') }}</th>
              </tr>
            </thead>
            <tbody>
              @for (entry of shown.schedule; track entry.month) {
                <tr>
                  <td>
                    <span class="n">{{ entry.month }}</span>
                  </td>
                  <td class="num"><app-amount [text]="entry.amount | money" /></td>
                </tr>
              }
            </tbody>
          </table>
        } @else {
          <app-state kind="empty" [heading]="texts.instant('fixedAssetNoDepreciationYet')" />
        }
      }
      <button dialogFoot type="button" class="btn" (click)="closed.emit()">
        {{ texts.instant('close') }}
      </button>
    </app-dialog>
  `,
  styles: `
    .worth {
      margin-block-end: 14px;
      font-size: var(--text-lg);
    }
    h3 {
      margin-block-end: 8px;
    }
  `,
})
export class AssetDetailComponent {
  readonly asset = input.required<FixedAsset>();
  /**
   * Emitted alike when the dialog closes itself and when the button at its foot is pressed.
   */
  readonly closed = output();

  private readonly assets = inject(FixedAssetService);
  protected readonly texts = inject(TranslationService);
  /**
   * Held as a member for the template, which passes it the error together with the translated
   * sentence about the failed loading.
   */
  protected readonly failure = errorText;

  /**
   * The template has to ask for error() before value(), because reading the value of a failed
   * resource can throw.
   */
  protected readonly detail = rxResource({
    // Another id starts another request and gives up the one still under way, so a late reply
    // cannot appear under the wrong heading.
    params: () => this.asset().id,
    stream: ({ params: id }) => this.assets.getById(id),
  });
}
