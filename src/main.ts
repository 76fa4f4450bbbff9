/*
 * Starts the page: the bridge shim goes in first, then the body gets its classes for mode and
 * platform, and Angular is bootstrapped last. A failed bootstrap is only logged to the console.
 */
import { platformBrowser } from '@angular/platform-browser';

import { AppModule } from './app/app.module';
import { appMode, platformKind } from './app/core/run/run-settings';
import { installAndroidBridgeShim } from './app/core/run/terminal-config';

function startApplication(): void {
  installAndroidBridgeShim();
  const { classList } = document.body;
  classList.toggle('pos-mode', appMode() === 'pos');
  classList.toggle('platform-android', platformKind() === 'android');

  platformBrowser()
    .bootstrapModule(AppModule)
    .catch((error: unknown) => console.error(error));
}

startApplication();
