import { expect, it } from 'vitest';

import { startStore } from './store.ts';

it('answers on a free port and can be stopped', async () => {
  const store = await startStore({ port: 0, dataFile: null });
  expect((await fetch(`http://localhost:${store.port}/api/unknown`)).status).toBe(404);
  await store.stop();
  await expect(fetch(`http://localhost:${store.port}/`)).rejects.toThrow();
});
