import { inject, Service } from '@angular/core';
import { Subject } from 'rxjs';

import { ClientConfigService } from '../config/client-config.service';
import type { TextKey } from '../i18n/dictionary';
import { deviceStorage } from '../storage/device-storage';
import { hashPin } from './pin-hash';

/** Somebody waits for the supervisor; the PIN dialog answers with one of the two. */
export interface PinRequest {
  titleKey: TextKey;
  resolve: () => void;
  reject: () => void;
}

/**
 * The supervisor PIN of this device. It keeps honest people from a slip and never leaves the
 * device; what a user may do is checked by the server.
 */
@Service()
export class PinService {
  static readonly STORAGE_KEY = 'supervisor_pin_hash';
  static readonly DEFAULT_INIT_KEY = 'pin_default_initialized';

  private readonly config = inject(ClientConfigService);
  private readonly requestSubject = new Subject<PinRequest>();
  readonly request$ = this.requestSubject.asObservable();

  hasPinConfigured(): boolean {
    return !!deviceStorage.read(PinService.STORAGE_KEY);
  }

  /** Sets the installation's first PIN, once in a device's life; true when it has just done so. */
  initDefault(): boolean {
    if (deviceStorage.read(PinService.DEFAULT_INIT_KEY)) return false;
    deviceStorage.write(PinService.DEFAULT_INIT_KEY, '1');
    const pin = this.config.get().supervisorPin ?? '';
    return !this.hasPinConfigured() && /^\d{4}$/.test(pin) && this.setPin(pin);
  }

  /** False when the device could not keep the PIN; the earlier one then still holds. */
  setPin(pin: string): boolean {
    return deviceStorage.write(PinService.STORAGE_KEY, hashPin(pin));
  }

  clearPin(): void {
    deviceStorage.remove(PinService.STORAGE_KEY);
  }

  verifyPin(pin: string): boolean {
    return !this.hasPinConfigured() || hashPin(pin) === deviceStorage.read(PinService.STORAGE_KEY);
  }

  /** Succeeds when the supervisor agrees, or at once without a PIN; fails when the user gives up. */
  requirePin(titleKey: TextKey = 'pinRequired'): Promise<void> {
    return new Promise((resolve, reject) => {
      if (!this.hasPinConfigured()) resolve();
      else this.requestSubject.next({ titleKey, resolve, reject });
    });
  }
}
