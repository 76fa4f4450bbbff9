import { inject, Injector, Service, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BehaviorSubject, defer, firstValueFrom, type Observable } from 'rxjs';

import { utcDay } from '../days/days';
import { roundTo } from '../numbers/numbers';
import type { ExchangeRateSettings } from '../records/settings';
import type { CurrencyCode, Denomination } from '../records/values';
import { ApiService } from '../server/api.service';
import { hasChangedMeanwhile } from '../server/error-text';
import { PermissionsService } from '../session/permissions.service';
import { sessionStore } from '../session/session-store';
import { amountText, BASE_STORAGE_SCALE } from './amount-text';
import { convert, isCurrencyCode } from './conversion';
import { rateMemory } from './rate-memory';

const DEFAULT_DECIMALS = 2;
const SHARED_RATE_PATH = '/exchange-rate-settings';
/** Longer than this nobody waits for the shared rate; it still counts when it comes. */
const SHARED_RATE_PATIENCE_MS = 3000;

/** An amount as screens hold it: an empty field, a missing figure and text all occur. */
type Amount = number | string | null | undefined;

function finiteOrZero(amount: Amount): number {
  const value = Number(amount);
  return Number.isFinite(value) ? value : 0;
}

/**
 * The shop's two currencies. The server keeps amounts in the base currency, screens show and take
 * them in the display currency, and the rate is always pounds per dollar.
 *
 * Everything here reads signals: a template that calls a formatter is redrawn when the display
 * currency, the rate or the configuration changes.
 */
@Service()
export class CurrencyService {
  private readonly modeSubject = new BehaviorSubject<CurrencyCode>(rateMemory.mode() ?? 'USD');
  private readonly rateSubject = new BehaviorSubject(rateMemory.rate() ?? 1);
  private readonly pendingSharedRateSubject = new BehaviorSubject<number | null>(null);

  /** The display currency. */
  readonly mode$ = this.modeSubject.asObservable();
  /** Pounds per dollar; 1 until one is known. */
  readonly rate$ = this.rateSubject.asObservable();
  /** A rate from the server that waits until no cart is open. */
  readonly pendingSharedRate$ = this.pendingSharedRateSubject.asObservable();

  private readonly mode = toSignal(this.mode$, { requireSync: true });
  private readonly rate = toSignal(this.rate$, { requireSync: true });
  private readonly pendingSharedRate = toSignal(this.pendingSharedRate$, { requireSync: true });

  private readonly rateKnown = signal(rateMemory.rate() !== null);
  private readonly serverRateSource = signal<ExchangeRateSettings['source'] | null>(null);
  private readonly serverRateValue = signal<number | null>(null);

  private readonly baseCurrency = signal<CurrencyCode>('USD');
  private readonly multiCurrencyEnabled = signal(true);
  private readonly configuredDecimals = signal<Partial<Record<string, number>>>({});

  private readonly rateHolds = new Map<string, () => boolean>();
  private holdSeq = 0;
  private sharedRateFetch: Promise<void> | null = null;
  private sharedRevision: number | undefined;

  // What is asked and what is set, in order: a late reply must not undo a rate that is newer.
  private rateNewsSeq = 0;
  private newestRateNews = 0;

  /** Gives the server client when it is needed: formatting alone must not start watching the server. */
  private readonly injector = inject(Injector);

  /** Takes over what the shop is configured with; may run again when the configuration changes. */
  initFromConfig(
    baseCurrency: string | null | undefined,
    multiCurrency = true,
    currencyDecimals: Readonly<Record<string, unknown>> = {},
  ): void {
    const base = isCurrencyCode(baseCurrency) ? baseCurrency : 'USD';
    this.baseCurrency.set(base);
    this.multiCurrencyEnabled.set(multiCurrency);
    this.configuredDecimals.set(
      Object.fromEntries(
        Object.entries(currencyDecimals).filter(
          (entry): entry is [CurrencyCode, number] =>
            isCurrencyCode(entry[0]) && isDecimalCount(entry[1]),
        ),
      ),
    );
    if (!multiCurrency) rateMemory.forgetMode();
    if (rateMemory.mode() === null || !this.isUsable(this.mode())) this.modeSubject.next(base);
  }

  // The display currency

  getMode(): Observable<CurrencyCode> {
    return this.mode$;
  }

  getModeValue(): CurrencyCode {
    return this.mode();
  }

  /** `lasting` is a choice for the device; any other is over with the page. */
  setMode(code: CurrencyCode, { lasting = true } = {}): void {
    this.modeSubject.next(code);
    if (lasting) rateMemory.keepMode(code);
  }

