import { Component, DestroyRef, inject } from '@angular/core';

import { DialogStack } from './dialog-stack';

/** For the `@loading` of a dialog that loads by itself: what is typed until it is there is for it. */
@Component({ selector: 'app-coming-dialog', template: '' })
export class ComingDialogComponent {
  constructor() {
    inject(DestroyRef).onDestroy(inject(DialogStack).holdKeys());
  }
}
