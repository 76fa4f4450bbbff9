/*
 * Checks, one kind of device per row, which reason `blocker` gives for not offering the camera,
 * with the browser's globals and the shell bridge replaced before the service is asked.
 */
import { TestBed } from '@angular/core/testing';

import type { ShellBridge } from '../run/shell-bridge';
import { CameraScannerService } from './camera-scanner.service';

/**
 * What a row leaves out is as on a phone: no bridge, five touch points, a secure page and a
 * camera.
 */
interface Device {
  bridge?: ShellBridge;
  touchPoints?: number;
  secure?: boolean;
  camera?: boolean;
}

afterEach(() => {
  vi.unstubAllGlobals();
  // Assigned directly, so unstubbing the globals doesn't remove it.
  delete window.tavro;
});

it.each<[string, Device, string | null, string]>([
  ['a phone', {}, null, 'cameraScanMobileOnly'],
  ['a computer', { touchPoints: 0 }, 'desktop', 'cameraScanMobileOnly'],
  ['a shop computer with a touch screen', { bridge: {} }, 'desktop', 'cameraScanMobileOnly'],
  ['an Android till with a mouse', { bridge: { platform: 'android' }, touchPoints: 0 }, null, ''],
  ['a phone on the shop network', { secure: false }, 'insecureContext', 'cameraScanNeedsHttps'],
  ['an old browser', { camera: false }, 'noCameraApi', 'cameraScanUnsupportedBrowser'],
])('offers the camera or says why not: %s', (_, device, blocker, messageKey) => {
  const { bridge, touchPoints = 5, secure = true, camera = true } = device;
  if (bridge) window.tavro = bridge;
  vi.stubGlobal('navigator', {
    maxTouchPoints: touchPoints,
    mediaDevices: camera ? { getUserMedia: () => undefined } : undefined,
  });
  vi.stubGlobal('isSecureContext', secure);
  vi.stubGlobal('matchMedia', () => ({ matches: touchPoints > 0 }));

  const scanner = TestBed.inject(CameraScannerService);
  expect(scanner.blocker).toBe(blocker);
  // An empty key skips this; the phone's row checks the message that a null reason falls back to.
  if (messageKey) expect(scanner.blockerMessageKey(scanner.blocker)).toBe(messageKey);
});
