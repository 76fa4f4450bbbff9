import { NgTemplateOutlet } from '@angular/common';
import {
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  type TemplateRef,
} from '@angular/core';

import { SeenDirective } from '../../layer/seen.directive';
import type { ListCursor } from '../list-cursor';

/** Rows drawn at first, and more each time the list is scrolled to their end. */
const ROWS_AT_ONCE = 30;

/** What a search has found, under its field, which keeps the focus and moves the mark. */
@Component({
  selector: 'ul[appFoundList]',
  imports: [NgTemplateOutlet, SeenDirective],
  templateUrl: './found-list.component.html',
  host: {
    role: 'listbox',
    '[id]': 'id()',
    // A press in the list leaves the focus in the field.
    '(mousedown)': '$event.preventDefault()',
  },
})
export class FoundListComponent<T> {
  /** The id of a row is this one and its place: "found-0". */
  readonly id = input.required<string>();
  readonly items = input.required<readonly T[]>({ alias: 'appFoundList' });
  readonly cursor = input.required<ListCursor<T>>();
  /** A long list is drawn from its start again for another text. */
  readonly query = input('');
  /** Draws an item, as the content of its row. */
  readonly row = input.required<TemplateRef<{ $implicit: T }>>();
  readonly isDisabled = input<(item: T, index: number) => boolean>(() => false);
  /** The item that the search is to replace. */
  readonly isCurrent = input<(item: T) => boolean>(() => false);
  /** A heading for the items that stand together under it. */
  readonly groupOf = input<((item: T) => string) | null>(null);
  readonly picked = output<T>();

  private readonly scrolledTo = linkedSignal({
    source: this.query,
    computation: () => ROWS_AT_ONCE,
  });
  /** The mark can be beyond what was scrolled to. */
  protected readonly drawn = computed(() =>
    this.items().slice(0, Math.max(this.scrolledTo(), this.cursor().index() + 1)),
  );

  constructor() {
    const list: HTMLElement = inject(ElementRef).nativeElement;
    afterRenderEffect(() => {
      const marked = this.cursor().index();
      list.querySelector(`#${this.id()}-${marked}`)?.scrollIntoView?.({ block: 'nearest' });
    });
  }

  /** The heading above an item; null below the first of its group. */
  protected groupAt(index: number): string | null {
    const groupOf = this.groupOf();
    const [item, before] = [this.drawn()[index], this.drawn()[index - 1]];
    if (!groupOf || item === undefined) return null;
    const group = groupOf(item);
    return before === undefined || groupOf(before) !== group ? group : null;
  }

  protected drawMore(): void {
    this.scrolledTo.update((count) => count + ROWS_AT_ONCE);
  }
}
