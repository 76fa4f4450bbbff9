import { environment } from '../../../environments/environment';
import {
  absoluteApiUrl,
  appMode,
  bridgeTerminalName,
  currentApiBaseUrl,
  platformKind,
  setSimulatedPosMode,
} from './run-settings';
import {
  installAndroidBridgeShim,
  readTerminalConfig,
  TERMINAL_CONFIG_KEY,
  writeTerminalConfig,
} from './terminal-config';
import { UNRECOGNISED_HOST_ELEMENT_ID } from './unrecognised-host-page';

const till = { host: '192.168.1.20', port: 8082, scheme: 'http', terminalName: 'صندوق 1' } as const;

afterEach(() => {
  delete window.tavro;
  delete window.tavroAndroid;
  setSimulatedPosMode(false);
  localStorage.clear();
});

describe('the server of a page', () => {
  it.each([
    ['the shell names one', 'http://till:8082/', 'http://till:8082'],
    ['only one "/" is dropped', 'http://till:8082//', 'http://till:8082/'],
    ['the shell names none', '', environment.apiUrl],
  ])('%s', (_, apiBaseUrl, expected) => {
    window.tavro = { apiBaseUrl };
    expect(currentApiBaseUrl()).toBe(expected);
    expect(absoluteApiUrl('/api/health')).toBe(`${expected}/api/health`);
  });

  it('is refused once, under one explaining page, to a hosted build at an unknown address', () => {
    environment.hosted = true;
    try {
      expect(() => currentApiBaseUrl()).toThrow('unrecognised hostname "localhost"');
      expect(() => currentApiBaseUrl()).toThrow();
      const pages = document.querySelectorAll(`#${UNRECOGNISED_HOST_ELEMENT_ID}`);
      expect(pages).toHaveLength(1);
      expect(pages[0]!.querySelectorAll('p')).toHaveLength(4);
      pages[0]!.remove();
    } finally {
      environment.hosted = false;
    }
  });
});

it.each([
  ['a browser', undefined, false, 'full', 'browser'],
  ['a simulated till', undefined, true, 'pos', 'browser'],
  ['the desktop shell', {}, true, 'full', 'desktop'],
  ['a desktop till', { mode: 'pos', platform: 'win32' }, false, 'pos', 'desktop'],
  ['an Android till', { mode: 'pos', platform: 'android' }, false, 'pos', 'android'],
])('%s', (_, bridge, simulated, mode, platform) => {
  if (bridge) window.tavro = bridge;
  setSimulatedPosMode(simulated);
  expect([appMode(), platformKind()]).toEqual([mode, platform]);
});

describe('an Android till', () => {
  it('works against its saved server', () => {
    expect(writeTerminalConfig(till)).toBe(true);
    window.tavroAndroid = {};
    installAndroidBridgeShim();
    expect(currentApiBaseUrl()).toBe('http://192.168.1.20:8082');
    expect([appMode(), platformKind(), bridgeTerminalName()]).toEqual([
      'pos',
      'android',
      'صندوق 1',
    ]);
  });

  it.each([
    ['nothing saved', null],
    ['a server that is no address', { ...till, host: 'my till' }],
  ])('has no server of its own with %s', (_, config) => {
    if (config) writeTerminalConfig(config);
    window.tavroAndroid = {};
    installAndroidBridgeShim();
    expect(window.tavro).toMatchObject({ apiBaseUrl: '', mode: 'pos', platform: 'android' });
  });

  it('leaves browsers and a bridge of the shell alone', () => {
    installAndroidBridgeShim();
    expect(window.tavro).toBeUndefined();
    const bridge = { apiBaseUrl: 'http://shell:1' };
    window.tavro = bridge;
    window.tavroAndroid = {};
    installAndroidBridgeShim();
    expect(window.tavro).toBe(bridge);
  });
});

it.each([
  ['no JSON', '{', null],
  ['no record', '7', null],
  ['null', 'null', null],
  ['a port as text', JSON.stringify({ ...till, port: '8082' }), null],
  ['no name, scheme in capitals', '{"host":"till","port":1,"scheme":"HTTPS"}', 'http://till:1/'],
])('saved server: %s', (_, stored, expected) => {
  localStorage.setItem(TERMINAL_CONFIG_KEY, stored);
  const config = readTerminalConfig();
  expect(config && `${config.scheme}://${config.host}:${config.port}/${config.terminalName}`).toBe(
    expected,
  );
});
