/*
 * Joins the areas of the store into one list of routes and one blank set of data, and builds a new
 * store from them. The blank parts are spread into a single flat object, so a key used by two
 * areas would keep only the later value. A new store starts from that blank data, gets its
 * administrator and then its catalogue, and can be turned into the bytes of a data file. Those
 * bytes are kept in a module variable, together with the password they were made with, and reused
 * while the password stays the same.
 */
import { noAnswers, settleRoute } from '../answers.ts';
import { noJournals } from '../journals.ts';
import { noRevisions } from '../revisions.ts';
import type { Route } from '../routes.ts';
import { shopNow } from '../shop.ts';
import { State, type StoreData } from '../state.ts';
import { version } from '../version.ts';
import { accessRoutes, addUser, noAccess } from './access.ts';
import { ledgerReportRoutes } from './accounting/ledger-reports.ts';
import { earningsRoutes } from './accounting/earnings.ts';
import { equityRoutes } from './accounting/equity-statement.ts';
import { assetFileRoutes } from './accounting/fixed-asset-files.ts';
import { assetRoutes, noAssets } from './accounting/fixed-assets.ts';
import { metricsRoutes } from './accounting/metrics.ts';
import { partnerStatementRoutes } from './accounting/partner-statement.ts';
import { reportRoutes } from './accounting/reports.ts';
import { accountFileRoutes } from './accounts/account-files.ts';
import { accountRoutes } from './accounts/accounts.ts';
import { noAccounts } from './accounts/data.ts';
import { paymentRoutes } from './accounts/payments.ts';
import { statementRoutes } from './accounts/statement.ts';
import { auditRoutes, noAudit } from './audit.ts';
import { backupRoutes, noBackups } from './backup-settings.ts';
import { noQuotations, quotationRoutes } from './business/quotations.ts';
import { noRepairs, repairRoutes } from './business/repairs.ts';
import { noWorkers, workerRoutes } from './business/workers.ts';
import { noCash } from './cash/data.ts';
import { drawerRoutes } from './cash/drawer.ts';
import { exchangeRoutes } from './cash/exchanges.ts';
import { expenseTypeRoutes } from './cash/expense-types.ts';
import { expenseRoutes } from './cash/expenses.ts';
import { ownersCashRoutes } from './cash/owners-cash.ts';
import { shiftRoutes } from './cash/shifts.ts';
import { bulkPriceRoutes } from './catalogue/bulk-prices.ts';
import { categoryRoutes } from './catalogue/categories.ts';
import { beginCatalogue, noCatalogue } from './catalogue/data.ts';
import { priceListRoutes } from './catalogue/price-lists.ts';
import { productFileRoutes } from './catalogue/product-files.ts';
import { productRoutes } from './catalogue/products.ts';
import { databaseRoutes } from './database.ts';
import { driveRoutes, noDrive } from './drive.ts';
import { noGym } from './gym/data.ts';
import { gymRoutes } from './gym/gym.ts';
import { noPartners, partnerRoutes } from './accounting/partners.ts';
import { noRevaluation } from './accounting/revaluation.ts';
import { consignmentRoutes } from './purchases/consignment.ts';
import { noPurchases } from './purchases/data.ts';
import { purchaseRoutes } from './purchases/purchases.ts';
import { noSales } from './sales/data.ts';
import { saleRoutes } from './sales/sales.ts';
import { noSettings, settingsRoutes } from './settings.ts';
import { alertRoutes } from './stock/alerts.ts';
import { correctionRoutes } from './stock/corrections.ts';
import { noStock } from './stock/data.ts';
import { itemLedgerRoutes } from './stock/item-ledger.ts';
import { manufacturingRoutes } from './stock/manufacturing.ts';
import { movementRoutes } from './stock/movements.ts';
import { ownersGoodsRoutes } from './stock/owners-goods.ts';
import { stocktakeRoutes } from './stock/stocktakes.ts';
import { layoutRoutes, noFloor } from './tables/layout.ts';
import { noTableOrders, tableOrderRoutes } from './tables/orders.ts';
import { noPictures, pictureRoutes } from './tables/pictures.ts';
import { terminalRoutes } from './terminals.ts';

