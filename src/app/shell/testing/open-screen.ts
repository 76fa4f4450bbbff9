import type { EnvironmentProviders, Provider, Type } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { TranslationService } from '../../core/i18n/translation.service';
import { BarcodeScannerService } from '../../core/scanning/barcode-scanner.service';
import { FakeApi } from '../../core/testing/fake-api';
import { provideShop, type TestShop } from './shop';

interface ShopOptions extends TestShop {
  /** Pounds per dollar; null while none is known. */
  rate?: number | null;
  /** What the screen needs besides. */
  providers?: (Provider | EnvironmentProviders)[];
}

/** Makes the shop that a screen opens in, with its server; the texts are English. */
export function prepareShop({ rate = 140, providers = [], ...shop }: ShopOptions = {}): FakeApi {
  const api = new FakeApi();
  TestBed.configureTestingModule({ providers: [...provideShop(shop), api.provider, ...providers] });
  if (rate) localStorage.setItem('currency_rate', String(rate));
  TestBed.inject(TranslationService).setLanguage('en');
  return api;
}

/**
 * A page or dialog as somebody in the shop meets it: by the words on it. While a dialog is open, only
 * that can be reached.
 */
export class OpenScreen<T> {
  protected readonly fixture: ComponentFixture<T>;

  constructor(type: Type<T>, inputs: Record<string, unknown> = {}) {
    this.fixture = TestBed.createComponent(type);
    for (const [name, value] of Object.entries(inputs)) {
      this.fixture.componentRef.setInput(name, value);
    }
    document.body.append(this.fixture.nativeElement);
  }

  /** For what it tells its host. */
  get instance(): T {
    return this.fixture.componentInstance;
  }

  /** The topmost dialog, which lies outside its component, else the page. */
  element(): HTMLElement {
    return (
      [...document.querySelectorAll<HTMLElement>('.dialog')].at(-1) ?? this.fixture.nativeElement
    );
  }

  text(): string {
    return this.element().textContent;
  }

  /** The rows of the page's table as they read. */
  rows(): string[] {
    const rows = (this.fixture.nativeElement as HTMLElement).querySelectorAll('tbody tr');
    return [...rows].map(({ textContent }) => textContent.replace(/\s+/g, ' ').trim());
  }

  field(label: string): HTMLInputElement {
    const labels = [...this.element().querySelectorAll('label')];
    const found =
      labels.find(({ textContent }) => textContent.includes(label))?.control ??
      this.element().querySelector(`input[aria-label="${label}"]`);
    if (!found) throw new Error(`No field "${label}" in: ${this.text()}`);
    return found as HTMLInputElement;
  }

  /** The last one of this name: what was opened last stands last. */
  button(name: string): HTMLButtonElement {
    const buttons = [...this.element().querySelectorAll('button')];
    const found = buttons
      .reverse()
      .find(({ textContent, title }) => textContent.trim() === name || title === name);
    if (!found) throw new Error(`No button "${name}" in: ${this.text()}`);
    return found;
  }

  async fill(label: string, text: string): Promise<void> {
    const field = this.field(label);
    field.value = text;
    field.dispatchEvent(new Event('input', { bubbles: true }));
    await this.settle();
  }

  async press(name: string): Promise<void> {
    this.button(name).click();
    await this.settle();
  }

  /** What the menu of the last row offers. It lies outside its page. */
  async openMenu(): Promise<HTMLElement[]> {
    await this.press('More actions');
    return [...document.querySelectorAll<HTMLElement>('[role="menuitem"]')];
  }

  async choose(entry: string): Promise<void> {
    const entries = await this.openMenu();
    entries.find(({ textContent }) => textContent.trim() === entry)!.click();
    await this.settle();
  }

  /** As a hand scanner, with no field in hand: the keys come too fast for a hand. */
  async scan(code: string): Promise<void> {
    TestBed.inject(BarcodeScannerService).enable();
    (document.activeElement as HTMLElement).blur();
    for (const key of [...code, 'Enter']) {
      document.dispatchEvent(new KeyboardEvent('keydown', { key, cancelable: true }));
    }
    await this.settle();
  }

  /** A hand types a figure into the field that has the focus, and at once the next goods are scanned. */
  async typeAndScan(figure: string, code: string): Promise<void> {
    const field = document.activeElement as HTMLInputElement;
    field.select();
    const press = (key: string, timeStamp: number) => {
      const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true });
      Object.defineProperty(event, 'timeStamp', { value: timeStamp });
      if (!field.dispatchEvent(event) || key === 'Enter') return;
      field.setRangeText(key, field.selectionStart!, field.selectionEnd!, 'end');
      field.dispatchEvent(new Event('input', { bubbles: true }));
    };
    const start = performance.now();
    [...figure].forEach((key, index) => press(key, start + index * 90));
    const next = start + figure.length * 90;
    [...code, 'Enter'].forEach((key, index) => press(key, next + index * 8));
    await this.settle();
  }

  settle(): Promise<unknown> {
    return this.fixture.whenStable();
  }

  /** The host removes it. */
  remove(): void {
    this.fixture.destroy();
  }
}
