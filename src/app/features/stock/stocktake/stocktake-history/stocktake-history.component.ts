/*
 * Backs the paged list of past stocktake sessions. A `PagedList` asks the session service for one
 * page at a time, starting when the component is created, and the id of a chosen session is kept
 * in a signal for the detail view. The remaining methods turn a summary into text for display.
 */
import { Component, inject, signal } from '@angular/core';

import { StocktakeSessionService } from '../../../../core/data/stocktake-session.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { signedText } from '../../../../core/numbers/numbers';
import type { StocktakeSummary } from '../../../../core/records/stocktake';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { ListFrameComponent } from '../../../../ui/list/list-frame/list-frame.component';
import { PagedList } from '../../../../ui/list/paged-list';
import { formatSessionDate } from '../session-date';
import { SessionDetailComponent } from './session-detail.component';
import { SessionStatusComponent } from './session-status.component';

const PAGE_SIZE = 15;

/** Every count there ever was, with what it changed. */
@Component({
  selector: 'app-stocktake-history',
  imports: [AmountComponent, ListFrameComponent, SessionDetailComponent, SessionStatusComponent],
  templateUrl: './stocktake-history.component.html',
  styles: `
    tbody tr {
      cursor: pointer;
    }
  `,
})
export class StocktakeHistoryComponent {
  private readonly sessions = inject(StocktakeSessionService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  protected readonly formatDate = formatSessionDate;

  protected readonly list = new PagedList((page) => this.sessions.listSessions(page, PAGE_SIZE));
  /**
   * Null means that no session is chosen; `openDetail` replaces whatever id was there.
   */
  protected readonly selectedSessionId = signal<number | null>(null);

  constructor() {
    // The list depends on no input, so the first load need not wait for `ngOnInit`.
    this.list.load();
  }

  protected openDetail(sessionId: number): void {
    this.selectedSessionId.set(sessionId);
  }

  protected formatImpact({ netImpactBase }: StocktakeSummary): string {
    // `Number` lets the net impact arrive as a string or a number. The currency formatting is
    // handed over as a callback, so `signedText` decides on the sign.
    return signedText(Number(netImpactBase), (size) => this.money.format(size));
  }

  protected sessionName({ id }: StocktakeSummary): string {
    // Session 7 reads as the translated label followed by "#7", the same form as the heading of
    // the detail dialog.
    return `${this.texts.instant('sessionLabel')} #${id}`;
  }
}
