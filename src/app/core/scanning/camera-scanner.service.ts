import { Service, signal } from '@angular/core';

import type { TextKey } from '../i18n/dictionary';
import { scanBlockerMessageKey } from '../run/mobile-setup';
import { platformKind } from '../run/run-settings';
import { deviceStorage } from '../storage/device-storage';

/** Why this device can't scan with its camera. */
export type CameraBlocker = 'desktop' | 'insecureContext' | 'noCameraApi';

/** Whether the camera can stand in for a hand scanner here, and how the user wants it to scan. */
@Service()
export class CameraScannerService {
  static readonly KEEP_SCANNING_KEY = 'tavro.cameraScan.keepScanning';

  private readonly keepScanningState = signal(
    deviceStorage.read(CameraScannerService.KEEP_SCANNING_KEY) === 'true',
  );
  private readonly priceCheckOnlyState = signal(false);

  /** Scan one code after the other instead of closing the camera after the first. */
  get keepScanning(): boolean {
    return this.keepScanningState();
  }

  set keepScanning(on: boolean) {
    this.keepScanningState.set(on);
    deviceStorage.write(CameraScannerService.KEEP_SCANNING_KEY, String(on));
  }

  /** Scans only show the price; nothing is sold. */
  get priceCheckOnly(): boolean {
    return this.priceCheckOnlyState();
  }

  set priceCheckOnly(on: boolean) {
    this.priceCheckOnlyState.set(on);
  }

  /** A phone or tablet. A shop computer stays one, even with a touch screen. */
  isMobileDevice(): boolean {
    const platform = platformKind();
    if (platform !== 'browser') return platform === 'android';
    return navigator.maxTouchPoints > 0 && matchMedia('(pointer: coarse)').matches;
  }

  get blocker(): CameraBlocker | null {
    if (!this.isMobileDevice()) return 'desktop';
    if (!isSecureContext) return 'insecureContext';
    // Typed as always there; in fact old browsers lack it.
    const devices: Partial<MediaDevices> | undefined = navigator.mediaDevices;
    return devices?.getUserMedia ? null : 'noCameraApi';
  }

  get available(): boolean {
    return this.blocker === null;
  }

  blockerMessageKey(reason: CameraBlocker | null): TextKey {
    return scanBlockerMessageKey(reason) ?? 'cameraScanMobileOnly';
  }
}
