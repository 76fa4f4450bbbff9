/*
 * Runs the service against the real document and localStorage of the test environment. The cases
 * follow a language from storage through the constructor to the page, and from there into lookups
 * and a template. Storage has to be filled before the service is injected, because it reads the
 * language while it is constructed.
 */
import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { TranslationService } from './translation.service';

const page = () => ({
  lang: document.documentElement.lang,
  dir: document.documentElement.dir,
  body: [...document.body.classList].filter((name) => name === 'rtl' || name === 'ltr'),
});

describe('TranslationService', () => {
  afterEach(() => vi.restoreAllMocks());

  // Only an exact "en" gives English; "fr", "EN" and empty text all end in Arabic, and the
  // constructor writes that outcome back over what was stored.
  it.each([
    ['en', 'en', 'ltr'],
    ['ar', 'ar', 'rtl'],
    ['fr', 'ar', 'rtl'],
    ['EN', 'ar', 'rtl'],
    ['', 'ar', 'rtl'],
  ])('starts with the stored language "%s" in "%s"', (stored, language, dir) => {
    localStorage.setItem('language', stored);
    expect(TestBed.inject(TranslationService).getCurrentLanguageValue()).toBe(language);
    expect(page()).toEqual({ lang: 'en', dir, body: [dir] });
    expect(localStorage.getItem('language')).toBe(language);
  });

  it('changes the language although the device cannot store it', () => {
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new DOMException('full', 'QuotaExceededError');
    });
    const texts = TestBed.inject(TranslationService);
    texts.setLanguage('en');
    expect(texts.instant('close')).toBe('Close');
  });

  // "constructor" does find something on a plain object, a function, which the check for a string
  // turns away.
  it.each(['notInTheDictionary', 'a.b', 'constructor'])('shows the unknown key "%s" itself', (key) => {
    expect(TestBed.inject(TranslationService).translate(key)).toBe(key);
  });

  it('redraws a template that only looks its texts up', async () => {
    @Component({ template: `{{ texts.instant('close') }} {{ texts.unitLabel('kg') }}` })
    class Label {
      readonly texts = inject(TranslationService);
    }
    const label = TestBed.createComponent(Label);
    label.componentInstance.texts.setLanguage('ar');
    await label.whenStable();
    expect(label.nativeElement.textContent).toBe('إغلاق كغ');
    label.componentInstance.texts.setLanguage('en');
    await label.whenStable();
    expect(label.nativeElement.textContent).toBe('Close kg');
  });
});
