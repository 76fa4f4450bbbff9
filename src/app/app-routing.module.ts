/*
 * Builds the router's table of addresses and picks the one request that is sent ahead of it. Each
 * entry is written with an ordered list of guards, mostly through `page` or `adminPage`, and the
 * mapping near the end turns that list into the single `canActivate` that Angular reads. The
 * module then registers the result, followed by the developer routes and a catch-all.
 * `catalogueFetcher` stands apart from the table: the start of the application calls it before any
 * route has been worked out, so it judges the address by itself.
 */
import { Location } from '@angular/common';
import { inject, NgModule } from '@angular/core';
import { type Route, RouterModule, type Routes } from '@angular/router';

import { SaleCatalogue } from './core/goods/sale-catalogue';
import { PermissionsService } from './core/session/permissions.service';
import { developerRoutes } from './developer-routes';
import { DashboardComponent } from './features/dashboard/dashboard.component';
import {
  AdminGuard,
  AuthGuard,
  DashboardGuard,
  FeatureGuard,
  GuestGuard,
  HomeRedirectGuard,
  inTurn,
  type PageGuard,
  PendingChangesGuard,
  PermissionGuard,
  PinGuard,
  ShopProfileGuard,
} from './shell/routing/guards';
import { IdlePreloading } from './shell/routing/idle-preloading';
import type { RouteData } from './shell/routing/route-data';
import { LoginComponent } from './shell/sign-in/login.component';

/**
 * The function form of Angular's own `loadComponent`, with undefined taken out, so that `page` and
 * `adminPage` cannot be given a route without a loader.
 */
type LoadPage = NonNullable<Route['loadComponent']>;

/**
 * The import runs only when the router or the preloading strategy calls the function. That keeps
 * each such page out of the first download, as long as nothing loaded at the start imports the
 * same component directly. The path has to stay a plain string here, or the bundler cannot split
 * the page off; this holds for the loaders below too.
 */
const clientsPage: LoadPage = () =>
  import('./features/accounts/account-lists/clients.component').then(
    (file) => file.ClientsComponent,
  );

const suppliersPage: LoadPage = () =>
  import('./features/accounts/account-lists/suppliers.component').then(
    (file) => file.SuppliersComponent,
  );

const accountStatementPage: LoadPage = () =>
  import('./features/accounts/statement/account-statement.component').then(
    (file) => file.AccountStatementComponent,
  );

const paymentsPage: LoadPage = () =>
  import('./features/accounts/payments/payments.component').then((file) => file.PaymentsComponent);

const expensesPage: LoadPage = () =>
  import('./features/cash-book/expenses/expenses.component').then((file) => file.ExpensesComponent);

const cashBookPage: LoadPage = () =>
  import('./features/cash-book/day/cash-book.component').then((file) => file.CashBookComponent);

const shiftsPage: LoadPage = () =>
  import('./features/cash-book/shifts/shifts.component').then((file) => file.ShiftsComponent);

const withdrawalsPage: LoadPage = () =>
  import('./features/cash-book/withdrawals/withdrawals.component').then(
    (file) => file.WithdrawalsComponent,
  );

const currencyExchangesPage: LoadPage = () =>
  import('./features/cash-book/exchanges/currency-exchange-history.component').then(
    (file) => file.CurrencyExchangeHistoryComponent,
  );

const accountingLedgerPage: LoadPage = () =>
  import('./features/accounting/ledger/accounting-ledger.component').then(
    (file) => file.AccountingLedgerComponent,
  );

const categoriesPage: LoadPage = () =>
  import('./features/catalogue/categories/categories.component').then(
    (file) => file.CategoriesComponent,
  );

const priceListsPage: LoadPage = () =>
  import('./features/catalogue/price-lists/price-lists.component').then(
    (file) => file.PriceListsComponent,
  );

/**
 * Opens at `stock-reconciliation`. Its route is the one in the table that also guards leaving,
 * because `PendingChangesGuard` is added there beside what `page` returns.
 */
const stocktakePage: LoadPage = () =>
  import('./features/stock/stocktake/stock-reconciliation.component').then(
    (file) => file.StockReconciliationComponent,
  );

const itemLedgerPage: LoadPage = () =>
  import('./features/stock/item-ledger/item-ledger.component').then(
    (file) => file.ItemLedgerComponent,
  );

