import { DatabaseSync } from 'node:sqlite';
import { workerData } from 'node:worker_threads';

import { blankData } from './areas/index.ts';
import { workOutFigures } from './figures.ts';
import { State } from './state.ts';

/**
 * Runs on a thread of its own and fails on any file that is not a whole store with somebody who can sign
 * in. One of an earlier version is as of today afterwards. Whether its books add up is not asked: on the
 * day it is needed an old shop has to come back with its small differences.
 */
const file = workerData as string;

const database = new DatabaseSync(file);
const [found] = database.prepare('PRAGMA integrity_check(1)').all();
database.close();
if (found?.['integrity_check'] !== 'ok') throw new Error('The database is damaged.');

const state = State.open(file, blankData(), () => new Uint8Array());
const hasUsers = state.data.users.length > 0;
// The tills would wait for it once the file is in its place.
workOutFigures(state);
state.close();
if (!hasUsers) throw new Error('Nobody could sign in.');
