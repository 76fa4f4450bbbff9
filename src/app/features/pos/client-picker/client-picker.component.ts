import { booleanAttribute, Component, computed, inject, input, model, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Pencil, Plus, User, X } from 'lucide';
import { catchError, EMPTY, finalize, type Observable, of, Subject, switchMap } from 'rxjs';

import { ClientService } from '../../../core/data/client.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { Client } from '../../../core/records/accounts';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { FinderComponent } from '../../../ui/list/finder/finder.component';
import { ClientFormComponent } from './client-form/client-form.component';

/** The client of a sale or order: found, entered, changed or taken off again. */
@Component({
  selector: 'app-client-picker',
  imports: [ClientFormComponent, FinderComponent, IconDirective],
  templateUrl: './client-picker.component.html',
  styleUrl: './client-picker.component.css',
})
export class ClientPickerComponent {
  protected readonly icons = { pencil: Pencil, plus: Plus, user: User, x: X };

  readonly client = model.required<Client | null>();
  readonly canCreate = input(false, { transform: booleanAttribute });
  readonly canEdit = input(false, { transform: booleanAttribute });
  /** Beside the name of the client chosen; the list always shows it. */
  readonly showPhone = input(false, { transform: booleanAttribute });
  /** The form also asks in which currency the client likes to pay. */
  readonly asksCurrency = input(false, { transform: booleanAttribute });
  /** What the empty field says; left out, that it searches clients. */
  readonly placeholder = input('');

  protected readonly texts = inject(TranslationService);
  private readonly clients = inject(ClientService);

  protected readonly hint = computed(
    () => this.placeholder() || this.texts.instant('searchClients'),
  );
  protected readonly clientSearchQuery = signal('');
  protected readonly isSearching = signal(false);
  /** What to look for; null forgets what was found. */
  private readonly searches = new Subject<string | null>();
  protected readonly clientSearchResults = toSignal(
    this.searches.pipe(switchMap((text) => (text === null ? of([]) : this.search(text)))),
    { initialValue: [] },
  );
  protected readonly showNewClientForm = signal(false);

  protected onClientSearchChange(text: string): void {
    this.clientSearchQuery.set(text);
    this.searches.next(text.trim());
  }

  private search(text: string): Observable<Client[]> {
    this.isSearching.set(true);
    return this.clients.searchClients(text).pipe(
      // What was found before stays when the server can't be reached.
      catchError(() => EMPTY),
      finalize(() => this.isSearching.set(false)),
    );
  }

  protected choose(client: Client | null): void {
    this.client.set(client);
    this.clientSearchQuery.set('');
    this.searches.next(null);
  }

  protected closeClientForm(saved: Client | null): void {
    this.showNewClientForm.set(false);
    if (saved) this.choose(saved);
  }
}
