import { inject, Service } from '@angular/core';

import { PinService } from '../pin/pin.service';
import { appMode } from './run-settings';
import { shellBridge } from './shell-bridge';

/** Asks for the supervisor PIN when the desktop shell wants to let a manager out of a till. */
@Service()
export class PosEscapeHatchService {
  constructor() {
    const bridge = shellBridge();
    // A shell that can't hear the answer would leave the manager in front of a PIN pad for nothing.
    if (appMode() !== 'pos' || !bridge?.onRequestPin || !bridge.reportPinResult) return;

    const pin = inject(PinService);
    bridge.onRequestPin((requestId) => {
      pin.requirePin('posEscapeHatch').then(
        () => bridge.reportPinResult?.(requestId, true),
        () => bridge.reportPinResult?.(requestId, false),
      );
    });
  }
}
