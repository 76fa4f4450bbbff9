/*
 * Runs the stocktake page: it starts the session's life cycle, switches between counting and
 * history, and guards a running count against being left. The page state held by `life` drives the
 * rest: scanner and key holds, the leave question and the router's answer all depend on it.
 * Without the batch stocktake feature the life cycle is not begun and no categories are requested.
 */
import { Component, computed, DestroyRef, effect, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ClipboardCheck, Clock } from 'lucide';
import { catchError, EMPTY, of } from 'rxjs';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { CategoryService } from '../../../core/data/category.service';
import { cashDialogsTexts } from '../../../core/i18n/cash-dialogs-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { printingTexts } from '../../../core/i18n/printing-texts';
import { stockTexts } from '../../../core/i18n/stock-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import { askBeforeLeaving } from '../../../core/run/ask-before-leaving';
import { BarcodeScannerService } from '../../../core/scanning/barcode-scanner.service';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { ConfirmDialogComponent } from '../../../ui/confirm/confirm-dialog.component';
import { DialogStack } from '../../../ui/dialog/dialog-stack';
import { FieldComponent } from '../../../ui/field/field.component';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { StateComponent } from '../../../ui/state/state.component';
import { CountViewComponent } from './count-view/count-view.component';
import { LeaveQuestion } from './leave-question';
import { formatSessionDate } from './session-date';
import { StocktakeHistoryComponent } from './stocktake-history/stocktake-history.component';
import { StocktakeLife } from './stocktake-life';
import { StocktakeResultComponent } from './stocktake-result/stocktake-result.component';

// Runs when the module loads, before a component instance can ask for these texts.
addTexts(stockTexts, printingTexts, cashDialogsTexts);

type StocktakeTab = 'count' | 'history';

/** Counts the whole stock while the shop stays open, and puts the stock right by what was counted. */
@Component({
  selector: 'app-stock-reconciliation',
  imports: [
    BannerComponent,
    BusyComponent,
    ConfirmDialogComponent,
    CountViewComponent,
    FieldComponent,
    IconDirective,
    StateComponent,
    StocktakeHistoryComponent,
    StocktakeResultComponent,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './stock-reconciliation.component.html',
  styleUrl: './stock-reconciliation.component.css',
})
export class StockReconciliationComponent {
  protected readonly icons = { clipboardCheck: ClipboardCheck, clock: Clock };

  protected readonly texts = inject(TranslationService);
  /**
   * Must stand above `categories`, whose initializer reads it.
   */
  protected readonly hasBatchStocktake =
    inject(ClientConfigService).isFeatureEnabled('batchStocktake');
  protected readonly life = new StocktakeLife();
  protected readonly activeTab = signal<StocktakeTab>('count');
  /**
   * Shared by the router guard and the tab switch, so a new question from either answers the
   * other's pending one with "no".
   */
  protected readonly leaving = new LeaveQuestion();
  protected readonly formatDate = formatSessionDate;

  /**
   * Starts as an empty list and becomes empty again if loading fails, so counting doesn't depend
   * on the categories. `EMPTY` completes without a value, which leaves the initial list in place.
   */
  protected readonly categories = toSignal(
    this.hasBatchStocktake
      ? inject(CategoryService)
          .getAllCategories()
          .pipe(catchError(() => of([])))
      : EMPTY,
    { initialValue: [] },
  );
  protected readonly isCounting = computed(() => this.life.pageState() === 'counting');

  constructor() {
    if (this.hasBatchStocktake) this.life.begin();

    // A quick hand scans before the session has come, or is taken up again.
    const isComing = () => ['checking', 'resume-prompt'].includes(this.life.pageState());
    const dialogs = inject(DialogStack);
    // Passed as a function, so the state can be read when it matters and not just once during
    // construction.
    dialogs.holdScannerWhile(() => this.isCounting());
    // And types the first count before its row is there.
    effect((onCleanup) => {
      // The release function from `holdKeys` is the effect's cleanup: it runs when the state moves
      // on from 'checking', and also when the component is destroyed during the check.
      const isLoading = this.hasBatchStocktake && this.life.pageState() === 'checking';
      if (isLoading) onCleanup(dialogs.holdKeys());
    });
    inject(BarcodeScannerService).waitWhile(isComing);
    // What `askBeforeLeaving` returns is run on destroy, so the guard doesn't outlive the page.
    inject(DestroyRef).onDestroy(askBeforeLeaving(() => this.isCounting()));
  }

  /** Asked by the router. */
  canDeactivate(): boolean | Promise<boolean> {
    // Outside of counting this is a plain true and no question opens. While counting, navigation
    // waits for the promise from `ask()`.
    return !this.isCounting() || this.leaving.ask();
  }

  /**
   * Going to the history during a count needs a "yes"; coming back doesn't. A "no" leaves the tab
   * as it was. Nothing here ends the session, so `life` keeps its state while the history is
   * shown.
   */
  protected async switchTab(tab: StocktakeTab): Promise<void> {
    if (tab === this.activeTab()) return;
    const isAsked = tab === 'history' && this.isCounting();
    if (!isAsked || (await this.leaving.ask())) this.activeTab.set(tab);
  }
}
