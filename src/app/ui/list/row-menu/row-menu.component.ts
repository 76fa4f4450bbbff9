import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  Component,
  contentChild,
  DOCUMENT,
  type ElementRef,
  inject,
  Injector,
  input,
  type OnDestroy,
  signal,
  type TemplateRef,
  viewChild,
} from '@angular/core';
import { EllipsisVertical, type IconNode } from 'lucide';

import { IconDirective } from '../../icon/icon.directive';
import { placeMenu } from '../../layer/placement';
import { happenedIn, OnTopDirective } from '../../layer/on-top.directive';

/**
 * The more-actions button of a table row. Its entries are written inside:
 * `<button role="menuitem" (click)="…">`, and `<hr />` between groups; in long lists within an
 * `<ng-template #later>`, which is drawn when the menu opens.
 */
@Component({
  selector: 'app-row-menu',
  imports: [IconDirective, NgTemplateOutlet, OnTopDirective],
  templateUrl: './row-menu.component.html',
  styles: `
    .menu {
      position: fixed;
      z-index: var(--z-pop);
      max-block-size: calc(100dvh - 16px);
      overflow-y: auto;
    }
  `,
})
export class RowMenuComponent implements OnDestroy {
  readonly label = input.required<string>();
  readonly width = input(200);
  readonly icon = input<IconNode>(EllipsisVertical);

  /** By its name: what is written in an `@if` is a template too. */
  protected readonly later = contentChild<TemplateRef<unknown>>('later');
  protected readonly place = signal<{ left: number; top: number } | null>(null);
  private readonly button = viewChild.required<ElementRef<HTMLButtonElement>>('button');
  private readonly menu = viewChild<ElementRef<HTMLElement>>('menu');
  private readonly injector = inject(Injector);
  private readonly document = inject(DOCUMENT);
  private openedAt: DOMRect | undefined;

  protected toggle(event: MouseEvent): void {
    event.stopPropagation();
    if (this.place()) this.close();
    else this.open();
  }

  private open(): void {
    this.setPlace();
    const { document } = this;
    document.addEventListener('click', this.onClick, { capture: true });
    window.addEventListener('scroll', this.onScroll, { capture: true, passive: true });
    window.addEventListener('resize', this.close);
    afterNextRender(
      () => {
        const menu = this.menu()?.nativeElement;
        // A page that was still scrolling has closed it again.
        if (!menu) return;
        this.setPlace(menu.offsetHeight);
        this.entries()[0]?.focus({ preventScroll: true });
      },
      { injector: this.injector },
    );
  }

  private setPlace(height?: number): void {
    const { documentElement: page } = this.document;
    const view = { width: page.clientWidth, height: window.innerHeight };
    const button = this.button().nativeElement;
    const isRtl = getComputedStyle(button).direction === 'rtl';
    this.openedAt = button.getBoundingClientRect();
    this.place.set(placeMenu(this.openedAt, view, isRtl, this.width(), height));
  }

  private readonly close = (): void => {
    this.place.set(null);
    this.document.removeEventListener('click', this.onClick, { capture: true });
    window.removeEventListener('scroll', this.onScroll, { capture: true });
    window.removeEventListener('resize', this.close);
  };

  ngOnDestroy(): void {
    this.close();
  }

  private entries(): HTMLButtonElement[] {
    const menu = this.menu()?.nativeElement;
    return [...(menu?.querySelectorAll<HTMLButtonElement>('[role="menuitem"]:enabled') ?? [])];
  }

  /** On the way down: the menu has closed and the button has the focus before the entry acts. */
  private readonly onClick = (event: MouseEvent): void => {
    if (happenedIn(event, this.button().nativeElement)) return;
    const menu = this.menu()?.nativeElement;
    if (!menu || !happenedIn(event, menu)) {
      this.close();
    } else if (this.entries().some((entry) => happenedIn(event, entry))) {
      this.leave();
    }
  };

  /** Browsers report late: the focus that came to the button may have scrolled the page before it opened. */
  private readonly onScroll = (): void => {
    const { left, top } = this.button().nativeElement.getBoundingClientRect();
    if (left !== this.openedAt?.left || top !== this.openedAt.top) this.close();
  };

  protected press(event: KeyboardEvent): void {
    const entries = this.entries();
    const at = entries.indexOf(this.document.activeElement as HTMLButtonElement);
    const next = {
      ArrowDown: (at + 1) % entries.length,
      ArrowUp: (at - 1 + entries.length) % entries.length,
      Home: 0,
      End: entries.length - 1,
    }[event.key];
    if (next !== undefined) entries[next]?.focus();
    else if (event.key === 'Escape' || event.key === 'Tab') this.leave();
    else return;
    event.preventDefault();
  }

  /** Escape can come before the menu is drawn and has taken the focus. */
  protected leaveOpening(): void {
    if (this.place()) this.close();
  }

  private leave(): void {
    this.close();
    this.button().nativeElement.focus({ preventScroll: true });
  }
}
