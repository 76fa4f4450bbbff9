/*
 * Holds the settings of the whole store: their shape, starting values, readers and routes. Each
 * setting has a reader that checks what an administrator sends and an Edited that describes how it
 * is read back, and a PUT route names that Edited both for its answer and for the record it edits.
 * The simple settings get their GET and PUT from kept, while setup, exchange rate and receipt have
 * handlers of their own. The rounding limits depend on the exchange rate until they are saved.
 */
import type {
  AppearanceSettings,
  CashBookSettings,
  InstallationSetup,
  InstallationSetupRequest,
  KitchenSettings,
  QuickSaleSettings,
  ReceiptSettings,
  RoundingSettings,
  StoreInfoRequest,
} from '../../src/app/core/records/settings';
import type { Revised } from '../../src/app/core/records/server';
import {
  bool,
  currency,
  filledText,
  intFrom,
  numFrom,
  oneOf,
  optional,
  pictureUpTo,
  orElse,
  positive,
  record,
  text,
  type Reader,
} from '../fields.ts';
import { baseCurrency, sharedRate } from '../money.ts';
import { badRequest, conflict } from '../refusals.ts';
import { Edited } from '../revisions.ts';
import { anyone, route } from '../routes.ts';
import { nobody } from '../shop.ts';
import type { StoreData } from '../state.ts';

export interface SettingsData {
  setup: InstallationSetup;
  /** Pounds per dollar, as an administrator saved it. */
  exchangeRate: number | null;
  receipt: ReceiptSettings;
  /** Null until an administrator sets the limits. */
  rounding: RoundingSettings | null;
  cashBook: CashBookSettings;
  kitchen: KitchenSettings;
  quickSale: QuickSaleSettings;
  /**
   * Null until a look is saved, and again after it is deleted.
   */
  appearance: AppearanceSettings | null;
}

/**
 * A function and not a constant, so each call gives new objects and two stores never share one.
 */
export const noSettings = (): SettingsData => ({
  setup: {
    completed: false,
    baseCurrency: null,
    appName: null,
    phone: null,
    address: null,
    phone2: null,
    taxNumber: null,
  },
  exchangeRate: null,
  receipt: { widthMm: 80, logo: '' },
  rounding: null,
  cashBook: { businessDayStartHour: 0, openHour: null },
  kitchen: { enabled: false },
  quickSale: {},
  appearance: null,
});

const picture = pictureUpTo(300, ['png', 'jpeg', 'webp']);

/** "" removes the logo. */
const logo: Reader<string> = (value, name) => (value === '' ? '' : picture(value, name));

/**
 * Hours of the day from 0 to 23, so 24 is refused.
 */
const hour = intFrom(0, 23);
/**
 * A field left out is read as "". In the store's contact details, leaving out the phone therefore
 * clears the saved one.
 */
const maybeText = orElse(text, '');

/**
 * The pattern covers the whole text, so "red;background:url(x)" and the short form "#fff" are both
 * refused. The value is returned as sent, with its letter case.
 */
