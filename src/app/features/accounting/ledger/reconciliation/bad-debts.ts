/*
 * Leads a write-off from a quiet preview to a question with fresh figures and then to the posting.
 * look fetches the quiet preview, confirmBadDebt fetches another and has the posting ask, and
 * runBadDebtWriteOff sends it. Both previews share one NewestReply, so a reply overtaken by a
 * later request is dropped. What is shown follows from the preview, the loading flag, the posting
 * and the errors together.
 */
import { computed, signal } from '@angular/core';

import type { AccountingReportService } from '../../../../core/data/accounting-report.service';
import type { BadDebtPreview, BadDebtWriteOffResult } from '../../../../core/records/accounting';
import { errorText } from '../../../../core/server/error-text';
import { NewestReply } from '../../../../core/server/newest-reply';
import { PostingSteps } from '../../../../ui/posting/posting-steps';
import { ledgerFailures } from '../ledger-failures';

/** A cent is what rounding leaves. */
const LEAST_GAP = 0.01;

/** What deleted clients still owe, and how it is written off. Belongs to the page that creates it. */
export class BadDebts {
  /**
   * Null counts as a gap of 0. A gap of 38 brings up the offer, while 0.01 does not, since it has
   * to exceed LEAST_GAP.
   */
  readonly badDebtPreview = signal<BadDebtPreview | null>(null);
  readonly badDebtPreviewLoading = signal(false);
  private readonly previewError = signal('');
  readonly badDebtResult = signal<BadDebtWriteOffResult | null>(null);
  readonly posting = new PostingSteps<BadDebtWriteOffResult>({
    saved: (result) => {
      // Stored first, so that the result is in place when the page is told.
      this.badDebtResult.set(result);
      this.done();
    },
  });
  private readonly reply = new NewestReply();

  readonly badDebtError = computed(() => this.previewError() || this.posting.error());
  /** There is something to say about it. */
  readonly isShown = computed(
    () =>
      (this.badDebtPreview()?.gap ?? 0) > LEAST_GAP ||
      this.badDebtPreviewLoading() ||
      this.posting.view() !== 'form' ||
      this.badDebtError() !== '',
  );

  /** `done` is told at once. */
  constructor(
    private readonly service: AccountingReportService,
    private readonly done: () => void,
  ) {}

  restart(): void {
    // Comes first, so that a preview still on its way cannot fill what is cleared below.
    this.reply.end();
    this.badDebtPreview.set(null);
    this.badDebtPreviewLoading.set(false);
    this.previewError.set('');
    this.badDebtResult.set(null);
    // A write-off that is being sent keeps its step, for its outcome is still to come.
    if (this.posting.step() !== 'sending') this.posting.restart();
  }

  /** Offers the write-off where there is something to write off; says nothing otherwise. */
  look(): void {
    const isAwaited = this.reply.next();
    this.service.getBadDebtPreview().subscribe({
      next: (preview) => isAwaited() && this.badDebtPreview.set(preview),
      // The user did not ask for this preview, so a failure stays silent.
      error: () => undefined,
    });
  }

  /** Asks with the figures of this moment. */
  confirmBadDebt(): void {
    // A second press during loading starts no second request.
    if (this.badDebtPreviewLoading()) return;
    const isAwaited = this.reply.next();
    this.badDebtPreviewLoading.set(true);
    // Old figures must not stand beside the new question. The loading flag keeps isShown true
    // while there is no preview.
    this.badDebtPreview.set(null);
    this.previewError.set('');
    this.service.getBadDebtPreview().subscribe({
      next: (preview) => {
        if (!isAwaited()) return;
        this.badDebtPreview.set(preview);
        this.badDebtPreviewLoading.set(false);
        // Asks only after the preview is set, so that the question has its figures.
        this.posting.ask();
      },
      error: (error: unknown) => {
        if (!isAwaited()) return;
        this.previewError.set(errorText(error, ledgerFailures.badDebtPreview));
        this.badDebtPreviewLoading.set(false);
      },
    });
  }

  cancelBadDebt(): void {
    // Only an open question can be withdrawn; a posting that is being sent is left alone.
    if (this.posting.step() !== 'confirm') return;
    this.posting.restart();
    this.badDebtPreview.set(null);
  }

  runBadDebtWriteOff(): void {
    // The figures of the preview are not sent along; they only inform the question.
    this.posting.send(this.service.writeBadDebtOff(), ledgerFailures.badDebtWriteOff);
  }
}
