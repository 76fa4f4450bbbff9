/*
 * Puts the application together: its HTTP client with interceptors, its error handling, its
 * service worker and the work that comes before the first screen. Angular runs the initializers
 * first, waits for their promises, and only then calls `ngDoBootstrap`, which puts up the root
 * component. So the components can count on a configuration that has been read.
 */
import {
  HTTP_INTERCEPTORS,
  provideHttpClient,
  withInterceptorsFromDi,
  withXhr,
} from '@angular/common/http';
import {
  type ApplicationRef,
  type DoBootstrap,
  ErrorHandler,
  inject,
  NgModule,
  provideAppInitializer,
  provideBrowserGlobalErrorListeners,
} from '@angular/core';
import { BrowserModule } from '@angular/platform-browser';
import { provideServiceWorker } from '@angular/service-worker';

import { environment } from '../environments/environment';
import { AppRoutingModule, catalogueFetcher } from './app-routing.module';
import { AppComponent } from './app.component';
import { ClientConfigService } from './core/config/client-config.service';
import { LanguageInterceptor } from './core/server/language.interceptor';
import { LongListInterceptor } from './core/server/long-list.interceptor';
import { TerminalHeaderInterceptor } from './core/server/terminal-header.interceptor';
import { AuthService } from './core/session/auth.service';
import { SessionExpiryInterceptor } from './core/session/session-expiry.interceptor';
import { lastingStorage } from './core/storage/lasting-storage';
import { ThemeService } from './core/theme/theme.service';
import { MissingFilesHandler } from './shell/updates/missing-files.handler';
import { drawTextsWhole } from './ui/text-drawing';

/** What has to be done before the first screen: it shows in the shop's colours, name and currency. */
export function appInitializerFactory(
  config: ClientConfigService,
  theme: ThemeService,
  auth: AuthService,
  fetchCatalogue: () => void,
): () => Promise<unknown> {
  return () => {
    // Comes first and waits for nothing, so the colours kept from last time are there while the
    // requests below are still under way.
    theme.applyCached();
    fetchCatalogue();
    // The three run side by side, so the start takes as long as the slowest, not their sum. If one
    // of them rejected, Angular would not start the application.
    return Promise.all([lastingStorage.recover(), config.load(), auth.refreshSession()]);
  };
}

/**
 * `withInterceptorsFromDi` is what makes the `HTTP_INTERCEPTORS` entries count. Requests pass them
 * in the order listed and answers come back in reverse, so `SessionExpiryInterceptor` is the last
 * to see an answer.
 */
@NgModule({
  imports: [BrowserModule, AppRoutingModule],
  providers: [
    provideBrowserGlobalErrorListeners(),
    { provide: ErrorHandler, useExisting: MissingFilesHandler },
    provideHttpClient(
      withInterceptorsFromDi(),
      // Phones keep an old web view for years, and those read the page's own files only this way.
      withXhr(),
    ),
    { provide: HTTP_INTERCEPTORS, useClass: SessionExpiryInterceptor, multi: true },
    { provide: HTTP_INTERCEPTORS, useClass: TerminalHeaderInterceptor, multi: true },
    { provide: HTTP_INTERCEPTORS, useClass: LanguageInterceptor, multi: true },
    { provide: HTTP_INTERCEPTORS, useClass: LongListInterceptor, multi: true },
    provideAppInitializer(drawTextsWhole),
    provideAppInitializer(() =>
      appInitializerFactory(
        inject(ClientConfigService),
        inject(ThemeService),
        inject(AuthService),
        catalogueFetcher(),
      )(),
    ),
    provideServiceWorker('service-worker.js', {
      enabled: environment.hosted,
      registrationStrategy: 'registerWhenStable:30000',
    }),
  ],
})
export class AppModule implements DoBootstrap {
  /**
   * The module has no `bootstrap` list, so Angular calls this instead.
   */
  ngDoBootstrap(application: ApplicationRef): void {
    application.bootstrap(AppComponent);
  }
}
