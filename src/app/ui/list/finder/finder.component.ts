import {
  ApplicationRef,
  booleanAttribute,
  Component,
  computed,
  contentChild,
  type ElementRef,
  inject,
  input,
  model,
  output,
  signal,
  TemplateRef,
  viewChild,
} from '@angular/core';
import { Search } from 'lucide';

import { ScanInText } from '../../../core/scanning/scan-in-text';
import { IconDirective } from '../../icon/icon.directive';
import { FoundListComponent } from '../found-list/found-list.component';
import { ListCursor } from '../list-cursor';
import { OnTopDirective } from '../../layer/on-top.directive';
import { OutsideDirective } from '../../layer/outside.directive';
import { UnderDirective } from '../../layer/under.directive';

let count = 0;

/** Each reply brings the records anew. */
const keyOf = (item: unknown): unknown => (item as { id?: unknown } | null)?.id ?? item;

/**
 * Search field with a list under it. The host brings the items and an `<ng-template let-item>` that
 * draws one; a button marked `inField` stands at the end of the field, and what else it writes inside at
 * the foot of the list.
 */
@Component({
  selector: 'app-finder',
  imports: [FoundListComponent, IconDirective, OnTopDirective, UnderDirective],
  templateUrl: './finder.component.html',
  styles: `
    ul {
      margin: 0;
    }
    .finder {
      z-index: var(--z-pop);
    }
  `,
  hostDirectives: [OutsideDirective],
})
export class FinderComponent<T> {
  protected readonly icons = { search: Search };

  readonly query = model('');
  readonly items = input.required<readonly T[]>();
  /** The items of what is typed are on their way: Enter would take an old one. */
  readonly busy = input(false, { transform: booleanAttribute });
  readonly placeholder = input('');
  /** Without it the list opens only with rows. */
  readonly emptyText = input('');
  /** What is typed may stand as it is, so Enter takes only a marked row. */
  readonly freeText = input(false, { transform: booleanAttribute });
  /**
   * What is chosen is shown on the page: the field lets go, so that a long name ends in "…" and a touch
   * keyboard leaves the room to it.
   */
  readonly letsGo = input(false, { transform: booleanAttribute });
  readonly isDisabled = input<(item: T) => boolean>(() => false);
  readonly picked = output<T>();
  readonly opened = output();

  protected readonly id = `finder-${++count}`;
  protected readonly row = contentChild.required<TemplateRef<{ $implicit: T }>>(TemplateRef);
  protected readonly cursor = new ListCursor(this.items, keyOf);
  private readonly search = viewChild.required<ElementRef<HTMLInputElement>>('search');
  private readonly wanted = signal(false);
  private readonly scans = new ScanInText();
  private readonly application = inject(ApplicationRef);
  protected readonly isOpen = computed(
    () => this.wanted() && (this.items().length > 0 || this.emptyText() !== ''),
  );

  constructor() {
    inject(OutsideDirective).appOutside.subscribe(() => this.close());
  }

  protected open(): void {
    if (this.wanted()) return;
    this.wanted.set(true);
    this.opened.emit();
  }

  /** Also for a host that has taken what was typed itself. */
  close(): void {
    this.wanted.set(false);
    this.cursor.clear();
  }

  protected type(text: string): void {
    this.cursor.clear();
    this.query.set(text);
    this.open();
  }

  protected press(event: KeyboardEvent, field: HTMLInputElement): void {
    const code = this.scans.press(event, field);
    if (event.key === 'Enter') {
      // The list's own key: it never sends the form.
      event.preventDefault();
      // A scanner's Enter comes before the list of its last digits is drawn.
      this.application.tick();
      // The name of what was found before may still stand in the field. What finds something is no code:
      // quick hands type names at a scanner's pace.
      if (code !== null && this.items().length === 0) {
        this.type(code);
        this.application.tick();
      }
      this.takeRow();
    } else if (event.key === 'Escape' && this.isOpen()) {
      event.preventDefault();
      this.close();
    } else if (event.key === 'Tab') {
      this.close();
    } else if (this.cursor.press(event)) {
      this.open();
    }
  }

  protected pick(item: T): void {
    if (this.isDisabled()(item)) return;
    this.close();
    if (this.letsGo()) this.search().nativeElement.blur();
    this.picked.emit(item);
  }

  private takeRow(): void {
    if (!this.isOpen()) return;
    // What was found for the letters before is nobody's choice, unless it was marked.
    const isSure = !this.busy() && !this.freeText() && this.items().length === 1;
    const only = isSure ? this.items()[0]! : null;
    const row = this.cursor.row() ?? only;
    if (row !== null) this.pick(row);
  }
}
