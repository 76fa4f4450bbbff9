/*
 * Shows the goods that owners took, with the undo of a withdrawal and a jump to a related row. The
 * rows and their totals live in the GoodsTaken object that the parent passes in, and the chosen
 * days are two-way models shared with it. An undo goes from question to confirmation to request;
 * the rows are not touched here, since GoodsTaken reloads when the catalogue changes. Which row is
 * asked about, which is being sent and which is highlighted are kept in separate signals, by id.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, DestroyRef, inject, input, model, signal } from '@angular/core';

import { dateText } from '../../../core/days/days';
import { cashBookTexts } from '../../../core/i18n/cash-book-texts';
import { cashDialogsTexts } from '../../../core/i18n/cash-dialogs-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { stockTexts } from '../../../core/i18n/stock-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import { StockAdjustmentService } from '../../../core/data/stock-adjustment.service';
import type { StockAdjustment } from '../../../core/records/stock';
import type { Day } from '../../../core/records/values';
import { errorText } from '../../../core/server/error-text';
import { PermissionsService } from '../../../core/session/permissions.service';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { InlineQuestionComponent } from '../../../ui/inline-question/inline-question.component';
import { DayRangeComponent } from '../../../ui/list/day-range/day-range.component';
import { ListFrameComponent } from '../../../ui/list/list-frame/list-frame.component';
import { BaseMoneyPipe } from '../../../ui/pipes/money.pipes';
import { goodsRowValue, type GoodsTaken, isGoodsUndoRow } from './goods-taken';

addTexts(cashBookTexts, cashDialogsTexts, stockTexts);

const FLASH_MS = 2200;

/** The goods that owners took for themselves; administrators put them back. */
@Component({
  selector: 'app-goods-taken-tab',
  imports: [
    AmountComponent,
    BaseMoneyPipe,
    BusyComponent,
    DayRangeComponent,
    InlineQuestionComponent,
    ListFrameComponent,
    NgTemplateOutlet,
  ],
  templateUrl: './goods-taken-tab.component.html',
  styleUrl: './goods-taken-tab.component.css',
})
export class GoodsTakenTabComponent {
  readonly goods = input.required<GoodsTaken>();
  readonly from = model.required<Day | ''>();
  readonly to = model.required<Day | ''>();

  protected readonly texts = inject(TranslationService);
  private readonly adjustments = inject(StockAdjustmentService);
  private readonly isAdmin = inject(PermissionsService).isAdmin();

  /**
   * A computed text, so it follows both a new failure and another GoodsTaken object.
   */
  protected readonly failedText = computed(() =>
    errorText(this.goods().list.failure(), this.texts.instant('errorLoadingGoodsTaken')),
  );
  /**
   * Both totals are positive sums, so they are subtracted: 2 pieces at 3.5 taken are 7, and once
   * they are put back the net is 0.
   */
  protected readonly net = computed(() => this.goods().totalTaken() - this.goods().totalReturned());

  protected readonly undoing = new FormSaving({ inList: true });
  /** The row that is asked about. */
  protected readonly goodsUndoPendingId = signal<number | null>(null);
  /**
   * Set when the request goes out, so the busy row can be told from the one that is merely asked
   * about.
   */
  protected readonly goodsUndoingId = signal<number | null>(null);

  protected readonly highlightedGoodsRowId = signal<number | null>(null);
  /**
   * Kept so that a new jump, or leaving the tab, can stop the timer that is still running.
   */
  private flashTimer: ReturnType<typeof setTimeout> | undefined;

  protected readonly abs = Math.abs;
  protected readonly dateText = dateText;
  protected readonly isGoodsUndoRow = isGoodsUndoRow;
  protected readonly goodsRowValue = goodsRowValue;

  constructor() {
    inject(DestroyRef).onDestroy(() => clearTimeout(this.flashTimer));
  }

  protected canUndoGoodsRow(row: StockAdjustment): boolean {
    // Rows that record an undo have another reason and so cannot be undone themselves. isUndone
    // knows just the rows of the loaded period.
    return this.isAdmin && row.reason === 'OWNER_WITHDRAWAL' && !this.goods().isUndone(row);
  }

  protected goodsUndoLabel({ referenceId }: StockAdjustment): string {
    // referenceId is the id of the withdrawal that was put back, the same link by which GoodsTaken
    // finds undone rows.
    return fillText(this.texts.instant('goodsUndoOfWithdrawal'), { id: referenceId ?? '' });
  }

  protected askGoodsUndo(id: number): void {
    this.undoing.refuse('');
    this.goodsUndoPendingId.set(id);
  }

  protected confirmGoodsUndo(id: number): void {
    // One undo at a time: a second confirmation during the request would otherwise overwrite the
    // id of the row that is being sent.
    if (this.undoing.busy()) return;
    // The question goes away before the request is sent, so it cannot be confirmed again.
    this.goodsUndoPendingId.set(null);
    this.goodsUndoingId.set(id);
    this.undoing.send(
      this.adjustments.undoOwnerWithdrawal(id),
      this.texts.instant('errorUndoingOwnerWithdrawal'),
    );
  }

  protected jumpToGoodsRow(id: number | null): void {
    if (id === null) return;
    this.highlightedGoodsRowId.set(id);
    // Relies on the rows in the template having ids of this form, such as goods-row-41.
    const row = document.getElementById(`goods-row-${id}`);
    // The row may be missing from the page, and scrollIntoView is missing in some test
    // environments; then nothing scrolls.
    row?.scrollIntoView?.({ behavior: 'smooth', block: 'center' });
    // Without this, a jump 1500 ms after another would lose its highlight after 700 ms, when the
    // first timer ends.
    clearTimeout(this.flashTimer);
    this.flashTimer = setTimeout(() => this.highlightedGoodsRowId.set(null), FLASH_MS);
  }
}
