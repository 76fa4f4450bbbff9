/*
 * Checks the path of an appearance from raw input to the page: merging what was chosen with the
 * baseline and the built-in look, reading stored text, and writing style properties. The merging
 * cases list just the fields that differ from the built-in look, so a field they leave out must
 * come through with its default.
 */
import type { AppearanceSettings } from '../records/settings';
import {
  type Appearance,
  baselineCssVars,
  BUILT_IN_DEFAULT,
  CLASSIC_PRESET,
  parseStored,
  resolveTheme,
  toCssVars,
  toPersistable,
} from './theme';

const brand = { primary: '#0f766e', accent: '#475569' };

// Invalid fields fall through one by one. "gray" is no hex colour, so the accent becomes the
// built-in one while the brand's primary stays. A size out of range is moved to its limit, 99 to
// 20, but NaN is dropped and the blur stays 4.
it.each<[string, Appearance | null, Appearance, Partial<AppearanceSettings>]>([
  ['nothing chosen', null, brand, brand],
  ['one colour chosen', { primary: '#2563EB' }, brand, { ...brand, primary: '#2563EB' }],
  ['a brand colour by name', null, { ...brand, accent: 'gray' }, { primary: '#0f766e' }],
  ['a short colour', { primary: '#fff', accent: '667eea' }, {}, {}],
  ['too much', { surfaceOpacity: 0.2, blurPx: 99 }, {}, { surfaceOpacity: 0.5, blurPx: 20 }],
  ['too little', { radiusPx: -3, blurPx: NaN }, {}, { radiusPx: 0 }],
  ['the classic look', { mode: 'classic', primary: '#2563eb' }, brand, CLASSIC_PRESET],
])('resolves %s', (_, chosen, baseline, expected) => {
  expect(resolveTheme(chosen, baseline)).toEqual({ ...BUILT_IN_DEFAULT, ...expected });
});

it('keeps the chosen colours under the classic look', () => {
  expect(toPersistable({ mode: 'classic', primary: '#2563eb' }, brand)).toEqual({
    ...BUILT_IN_DEFAULT,
    mode: 'classic',
    primary: '#2563eb',
    accent: '#475569',
  });
});

it.each([
  [null, null],
  [' ', null],
  ['{"mode"', null],
  ['[]', null],
  ['null', null],
  ['{"blurPx":"10","other":1}', null],
  ['{"mode":"classic"}', { mode: 'classic' }],
])('reads the stored text %s', (text, expected) => {
  expect(parseStored(text)).toEqual(expected);
});

it('writes the properties of the page', () => {
  expect(toCssVars({ ...BUILT_IN_DEFAULT, surfaceOpacity: 0.75 })).toEqual({
    '--color-primary': '#667eea',
    '--color-secondary': '#764ba2',
    '--color-primary-rgb': '102, 126, 234',
    '--color-secondary-rgb': '118, 75, 162',
    '--gradient-primary': 'linear-gradient(135deg, #667eea 0%, #764ba2 100%)',
    '--surface-opacity': '0.75',
    '--blur': '4px',
    '--radius-base': '10px',
  });
  expect(toCssVars(CLASSIC_PRESET)['--gradient-primary']).toBe('#334155');
  // The value for info would break out of a style rule and is left out; primary is not a state
  // colour.
  expect(baselineCssVars({ danger: '#dc3545', info: 'red;}', primary: '#000000' })).toEqual({
    '--color-danger': '#dc3545',
    '--color-danger-rgb': '220, 53, 69',
  });
});