const manufacturingPage: LoadPage = () =>
  import('./features/stock/manufacturing/manufacturing.component').then(
    (file) => file.ManufacturingComponent,
  );

const transactionsPage: LoadPage = () =>
  import('./features/sales-history/transactions.component').then(
    (file) => file.TransactionsComponent,
  );

const consignmentPage: LoadPage = () =>
  import('./features/purchasing/consignment/consignment.component').then(
    (file) => file.ConsignmentComponent,
  );

const purchasesPage: LoadPage = () =>
  import('./features/purchasing/purchases/purchases.component').then(
    (file) => file.PurchasesComponent,
  );

/**
 * Two permissions are listed for this page, while the single order below asks for
 * `PAGE_TABLE_ORDERS` alone.
 */
const tableOrdersPage: LoadPage = () =>
  import('./features/tables/floor/table-orders.component').then(
    (file) => file.TableOrdersComponent,
  );

/**
 * Opens at `table-orders/:id`, so the component has to take the order from the route parameter
 * `id`.
 */
const tableOrderPage: LoadPage = () =>
  import('./features/tables/order/table-order-detail.component').then(
    (file) => file.TableOrderDetailComponent,
  );

/**
 * One loader serves four addresses: `products`, `services`, `salon-products` and `sale-items`.
 * They differ only in route data such as `productKind` and the title keys, so a change to the
 * component shows at all four.
 */
const productsPage: LoadPage = () =>
  import('./features/catalogue/products/products.component').then((file) => file.ProductsComponent);

const quotationsPage: LoadPage = () =>
  import('./features/business/quotations/quotations.component').then(
    (file) => file.QuotationsComponent,
  );

const workersPage: LoadPage = () =>
  import('./features/business/workers/workers.component').then((file) => file.WorkersComponent);

/**
 * Its route sets `pinTitleKey`, so `page` adds the PIN question after the checks of sign-in,
 * permission and feature. The settings page is the other one that does so.
 */
const reportsPage: LoadPage = () =>
  import('./features/accounting/reports/reports.component').then((file) => file.ReportsComponent);

const gymDashboardPage: LoadPage = () =>
  import('./features/gym/dashboard/gym-dashboard.component').then(
    (file) => file.GymDashboardComponent,
  );

const gymCheckInPage: LoadPage = () =>
  import('./features/gym/check-in/gym-check-in.component').then((file) => file.GymCheckInComponent);

const gymMembersPage: LoadPage = () =>
  import('./features/gym/members/gym-members.component').then((file) => file.GymMembersComponent);

/**
 * Needs the `id` in its address. The plain `gym` and `gym/members` entries stand earlier in the
 * table but do not catch `gym/members/5`: a route without children matches only when no part of
 * the address is left over.
 */
const gymMemberPage: LoadPage = () =>
  import('./features/gym/member/gym-member.component').then((file) => file.GymMemberComponent);

const gymPlansPage: LoadPage = () =>
  import('./features/gym/plans/gym-plans.component').then((file) => file.GymPlansComponent);

const repairTicketsPage: LoadPage = () =>
  import('./features/business/repair/repair-tickets.component').then(
    (file) => file.RepairTicketsComponent,
  );

const settingsPage: LoadPage = () =>
  import('./features/settings/settings.component').then((file) => file.SettingsComponent);

/**
 * Its entry names no guards, so neither sign-in nor a permission is asked for in this table. The
 * mapping below still adds `ShopProfileGuard`, as it does for every page.
 */
const mobileSetupPage: LoadPage = () =>
  import('./features/mobile-setup/mobile-setup.component').then(
    (file) => file.MobileSetupComponent,
  );

/**
 * This page, the shareholder dashboard and the fixed assets go through `adminPage`. They carry no
 * route data, hence no permission name, feature or PIN title.
 */
const shareholdersPage: LoadPage = () =>
  import('./features/accounting/equity/shareholders.component').then(
    (file) => file.ShareholdersComponent,
  );

const shareholderDashboardPage: LoadPage = () =>
  import('./features/accounting/equity/dashboard/shareholder-dashboard.component').then(
    (file) => file.ShareholderDashboardComponent,
  );

const fixedAssetsPage: LoadPage = () =>
  import('./features/accounting/fixed-assets/fixed-assets.component').then(
    (file) => file.FixedAssetsComponent,
  );

