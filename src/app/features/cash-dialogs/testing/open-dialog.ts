import type { OutputEmitterRef, Type } from '@angular/core';

import { OpenScreen } from '../../../shell/testing/open-screen';

interface MoneyDialog {
  saved: OutputEmitterRef<void>;
  closed: OutputEmitterRef<void>;
}

/** A dialog that books money or goods. */
export class OpenDialog<T extends MoneyDialog> extends OpenScreen<T> {
  /** "saved" and "closed", as the host hears them. */
  readonly heard: string[] = [];

  constructor(type: Type<T>) {
    super(type);
    const { saved, closed } = this.fixture.componentInstance;
    saved.subscribe(() => this.heard.push('saved'));
    closed.subscribe(() => this.heard.push('closed'));
  }
}
