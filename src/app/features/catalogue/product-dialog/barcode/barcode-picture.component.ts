/*
 * Shows a code as an image drawn by the server, with the code itself next to it. Each new code
 * clears the old picture, waits for typing to pause, then fetches the image and turns it into a
 * data URL.
 */
import { Component, inject, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { catchError, of, startWith, switchMap, timer } from 'rxjs';

import { path } from '../../../../core/data/request';
import { asDataUrl } from '../../../../core/files/files';
import { ApiService } from '../../../../core/server/api.service';

/** Nobody needs the picture of a half-typed code. */
const SETTLED_AFTER_MS = 450;

/** A code as a scanner sees it. */
@Component({
  selector: 'app-barcode-picture',
  template: `
    @if (picture(); as picture) {
      <img [src]="picture" [alt]="code()" /> <span class="n">{{ code() }}</span>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 14px;
    }
    img {
      inline-size: 200px;
      block-size: 46px;
    }
  `,
})
export class BarcodePictureComponent {
  readonly code = input.required<string>();
  /** Typed to its end: stored, or made by the server. */
  readonly isSettled = input(false);

  private readonly api = inject(ApiService);
  /**
   * The outer switchMap drops the wait or request of an earlier code. Errors are caught inside it,
   * so one failed picture gives null and the next code still gets its turn. `isSettled` is read
   * when the code changes; a change of that input alone starts nothing.
   */
  protected readonly picture = toSignal(
    toObservable(this.code).pipe(
      switchMap((content) =>
        timer(this.isSettled() ? 0 : SETTLED_AFTER_MS).pipe(
          switchMap(() =>
            this.api.getBlob(path`/barcode/code128${{ content, width: 280, height: 70 }}`),
          ),
          switchMap(asDataUrl),
          catchError(() => of(null)),
          startWith(null),
        ),
      ),
    ),
  );
}