/** The till's products are asked for first of all, before its page can stand. */
export function catalogueFetcher(): () => void {
  // `inject` works only inside an injection context, so the three services are fetched here, while
  // the caller still has one. The returned function can then run at any later moment.
  const location = inject(Location);
  const permissions = inject(PermissionsService);
  const catalogue = inject(SaleCatalogue);
  return () => {
    // With addresses kept in the hash, `path()` gives the part behind it: `#/dashboard` is read as
    // `/dashboard`. An empty address counts as well, because the redirect from home has not run
    // yet. A query string is part of the result, so `/dashboard?x=1` does not match.
    const isTillNext = ['', '/', '/dashboard'].includes(location.path());
    // The initializer calls this before it refreshes the session, so the permission is judged by
    // what is known of the user at that moment. Nothing waits for the products here.
    if (isTillNext && permissions.hasPermission('ADD_SALE')) catalogue.openProducts();
  };
}

/** An address that opens a page, for whoever each of the guards lets pass. */
type PageRoute = Omit<Route, 'canActivate'> & { guards?: readonly PageGuard[] };

/** A page for signed-in users; its data says who else is turned away. */
function page(path: string, loadComponent: LoadPage, data: RouteData): PageRoute {
  // The order counts: who is signed in must be settled before a permission can be judged.
  // `products` ends up with these three, `reports` with `PinGuard` as a fourth.
  const guards: PageGuard[] = [AuthGuard, PermissionGuard, FeatureGuard];
  // Last, so that nobody is asked for a PIN only to be turned away.
  if (data.pinTitleKey) guards.push(PinGuard);
  // The data goes onto the route itself, where the router hands it to the guards and to the page.
  // `guards` is a field of this table only and is taken off again before Angular sees the route.
  return { path, loadComponent, guards, data };
}

/**
 * For pages that depend on the role of the user instead of a named permission. Without `data`,
 * `PermissionGuard` and `FeatureGuard` would have nothing to go by, so they are left out.
 */
function adminPage(path: string, loadComponent: LoadPage): PageRoute {
  return { path, loadComponent, guards: [AuthGuard, AdminGuard] };
}

/**
 * One object shared by the five gym routes. Changing it at run time would change all of them.
 */
const gym: RouteData = { permission: 'PAGE_SUBSCRIPTIONS', feature: 'subscriptions' };

/**
 * The router tries these from top to bottom and takes the first match. The entry for the empty
 * path shows nothing, but Angular refuses a route without component, redirect or children, hence
 * its empty `children`. Redirects carry no guards; the address they lead to has its own.
 */
