/*
 * Lists the active workers for a picker, each with the username of the linked user and a mark on
 * the caller's own entry.
 */
import type { Worker } from '../../src/app/core/records/workers';
import { route, signedIn } from '../routes.ts';
import type { StoreData } from '../state.ts';

export interface WorkersData {
  workers: StoredWorker[];
}

export type StoredWorker = Omit<Worker, 'username' | 'mine'>;

export const noWorkers = (): WorkersData => ({ workers: [] });

/**
 * Usernames are looked up for each reply, not stored with the worker; without a matching user it
 * is null.
 */
const workerReply = (data: StoreData, worker: StoredWorker): Worker => ({
  ...worker,
  username: data.users.find((user) => user.id === worker.userId)?.username ?? null,
});

export const workerRoutes = [
  route('GET', '/workers/picker', signedIn, ({ data, user }) =>
    data.workers
      .filter((worker) => worker.active)
      .map((worker) => ({ ...workerReply(data, worker), mine: worker.userId === user.id })),
  ),
];
