import { HttpClient, type HttpErrorResponse } from '@angular/common/http';
import { DOCUMENT, inject, Service, signal } from '@angular/core';
import { Title } from '@angular/platform-browser';
import {
  distinctUntilChanged,
  EMPTY,
  filter,
  firstValueFrom,
  map,
  merge,
  type Observable,
  of,
  retry,
  skip,
  Subject,
  switchMap,
  tap,
  throwError,
  timer,
} from 'rxjs';

import { environment } from '../../../environments/environment';
import { TranslationService } from '../i18n/translation.service';
import { CurrencyService } from '../money/currency.service';
import { rateMemory } from '../money/rate-memory';
import type { InstallationSetup } from '../records/settings';
import type { CurrencyCode } from '../records/values';
import { appMode, currentApiBaseUrl, isDevBuild, setSimulatedPosMode } from '../run/run-settings';
import { ConnectionStatusService } from '../server/connection-status.service';
import { isTrouble, PATIENCE_MS } from '../server/patience';
import { AuthService } from '../session/auth.service';
import { deviceStorage } from '../storage/device-storage';
import { ThemeService } from '../theme/theme.service';
import {
  type ClientConfig,
  type ClientConfigFile,
  type FeatureName,
  mergeClientConfig,
} from './client-config';
import { InstallationSetupService } from './installation-setup.service';

export const CONFIG_FILE = 'assets/client.config.json';

/** A server that does not answer holds the first screen no longer than this. */
const SETUP_PATIENCE_MS = 4000;
const SETUP_RETRY_MS = 5000;
const FILE_RETRY_MS = 3000;

/** The shop's name as its store last said it. Followed by the server's address: a device may be moved. */
const NAME_KEY = 'shop_name_of_';

/** What this installation is: its name, look, currencies, kind of shop and optional parts. */
@Service()
export class ClientConfigService {
  private readonly http = inject(HttpClient);
  private readonly document = inject(DOCUMENT);
  private readonly title = inject(Title);
  private readonly auth = inject(AuthService);
  private readonly connection = inject(ConnectionStatusService);
  private readonly installation = inject(InstallationSetupService);
  private readonly currency = inject(CurrencyService);
  private readonly translation = inject(TranslationService);
  private readonly theme = inject(ThemeService);

  private config = mergeClientConfig({});
  /** What the file says, for a store that has not chosen yet. */
  private fileCurrency: CurrencyCode | undefined;
  private fileName = '';
  /** Screens keep the record, which changes in place; whoever reads it here is redrawn. */
  private readonly revision = signal(0);

  private setupAtStart: InstallationSetup | null = null;

  private readonly changes = new Subject<void>();
  readonly configChanged = this.changes.asObservable();

  /** Reads the configuration, once, before the first screen. Never fails. */
  async load(): Promise<void> {
    this.config = mergeClientConfig(await this.readFile());
    if (this.config.features.simulatePosMode) setSimulatedPosMode(true);
    this.fileCurrency = this.config.baseCurrency;
    this.fileName = this.config.appName;
    this.config.appName = deviceStorage.read(NAME_KEY + currentApiBaseUrl()) ?? this.fileName;
    // A slow answer must not turn a till of pounds into one of dollars meanwhile.
    this.config.baseCurrency = rateMemory.base() ?? this.fileCurrency;
    this.startCurrencies();
    await this.followInstallationSetup();
    this.applyToPage();
    this.announce();
  }

  get(): ClientConfig {
    this.revision();
    return this.config;
  }

  isFeatureEnabled(name: FeatureName): boolean {
    const { storeType, features } = this.get();
    if (name === 'commissions' && storeType === 'barber') return true;
    if (name === 'subscriptions' && storeType === 'gym') return true;
    return !!features[name];
  }

  isGym(): boolean {
    return this.get().storeType === 'gym';
  }

  isFoodShop(): boolean {
    return ['cafe', 'restaurant', 'fastfood'].includes(this.get().storeType ?? '');
  }

  setAppName(name: string): void {
    const appName = name.trim();
    if (!appName || appName === this.config.appName) return;
    this.config.appName = appName;
    deviceStorage.write(NAME_KEY + currentApiBaseUrl(), appName);
    this.title.setTitle(appName);
    this.revision.update((count) => count + 1);
  }

  /** Holds until the page is loaded again. */
  setFeature(name: FeatureName, on: boolean): void {
    if (this.config.features[name] === on) return;
    this.config.features[name] = on;
    this.announce();
  }