  getBaseCurrency(): CurrencyCode {
    return this.baseCurrency();
  }

  isMultiCurrencyEnabled(): boolean {
    return this.multiCurrencyEnabled();
  }

  isDisplayingInBase(): boolean {
    return this.mode() === this.baseCurrency();
  }

  // The rate

  getRate(): Observable<number> {
    return this.rate$;
  }

  getRateValue(): number {
    return this.rate();
  }

  /** The rate that an entry in the display currency is sent with. */
  getEffectiveRate(): number {
    return this.isDisplayingInBase() ? 1 : this.rate();
  }

  isRateKnown(): boolean {
    return this.rateKnown();
  }

  /** Until a rate is known, an entry in the other currency would be booked one to one. */
  isUsable(code: CurrencyCode): boolean {
    return this.rateKnown() || code === this.baseCurrency();
  }

  isRateEverSet(): boolean {
    return rateMemory.rate() !== null;
  }

  getRateDate(): string | null {
    return rateMemory.rateDate();
  }

  isRateSetToday(): boolean {
    return rateMemory.rateDate() === utcDay();
  }

  /** True when the rate was saved; a refused one changes nothing. */
  setRate(rate: number): Promise<boolean> {
    return firstValueFrom(this.saveRate(rate)).then(
      () => true,
      () => false,
    );
  }

  /** `setRate` as a request that can be refused, also because somebody else has set one meanwhile. */
  saveRate(rate: number): Observable<void> {
    return defer(async () => {
      if (!Number.isFinite(rate) || rate <= 0) throw new Error('There is no such rate.');
      if (sessionStore.token()) await this.shareRate(rate);
      this.newestRateNews = ++this.rateNewsSeq;
      this.rateKnown.set(true);
      this.pendingSharedRateSubject.next(null);
      this.rateSubject.next(rate);
      rateMemory.keepRate(rate);
      rateMemory.keepRateDate();
      rateMemory.endSnooze();
    });
  }

  isRateReminderSnoozed(): boolean {
    return rateMemory.isReminderSnoozed();
  }

  snoozeRateReminder(): void {
    rateMemory.snoozeReminder();
  }

  clearRateReminderSnooze(): void {
    rateMemory.endSnooze();
  }

  // The rate that all devices share

  /** Asks the server for the shared rate; never fails. */
  refreshSharedRate(): Promise<void> {
    if (!this.multiCurrencyEnabled() || !sessionStore.token()) return Promise.resolve();
    this.sharedRateFetch ??= Promise.race([
      this.fetchSharedRate(),
      new Promise<void>((resolve) => setTimeout(resolve, SHARED_RATE_PATIENCE_MS)),
    ]).finally(() => (this.sharedRateFetch = null));
    return this.sharedRateFetch;
  }

  private async fetchSharedRate(): Promise<void> {
    const news = ++this.rateNewsSeq;
    try {
      const api = this.injector.get(ApiService);
      const reply = await firstValueFrom(api.get<ExchangeRateSettings>(SHARED_RATE_PATH));
      if (news < this.newestRateNews) return;
      this.newestRateNews = news;
      this.takeSharedRate(reply);
    } catch {
      // The till goes on with the rate it has.
    }
  }

  private takeSharedRate({ rate, source, revision }: ExchangeRateSettings): void {
    const own = rateMemory.rate();
    this.sharedRevision = revision;
    this.serverRateSource.set(source === 'SETTING' || source === 'TRANSACTION' ? source : 'NONE');
    this.serverRateValue.set(Number.isFinite(rate) ? rate : null);

    if (source === 'NONE' && own !== null && this.isRateSetToday() && this.isAdmin()) {
      // A store that knows no rate yet gets the one that was set here today.
      this.shareRate(own).catch(() => undefined);
    }
    // A rate read off old records only helps a device that has none.
    if (!rate || rate < 0 || (source !== 'SETTING' && own !== null)) return;
    if (rate === this.rateSubject.value) {
      this.pendingSharedRateSubject.next(null);
      rateMemory.keepRate(rate);
    } else {
      this.pendingSharedRateSubject.next(rate);
      this.adoptPendingSharedRate();
    }
  }

  private isAdmin(): boolean {
    return this.injector.get(PermissionsService).isAdmin();
  }

