import {
  afterRenderEffect,
  booleanAttribute,
  Component,
  DOCUMENT,
  ElementRef,
  inject,
  input,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';

import { TranslationService } from '../../../core/i18n/translation.service';
import { LostEntries } from '../../../core/server/lost-entries';
import { BannerComponent } from '../../banner/banner.component';
import { DialogStack } from '../../dialog/dialog-stack';
import { StateComponent } from '../../state/state.component';
import type { PageNumbers } from '../page-numbers';
import type { ListState } from '../paged-list';
import { PagerComponent } from '../pager/pager.component';

/**
 * The body of a page that shows a list: what went wrong, the table and its pager. Takes the table;
 * `aboveList` for filters and totals, `listHead` for a line on the table's card, `inPager` for a word beside the page's number, and `whenEmpty` for a
 * button where there are no rows.
 */
@Component({
  selector: 'app-list-frame',
  imports: [BannerComponent, PagerComponent, StateComponent],
  templateUrl: './list-frame.component.html',
  styleUrl: './list-frame.component.css',
})
export class ListFrameComponent {
  readonly list = input.required<ListState>();
  readonly emptyText = input.required<string>();
  /** What may help. */
  readonly emptyHint = input('');
  readonly failedText = input.required<string>();
  /** What went wrong besides the loading. */
  readonly error = input('');
  /** See the pager. */
  readonly numbers = input.required<PageNumbers | 'count'>();
  readonly words = input(false, { transform: booleanAttribute });

  protected readonly texts = inject(TranslationService);

  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    const document = inject(DOCUMENT);
    const dialogs = inject(DialogStack);
    let last: HTMLElement | null = null;
    host.addEventListener('focusin', ({ target }) => (last = target as HTMLElement));
    host.addEventListener('focusout', ({ relatedTarget }) => {
      // Left for nothing, and not because the list is waiting.
      if (!relatedTarget && document.hasFocus() && !last?.closest('[inert]')) last = null;
    });
    // Rows that wait give up the focus, and take none from a dialog that closes or lies under it.
    afterRenderEffect(() => {
      if (this.list().loading() || document.activeElement !== document.body) return;
      if (untracked(dialogs.isOpen)) return;
      const row = last?.closest('tr');
      last?.focus({ preventScroll: true });
      // A paid invoice has no button to pay it.
      if (document.activeElement === document.body) {
        row?.querySelector<HTMLElement>('.acts button:enabled')?.focus({ preventScroll: true });
      }
    });
    inject(LostEntries)
      .changes$.pipe(takeUntilDestroyed())
      // Many pages do so by themselves.
      .subscribe(() => this.list().loading() || this.list().load());
  }
}
