/*
 * Shows one stocktake session in a dialog that can be printed. The session is fetched once on init
 * into a signal, from which the result rows and the subtitle are computed; until it arrives the
 * template shows a loading state and the print button stays disabled. The component never hides
 * itself: closing the dialog, the back button and a failed fetch all emit `closed`, and the host
 * has to act on it.
 */
import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';
import { Printer } from 'lucide';

import { StocktakeSessionService } from '../../../../core/data/stocktake-session.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import type { StocktakeSession } from '../../../../core/records/stocktake';
import { asName } from '../../../../core/text/direction';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { StateComponent } from '../../../../ui/state/state.component';
import { buildDetailRows } from '../result-rows';
import { formatSessionDate } from '../session-date';
import { ResultFiguresComponent } from '../stocktake-result/result-figures.component';
import { ResultTableComponent } from '../stocktake-result/result-table.component';
import { SessionStatusComponent } from './session-status.component';

/** One session of the history and what it changed. */
@Component({
  selector: 'app-session-detail',
  imports: [
    DialogComponent,
    IconDirective,
    ResultFiguresComponent,
    ResultTableComponent,
    SessionStatusComponent,
    StateComponent,
  ],
  template: `
    <app-dialog
      closeOnEscape
      [width]="860"
      [heading]="texts.instant('sessionLabel') + ' #' + sessionId()"
      [subtitle]="subtitle()"
      (closed)="closed.emit()"
    >
      @if (session(); as session) {
        <app-session-status dialogHead [status]="session.status" />
      }
      <button
        dialogHead
        type="button"
        class="btn btn--quiet btn--icon"
        [title]="texts.instant('print')"
        [disabled]="!session()"
        (click)="print()"
      >
        <svg [appIcon]="icons.printer" class="i"></svg>
      </button>
      <h1>{{ texts.instant('stockReconciliationTitle') }}</h1>
      @if (session(); as session) {
        @if (session.note) {
          <p class="note">
            <bdi>{{ session.note }}</bdi>
          </p>
        }
        @if (rows().length) {
          <app-result-figures
            netAlways
            [rows]="rows()"
            [label]="texts.instant('stocktakeConfirmAdjustments')"
          />
          <app-result-table [rows]="rows()" />
        } @else {
          <app-state kind="empty" [heading]="texts.instant('stocktakeHistoryNoAdjustments')" />
        }
      } @else {
        <app-state kind="loading" [heading]="texts.instant('loading') + '…'" />
      }
      <button dialogFoot type="button" class="btn" (click)="closed.emit()">
        {{ texts.instant('back') }}
      </button>
    </app-dialog>
  `,
  styles: `
    /* Only on paper: on the screen the page behind says it. */
    @media screen {
      h1 {
        display: none;
      }
    }
    .note {
      margin-block-end: 12px;
    }
  `,
})
export class SessionDetailComponent implements OnInit {
  protected readonly icons = { printer: Printer };

  /**
   * The session is fetched for the value this has on init. A later change alters the heading but
   * fetches nothing, so another session needs a new instance.
   */
  readonly sessionId = input.required<number>();
  readonly closed = output();

  private readonly sessions = inject(StocktakeSessionService);
  protected readonly texts = inject(TranslationService);

  /** Null while it is on its way. */
  protected readonly session = signal<StocktakeSession | null>(null);
  /**
   * This is empty while the session loads as well as when nothing was adjusted. The template tells
   * the two apart by testing `session()` before it looks at the number of rows.
   */
  protected readonly rows = computed(() => {
    const session = this.session();
    return session ? buildDetailRows(session) : [];
  });
  protected readonly subtitle = computed(() => {
    const session = this.session();
    if (!session) return '';
    const { openedAt, openedBy, closedAt, approvedBy } = session;
    // Both fields must be set for this part to appear, so a closed session without an approver
    // gets none. The closing time itself is only a condition and is not printed.
    const approval =
      closedAt &&
      approvedBy &&
      `${this.texts.instant('stocktakeHistoryApprovedBy')}: ${asName(approvedBy)}`;
    const parts = [asName(formatSessionDate(openedAt)), openedBy && asName(openedBy), approval];
    // The date does not tell how the line reads.
    const start = this.texts.language() === 'ar' ? '\u200f' : '';
    // Missing parts are dropped before joining, so no separator is left dangling: with an opener
    // but no approval the line is the date, one dot and the name.
    return start + parts.filter(Boolean).join(' · ');
  });

  ngOnInit(): void {
    // A required input can't be read in the constructor, as Angular has not set it by then, so the
    // fetch waits for this hook.
    this.sessions.getSession(this.sessionId()).subscribe({
      next: (session) => this.session.set(session),
      // Without this the dialog would stay on its loading state, since `session` would remain
      // null.
      error: () => this.closed.emit(),
    });
  }

  protected print(): void {
    // The browser prints the page as it stands; the `h1` that the styles hide on screen then
    // appears as the title on paper.
    window.print();
  }
}
