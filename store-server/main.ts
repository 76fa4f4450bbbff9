import { startStore } from './store.ts';

await startStore({ port: Number(process.env['PORT'] ?? 8082) });
