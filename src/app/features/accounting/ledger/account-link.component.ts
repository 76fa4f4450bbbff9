import { Component, inject, Injectable, input } from '@angular/core';
import { Subject } from 'rxjs';

import { TranslationService } from '../../../core/i18n/translation.service';

/** Whose journal somebody wants to see. Belongs to the page, which goes there. */
@Injectable()
export class AccountJump {
  readonly chosen = new Subject<string>();
}

/** Code or name of an account, wherever it stands: opens its journal. */
@Component({
  selector: 'button[appAccountLink]',
  template: `<ng-content />`,
  host: {
    type: 'button',
    '[title]': "texts.instant('accViewLedgerFor')",
    '(click)': 'jump.chosen.next(appAccountLink())',
  },
  styles: `
    :host {
      padding: 4px 0;
      border: 0;
      background: none;
      text-align: start;
      text-decoration: underline;
      text-decoration-color: var(--muted-line);
      text-underline-offset: 4px;
      cursor: pointer;
    }
    :host(:hover) {
      color: var(--primary-ink);
      text-decoration-color: currentColor;
    }
  `,
})
export class AccountLinkComponent {
  readonly appAccountLink = input.required<string>();

  protected readonly texts = inject(TranslationService);
  protected readonly jump = inject(AccountJump);
}
