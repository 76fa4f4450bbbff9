/*
 * One button switches fullscreen on and off, and a single signal picks its title and icon. Two
 * sources feed that signal: the promises the shell bridge returns, and the document's
 * fullscreenchange events. A click goes to the shell if it can toggle, otherwise to the browser's
 * fullscreen API.
 */
import { Component, DOCUMENT, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Maximize, Minimize } from 'lucide';
import { fromEvent } from 'rxjs';

import { TranslationService } from '../../core/i18n/translation.service';
import { shellBridge } from '../../core/run/shell-bridge';
import { IconDirective } from '../icon/icon.directive';

/** Shows the application on the whole screen: the shell's window where there is one, else the page. */
@Component({
  selector: 'app-fullscreen-toggle',
  imports: [IconDirective],
  template: `
    <button
      type="button"
      class="btn btn--quiet btn--icon"
      [title]="texts.instant(isFullscreen() ? 'exitFullscreen' : 'enterFullscreen')"
      (click)="toggle()"
    >
      @if (isFullscreen()) {
        <svg [appIcon]="icons.minimize" class="i"></svg>
      } @else {
        <svg [appIcon]="icons.maximize" class="i"></svg>
      }
    </button>
  `,
})
export class FullscreenToggleComponent {
  protected readonly icons = { maximize: Maximize, minimize: Minimize };

  protected readonly texts = inject(TranslationService);
  private readonly document = inject(DOCUMENT);
  private readonly shell = shellBridge();
  protected readonly isFullscreen = signal(!!this.document.fullscreenElement);

  constructor() {
    // The shell answers later, so the signal starts from the document's state and is corrected
    // when the promise resolves. Without a shell this does nothing.
    this.take(this.shell?.isFullscreen?.());
    fromEvent(this.document, 'fullscreenchange')
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.isFullscreen.set(!!this.document.fullscreenElement));
  }

  protected toggle(): void {
    if (this.shell?.toggleFullscreen) {
      this.take(this.shell.toggleFullscreen());
      return;
    }
    const { document } = this;
    // Success is not handled here, because fullscreenchange then sets the signal.
    const change = document.fullscreenElement
      ? document.exitFullscreen()
      : document.documentElement.requestFullscreen();
    // Refused: nothing has changed, and the events say so.
    change.catch(() => undefined);
  }

  /**
   * A rejected answer leaves the signal as it was and causes no unhandled rejection.
   */
  private take(answer: Promise<boolean> | undefined): void {
    answer?.then(
      (isFullscreen) => this.isFullscreen.set(isFullscreen),
      () => undefined,
    );
  }
}
