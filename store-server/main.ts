import { startStore } from './store.ts';

const { port } = await startStore();
console.log(`The store server answers on port ${port}.`);
