import { startStore } from './store.ts';

await startStore();
