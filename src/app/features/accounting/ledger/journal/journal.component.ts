/*
 * Draws the blocks of a Journal and reports which document should be opened. Filters, pages and
 * open receipts are kept by the Journal; this class derives from them which lines to mark and
 * which blocks to unfold. Opening a document is left to whoever listens to sourceOpened.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { ChevronDown } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import type { JournalEntry, JournalLine } from '../../../../core/records/accounting';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { PagerComponent } from '../../../../ui/list/pager/pager.component';
import { BaseMoneyPipe } from '../../../../ui/pipes/money.pipes';
import { LedgerWords } from '../ledger-words.service';
import type { Journal } from './journal';
import {
  invoicesCovered,
  isOnAccount,
  type JournalBlock,
  receiptInvoiceLabel,
} from './journal-blocks';
import { JournalWords } from './journal-words.service';
import { isDrillable } from './reference-types';

/** What an entry was posted for. */
export interface EntrySource {
  referenceType: string;
  referenceId: number;
}

/** The entries of the books, each with its lines and the document behind it. */
@Component({
  selector: 'app-journal',
  imports: [AmountComponent, BaseMoneyPipe, IconDirective, PagerComponent],
  templateUrl: './journal.component.html',
  styleUrls: ['./journal.component.css', './journal.component.narrow.css'],
})
export class JournalComponent {
  protected readonly icons = { chevronDown: ChevronDown };

  readonly journal = input.required<Journal>();
  readonly sourceOpened = output<EntrySource>();

  protected readonly texts = inject(TranslationService);
  protected readonly names = inject(LedgerWords);
  protected readonly words = inject(JournalWords);
  /**
   * The template can call members of the class only, so the imported functions are held in fields.
   */
  protected readonly receiptInvoiceLabel = receiptInvoiceLabel;
  protected readonly invoicesCovered = invoicesCovered;
  protected readonly isDrillable = isDrillable;

  /**
   * One block is enough: a debit total of 10,000,000 counts, 9,999,999.99 does not. It follows the
   * blocks that are loaded now.
   */
  protected readonly hasMillions = computed(() =>
    this.journal()
      .journalBlocks()
      .some(({ totalDebit }) => totalDebit >= 10_000_000),
  );

  /**
   * The line carries both names of its account, so the chart of accounts is not needed.
   */
  protected accountName(line: JournalLine): string {
    return this.names.accountName({ nameAr: line.accountNameAr, nameEn: line.accountNameEn });
  }

  /**
   * With no account chosen no line is marked. Otherwise '1000' marks codes that begin with 1,
   * '1200-7' marks 1200, and '3299' marks codes that begin with 4 or 5.
   */
  protected isAsked(line: JournalLine): boolean {
    const shown = this.journal().journalAccountCode();
    return shown !== '' && isOnAccount(line, shown);
  }

  /**
   * A block of a single entry has nothing to unfold and is always open.
   */
  protected showsRows(block: JournalBlock): boolean {
    return !block.merged || this.journal().isReceiptExpanded(block);
  }

  protected openSource({ referenceType, referenceId }: JournalEntry): void {
    // An entry without a referenceId, or with 0, emits nothing.
    if (referenceId) this.sourceOpened.emit({ referenceType, referenceId });
  }
}
