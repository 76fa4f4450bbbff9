import { DOCUMENT, inject, Service } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import {
  BehaviorSubject,
  catchError,
  distinctUntilChanged,
  EMPTY,
  filter,
  firstValueFrom,
  map,
  Subject,
  switchMap,
  takeUntil,
} from 'rxjs';

import {
  type Appearance,
  baselineCssVars,
  type BrandColors,
  parseStored,
  resolveTheme,
  sanitise,
  toCssVars,
  toPersistable,
} from './theme';
import type { AppearanceSettings } from '../records/settings';
import { AuthService } from '../session/auth.service';
import { deviceStorage } from '../storage/device-storage';
import { AppearanceSettingsService } from './appearance-settings.service';

const THEME_STORAGE_KEY = 'tavro_theme';

/**
 * The look of the application: what an administrator chose, over the installation's colours. The page
 * changes at once; device and server follow.
 */
@Service()
export class ThemeService {
  private readonly document = inject(DOCUMENT);
  private readonly settings = inject(AppearanceSettingsService);

  private baselineColors: BrandColors | null = null;
  private baseline: Appearance | null = null;
  private userTheme: Appearance | null = null;

  private readonly subject = new BehaviorSubject(resolveTheme(null, null));
  /** The look in force, complete. */
  readonly theme$ = this.subject.asObservable();
  readonly theme = toSignal(this.theme$, { requireSync: true });

  /** A look was saved or dropped here: what the server had before no longer counts. */
  private readonly decided = new Subject<void>();

  constructor() {
    inject(AuthService)
      .currentUser$.pipe(
        map((user) => user?.id),
        distinctUntilChanged(),
        filter((id) => id !== undefined),
        switchMap(() => this.savedAppearance()),
        takeUntilDestroyed(),
      )
      .subscribe((saved) => {
        this.userTheme = saved;
        this.apply();
        deviceStorage.write(THEME_STORAGE_KEY, JSON.stringify(this.current));
      });
  }

  get current(): AppearanceSettings {
    return this.theme();
  }

  /** Shows the look of the last run, before anything else is known. */
  applyCached(): void {
    this.userTheme = parseStored(deviceStorage.read(THEME_STORAGE_KEY));
    this.apply();
  }

  /** Takes over the installation's colours. */
  setBaseline(colors: BrandColors | null): void {
    this.baselineColors = colors;
    this.baseline = colors && sanitise({ primary: colors.primary, accent: colors.secondary });
    this.apply();
  }

  /** Shows a change without keeping it. */
  preview(change: Appearance): void {
    this.userTheme = { ...this.userTheme, ...change };
    this.apply();
  }

  /** A look as it is kept; that of the page, unless another is given. */
  kept(look: Appearance | null = this.userTheme): AppearanceSettings {
    return toPersistable(look, this.baseline);
  }

  /** Keeps the look for device and store. Fails when the server refuses; the page keeps it all the same. */
  async save({ revision, ...change }: Appearance = {}): Promise<AppearanceSettings> {
    this.decided.next();
    this.preview(change);
    const kept = this.kept();
    deviceStorage.write(THEME_STORAGE_KEY, JSON.stringify(kept));
    return firstValueFrom(this.settings.put({ ...kept, revision }));
  }

  /** Returns to the installation's look. Fails when the server refuses; the page returns all the same. */
  async reset(): Promise<void> {
    this.decided.next();
    this.userTheme = null;
    this.apply();
    deviceStorage.remove(THEME_STORAGE_KEY);
    await firstValueFrom(this.settings.delete());
  }

  /** What the store has saved; nothing when it has saved none or does not answer. */
  private savedAppearance() {
    return this.settings.get().pipe(
      map((reply) => sanitise(reply)),
      filter((saved) => Object.keys(saved).length > 0),
      catchError(() => EMPTY),
      takeUntil(this.decided),
    );
  }

  private apply(): void {
    const theme = resolveTheme(this.userTheme, this.baseline);
    const { documentElement: root, body } = this.document;
    const properties = { ...baselineCssVars(this.baselineColors), ...toCssVars(theme) };
    for (const [name, value] of Object.entries(properties)) root.style.setProperty(name, value);
    body.classList.toggle('theme-classic', theme.mode === 'classic');
    this.subject.next(theme);
  }
}
