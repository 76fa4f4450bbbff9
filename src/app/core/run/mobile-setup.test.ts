/*
 * Covers the steps of connecting a till: reading a typed address, judging the server's handshake
 * answer, comparing versions, and choosing the short server name and camera message. The functions
 * under test get plain values and return plain values, so the tables need no server or browser set
 * up. Expected message keys are spelled out only for the camera; a handshake is checked by its
 * reason.
 */
import { SUFFIX } from './api-host';
import {
  compareVersions,
  handshakeVerdict,
  normaliseServerInput,
  scanBlockerMessageKey,
  serverLabel,
} from './mobile-setup';

describe('a typed server address', () => {
  const storeServer = `https://tea-api${SUFFIX}`;

  it.each([
    ['a bare address', { host: ' 192.168.1.20 ' }, 'http://192.168.1.20:8080'],
    ['a typed port', { host: '192.168.1.20:9000', port: '' }, 'http://192.168.1.20:9000'],
    ['the port field wins', { host: 'till:9000', port: 8080 }, 'http://till:8080'],
    ['a leading zero', { host: 'till', port: '08082' }, 'http://till:8082'],
    ['a prefix in capitals', { host: 'HTTPS://Shop-PC/', port: '9000' }, 'https://Shop-PC:443'],
    ['a prefix against the field', { host: 'http://till', scheme: 'https' }, 'http://till:8080'],
    ['a store link', { host: `https://Tea${SUFFIX}/`, port: 8080 }, `${storeServer}:443`],
    ['a store link over http', { host: `http://tea${SUFFIX}`, port: 8080 }, `${storeServer}:443`],
    ['a store link without prefix', { host: `tea${SUFFIX}.`, port: 8080 }, `${storeServer}:443`],
    [
      'a saved store server',
      { host: `tea-api${SUFFIX}`, port: 443, scheme: 'https' },
      `${storeServer}:443`,
    ],
    ['below a store', { host: `A.b${SUFFIX}`, port: 80 }, `http://A.b${SUFFIX}:80`],
    ['nothing', { host: '  ' }, 'emptyHost'],
    ['no text', { host: 12 }, 'emptyHost'],
    ['only a prefix', { host: 'https://' }, 'badHost'],
    ['a path', { host: 'till:8080/pos' }, 'badHost'],
    ['a blank inside', { host: 'my till' }, 'badHost'],
    ['a login before the host', { host: 'user@till' }, 'badHost'],
    ['port letters', { host: 'till:abc' }, 'badPort'],
    ['port 0', { host: 'till', port: 0 }, 'badPort'],
    ['port 65536', { host: 'till', port: 65536 }, 'badPort'],
  ])('%s', (_, input, expected) => {
    // Either outcome becomes one string, so a row expects an address or a reason in the same
    // column.
    const address = normaliseServerInput(input);
    expect(address.ok ? address.apiBaseUrl : address.reason).toBe(expected);
  });
});

describe('the answer to a terminal handshake', () => {
  const server = { reachable: true, mobileEnabled: true };

  // Switched-off tills still give "ok", since only the presence of a boolean `mobileEnabled` is
  // judged. 3.0.9 against 3.1 is too old because 0 is below 1 in the second part; an application
  // version without a digit is not compared.
  it.each([
    ['none came', { status: 0, body: null }, 'unreachable'],
    ['an error', { status: 500, body: server }, 'unreachable'],
    ['no JSON', { status: 200, body: null }, 'badResponse'],
    ['another program', { status: 200, body: { reachable: 'yes' } }, 'badResponse'],
    ['an old server', { status: 200, body: { reachable: true } }, 'serverTooOld'],
    ['tills switched off', { status: 200, body: { ...server, mobileEnabled: false } }, 'ok'],
    [
      'an old application',
      { status: 200, body: { ...server, minAppVersion: '3.1' }, appVersion: '3.0.9' },
      'appTooOld',
    ],
    [
      'the oldest accepted application',
      { status: 200, body: { ...server, minAppVersion: '3.1' }, appVersion: '3.1.0' },
      'ok',
    ],
    [
      'an unknown version',
      { status: 200, body: { ...server, minAppVersion: '3.1' }, appVersion: '' },
      'ok',
    ],
    ['no record', undefined, 'unreachable'],
  ])('%s', (_, answer, reason) => {
    expect(handshakeVerdict(answer)).toMatchObject({ ok: reason === 'ok', reason });
  });
});

// Each part counts by its leading digits: "3-rc9" is 3 and "beta" is 0, so "beta" loses to 0.1 at
// the second part. Missing parts count as 0.
it.each([
  ['1.10', '1.9', 1],
  ['1.2', '1.2.0', 0],
  ['1.2.3-rc9', '1.2.3', 0],
  ['beta', '0.1', -1],
  [undefined, '', 0],
])('version %s against %s: %i', (a, b, expected) => {
  expect(compareVersions(a, b)).toBe(expected);
});

it.each([
  ['http://192.168.1.20:8080//', '192.168.1.20:8080'],
  [' till ', 'till'],
  [undefined, ''],
])('server %j reads %j', (url, label) => {
  expect(serverLabel(url)).toBe(label);
});

// "desktop" stands for every other reason: whatever is not named falls to the last key.
it.each([
  [null, null],
  ['insecureContext', 'cameraScanNeedsHttps'],
  ['noCameraApi', 'cameraScanUnsupportedBrowser'],
  ['desktop', 'cameraScanMobileOnly'],
])('camera blocked by %s: %s', (reason, key) => {
  expect(scanBlockerMessageKey(reason)).toBe(key);
});
