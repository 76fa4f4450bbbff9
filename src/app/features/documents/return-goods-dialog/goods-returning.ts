import { inject, type Signal, signal } from '@angular/core';
import type { Observable } from 'rxjs';

import { TranslationService } from '../../../core/i18n/translation.service';
import { errorText } from '../../../core/server/error-text';
import { presentRecord } from '../../../core/server/present-record';
import { DialogBooking, type ListPage } from '../dialog-booking';

/** A line of a sale or purchase, and what of it can still come back. */
export interface ReturnableLine {
  id: number;
  name: string;
  /** The packaging's name; null for the base unit. */
  unit: string | null;
  original: number;
  returned: number;
  available: number;
  /** Of one packaging, in the base currency. */
  price: number;
}

export interface GoodsReturn {
  /** By rising id, none with 0. */
  items: { id: number; quantity: number }[];
  /** As typed; empty without one. */
  reason: string;
}

/** How goods of one kind of document are taken back. */
export interface ReturnRequests<Document> {
  getLines(document: Document): Observable<ReturnableLine[]>;
  send(document: Document, goods: GoodsReturn): Observable<unknown>;
}

/**
 * Takes goods of a listed document back. Belongs to the page, which shows the dialog while there is a
 * `document`; what goes wrong is told in the page's banner.
 */
export class GoodsReturning<Document extends { id: number }> {
  private readonly texts = inject(TranslationService);
  private readonly documentSignal = signal<Document | null>(null);
  readonly document = this.documentSignal.asReadonly();
  /** Null while they are being fetched. */
  readonly lines = signal<readonly ReturnableLine[] | null>(null);
  readonly busy: Signal<boolean>;
  private readonly booking: DialogBooking;

  constructor(
    private readonly requests: ReturnRequests<Document>,
    private readonly page: ListPage,
  ) {
    this.booking = new DialogBooking(page);
    this.busy = this.booking.busy;
  }

  open(document: Document): void {
    this.booking.open();
    this.page.report('');
    this.lines.set(null);
    this.documentSignal.set(document);
    this.loadLines(document);
  }

  private loadLines(document: Document): void {
    const { isOpen } = this.booking;
    this.requests.getLines(document).subscribe({
      next: (lines) => {
        if (isOpen()) this.lines.set(lines);
      },
      error: (error: unknown) => {
        if (!isOpen()) return;
        this.lines.set([]);
        this.page.report(errorText(error, this.texts.instant('failedToLoadReturnableItems')));
      },
    });
  }

  close(): void {
    this.booking.close();
    // It may say to press again what is no longer there.
    this.page.report('');
    this.documentSignal.set(null);
  }

  send(goods: GoodsReturn): void {
    const document = this.document();
    if (!document || this.busy()) return;
    this.page.report('');
    this.booking.send(this.requests.send(document, goods), {
      failure: this.texts.instant('failedToProcessReturn'),
      saved: () => this.close(),
      refused: (text, error) => {
        this.page.report(text);
        const present = presentRecord<Document>(error);
        if (!present) return;
        this.documentSignal.set(present);
        this.loadLines(present);
      },
    });
  }
}