const routes: readonly PageRoute[] = [
  { path: '', pathMatch: 'full', guards: [HomeRedirectGuard], children: [] },
  // Part of the first download: whoever is signed out while the server is gone still gets here.
  {
    path: 'login',
    component: LoginComponent,
    guards: [GuestGuard],
    // Also when this very address was to open after signing in.
    runGuardsAndResolvers: 'always',
  },
  // So is the till: the first sale waits for no second download.
  { path: 'dashboard', component: DashboardComponent, guards: [AuthGuard, DashboardGuard] },
  { path: 'add-sale', pathMatch: 'full', redirectTo: 'dashboard' },
  { path: 'add-purchase', pathMatch: 'full', redirectTo: 'purchases' },
  page('products', productsPage, { permission: 'PAGE_PRODUCTS' }),
  page('transactions', transactionsPage, { permission: 'PAGE_TRANSACTIONS' }),
  page('categories', categoriesPage, { permission: 'PAGE_CATEGORIES' }),
  page('clients', clientsPage, { permission: 'PAGE_CLIENTS' }),
  page('reports', reportsPage, {
    permission: 'PAGE_REPORTS',
    feature: 'reports',
    pinTitleKey: 'pinRequiredReports',
  }),
  page('suppliers', suppliersPage, { permission: 'PAGE_SUPPLIERS' }),
  page('purchases', purchasesPage, { permission: 'PAGE_PURCHASES' }),
  page('shifts', shiftsPage, { permission: 'PAGE_SHIFTS' }),
  page('account-statement', accountStatementPage, {
    permission: 'PAGE_ACCOUNT_STATEMENT',
    feature: 'accountStatement',
  }),
  page('item-ledger', itemLedgerPage, { permission: 'PAGE_ITEM_LEDGER', feature: 'itemLedger' }),
  {
    ...page('stock-reconciliation', stocktakePage, {
      permission: 'PAGE_STOCK_RECONCILIATION',
      feature: 'batchStocktake',
    }),
    canDeactivate: [PendingChangesGuard],
  },
  page('manufacturing', manufacturingPage, { permission: 'PAGE_MANUFACTURING' }),
  page('consignment', consignmentPage, { permission: 'PAGE_CONSIGNMENT' }),
  page('settings', settingsPage, {
    permission: 'PAGE_SETTINGS',
    pinTitleKey: 'pinRequiredSettings',
  }),
  { path: 'mobile-setup', loadComponent: mobileSetupPage },
  page('price-lists', priceListsPage, { permission: 'PAGE_PRICE_LISTS' }),
  page('accounting-ledger', accountingLedgerPage, { permission: 'PAGE_ACCOUNTING' }),
  page('quotations', quotationsPage, { permission: 'PAGE_QUOTATIONS' }),
  page('table-orders', tableOrdersPage, { permission: ['PAGE_TABLE_ORDERS', 'PAGE_QUICK_SALE'] }),
  page('table-orders/:id', tableOrderPage, { permission: 'PAGE_TABLE_ORDERS' }),
  page('expenses', expensesPage, { permission: 'PAGE_EXPENSES' }),
  page('withdrawals', withdrawalsPage, { permission: 'PAGE_EXPENSES' }),
  page('payments', paymentsPage, { permission: 'PAGE_PAYMENTS' }),
  page('currency-exchanges', currencyExchangesPage, { permission: 'PAGE_CURRENCY_EXCHANGE' }),
  adminPage('shareholders', shareholdersPage),
  adminPage('shareholder-dashboard', shareholderDashboardPage),
  adminPage('fixed-assets', fixedAssetsPage),
  page('cash-book', cashBookPage, { permission: 'PAGE_CASH_BOOK' }),
  page('repair-tickets', repairTicketsPage, { permission: 'PAGE_REPAIR' }),
  page('gym', gymDashboardPage, gym),
  page('gym/check-in', gymCheckInPage, gym),
  page('gym/members', gymMembersPage, gym),
  page('gym/members/:id', gymMemberPage, gym),
  page('gym/plans', gymPlansPage, gym),
  page('workers', workersPage, { permission: 'PAGE_WORKERS', feature: 'commissions' }),
  page('services', productsPage, { permission: 'PAGE_PRODUCTS', productKind: 'service' }),
  page('salon-products', productsPage, { permission: 'PAGE_PRODUCTS', productKind: 'goods' }),
  page('sale-items', productsPage, {
    permission: 'PAGE_PRODUCTS',
    productKind: 'goods',
    titleKey: 'navSaleItems',
    subtitleKey: 'saleItemsSubtitle',
  }),
];

/** Every address of the application. Each page also asks whether this kind of shop has it. */
export const appRoutes: Routes = routes.map(({ guards = [], ...route }) => {
  // False for the empty path and for the two redirects, which show nothing themselves.
  const isPage = route.component || route.loadComponent;
  // The shop's own check joins at the end of the list: `login` becomes `GuestGuard`, then
  // `ShopProfileGuard`, while the empty path keeps `HomeRedirectGuard` alone.
  const inOrder = isPage ? [...guards, ShopProfileGuard] : guards;
  // Angular starts all guards of a route together, so the list is handed over as one guard made by
  // `inTurn`, and its order can count. A route without guards must not get the property at all:
  // Angular throws at a redirect that has `canActivate`.
  return inOrder.length ? { ...route, canActivate: [inTurn(inOrder)] } : route;
});

/** Typed wrongly, or kept since a page had another address. */
const elsewhere: Route = { path: '**', redirectTo: '' };

/**
 * `elsewhere` has to stay last, because it matches every address and the first match wins; a route
 * placed after it could never open. It leads to the empty path, where `HomeRedirectGuard` decides
 * how to go on.
 */
@NgModule({
  imports: [
    RouterModule.forRoot([...appRoutes, ...developerRoutes, elsewhere], {
      // The same files are served by a web server and opened from the disk of a till.
      useHash: true,
      scrollPositionRestoration: 'enabled',
      preloadingStrategy: IdlePreloading,
    }),
  ],
  exports: [RouterModule],
})
export class AppRoutingModule {}
