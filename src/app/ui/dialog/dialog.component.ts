import { CdkTrapFocus } from '@angular/cdk/a11y';
import {
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { type IconNode, X } from 'lucide';

import { TranslationService } from '../../core/i18n/translation.service';
import { IconDirective } from '../icon/icon.directive';
import { OnTopDirective } from '../layer/on-top.directive';
import { DialogStack, type StackedDialog } from './dialog-stack';

/** The layers that dialogs lie in, see `--z-…`. */
export type DialogLayer =
  'dialog' | 'appearance' | 'drawer' | 'sheet' | 'setup' | 'pin-settings' | 'pin' | 'block';

export type DialogExit = 'cross' | 'backdrop' | 'escape';

let count = 0;

/**
 * Frame of a dialog. It only reports how the user wants to leave; the host steps back or removes it.
 * Besides the body it takes `dialogHead` (beside the heading) and `dialogFoot` (buttons, the one that
 * goes on last). A form stands in the body; a button in the foot names it with `form="…"`.
 */
@Component({
  selector: 'app-dialog',
  imports: [CdkTrapFocus, IconDirective, OnTopDirective],
  templateUrl: './dialog.component.html',
  styleUrl: './dialog.component.css',
})
export class DialogComponent implements StackedDialog {
  protected readonly icons = { x: X };

  readonly heading = input.required<string>();
  readonly subtitle = input('');
  /** The heading only names the dialog; something of the host's stands in its place. */
  readonly headingHidden = input(false, { transform: booleanAttribute });
  readonly icon = input<IconNode | null>(null);
  /** A tone for the head, where one dialog is easily taken for another. */
  readonly headClass = input('');
  /** Pixels; a narrow window takes less. */
  readonly width = input<number>();
  /** Pixels, kept whatever the dialog holds; a low window takes less. */
  readonly height = input<number>();
  /** Has a × in the corner. */
  readonly closable = input(true, { transform: booleanAttribute });
  readonly closeOnBackdrop = input(true, { transform: booleanAttribute });
  /** Where nothing is said, the key closes what nobody has touched and what has another way out. */
  readonly closeOnEscape = input<boolean | undefined, unknown>(undefined, {
    transform: booleanAttribute,
  });
  /** Escape in a dialog over this one closes both. */
  readonly closesFromAbove = input(false, { transform: booleanAttribute });
  /** No way out works, for as long as something is being sent. */
  readonly locked = input(false, { transform: booleanAttribute });
  /** A scan does not leave for the sale screen. A page that reads scans still takes it, also behind the dialog. */
  readonly holdsScanner = input(false, { transform: booleanAttribute });
  /** Scans are for the dialog alone. */
  readonly readsScans = input(false, { transform: booleanAttribute });
  /** Only says that something is done: whoever goes on need not close it first. */
  readonly givesWay = input(false, { transform: booleanAttribute });
  /** What it asks is not urgent: customers are served over it. */
  readonly canWait = input(false, { transform: booleanAttribute });
  readonly dock = input<'centre' | 'right'>('centre');
  readonly layer = input<DialogLayer>('dialog');
  /** A short question: narrow, and read out at once. */
  readonly ask = input(false, { transform: booleanAttribute });

  readonly closed = output<DialogExit>();

  protected readonly texts = inject(TranslationService);
  protected readonly headingId = `dialog-heading-${++count}`;
  private readonly stack = inject(DialogStack);
  private readonly boxRef = viewChild<ElementRef<HTMLElement>>('box');

  private readonly below = this.stack.top()?.box()?.closest('.scrim, .viewfinder');
  protected readonly isOver = !!this.below;
  private readonly heightBelow = (this.below && getComputedStyle(this.below).zIndex) || 0;
  /** A dialog lies above the one it was opened from, whatever layer that one is in. */
  protected readonly level = computed(() => {
    const layer = this.isOver && this.layer() === 'dialog' ? 'dialog-over' : this.layer();
    return `max(var(--z-${layer}), ${this.heightBelow})`;
  });

  /** Whether the press began on the backdrop: text selected by dragging out of the box may end there. */
  private pressedBackdrop = false;

  constructor() {
    this.stack.enter(this);
    inject(DestroyRef).onDestroy(() => this.stack.leave(this));
  }

  box(): HTMLElement | undefined {
    return this.boxRef()?.nativeElement;
  }

  hasWayOut(): boolean {
    return this.closable() || this.closeOnBackdrop();
  }

  leave(way: DialogExit): void {
    if (!this.locked()) this.closed.emit(way);
  }

  protected press(event: PointerEvent): void {
    this.pressedBackdrop = event.target === event.currentTarget;
  }

  protected clickBackdrop(event: MouseEvent): void {
    const isClick = this.pressedBackdrop && event.target === event.currentTarget;
    if (isClick && this.closeOnBackdrop()) this.leave('backdrop');
  }
}
