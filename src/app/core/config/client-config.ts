import { isHex } from '../theme/theme';
import type { CurrencyCode } from '../records/values';

/** The switches that turn the optional parts of the application on. */
export type FeatureName =
  | 'accountStatement'
  | 'accounting'
  | 'autoBackup'
  | 'barcode'
  | 'batchStocktake'
  | 'bulkPriceUpdate'
  | 'clientLedger'
  | 'commissions'
  | 'consignment'
  | 'currencyExchange'
  | 'deviceRepair'
  | 'fixedAssets'
  | 'fractionalQuantity'
  | 'googleDriveBackup'
  | 'itemLedger'
  | 'kitchenPrinter'
  | 'manufacturing'
  | 'mobilePos'
  | 'multiCurrency'
  | 'multiCurrencyPricing'
  | 'multiLanguage'
  | 'posTerminals'
  | 'productRecipes'
  | 'quickPickCards'
  | 'quotation'
  | 'reports'
  | 'scaleBarcodes'
  | 'seedDemoData'
  | 'shareholders'
  | 'shifts'
  | 'simulatePosMode'
  | 'subscriptions'
  | 'supplierLedger'
  | 'suppliers'
  | 'tableOrders'
  | 'userManagement';

/** A switch that is not named is off. */
export type ClientFeatures = Partial<Record<FeatureName, boolean>>;

/** "#" and six hex digits each. */
export interface ClientColors {
  primary: string;
  secondary: string;
  success: string;
  danger: string;
  warning: string;
  info: string;
}

/** What makes this installation the shop's own. */
export interface ClientConfig {
  appName: string;
  /** Key of the text under the name. */
  tagline: string;
  /** `dark` is drawn in dark ink, for light backgrounds. */
  logo: { dark: string; light: string };
  favicon: string;
  colors: ClientColors;
  /** The maker's line at the foot of the page; hidden without a developer. */
  footer: { developer: string; url: string };
  /** The maker's lines under printed documents; an empty one is left out. */
  brandFooter: { website: string; phone: string };
  /** Opens a chat with the phone number that is put behind it. */
  chatLinkBase: string;
  baseCurrency?: CurrencyCode;
  currencyDecimals?: Partial<Record<CurrencyCode, number>>;
  /** The kind of shop, such as "barber" or "supermarket". */
  storeType?: string;
  dashboard?: { headerImage?: string };
  features: ClientFeatures;
  /** The administrator of a new installation; the sign-in page fills it in when both are given. */
  firstSignIn?: { username?: string; password?: string };
  /** Four digits; each device starts with it as its supervisor PIN. */
  supervisorPin?: string;
}

/** The file of an installation names only what differs from the defaults. */
export type ClientConfigFile = {
  [Field in keyof ClientConfig]?: Partial<ClientConfig[Field]>;
};

export const DEFAULT_FEATURES: ClientFeatures = {
  multiLanguage: true,
  reports: true,
  multiCurrency: true,
  autoBackup: true,
  barcode: false,
};

export const DEFAULT_CLIENT_CONFIG: ClientConfig = {
  appName: 'Tavro',
  tagline: 'salesInventoryManagement',
  logo: { dark: 'assets/brand/logo.png', light: 'assets/brand/logo-light.png' },
  favicon: 'favicon.ico',
  colors: {
    primary: '#667eea',
    secondary: '#764ba2',
    success: '#28a745',
    danger: '#dc3545',
    warning: '#f59e0b',
    info: '#4facfe',
  },
  footer: { developer: '', url: '' },
  brandFooter: { website: '', phone: '' },
  chatLinkBase: 'https://wa.me/',
  features: DEFAULT_FEATURES,
};

/** Lays an installation's file over the defaults, leaving out colours and pictures that are none. */
export function mergeClientConfig(file: ClientConfigFile): ClientConfig {
  const { logo, colors, footer, brandFooter, favicon, dashboard, features, ...rest } = only(
    file,
    isGiven,
  );
  const defaults = DEFAULT_CLIENT_CONFIG;
  return {
    ...defaults,
    ...rest,
    logo: { ...defaults.logo, ...only(logo, isPicture) },
    favicon: isPicture(favicon) ? favicon : defaults.favicon,
    colors: { ...defaults.colors, ...only(colors, isHex) },
    footer: { ...defaults.footer, ...only(footer, isGiven) },
    brandFooter: { ...defaults.brandFooter, ...only(brandFooter, isGiven) },
    ...(dashboard && { dashboard: only(dashboard, isPicture) }),
    features: { ...defaults.features, ...only(features, isGiven) },
  };
}

/** A null stands for a field that is missing. */
function isGiven(value: unknown): boolean {
  return value !== null;
}

/** The fields of a record whose values are what they should be. */
function only<T extends object>(
  record: T | undefined,
  accepts: (value: unknown) => boolean,
): Partial<T> {
  const fields = Object.entries(record ?? {}).filter(([, value]) => accepts(value));
  return Object.fromEntries(fields) as Partial<T>;
}

/**
 * Pictures reach printed pages and the desktop shell, so they are raster data or files that came
 * with the application, never another site or a drawing that can hold script.
 */
function isPicture(value: unknown): value is string {
  if (typeof value !== 'string') return false;
  if (/^data:/i.test(value))
    return /^data:image\/(png|jpeg|webp|gif);base64,[\w+/=]+$/i.test(value);
  const page = new URL('./', document.baseURI).href;
  return URL.canParse(value, page) && new URL(value, page).href.startsWith(page);
}
