/*
 * Presents one unfinished purchase with its supplier, number of lines, age and a few product
 * names. The draft service supplies the summary and decides when a draft is stale, while the names
 * come from the shared goods list. Going on is merely announced to the parent, which has to open
 * the entry itself. Dropping takes a second confirmation, after which the draft is cleared here
 * and the parent told.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { History } from 'lucide';

import { PurchaseDraftService } from '../../../../core/drafts/purchase-draft.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import type { PurchaseDraft } from '../../../../core/records/purchases';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { InlineQuestionComponent } from '../../../../ui/inline-question/inline-question.component';
import { PurchaseGoods } from '../../purchase-goods.service';
import { draftAge } from './draft-age';

/** Enough to know a delivery by. */
const GOODS_NAMED = 3;

/** An unfinished purchase that this device keeps, to go on with or to drop. */
@Component({
  selector: 'app-draft-banner',
  imports: [IconDirective, InlineQuestionComponent],
  template: `
    <div class="banner" [class]="isStale() ? 'tone-warn' : 'tone-info'" role="status">
      <svg [appIcon]="icons.history" class="i"></svg>
      <div class="grow">
        <b>{{ texts.instant('draftUnfinishedPurchase') }}</b>
        <p>
          <bdi>{{ summary().supplierName ?? texts.instant('draftNoSupplier') }}</bdi> ·
          <span class="n">{{ summary().lineCount }}</span> {{ texts.instant('draftItems') }}
          @if (age(); as age) {
            · {{ age }}
          }
        </p>
        @if (goods().length) {
          <p>
            @for (name of goods(); track $index) {
              {{ $first ? '' : ' · ' }}<bdi>{{ name }}</bdi>
            }
          </p>
        }
        @if (isStale()) {
          <p>{{ texts.instant('draftStaleWarning') }}</p>
        }
      </div>
      @if (!confirmingDiscardDraft()) {
        <button type="button" class="btn btn--primary btn--sm" (click)="resumed.emit()">
          {{ texts.instant('draftResume') }}
        </button>
      }
      <app-inline-question
        [question]="texts.instant('draftDiscardConfirm')"
        [yesText]="texts.instant('draftDiscardYes')"
        [noText]="texts.instant('cancel')"
        [(asked)]="confirmingDiscardDraft"
        (confirmed)="discard()"
      >
        <button
          type="button"
          class="btn btn--quiet btn--sm"
          (click)="confirmingDiscardDraft.set(true)"
        >
          {{ texts.instant('draftDiscard') }}
        </button>
      </app-inline-question>
    </div>
  `,
  styles: `
    :host {
      display: block;
      margin-block-end: 10px;
    }
    .banner {
      flex-wrap: wrap;
      align-items: center;
    }
    /* Long names leave the buttons together beside it. */
    .grow {
      flex-basis: 50%;
    }
    @media (max-width: 700px) {
      /* Both buttons below it, whatever its length. */
      .grow {
        flex-basis: 80%;
      }
    }
  `,
})
export class DraftBannerComponent {
  protected readonly icons = { history: History };

  readonly draft = input.required<PurchaseDraft>();
  readonly resumed = output();
  /**
   * Sent after the draft has been cleared, so a listener can read the remaining drafts at once.
   */
  readonly discarded = output();

  protected readonly texts = inject(TranslationService);
  private readonly drafts = inject(PurchaseDraftService);
  protected readonly summary = computed(() => this.drafts.summarise(this.draft()));
  /**
   * Lookups go through a signal, so the names turn up by themselves once the goods have loaded.
   * Until then, or for a product that is not in the list, the line is skipped and the next known
   * one takes its place.
   */
  private readonly products = inject(PurchaseGoods);
  /** Several may have no supplier yet, and as many lines. */
  protected readonly goods = computed(() =>
    this.draft()
      .items.flatMap(({ productId }) => this.products.product(productId)?.name ?? [])
      .slice(0, GOODS_NAMED),
  );
  protected readonly isStale = computed(() => this.drafts.isStale(this.draft()));
  /**
   * Hides the resume button while the question stands. The binding is two-way, so the question can
   * also set it back.
   */
  protected readonly confirmingDiscardDraft = signal(false);

  /**
   * A method and not a computed, because the clock is no signal: each rendering works the age out
   * afresh. An empty text makes the template leave out the separating dot as well.
   */
  protected age(): string {
    const age = draftAge(this.draft().savedAt, new Date());
    if (!age) return '';
    // A draft saved just now has no count, and the filter drops the null so that only the words
    // remain. No real count is lost, since counts start at 1.
    return [age.count, this.texts.instant(age.unit)].filter(Boolean).join(' ');
  }

  protected discard(): void {
    // Clearing comes before the event; the other way round, a parent that reads the drafts on
    // hearing it would still find this one.
    this.drafts.clear(this.draft().entryKey);
    this.discarded.emit();
  }
}
