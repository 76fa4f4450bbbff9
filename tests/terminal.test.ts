/*
 * Starts the page as two kinds of till, faked before the application loads, and reads from the
 * store server's request log how each introduces itself: an Android device by its saved name, a
 * full desktop installation by none.
 */
import type { ShellBridge } from '../src/app/core/run/shell-bridge.ts';
import { expect, test } from './support/shop.ts';

test('an Android till works against its saved server, under its own name', async ({
  page,
  store,
}) => {
  await page.addInitScript(() => {
    window.tavroAndroid = {};
    const server = { host: 'localhost', port: 8082, scheme: 'http', terminalName: 'صندوق 2' };
    localStorage.setItem('tavro_terminal_config', JSON.stringify(server));
  });
  await page.goto('/');
  await expect(page.locator('body')).toHaveClass(/pos-mode/);
  await expect(page.locator('body')).toHaveClass(/platform-android/);
  // The header carries the Arabic name percent-encoded, since header values can't hold such
  // letters as they are.
  await expect
    .poll(() => store.requests.find(({ path }) => path === '/installation-setup')?.headers)
    .toMatchObject({
      'x-tavro-terminal': encodeURIComponent('صندوق 2'),
      'x-tavro-terminal-kind': 'mobile',
      'x-tavro-terminal-encoding': 'percent',
    });
});

test('the whole application has no terminal name', async ({ page, store }) => {
  const bridge: ShellBridge = { mode: 'full', platform: 'win32', terminalName: 'Office' };
  await page.addInitScript((shell) => (window.tavro = shell), bridge);
  await page.goto('/');
  const setup = () => store.requests.find(({ path }) => path === '/installation-setup');
  // Without waiting for the request first, a missing header would prove nothing.
  await expect.poll(setup).toBeDefined();
  expect(setup()?.headers).not.toHaveProperty('x-tavro-terminal');
  await expect(page.locator('body')).not.toHaveClass(/pos-mode|platform-android/);
});
