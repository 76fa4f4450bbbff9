import type { AppearanceSettings } from '../records/settings';
import { isRecord, parseJson } from '../text/json';

export type Appearance = Partial<AppearanceSettings>;

/** The colours of an installation's configuration; the last four are the theme's state colours. */
export type BrandColors = Partial<
  Record<'primary' | 'secondary' | 'success' | 'danger' | 'warning' | 'info', string>
>;

/** The plain look; wins over every colour that somebody chose. */
export const CLASSIC_PRESET: Readonly<AppearanceSettings> = {
  mode: 'classic',
  primary: '#334155',
  accent: '#64748b',
  surfaceOpacity: 1,
  blurPx: 0,
  radiusPx: 6,
};

export const BUILT_IN_DEFAULT: Readonly<AppearanceSettings> = {
  mode: 'custom',
  primary: '#667eea',
  accent: '#764ba2',
  surfaceOpacity: 1,
  blurPx: 4,
  radiusPx: 10,
};

export const LIMITS = {
  surfaceOpacity: { min: 0.5, max: 1 },
  blurPx: { min: 0, max: 20 },
  radiusPx: { min: 0, max: 16 },
} as const;

/** Only "#" and six digits is a colour here: it ends up in the page's styles. */
export function isHex(value: unknown): value is string {
  return typeof value === 'string' && /^#[0-9a-f]{6}$/i.test(value);
}

export function clamp(value: number, min: number, max: number): number {
  return Math.min(Math.max(value, min), max);
}

/** "#667eea" as "102, 126, 234", for colours with a transparency of their own. */
export function hexToRgb(colour: string): string {
  return [1, 3, 5].map((at) => parseInt(colour.slice(at, at + 2), 16)).join(', ');
}

/** The valid fields of an appearance from storage, server or configuration, sizes held in their limits. */
export function sanitise(record: unknown): Appearance {
  if (!isRecord(record)) return {};
  const valid: Appearance = {};
  const { mode } = record;
  if (mode === 'classic' || mode === 'custom') valid.mode = mode;
  for (const name of ['primary', 'accent'] as const) {
    const colour = record[name];
    if (isHex(colour)) valid[name] = colour;
  }
  for (const name of ['surfaceOpacity', 'blurPx', 'radiusPx'] as const) {
    const size = record[name];
    const { min, max } = LIMITS[name];
    if (typeof size === 'number' && Number.isFinite(size)) valid[name] = clamp(size, min, max);
  }
  return valid;
}

/** The appearance that the device kept; null when the text holds none. */
export function parseStored(text: string | null): Appearance | null {
  const kept = sanitise(parseJson(text));
  return Object.keys(kept).length > 0 ? kept : null;
}

/** What was chosen, over the installation's colours, over the built-in look. */
export function resolveTheme(
  userTheme: Appearance | null,
  baseline: Appearance | null,
): AppearanceSettings {
  const chosen = sanitise(userTheme);
  if (chosen.mode === 'classic') return { ...CLASSIC_PRESET };
  return { ...BUILT_IN_DEFAULT, ...sanitise(baseline), ...chosen, mode: 'custom' };
}

/**
 * The complete record to keep. Under the classic look it still holds the colours chosen before, for
 * the way back.
 */
export function toPersistable(
  userTheme: Appearance | null,
  baseline: Appearance | null,
): AppearanceSettings {
  const custom = resolveTheme({ ...userTheme, mode: 'custom' }, baseline);
  return { ...custom, mode: userTheme?.mode === 'classic' ? 'classic' : 'custom' };
}

/** The style properties of a theme. */
export function toCssVars(theme: AppearanceSettings): Record<string, string> {
  const { mode, primary, accent, surfaceOpacity, blurPx, radiusPx } = theme;
  return {
    '--color-primary': primary,
    '--color-secondary': accent,
    '--color-primary-rgb': hexToRgb(primary),
    '--color-secondary-rgb': hexToRgb(accent),
    '--gradient-primary':
      mode === 'classic' ? primary : `linear-gradient(135deg, ${primary} 0%, ${accent} 100%)`,
    '--surface-opacity': String(surfaceOpacity),
    '--blur': `${blurPx}px`,
    '--radius-base': `${radiusPx}px`,
  };
}

/** The style properties of the state colours that a configuration gives. */
export function baselineCssVars(colors: BrandColors | null): Record<string, string> {
  const properties: Record<string, string> = {};
  for (const name of ['success', 'danger', 'warning', 'info'] as const) {
    const colour = colors?.[name];
    if (!isHex(colour)) continue;
    properties[`--color-${name}`] = colour;
    properties[`--color-${name}-rgb`] = hexToRgb(colour);
  }
  return properties;
}