  /** Only over the rate that this device knows. */
  private async shareRate(rate: number): Promise<void> {
    const api = this.injector.get(ApiService);
    const body = { rate, revision: this.sharedRevision };
    try {
      const saved = await firstValueFrom(
        api.put<ExchangeRateSettings | null>(SHARED_RATE_PATH, body),
      );
      this.sharedRevision = saved?.revision;
    } catch (failure) {
      if (!hasChangedMeanwhile(failure)) throw new Error('The rate was refused.');
      this.newestRateNews = ++this.rateNewsSeq;
      const current = failure.error.current as ExchangeRateSettings;
      this.takeSharedRate(current);
      if (current.rate !== rate) throw failure;
    }
  }

  /** Where the server's last rate came from; null before its first reply. */
  getServerRateSource(): ExchangeRateSettings['source'] | null {
    return this.serverRateSource();
  }

  getServerRateValue(): number | null {
    return this.serverRateValue();
  }

  getPendingSharedRate(): Observable<number | null> {
    return this.pendingSharedRate$;
  }

  getPendingSharedRateValue(): number | null {
    return this.pendingSharedRate();
  }

  /** Keeps the rate as it is while `isHeld` answers true. Returns the function that ends this. */
  registerRateHold(name: string, isHeld: () => boolean): () => void {
    // A screen can open anew before its former self has let go.
    const key = `${name}#${++this.holdSeq}`;
    this.rateHolds.set(key, isHeld);
    return () => this.rateHolds.delete(key);
  }

  isRateHeld(): boolean {
    return [...this.rateHolds.values()].some((isHeld) => {
      try {
        return isHeld();
      } catch {
        // A screen in trouble must not keep the whole till at an old rate.
        return false;
      }
    });
  }

  /** Takes over a waiting shared rate, unless a cart still needs the present one; a first rate never waits. */
  adoptPendingSharedRate(): boolean {
    const rate = this.pendingSharedRateSubject.value;
    if (rate === null || (this.rateKnown() && this.isRateHeld())) return false;
    this.pendingSharedRateSubject.next(null);
    this.rateKnown.set(true);
    if (rate !== this.rateSubject.value) {
      rateMemory.keepRate(rate);
      this.rateSubject.next(rate);
    }
    return true;
  }

  // Decimals and rounding

  decimalPlaces(code: string): number {
    return this.configuredDecimals()[code] ?? DEFAULT_DECIMALS;
  }

  /** 100 for a currency with two decimals. */
  displayRoundingFactor(code: string): number {
    return 10 ** this.decimalPlaces(code);
  }

  roundForBaseStorage(amount: Amount): number {
    return roundTo(finiteOrZero(amount), BASE_STORAGE_SCALE);
  }

  /**
   * A price in the display currency as a field shows it: what was converted has endless decimals, but it
   * is rounded to coins only where that changes nothing.
   */
  roundPriceForField(displayPrice: number): number {
    const exact = this.roundForBaseStorage(displayPrice);
    const rounded = roundTo(exact, this.decimalPlaces(this.mode()));
    // The dollars that are kept of 500 pounds come to 499.996.
    const lost = this.toDisplay(10 ** -BASE_STORAGE_SCALE / 2);
    const tolerance = Math.max(Math.abs(exact) * 1e-6, lost);
    return Math.abs(rounded - exact) <= tolerance ? rounded : exact;
  }

  isDisplayAmountEffectivelyZero(amount: Amount): boolean {
    return this.baseAmountSign(amount, this.mode()) === 0;
  }

  isBaseAmountEffectivelyZero(amount: Amount): boolean {
    return this.baseAmountSign(amount) === 0;
  }

  /** -1, 0 or 1, judged by the amount as it is shown: 0.004 dollars are nothing. */
  baseAmountSign(amount: Amount, code: string = this.baseCurrency()): number {
    return Math.sign(roundTo(finiteOrZero(amount), this.decimalPlaces(code)));
  }

  // Conversions

  /** A base amount in the display currency, at today's rate. */
  toDisplay(base: number): number {
    return convert(base, this.baseCurrency(), this.mode(), this.rate());
  }

  /** An amount in the display currency in the base currency, at today's rate and with all decimals. */
  toBase(shown: number): number {
    return convert(shown, this.mode(), this.baseCurrency(), this.rate());
  }

  /** A base amount in the currency of a document, at the rate it was made at. */
  toDocument(base: number, { currencyMode, currencyRate }: Denomination): number {
    const own = currencyMode ?? this.baseCurrency();
    return convert(base, this.baseCurrency(), own, currencyRate ?? 1);
  }

