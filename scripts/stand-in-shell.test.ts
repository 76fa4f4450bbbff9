/*
 * Posts a print job through Hono's in-memory request, then checks that its page comes back
 * unchanged under a header that blocks scripts.
 */
import { expect, it } from 'vitest';

import { standInShell } from './stand-in-shell.ts';

it('shows printed papers without running what somebody may have typed into a name', async () => {
  const page = '<script>fetch("/api")</script>';
  await standInShell.request('/stand-in-shell/jobs', {
    method: 'POST',
    body: JSON.stringify({ by: 'print', details: {}, page }),
  });
  // The first job kept in this process has index 0.
  const paper = await standInShell.request('/stand-in-shell/jobs/0');
  expect(await paper.text()).toBe(page);
  expect(paper.headers.get('Content-Security-Policy')).toContain("script-src 'none'");
});
