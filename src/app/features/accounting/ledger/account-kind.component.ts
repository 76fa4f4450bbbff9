/*
 * Prints the word that LedgerWords has for an account type, behind a small coloured square. The
 * type in lower case becomes the class of the host, so ASSET picks the rule for .asset, which sets
 * --is, the colour of the square. A type without such a rule gets the fallback, --muted-solid.
 */
import { Component, inject, input } from '@angular/core';

import type { AccountType } from '../../../core/records/accounting';
import { LedgerWords } from './ledger-words.service';

/** The class of an account: a word and its colour. */
@Component({
  selector: 'app-account-kind',
  template: `{{ words.typeLabel(type()) }}`,
  host: { '[class]': 'type().toLowerCase()' },
  styles: `
    :host {
      display: inline-flex;
      align-items: center;
      gap: 6px;
      color: var(--text-2);
      font-size: var(--text-xs);
      font-weight: var(--medium);
      white-space: nowrap;
    }
    :host::before {
      content: '';
      inline-size: 8px;
      block-size: 8px;
      border-radius: 2px;
      background: var(--is, var(--muted-solid));
    }
    :host(.asset) {
      --is: var(--info-solid);
    }
    :host(.liability) {
      --is: var(--warn-solid);
    }
    :host(.equity) {
      --is: var(--primary);
    }
    :host(.revenue) {
      --is: var(--ok-solid);
    }
    :host(.contra_revenue) {
      --is: var(--ok-line);
    }
  `,
})
export class AccountKindComponent {
  readonly type = input.required<AccountType>();

  protected readonly words = inject(LedgerWords);
}