  private async readFile(): Promise<ClientConfigFile> {
    const sources = [{ name: 'static file', url: CONFIG_FILE }];
    if (isDevBuild()) {
      sources.push({ name: 'admin API', url: '/api/admin/clients/dev/client-config' });
    }
    for (const { name, url } of sources) {
      console.log(`[ClientConfig] Trying ${name}: ${url}`);
      try {
        const file = await firstValueFrom(
          this.http
            .get<ClientConfigFile | null>(url, { timeout: PATIENCE_MS })
            .pipe(retry({ delay: (failure: HttpErrorResponse) => this.whenToAskAgain(failure) })),
        );
        if (typeof file !== 'object' || !file) throw new TypeError('No configuration');
        console.log(`[ClientConfig] Loaded from ${name}: ${file.appName}`);
        return file;
      } catch {
        console.warn(`[ClientConfig] ${name} unavailable, trying next...`);
      }
    }
    console.warn('[ClientConfig] No config source available, using defaults');
    return {};
  }

  /** Many stores share a hosted build: without its own file it would open as another shop. */
  private whenToAskAgain(failure: HttpErrorResponse): Observable<unknown> {
    if (!environment.hosted || !isTrouble(failure)) return throwError(() => failure);
    const notice = this.document.querySelector('.starting p');
    if (notice) notice.textContent = this.translation.instant('shopOutOfReach');
    return timer(FILE_RETRY_MS);
  }

  /**
   * Reads the setup, and again when the server comes back: it may have been set up since. Each sign-in looks
   * into it by itself. A till that went on with another base currency would show and send pounds as
   * dollars. Done with the first outcome, or when that takes too long; a later one still counts.
   */
  private followInstallationSetup(): Promise<void> {
    // What was read for nobody lacks the shop's contact data.
    this.auth.currentUser$
      .pipe(distinctUntilChanged((before, user) => before?.id === user?.id))
      .subscribe(() => (this.setupAtStart = null));
    const online = this.connection.status$.pipe(map(({ isOnline }) => isOnline));
    return new Promise((goOn) => {
      setTimeout(goOn, SETUP_PATIENCE_MS);
      merge(of(null), online.pipe(distinctUntilChanged(), skip(1), filter(Boolean)))
        .pipe(
          switchMap(() =>
            this.installation.get().pipe(
              tap({ error: () => goOn() }),
              // One that is still starting refuses, and nobody would hear of it when it is ready.
              retry({
                delay: (failure: HttpErrorResponse) =>
                  isTrouble(failure)
                    ? timer(SETUP_RETRY_MS).pipe(switchMap(() => this.connection.whenOnline()))
                    : EMPTY,
              }),
            ),
          ),
        )
        .subscribe((setup) => {
          this.setupAtStart = setup;
          this.adopt(setup);
          goOn();
        });
    });
  }

  /** The setup as it was read for whoever is signed in since the start, once: null when it must be asked for. */
  takeSetup(): InstallationSetup | null {
    const setup = this.setupAtStart;
    this.setupAtStart = null;
    return setup;
  }

  /** A finished setup has the last word on the shop's name and base currency. */
  adopt({ completed, appName, baseCurrency }: InstallationSetup): void {
    if (completed) {
      this.setAppName(appName ?? '');
      if (baseCurrency) this.changeBase(baseCurrency);
      if (baseCurrency) rateMemory.keepBase(baseCurrency);
    } else {
      this.setAppName(this.fileName);
      this.changeBase(this.fileCurrency);
      rateMemory.forgetBase();
    }
  }

  private changeBase(baseCurrency: CurrencyCode | undefined): void {
    this.config.baseCurrency = baseCurrency;
    if ((baseCurrency ?? 'USD') === this.currency.getBaseCurrency()) return;
    this.startCurrencies();
    this.announce();
  }

  private startCurrencies(): void {
    const { baseCurrency, currencyDecimals, features } = this.config;
    this.currency.initFromConfig(baseCurrency, features.multiCurrency !== false, currencyDecimals);
  }

  private applyToPage(): void {
    if (!this.isFeatureEnabled('multiLanguage')) this.translation.setLanguage('ar');
    const { appName, colors } = this.config;
    console.log('[ClientConfig] Handing theme baseline to ThemeService:', colors);
    this.theme.setBaseline(colors);
    this.showIcon();
    this.title.setTitle(appName);
    if (appMode() === 'pos') this.document.body.classList.add('pos-mode');
  }

  private showIcon(): void {
    const { document } = this;
    const icon =
      document.querySelector<HTMLLinkElement>('link[rel*="icon"]') ??
      document.createElement('link');
    icon.type = 'image/x-icon';
    icon.rel = 'shortcut icon';
    icon.href = this.config.favicon;
    document.head.append(icon);
  }

  private announce(): void {
    this.revision.update((count) => count + 1);
    this.changes.next();
  }
}
