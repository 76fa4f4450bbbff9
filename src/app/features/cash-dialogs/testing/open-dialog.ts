import type { OutputEmitterRef, Type } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { TranslationService } from '../../../core/i18n/translation.service';
import { FakeApi } from '../../../core/testing/fake-api';
import { provideShop, type TestShop } from '../../../shell/testing/shop';

interface MoneyDialog {
  saved: OutputEmitterRef<void>;
  closed: OutputEmitterRef<void>;
}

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

/** A dialog that books money or goods, as somebody at the till meets it. */
export class OpenDialog<T extends MoneyDialog> {
  /** "saved" and "closed", as the host hears them. */
  readonly heard: string[] = [];
  private readonly fixture: ComponentFixture<T>;

  constructor(type: Type<T>) {
    this.fixture = TestBed.createComponent(type);
    const { saved, closed } = this.fixture.componentInstance;
    saved.subscribe(() => this.heard.push('saved'));
    closed.subscribe(() => this.heard.push('closed'));
  }

  /** What is read in it; it lies over the page, outside its component. */
  text(): string {
    return document.querySelector('.dialog')?.textContent ?? '';
  }

  field(label: string): HTMLInputElement {
    const labels = [...document.querySelectorAll<HTMLLabelElement>('.dialog label')];
    const found = labels.find(({ textContent }) => textContent.includes(label))?.control;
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

  settle(): Promise<unknown> {
    return this.fixture.whenStable();
  }

  /** The host removes it. */
  remove(): void {
    this.fixture.destroy();
  }
}