  /** -1, 0 or 1, judged by a base amount as a document shows it in its own currency. */
  documentSign(base: number, document: Denomination): number {
    const own = document.currencyMode ?? this.baseCurrency();
    return this.baseAmountSign(this.toDocument(base, document), own);
  }

  /** An amount of a document in the base currency. */
  fromDocument(amount: number, { currencyMode, currencyRate }: Denomination): number {
    const own = currencyMode ?? this.baseCurrency();
    return convert(amount, own, this.baseCurrency(), currencyRate ?? 1);
  }

  /** Between any two currencies, where none of the above fits. */
  baseToDisplayValue(amount: number, from: string, to: string, rate: number): number {
    return convert(amount, from, to, rate);
  }

  /** The currency to convert to comes first, then the one that the amount was typed in. */
  displayToBaseValue(amount: number, to: string, from: string, rate: number): number {
    return convert(amount, from, to, rate);
  }

  /** A product's prices are in its own currency, or in the base currency when it names none. */
  resolvePricingCurrency(code: string | null | undefined): CurrencyCode {
    const known = code?.trim().toUpperCase();
    return isCurrencyCode(known) ? known : this.baseCurrency();
  }

  pricingToBase(price: number, pricingCurrency: string | null | undefined): number {
    return this.productPriceToCurrency(price, pricingCurrency, this.baseCurrency());
  }

  productPriceToDisplay(price: number, pricingCurrency: string | null | undefined): number {
    return this.productPriceToCurrency(price, pricingCurrency, this.mode());
  }

  displayToProductPrice(amount: number, pricingCurrency: string | null | undefined): number {
    return this.currencyToProductPrice(amount, pricingCurrency, this.mode());
  }

  productPriceToCurrency(
    price: number,
    pricingCurrency: string | null | undefined,
    to: string,
  ): number {
    return convert(price, this.resolvePricingCurrency(pricingCurrency), to, this.rate());
  }

  currencyToProductPrice(
    amount: number,
    pricingCurrency: string | null | undefined,
    from: string,
  ): number {
    return convert(amount, from, this.resolvePricingCurrency(pricingCurrency), this.rate());
  }

  // Amounts as text

  /** A base amount, shown in the display currency. */
  format(amount: Amount, fixed = false): string {
    return this.formatFromBase(amount, this.mode(), fixed);
  }

  /** A base amount, shown in the base currency. */
  formatBase(amount: Amount, fixed = false): string {
    return this.formatInCurrency(amount, this.baseCurrency(), fixed);
  }

  /** An amount that is in the display currency already. */
  formatInMode(amount: Amount, fixed = false): string {
    return this.formatInCurrency(amount, this.mode(), fixed);
  }

  /** An amount in a currency of its own. */
  formatInCurrency(amount: Amount, code: string, fixed = false): string {
    return amountText(finiteOrZero(amount), code, this.decimalPlaces(code), fixed);
  }

  /** In the display currency; until a rate is known, as the price is kept. */
  formatProductPrice(price: Amount, pricingCurrency: string | null | undefined): string {
    const own = this.resolvePricingCurrency(pricingCurrency);
    if (!this.isUsable(own)) return this.formatInCurrency(price, own);
    return this.formatInMode(this.productPriceToDisplay(finiteOrZero(price), pricingCurrency));
  }

  /** A base amount in the currency that a client or supplier prefers. */
  formatBalanceInPreferredCurrency(
    amount: Amount,
    preferredCurrency: string | null | undefined,
  ): string {
    const code = isCurrencyCode(preferredCurrency) ? preferredCurrency : this.baseCurrency();
    return this.formatFromBase(amount, code, true);
  }

  /** The balance of a client or supplier; one kept in its own currency shows exactly as kept. */
  formatBalanceExact(
    amount: Amount,
    nativeAmount: Amount,
    nativeCurrency: string | null | undefined,
    preferredCurrency: string | null | undefined,
  ): string {
    return nativeAmount != null && isCurrencyCode(nativeCurrency)
      ? this.formatInCurrency(nativeAmount, nativeCurrency, true)
      : this.formatBalanceInPreferredCurrency(amount, preferredCurrency);
  }

  private formatFromBase(amount: Amount, code: CurrencyCode, fixed: boolean): string {
    const converted = convert(finiteOrZero(amount), this.baseCurrency(), code, this.rate());
    return this.formatInCurrency(converted, code, fixed);
  }
}

function isDecimalCount(value: unknown): value is number {
  return Number.isInteger(value) && Number(value) >= 0 && Number(value) <= BASE_STORAGE_SCALE;
}