/**
 * Kept apart from the full list because settleRoute is given these routes and its own is not among
 * them. An area's routes are served only if they are spread in here, and an area that stores
 * something also needs its blank part in blankData.
 */
const areaRoutes: Route[] = [
  ...accessRoutes,
  ...settingsRoutes,
  ...databaseRoutes,
  ...backupRoutes,
  ...driveRoutes,
  ...terminalRoutes,
  ...productRoutes,
  ...productFileRoutes,
  ...categoryRoutes,
  ...priceListRoutes,
  ...bulkPriceRoutes,
  ...partnerRoutes,
  ...accountRoutes,
  ...accountFileRoutes,
  ...paymentRoutes,
  ...statementRoutes,
  ...saleRoutes,
  ...purchaseRoutes,
  ...consignmentRoutes,
  ...shiftRoutes,
  ...drawerRoutes,
  ...expenseRoutes,
  ...expenseTypeRoutes,
  ...exchangeRoutes,
  ...ownersCashRoutes,
  ...alertRoutes,
  ...movementRoutes,
  ...correctionRoutes,
  ...ownersGoodsRoutes,
  ...stocktakeRoutes,
  ...itemLedgerRoutes,
  ...manufacturingRoutes,
  ...tableOrderRoutes,
  ...layoutRoutes,
  ...pictureRoutes,
  ...workerRoutes,
  ...gymRoutes,
  ...repairRoutes,
  ...quotationRoutes,
  ...auditRoutes,
  ...metricsRoutes,
  ...ledgerReportRoutes,
  ...reportRoutes,
  ...partnerStatementRoutes,
  ...earningsRoutes,
  ...equityRoutes,
  ...assetRoutes,
  ...assetFileRoutes,
];

/** Every endpoint of the store. */
export const routes: Route[] = [...areaRoutes, settleRoute(areaRoutes)];

/** The books before anything was entered. */
export const blankData = (): StoreData => ({
  lastIds: {},
  idsBeforeReset: {},
  ...noJournals(),
  ...noAnswers(),
  ...noRevisions(),
  ...noAccess(),
  ...noSettings(),
  ...noBackups(),
  ...noDrive(),
  ...noCatalogue(),
  ...noPartners(),
  ...noRevaluation(),
  ...noAccounts(),
  ...noSales(),
  ...noPurchases(),
  ...noCash(),
  ...noStock(),
  ...noTableOrders(),
  ...noFloor(),
  ...noPictures(),
  ...noWorkers(),
  ...noGym(),
  ...noRepairs(),
  ...noQuotations(),
  ...noAudit(),
  ...noAssets(),
});

/**
 * An empty image means that none has been made yet. The cast widens the type so that whatever
 * bytes a store produces can take its place.
 */
let made = { password: '', image: new Uint8Array() as Uint8Array };

/** The data file of a new store. Tests begin with one again and again. */
export function newStoreFile(): Uint8Array {
  // An unset variable and an empty one both become the empty string, so they share one image.
  const password = process.env['STORE_PASSWORD'] ?? '';
  // The length has to be tested too: the initial password is empty, which equals that of an unset
  // variable, and comparing passwords alone would hand out the empty image. Two calls under the
  // same password build one store; a changed password builds another.
  if (made.image.length === 0 || made.password !== password) {
    made = { password, image: newStore().image() };
  }
  // Callers share this one array, so writing into it would change what the next caller receives.
  // Copy it before altering it.
  return made.image;
}

/** What a new store has from its first day. STORE_PASSWORD sets the first administrator's password. */
export function newStore(blank = blankData()): State {
  // The default is evaluated on each call without an argument, so such stores begin with newly
  // built data. A caller that passes its own blank data has it filled by the steps below.
  const state = State.blank(blank);
  state.change((data) => {
    data.figuresOf = version;
    // The fallback uses || and not ??, so that an empty STORE_PASSWORD counts as unset. The user
    // has to be added first, because the catalogue is begun by a shop acting in that
    // administrator's name.
    const admin = addUser(data, 'admin', process.env['STORE_PASSWORD'] || 'admin1234', 'ADMIN');
    beginCatalogue(shopNow(data, admin));
  });
  return state;
}
