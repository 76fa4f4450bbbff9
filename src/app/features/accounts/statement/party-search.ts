import { signal } from '@angular/core';
import { type Observable, type Subscription, switchMap, timer } from 'rxjs';

import type { Account } from '../../../core/records/accounts';

const TYPING_PAUSE_MS = 220;

/** The accounts under the search field of the statement page: those of the newest text only. */
export class PartySearch {
  readonly partySearchTerm = signal('');
  readonly parties = signal<readonly Account[]>([]);
  readonly partySearching = signal(false);

  private question?: Subscription;
  /** What the present rows were found by. */
  private answered: string | null = null;

  /** An empty text asks for the whole list. */
  constructor(private readonly fetchParties: (text: string) => Observable<Account[]>) {}

  openPartyDropdown(): void {
    if (this.parties().length === 0 && !this.partySearching()) this.ask('', 0);
  }

  onPartySearchInput(text: string): void {
    this.partySearchTerm.set(text);
    this.ask(text.trim(), TYPING_PAUSE_MS);
  }

  /** For another kind of account. */
  restart(): void {
    this.end();
    this.answered = null;
    this.parties.set([]);
    this.partySearchTerm.set('');
  }

  end(): void {
    this.question?.unsubscribe();
    this.partySearching.set(false);
  }

  private ask(text: string, pauseMs: number): void {
    this.end();
    if (text === this.answered) return;
    this.partySearching.set(true);
    this.question = timer(pauseMs)
      .pipe(switchMap(() => this.fetchParties(text)))
      .subscribe({
        next: (parties) => this.show(parties, text),
        error: () => this.show([], null),
      });
  }

  private show(parties: readonly Account[], text: string | null): void {
    this.answered = text;
    this.parties.set(parties);
    this.partySearching.set(false);
  }
}
