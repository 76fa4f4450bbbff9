import { OutputEmitterRef, type Type } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { TranslationService } from '../../core/i18n/translation.service';
import { BarcodeScannerService } from '../../core/scanning/barcode-scanner.service';
import { FakeApi } from '../../core/testing/fake-api';
import { provideShop, type TestShop } from './shop';

interface DialogOptions extends TestShop {
  /** Pounds per dollar; null while none is known. */
  rate?: number | null;
}

/** Makes the shop that the dialog opens in. */
export function prepareShop({ rate = 140, ...shop }: DialogOptions = {}): FakeApi {
  const api = new FakeApi();
  TestBed.configureTestingModule({ providers: [...provideShop(shop), api.provider] });
  if (rate) localStorage.setItem('currency_rate', String(rate));
  TestBed.inject(TranslationService).setLanguage('en');
  return api;
}

/** A dialog that makes its own requests, as somebody at the till meets it. */
export class OpenDialog<T extends object> {
  /** Its outputs, such as "saved" and "closed", as the host hears them. */
  readonly heard: string[] = [];
  private readonly fixture: ComponentFixture<T>;

  constructor(type: Type<T>, inputs: Record<string, unknown> = {}) {
    this.fixture = TestBed.createComponent(type);
    for (const [name, value] of Object.entries(inputs))
      this.fixture.componentRef.setInput(name, value);
    for (const [name, output] of Object.entries(this.fixture.componentInstance)) {
      if (output instanceof OutputEmitterRef) output.subscribe(() => this.heard.push(name));
    }
  }

  /** What is read in it; it lies over the page, outside its component. */
  text(): string {
    return document.querySelector('.dialog')?.textContent ?? '';
  }

  field(label: string): HTMLInputElement {
    const labels = [...document.querySelectorAll<HTMLLabelElement>('.dialog label')];
    const found =
      labels.find(({ textContent }) => textContent.includes(label))?.control ??
      document.querySelector(`.dialog input[aria-label="${label}"]`);
    if (!found) throw new Error(`No field "${label}" in: ${this.text()}`);
    return found as HTMLInputElement;
  }

  button(name: string): HTMLButtonElement {
    const buttons = [...document.querySelectorAll<HTMLButtonElement>('.dialog button')];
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

  /** As a hand scanner, with no field in hand: the keys come too fast for a hand. */
  async scan(code: string): Promise<void> {
    TestBed.inject(BarcodeScannerService).enable();
    (document.activeElement as HTMLElement).blur();
    for (const key of [...code, 'Enter']) {
      document.dispatchEvent(new KeyboardEvent('keydown', { key, cancelable: true }));
    }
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
