/*
 * Gives the shared account pages one interface over two different sets of services. clientSource
 * and supplierSource each return an object with the texts, the feature switch, the file name and
 * the requests of their kind, so that a page or form calls the same members for either. The
 * requests are thin functions that pass their arguments on to the injected services.
 */
import { inject } from '@angular/core';
import type { Observable } from 'rxjs';

import type { FeatureName } from '../../../core/config/client-config';
import { ClientService } from '../../../core/data/client.service';
import { StatementService } from '../../../core/data/statement.service';
import { SupplierService } from '../../../core/data/supplier.service';
import type { TextKey } from '../../../core/i18n/dictionary';
import type {
  Account,
  AccountImportResult,
  BalanceTotals,
  Client,
  ClientRequest,
  DetailedStatement,
  Supplier,
  SupplierRequest,
} from '../../../core/records/accounts';
import type { Revised } from '../../../core/records/server';
import type { Day } from '../../../core/records/values';
import type { AccountKind } from '../ledger-dialog/ledger-money';

/**
 * satisfies checks that each value is a known text key and still keeps the exact property names,
 * from which AccountWords is derived.
 */
const clientWords = {
  accounts: 'clients',
  manage: 'manageClients',
  add: 'addClient',
  edit: 'editClient',
  name: 'clientName',
  search: 'searchClients',
  noneFound: 'noClientsFound',
  total: 'accountsReceivable',
  increase: 'increaseDebit',
  openingHint: 'openingBalanceHint',
  delete: 'deleteClient',
  confirmDelete: 'confirmDeleteClient',
  importing: 'importOverlayClientsTitle',
  loadFailed: 'errorLoadingClients',
  deleteFailed: 'errorDeletingClient',
} as const satisfies Record<string, TextKey>;

/**
 * The names come from the client texts, so a word added there must be given for suppliers too, or
 * the code does not compile.
 */
export type AccountWords = Record<keyof typeof clientWords, TextKey>;

const supplierWords: AccountWords = {
  accounts: 'suppliers',
  manage: 'manageSuppliers',
  add: 'addSupplier',
  edit: 'editSupplier',
  name: 'supplierName',
  search: 'searchSuppliers',
  noneFound: 'noSuppliersFound',
  total: 'accountsPayable',
  increase: 'increaseWhatWeOwe',
  openingHint: 'supplierOpeningBalanceHint',
  delete: 'deleteSupplier',
  confirmDelete: 'confirmDeleteSupplier',
  importing: 'importOverlaySuppliersTitle',
  loadFailed: 'errorLoadingSuppliers',
  deleteFailed: 'errorDeletingSupplier',
};

/** What either kind of account is saved with. */
export type AccountRequest = ClientRequest & SupplierRequest & Revised;

/** Everything in which the lists of clients and of suppliers differ. */
export interface AccountSource<T extends Account = Account> {
  /**
   * Decides more than a label: the form and the page derive from it which fields and columns they
   * have.
   */
  kind: AccountKind;
  words: AccountWords;
  /** The switch that shows balances. */
  ledgerFeature: FeatureName;
  /**
   * The name under which an exported list is saved.
   */
  fileName: string;
  getAll: () => Observable<T[]>;
  /**
   * Used by the form when an existing account is opened, to fetch it by id next to the row from
   * the list.
   */
  get: (id: number) => Observable<T>;
  getTotals: () => Observable<BalanceTotals>;
  create: (body: AccountRequest) => Observable<T>;
  update: (id: number, body: AccountRequest) => Observable<T>;
  /**
   * Takes the account instead of its id, because the revision is sent along with the id.
   */
  delete: (account: Account) => Observable<void>;
  exportExcel: () => Observable<Blob>;
  importExcel: (file: File) => Observable<AccountImportResult>;
  /**
   * Both ends of the period are calendar days.
   */
  getStatement: (id: number, start: Day, end: Day) => Observable<DetailedStatement>;
}

/**
 * Calls inject, so it has to run in an injection context, such as a field initializer or
 * constructor of a component.
 */
export function clientSource(): AccountSource<Client> {
  const clients = inject(ClientService);
  const statements = inject(StatementService);
  return {
    kind: 'CLIENT',
    words: clientWords,
    ledgerFeature: 'clientLedger',
    fileName: 'clients.xlsx',
    getAll: () => clients.getAllClients(),
    get: (id) => clients.getClientById(id),
    getTotals: () => clients.getReceivablesByCurrency(),
    create: (body) => clients.createClient(body),
    update: (id, body) => clients.updateClient(id, body),
    // The revision is that of the account passed in, so a caller holding a newer copy has to pass
    // that one.
    delete: ({ id, revision }) => clients.deleteClient(id, revision),
    exportExcel: () => clients.exportExcel(),
    importExcel: (file) => clients.importExcel(file),
    getStatement: (id, start, end) => statements.getClientStatementDetailed(id, start, end),
  };
}

/**
 * The counterpart of clientSource, with the same need for an injection context. The service names
 * its methods differently, and the totals are payables instead of receivables.
 */
export function supplierSource(): AccountSource<Supplier> {
  const suppliers = inject(SupplierService);
  const statements = inject(StatementService);
  return {
    kind: 'SUPPLIER',
    words: supplierWords,
    ledgerFeature: 'supplierLedger',
    fileName: 'suppliers.xlsx',
    getAll: () => suppliers.getAll(),
    get: (id) => suppliers.getById(id),
    getTotals: () => suppliers.getPayablesByCurrency(),
    create: (body) => suppliers.create(body),
    update: (id, body) => suppliers.update(id, body),
    delete: ({ id, revision }) => suppliers.delete(id, revision),
    exportExcel: () => suppliers.exportExcel(),
    importExcel: (file) => suppliers.importExcel(file),
    // Statements of both kinds come from the one StatementService, through separate methods.
    getStatement: (id, start, end) => statements.getSupplierStatementDetailed(id, start, end),
  };
}
