/*
 * Checks how mergeClientConfig lays an installation's file over the defaults: a named field
 * replaces its default, a null counts as missing, and a colour or picture that fails its check is
 * dropped without an error. The expected values are spread from the same default objects the merge
 * starts from, so changing a default colour or logo needs no change here.
 */
import {
  type ClientConfigFile,
  DEFAULT_CLIENT_CONFIG,
  DEFAULT_FEATURES,
  mergeClientConfig,
} from './client-config';

const { colors, logo } = DEFAULT_CLIENT_CONFIG;

describe('the file of an installation', () => {
  it('changes only what it names', () => {
    const config = mergeClientConfig({
      appName: 'Tea House',
      colors: { primary: '#0F766E' },
      features: { barcode: true },
    });
    expect(config).toEqual({
      ...DEFAULT_CLIENT_CONFIG,
      appName: 'Tea House',
      colors: { ...colors, primary: '#0F766E' },
      features: { ...DEFAULT_FEATURES, barcode: true },
    });
  });

  it('may hold nothing where there is nothing to say', () => {
    // The cast lets nulls past the type. They go at two levels: the first two fields at the top,
    // `url` when the footer is merged.
    const file: unknown = { appName: null, currencyDecimals: null, footer: { url: null } };
    expect(mergeClientConfig(file as ClientConfigFile)).toEqual(DEFAULT_CLIENT_CONFIG);
  });

  it('brings no colour that is none', () => {
    // '#fff' is valid in CSS but is refused too, since a colour here needs six hex digits.
    const config = mergeClientConfig({
      colors: { primary: 'red', danger: '#fff;}', info: '#fff' },
    });
    expect(config.colors).toEqual(colors);
  });

  it.each([
    ['a file of the application', 'assets/brand/tea.png', true],
    ['a picture as data', 'data:image/png;base64,iVBORw0KGgo=', true],
    ['a drawing as data', 'data:image/svg+xml;base64,PHN2Zz4=', false],
    ['data that ends early', 'data:image/png;base64,iVBO" onerror="x', false],
    ['another site', 'https://evil.test/logo.png', false],
    ['another site without a scheme', '//evil.test/logo.png', false],
    ['script', 'javascript:alert(1)', false],
  ])('logo: %s', (_, address, accepted) => {
    // The address goes to both places because refusal shows differently: the logo has a default to
    // fall back on, the header image has none.
    const config = mergeClientConfig({
      logo: { dark: address },
      dashboard: { headerImage: address },
    });
    expect(config.logo).toEqual({ ...logo, dark: accepted ? address : logo.dark });
    // The file did name a dashboard, so a refused image leaves an empty object rather than no
    // dashboard.
    expect(config.dashboard).toEqual(accepted ? { headerImage: address } : {});
  });
});
