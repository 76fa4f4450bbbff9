import { noJournals } from '../journals.ts';
import type { Route } from '../routes.ts';
import type { StoreData } from '../state.ts';
import { accessRoutes, addUser, noAccess } from './access.ts';
import { noSettings, settingsRoutes } from './settings.ts';
import { terminalRoutes } from './terminals.ts';

/** Every endpoint of the store. */
export const routes: Route[] = [...accessRoutes, ...settingsRoutes, ...terminalRoutes];

/** The books before anything was entered. */
export const blankData = (): StoreData => ({
  lastIds: {},
  ...noJournals(),
  ...noAccess(),
  ...noSettings(),
});

/** What a new store has from its first day. STORE_PASSWORD sets the first administrator's password. */
export function newStore(): StoreData {
  const data = blankData();
  addUser(data, 'admin', process.env['STORE_PASSWORD'] || 'admin1234', 'ADMIN');
  return data;
}
