import { afterNextRender, computed, DOCUMENT, inject, Injector, Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BehaviorSubject, type Observable } from 'rxjs';

import { deviceStorage } from '../storage/device-storage';
import { type Language, type TextKey, translations } from './dictionary';
import { localizedUnitLabel } from './units';

const LANGUAGE_STORAGE_KEY = 'language';

/**
 * The language of the page and its texts. The lookups read the language as a signal: a template
 * that calls them is redrawn when it changes.
 */
@Service()
export class TranslationService {
  readonly translations = translations;

  private readonly currentLanguageSubject = new BehaviorSubject<Language>(
    deviceStorage.read(LANGUAGE_STORAGE_KEY) === 'en' ? 'en' : 'ar',
  );
  readonly currentLanguage$ = this.currentLanguageSubject.asObservable();
  /** The current language for templates and computed values. */
  readonly language = toSignal(this.currentLanguage$, { requireSync: true });

  /** For what is not laid out with the page, such as menus of the top bar. */
  readonly direction = computed(() => (this.language() === 'ar' ? 'rtl' : 'ltr'));

  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);

  constructor() {
    this.setLanguage(this.language());
  }

  getCurrentLanguage(): Observable<Language> {
    return this.currentLanguage$;
  }

  getCurrentLanguageValue(): Language {
    return this.language();
  }

  setLanguage(language: Language): void {
    if (language !== this.currentLanguageSubject.value) this.layOutAfresh();
    this.currentLanguageSubject.next(language);
    deviceStorage.write(LANGUAGE_STORAGE_KEY, language);

    const direction = this.direction();
    const { documentElement: root, body } = this.document;
    // The page declares English in both languages; only its direction follows the choice.
    root.lang = 'en';
    root.dir = direction;
    body.classList.remove('rtl', 'ltr');
    body.classList.add(direction);
  }

  /** The text of a key built at run time; the key itself when the dictionary lacks it. */
  translate(key: string): string {
    const text: unknown = this.translations[this.language()][key];
    return typeof text === 'string' ? text : key;
  }

  instant(key: TextKey): string {
    return this.translate(key);
  }

  unitLabel(unit: string | null | undefined): string {
    return localizedUnitLabel(unit, this.language());
  }

  /** Products without a category stand in one that the store server made, under an English name. */
  categoryLabel(name: string | null | undefined): string {
    return !name || name === 'Uncategorized' ? this.instant('uncategorized') : name;
  }

  /**
   * When the new direction is laid out before the texts are exchanged (giving the focus back to a
   * button suffices), Chromium leaves colons and brackets beside them in the old order. Hiding the
   * page for one layout cures that; nothing of it is painted.
   */
  private layOutAfresh(): void {
    afterNextRender(
      () => {
        const { body } = this.document;
        body.hidden = true;
        void body.offsetHeight;
        body.hidden = false;
      },
      { injector: this.injector },
    );
  }
}
