/*
 * Loads one stocktake session by its id when the component starts and keeps it in a signal, from
 * which the table rows are derived. A failed load emits `finished`, so the parent has to expect
 * that output without anybody having pressed a button. In print the styles swap the `.on-screen`
 * parts and the buttons of `.done` for the `.on-paper` parts.
 */
import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';
import { LucideCircleCheck, LucidePrinter } from '@lucide/angular';

import { StocktakeSessionService } from '../../../../core/data/stocktake-session.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import type { StocktakeSession } from '../../../../core/records/stocktake';
import { StateComponent } from '../../../../ui/state/state.component';
import { buildDetailRows } from '../result-rows';
import { formatSessionDate } from '../session-date';
import { ResultFiguresComponent } from './result-figures.component';
import { ResultTableComponent } from './result-table.component';

/** What the count that was just approved has changed. */
@Component({
  selector: 'app-stocktake-result',
  imports: [
    LucideCircleCheck,
    LucidePrinter,
    ResultFiguresComponent,
    ResultTableComponent,
    StateComponent,
  ],
  templateUrl: './stocktake-result.component.html',
  styles: `
    .done > .up {
      line-height: 0;
    }
    .done > .btn--primary {
      min-inline-size: 120px;
    }
    .card {
      overflow: clip;
    }
    @media (max-width: 700px) {
      .done > .grow {
        flex: 1 1 240px;
      }
      .done > .btn {
        flex: 1;
      }
    }
    .on-paper {
      display: none;
    }
    @media print {
      .on-paper {
        display: block;
      }
      .on-screen,
      .done > .btn {
        display: none;
      }
    }
  `,
})
export class StocktakeResultComponent implements OnInit {
  readonly sessionId = input.required<number>();
  readonly finished = output();

  private readonly sessions = inject(StocktakeSessionService);
  protected readonly texts = inject(TranslationService);
  protected readonly formatDate = formatSessionDate;

  /** Null while it is on its way. */
  protected readonly session = signal<StocktakeSession | null>(null);
  /**
   * Empty until the session has arrived, so a reader of the rows needs no null check of its own.
   */
  protected readonly rows = computed(() => {
    const session = this.session();
    return session ? buildDetailRows(session) : [];
  });

  ngOnInit(): void {
    // The id is read here because a required input has no value yet while the class is
    // constructed. It is read once: another id given later loads nothing.
    this.sessions.getSession(this.sessionId()).subscribe({
      next: (session) => this.session.set(session),
      // It is approved all the same, and stands in the history.
      error: () => this.finished.emit(),
    });
  }

  protected print(): void {
    window.print();
  }
}
