/*
 * Offers the workers as a row of buttons with one for nobody at the end. A click goes to
 * `pickSaleWorker`, which writes to the cart; the pressed button is then read back from
 * `saleWorkerId`, so the bar holds no choice of its own and also shows one made elsewhere. On
 * narrow screens the label's text shrinks to nothing and its icon remains.
 */
import { Component, inject, input } from '@angular/core';
import { UserCog } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import type { WorkerChoice } from '../sale-workers';

/** Who makes this sale. */
@Component({
  selector: 'app-worker-bar',
  imports: [IconDirective],
  template: `
    <span id="sale-worker"
      ><svg [appIcon]="icons.userCog" class="i i--s"></svg> {{ texts.instant('wkSaleLabel') }}</span
    >
    <div class="choice choice--sm" role="group" aria-labelledby="sale-worker">
      @for (worker of workers().workers(); track worker.id) {
        <button
          type="button"
          [attr.aria-pressed]="workers().saleWorkerId() === worker.id"
          (click)="workers().pickSaleWorker(worker.id)"
        >
          <bdi class="clip">{{ worker.name }}</bdi>
        </button>
      }
      <button
        type="button"
        [attr.aria-pressed]="workers().saleWorkerId() === null"
        (click)="workers().pickSaleWorker(null)"
      >
        {{ texts.instant('wkNoWorker') }}
      </button>
    </div>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 10px;
      min-inline-size: 0;
    }
    span {
      display: inline-flex;
      align-items: center;
      gap: 6px;
      color: var(--text-2);
      font-size: var(--text-sm);
      white-space: nowrap;
    }
    .choice {
      overflow-x: auto;
      scrollbar-width: none;
    }
    .choice > button {
      flex: 0 1 auto;
      min-inline-size: 64px;
      max-inline-size: 180px;
    }
    .choice > button:last-child {
      flex: none;
    }
    /* Where they don't all fit, the chosen one is in sight. */
    .choice > [aria-pressed='true'] {
      scroll-initial-target: nearest;
    }
    @media (max-width: 700px) {
      :host {
        gap: 6px;
      }
      span {
        gap: 0;
        font-size: 0;
      }
      .choice > button {
        flex: none;
        min-inline-size: 44px;
        max-inline-size: 112px;
        padding-inline: 8px;
      }
    }
  `,
})
export class WorkerBarComponent {
  protected readonly icons = { userCog: UserCog };

  /**
   * The base type is enough, as the bar sets only the worker of the whole sale. A `SaleWorkers`
   * fits too: its lines without a worker of their own follow the choice made here, while the
   * others keep theirs.
   */
  readonly workers = input.required<WorkerChoice>();

  protected readonly texts = inject(TranslationService);
}