const color: Reader<string> = (value, name) => {
  if (/^#[0-9a-f]{6}$/i.test(text(value, name))) return value as string;
  throw badRequest({
    en: `"${name}" must be "#" and six hex digits.`,
    ar: 'يجب أن يكون اللون # وبعده ستة رموز.',
  });
};

/** What an administrator sends; the revision is the store's. */
type Entered<Settings> = Omit<Settings, keyof Revised>;

/**
 * The keys match those of the stored data, because kept uses one key for both. The receipt's logo
 * is optional, and its route then keeps the saved one; only "" or a new picture replaces it.
 */
const readers = {
  receipt: record<Entered<ReceiptSettings>>({
    widthMm: oneOf(58, 80, 148, 210),
    printWithoutPreview: bool,
    logo: optional(logo),
  }),
  rounding: record<Entered<RoundingSettings>>({ capUsd: numFrom(0), capSyp: numFrom(0) }),
  cashBook: record<Entered<CashBookSettings>>({
    businessDayStartHour: hour,
    openHour: optional(hour),
  }),
  kitchen: record<Entered<KitchenSettings>>({ enabled: bool }),
  quickSale: record<Entered<QuickSaleSettings>>({ enabled: bool }),
  appearance: record<Entered<AppearanceSettings>>({
    mode: oneOf('classic', 'custom'),
    primary: color,
    accent: color,
    surfaceOpacity: numFrom(0.5, 1),
    blurPx: numFrom(0, 20),
    radiusPx: numFrom(0, 16),
  }),
};

/**
 * Without "as const" the permission would widen to a plain string and no longer fit a typed list
 * of permissions.
 */
const admin = { needs: ['ADMIN' as const] };

/** The base currency can no longer change once something is counted in it. */
const hasRecords = (data: StoreData): boolean =>
  data.ledger.has({}) || data.products.some((product) => !product.system);

/** The store has one of each. */
const edited = (name: string, read: (data: StoreData) => unknown) =>
  new Edited(name, { read: ({ data }) => read(data), param: null });

const setup = edited('setup', (data) => data.setup);
/**
 * Reads through sharedRate and not from the saved field, so this gives the same answer as the
 * routes below.
 */
const rates = edited('exchangeRate', sharedRate);
const receipt = edited('receipt', (data) => data.receipt);

/** Half a dollar, and as much in pounds: a banknote typed as the total is no rounding. */
function roundingOf(data: StoreData): RoundingSettings {
  // Worked out at each read while nothing is saved, so it follows the rate: 140 gives 70 pounds,
  // and no rate gives 0. Saved limits win even when they are 0, since only null falls through.
  return data.rounding ?? { capUsd: 0.5, capSyp: Math.round((sharedRate(data).rate ?? 0) / 2) };
}

/** A record that is read by everybody and replaced whole by an administrator. */
function kept<Key extends 'rounding' | 'cashBook' | 'kitchen' | 'quickSale' | 'appearance'>(
  path: string,
  key: Key,
  read = (data: StoreData): StoreData[Key] => data[key],
) {
  // GET and PUT must share this one object, so that what is read and what is edited are the same
  // record.
  const gives = edited(key, read);
  // A null setting becomes undefined, which the caller receives as no value at all. Only the
  // appearance can be null here, as the rounding limits have their own reader.
  return [
    route('GET', path, { gives }, ({ data }) => read(data) ?? undefined),
    route(
      'PUT',
      path,
      { ...admin, body: readers[key] as Reader<StoreData[Key]>, gives, edits: gives },
      (shop, call) => ((shop.data as Pick<StoreData, Key>)[key] = call.body),
    ),
  ];
}

export const settingsRoutes = [
  route('GET', '/installation-setup', anyone, ({ data, user }) => {
    // The page reads the base currency before anybody has signed in; the rest is nobody's business.
    const { completed, baseCurrency, appName } = data.setup;
    // Anyone may call this route, so the user decides the answer. Someone not signed in gets three
    // fields, without the phone, address or tax number.
    return user === nobody ? { completed, baseCurrency, appName } : setup.give(data, data.setup);
  }),

  route(
    'POST',
    '/installation-setup/complete',
    {
      ...admin,
      body: record<InstallationSetupRequest>({
        baseCurrency: currency,
        appName: filledText,
        phone: maybeText,
        address: maybeText,
      }),
    },
    ({ data }, { body }) => {
      // Checked first, so a second attempt is refused whatever currency it names. Later changes go
      // through the store-info route, which does not take a currency.
      if (data.setup.completed)
        throw conflict({ en: 'The store has already been set up.', ar: 'المحل مُعدّ من قبل.' });
      // Existing records do not prevent the setup, only a change of currency: with records in USD,
      // a request for SYP is refused and one for USD goes through. Products marked as system do
      // not count as records.
      if (hasRecords(data) && body.baseCurrency !== baseCurrency(data)) {
        throw conflict({
          en: `The stored records are in ${baseCurrency(data)}.`,
          ar: `السجلات المحفوظة بعملة ${baseCurrency(data)}.`,
        });
      }
      // Fields that this request does not carry, such as the second phone, keep their values.
      data.setup = { ...data.setup, ...body, completed: true };
    },
  ),

  route(
    'PUT',
    '/installation-setup/store-info',
    {
      ...admin,
      body: record<StoreInfoRequest>({
        appName: filledText,
        phone: maybeText,
        address: maybeText,
        phone2: maybeText,
        taxNumber: maybeText,
      }),
      gives: setup,
      edits: setup,
    },
    ({ data }, { body }) => (data.setup = { ...data.setup, ...body }),
  ),

  route('GET', '/exchange-rate-settings', { gives: rates }, ({ data }) => sharedRate(data)),
  route(
    'PUT',
    '/exchange-rate-settings',
    { ...admin, body: record({ rate: positive }), gives: rates, edits: rates },
    ({ data }, { body }) => {
      // Saved before sharedRate is asked again, so the answer already has the new rate. Rounding
      // limits that nobody has set move with it.
      data.exchangeRate = body.rate;
      return sharedRate(data);
    },
  ),

  route('GET', '/receipt-settings', { gives: receipt }, ({ data }) => data.receipt),
  route(
    'PUT',
    '/receipt-settings',
    { ...admin, body: readers.receipt, gives: receipt, edits: receipt },
    ({ data }, { body }) => (data.receipt = { ...body, logo: body.logo ?? data.receipt.logo }),
  ),

  ...kept('/rounding-settings', 'rounding', roundingOf),
  ...kept('/cash-book-settings', 'cashBook'),
  ...kept('/kitchen-settings', 'kitchen'),
  ...kept('/quick-sale-settings', 'quickSale'),
  ...kept('/appearance-settings', 'appearance'),
  route('DELETE', '/appearance-settings', admin, ({ data }) => {
    // The next GET then gives nothing, as it did before a look was first saved.
    data.appearance = null;
  }),
];
