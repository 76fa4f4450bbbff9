import { booleanAttribute, Component, computed, inject, input, output } from '@angular/core';
import { ChevronLeft, ChevronRight } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import { IconDirective } from '../../icon/icon.directive';
import { pageNumbers, type PageNumbers } from '../page-numbers';

/** Turns the pages of a list, counted from 0; left to right in both languages. */
@Component({
  selector: 'app-pager',
  imports: [IconDirective],
  templateUrl: './pager.component.html',
  styles: `
    /* On a phone the arrows say enough, and the pages stay in one line. */
    @media (max-width: 520px) {
      button > span {
        display: none;
      }
    }
  `,
})
export class PagerComponent {
  protected readonly icons = { chevronLeft: ChevronLeft, chevronRight: ChevronRight };

  readonly page = input.required<number>();
  readonly totalPages = input.required<number>();
  readonly disabled = input(false, { transform: booleanAttribute });
  /** `count` shows "2 / 7" in place of buttons. */
  readonly numbers = input.required<PageNumbers | 'count'>();
  /** "Previous" and "Next" beside the arrows. */
  readonly words = input(false, { transform: booleanAttribute });
  /** The pressed page, also when it is the current one. */
  readonly go = output<number>();

  protected readonly texts = inject(TranslationService);
  protected readonly buttons = computed(() => {
    const numbers = this.numbers();
    return numbers === 'count' ? [] : pageNumbers(numbers, this.page(), this.totalPages());
  });

  /** While a page loads, the buttons keep the focus: disabled ones would drop it at every turn. */
  protected turnTo(page: number): void {
    if (!this.disabled() && page >= 0 && page < this.totalPages()) this.go.emit(page);
  }
}
