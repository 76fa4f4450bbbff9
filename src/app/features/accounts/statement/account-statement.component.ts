/*
 * Lets the user find a client or supplier, loads that account's statement for a period and prints
 * it. Picking a party or toggling cancelled invoices loads at once; the choices live in signals
 * that fetchStatement reads when it is called. One request for the screen and one for printing may
 * run side by side, each held in its own subscription so that a newer one replaces it. Switching
 * between clients and suppliers drops the party together with its statement.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { ChevronDown, List, Printer, ScrollText, X } from 'lucide';
import type { Observable, Subscription } from 'rxjs';

import { ClientService } from '../../../core/data/client.service';
import { StatementService } from '../../../core/data/statement.service';
import { SupplierService } from '../../../core/data/supplier.service';
import { calendarDayKey } from '../../../core/days/days';
import { periodRange } from '../../../core/days/period-range';
import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { addTexts, type TextKey } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { printingTexts } from '../../../core/i18n/printing-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { balanceTone } from '../../../core/numbers/numbers';
import type { Account, DetailedStatement } from '../../../core/records/accounts';
import type { Day } from '../../../core/records/values';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { OutsideDirective } from '../../../ui/layer/outside.directive';
import {
  DayRangeComponent,
  type PeriodChoice,
} from '../../../ui/list/day-range/day-range.component';
import { FinderComponent } from '../../../ui/list/finder/finder.component';
import { StateComponent } from '../../../ui/state/state.component';
import type { AccountKind } from '../ledger-dialog/ledger-money';
import { InvoicesPaneComponent } from './panes/invoices-pane.component';
import { MovementsPaneComponent } from './panes/movements-pane.component';
import { PaymentsPaneComponent } from './panes/payments-pane.component';
import { SummaryPaneComponent } from './panes/summary-pane.component';
import { PartySearch } from './party-search';
import { StmtPrint } from './stmt-print';

addTexts(accountsTexts, printingTexts);

type StatementTab = 'summary' | 'movements' | 'invoices' | 'payments';

/** A client's or supplier's account over a period, on the screen and on paper. */
@Component({
  selector: 'app-account-statement',
  imports: [
    AmountComponent,
    BusyComponent,
    DayRangeComponent,
    FieldComponent,
    FinderComponent,
    IconDirective,
    InvoicesPaneComponent,
    MovementsPaneComponent,
    OutsideDirective,
    PaymentsPaneComponent,
    StateComponent,
    SummaryPaneComponent,
  ],
  templateUrl: './account-statement.component.html',
  styleUrl: './account-statement.component.css',
})
export class AccountStatementComponent {
  protected readonly icons = {
    chevronDown: ChevronDown,
    list: List,
    printer: Printer,
    scrollText: ScrollText,
    x: X,
  };

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);
  private readonly clients = inject(ClientService);
  private readonly suppliers = inject(SupplierService);
  private readonly statements = inject(StatementService);
  protected readonly stmtPrint = inject(StmtPrint);

  protected readonly accountType = signal<AccountKind>('CLIENT');
  /**
   * The callback looks at the account type on each search, so the same search object serves
   * clients and suppliers.
   */
  protected readonly search = new PartySearch((text) => this.fetchParties(text));
  protected readonly selectedParty = signal<Account | null>(null);

  protected readonly periods: readonly PeriodChoice[] = [
    'today',
    'thisWeek',
    'thisMonth',
    'lastMonth',
    'last30Days',
    'thisYear',
    'allTime',
    'custom',
  ];
  /**
   * Worked out once, when the component is created, and placed above the two days that start from
   * it. On 6 January 2027 it runs from 2000-01-01 to 2027-01-06.
   */
  private readonly allTime = periodRange('allTime', calendarDayKey(new Date()));
  protected readonly preset = signal<PeriodChoice | null>('allTime');
  protected readonly startDate = signal<Day | ''>(this.allTime[0]);
  protected readonly endDate = signal<Day | ''>(this.allTime[1]);

  protected readonly statement = signal<DetailedStatement | null>(null);
  protected readonly loading = signal(false);
  protected readonly error = signal('');
  protected readonly includeCancelled = signal(false);

  protected readonly tabs: readonly { id: StatementTab; labelKey: TextKey }[] = [
    { id: 'summary', labelKey: 'stmtTabSummary' },
    { id: 'movements', labelKey: 'stmtTabMovements' },
    { id: 'invoices', labelKey: 'stmtTabInvoices' },
    { id: 'payments', labelKey: 'stmtTabPayments' },
  ];
  protected readonly activeTab = signal<StatementTab>('summary');

  protected readonly scroll = ScrollText;
  protected readonly printMenuOpen = signal(false);
  /** A print waits for the goods of each document. */
  protected readonly printingItems = signal(false);

  /**
   * The running request for the screen, kept so that a newer one, or the loss of the party, can
   * stop it.
   */
  private load?: Subscription;
  private printFetch?: Subscription;

  constructor() {
    // Ends the search and both requests with the component, so that no late answer writes to it or
    // starts a print.
    inject(DestroyRef).onDestroy(() => {
      this.search.end();
      this.load?.unsubscribe();
      this.printFetch?.unsubscribe();
    });
  }

  // Whose account

  protected setAccountType(type: AccountKind): void {
    // Choosing the current type again must not throw away the picked party and its statement.
    if (type === this.accountType()) return;
    // Set before the search restarts, because fetchParties picks the service by this signal.
    this.accountType.set(type);
    this.search.restart();
    this.forgetParty();
    this.error.set('');
    this.startAnew();
  }

  private fetchParties(text: string): Observable<Account[]> {
    if (this.accountType() === 'CLIENT') {
      // An empty text means the full list, so the picker has something to offer before anything is
      // typed.
      return text ? this.clients.searchClients(text) : this.clients.getAllClients();
    }
    return text ? this.suppliers.search(text) : this.suppliers.getAll();
  }

  protected pickParty(party: Account): void {
    this.selectedParty.set(party);
    this.search.partySearchTerm.set(party.name);
    // Must come before loading: it resets the cancelled flag, which the request reads.
    this.startAnew();
    this.loadStatement();
  }

  /**
   * Drops the party and its statement but leaves the chosen period, so the next party is loaded
   * for the same days.
   */
  protected clearParty(): void {
    this.search.onPartySearchInput('');
    this.forgetParty();
  }

  private forgetParty(): void {
    this.selectedParty.set(null);
    this.load?.unsubscribe();
    // A request that was unsubscribed calls neither of its handlers, so the loading state has to
    // be ended by hand.
    this.loading.set(false);
    this.statement.set(null);
  }

  private startAnew(): void {
    this.activeTab.set('summary');
    this.includeCancelled.set(false);
  }

  protected balanceText(party: Account): string {
    const { balance, nativeBalanceAmount, nativeBalanceCurrency, preferredCurrency } = party;
    return this.money.formatBalanceExact(
      balance,
      nativeBalanceAmount,
      nativeBalanceCurrency,
      preferredCurrency,
    );
  }

  /**
   * The tone follows the sign of the base balance, while the text beside it may also draw on the
   * native amount and currency.
   */
  protected balanceClass({ balance }: Account): string {
    return balanceTone(this.money.baseAmountSign(balance));
  }

  // The statement

  protected loadStatement(): void {
    // Without a party or with a blank day nothing happens, and a statement already shown stays,
    // since this comes before the reset.
    if (!this.selectedParty() || !this.startDate() || !this.endDate()) return;
    this.loading.set(true);
    this.error.set('');
    // The old figures go before the new ones arrive, so they are never shown under another party
    // or period while loading.
    this.statement.set(null);
    // Stops the earlier request, so an answer that arrives late cannot replace the newer one.
    this.load?.unsubscribe();
    this.load = this.fetchStatement(false).subscribe({
      next: (statement) => {
        this.statement.set(statement);
        this.loading.set(false);
      },
      error: () => {
        this.error.set(this.texts.instant('errorLoadingStatement'));
        this.loading.set(false);
      },
    });
  }

  /**
   * Needs a selected party, as taking the id from null would throw. Party, days and flag are read
   * at the call, not at the subscription. The screen asks with fullItems false, printing with
   * goods asks with true.
   */
  private fetchStatement(fullItems: boolean): Observable<DetailedStatement> {
    const { id } = this.selectedParty()!;
    const days = [this.startDate() as Day, this.endDate() as Day] as const;
    const cancelled = this.includeCancelled();
    return this.accountType() === 'CLIENT'
      ? this.statements.getClientStatementDetailed(id, ...days, cancelled, fullItems)
      : this.statements.getSupplierStatementDetailed(id, ...days, cancelled, fullItems);
  }

  protected toggleIncludeCancelled(): void {
    // Flipped first, since the load below reads the new value. The open tab stays as it is.
    this.includeCancelled.update((included) => !included);
    this.loadStatement();
  }

  protected initial({ header }: DetailedStatement): string {
    // Spreading splits by code point, so a first character made of two UTF-16 units is not cut in
    // half. " rana" gives "R", and a blank name gives an empty text.
    return [...header.accountName.trim()][0]?.toUpperCase() ?? '';
  }

  protected headerText(statement: DetailedStatement): string {
    // The type comes from the statement itself, not from the picker, so the heading always fits
    // the figures below it.
    const type = this.stmtPrint.isSupplier(statement) ? 'stmtTypeSupplier' : 'stmtTypeClient';
    return fillText(this.texts.instant('stmtHeaderSub'), {
      type: this.texts.instant(type),
      range: this.stmtPrint.rangeText(statement, this.preset() === 'allTime'),
    });
  }

  protected statementCurrency(statement: DetailedStatement): string {
    // A statement that names no currency of its own is taken to be in the base currency.
    return this.stmtPrint.statementCurrency(statement) ?? this.money.getBaseCurrency();
  }

  /** In which currencies the account is kept, where that needs explaining. */
  protected notes(statement: DetailedStatement): string[] {
    // The two flags are independent: an account may get no note, one or both, and then the one on
    // several currencies comes first. The same currency is filled into each.
    const { multiCurrency, nativeDenominated } = statement.header;
    const keys: TextKey[] = [];
    if (multiCurrency) keys.push('stmtMultiCurrencyNote');
    if (nativeDenominated) keys.push('stmtNativeCurrencyNote');
    const cur = this.statementCurrency(statement);
    return keys.map((key) => fillText(this.texts.instant(key), { cur }));
  }

  // Paper

  protected closePrintMenu(): void {
    this.printMenuOpen.set(false);
  }

  protected runPrint(showItems: boolean): void {
    this.closePrintMenu();
    // The statement on the screen is held here, because it is also what gets printed if the fuller
    // one cannot be fetched.
    const shown = this.statement();
    if (!shown || !this.selectedParty()) return;
    // Read before the request, so a change of period while waiting does not alter the heading of
    // this print.
    const allTime = this.preset() === 'allTime';
    if (!showItems) {
      // Without goods the statement on the screen is enough, so it is printed at once with no
      // further request.
      void this.stmtPrint.print(shown, { allTime });
      return;
    }
    this.printingItems.set(true);
    // Shared by success and failure, so the waiting state ends either way.
    const print = (statement: DetailedStatement) => {
      this.printingItems.set(false);
      void this.stmtPrint.print(statement, { allTime, showItems });
    };
    // Only the latest request may print; an earlier one still under way is dropped.
    this.printFetch?.unsubscribe();
    this.printFetch = this.fetchStatement(true).subscribe({
      next: print,
      // With the goods that are known here.
      error: () => print(shown),
    });
  }
}
