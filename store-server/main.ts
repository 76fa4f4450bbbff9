import { startStore } from './store.ts';

const store = await startStore();
console.log(`The store server answers on port ${store.port}.`);

// Once it is closed the data file is whole by itself. SIGHUP is a closed window.
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) {
  process.once(signal, () => void store.stop().then(() => process.exit(0)));
}
