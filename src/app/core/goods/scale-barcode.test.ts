/*
 * Checks the path of a scale label from its 13 digits to the weight and price on a sale line.
 * Reading is tried with settings laid over the defaults, which have labels switched off, so the
 * tests switch them on first. The later tests start from a label already read, and compare
 * quantity times unit price with the amount due.
 */
import {
  addPack,
  DEFAULT_SCALE_SETTINGS,
  labelledPack,
  parseScaleBarcode,
  type ScaleBarcodeSettings,
} from './scale-barcode';

const price = { mode: 'price', decimalPlaces: 2 } as const;

// The digits 01250 give 1.25 with three decimals and 12.5 with two. With 4 and 6 digits the value
// starts one digit earlier: 501250 becomes 501.25.
it.each<[string, string, Partial<ScaleBarcodeSettings>, string, number]>([
  ['a weight', '2112345012506', {}, '12345', 1.25],
  ['a code with leading zeros', '2200042003450', {}, '00042', 0.345],
  ['a price', '2112345012506', price, '12345', 12.5],
  ['whole numbers', '2112345012506', { decimalPlaces: 0 }, '12345', 1250],
  ['another layout', '2112345012506', { pluDigits: 4, valueDigits: 6 }, '1234', 501.25],
])('reads a label with %s', (_, code, settings, plu, value) => {
  const used = { ...DEFAULT_SCALE_SETTINGS, enabled: true, ...settings };
  expect(parseScaleBarcode(code, used)).toEqual({ plu, mode: used.mode, value });
});

// Each row breaks one rule: 2012345012509 has a correct check digit, so its prefix alone refuses
// it, and 2 + 4 + 5 digits make 11 instead of 12.
it.each<[string, string, Partial<ScaleBarcodeSettings>]>([
  ['labels switched off', '2112345012506', { enabled: false }],
  ['a wrong check digit', '2112345012507', {}],
  ['another prefix', '2012345012509', {}],
  ['a blank before it', ' 2112345012506', {}],
  ['other digits than 0 to 9', '٢112345012506', { prefixes: ['٢1'] }],
  ['a layout that leaves a digit over', '2112345012506', { pluDigits: 4 }],
])('reads no label for %s', (_, code, settings) => {
  const used = { ...DEFAULT_SCALE_SETTINGS, enabled: true, ...settings };
  expect(parseScaleBarcode(code, used)).toBeNull();
});

// For 9.99 at 7 a kilo the quantity rounds to 1.427, so the unit price becomes 9.99 / 1.427, a
// little over 7, to keep the printed amount.
it.each([
  ['a weight at the catalogue price', 'weight', 1.25, 10, 1.25, 12.5],
  ['a printed price', 'price', 25, 10, 2.5, 25],
  ['a printed price that no third decimal of a kilo meets', 'price', 9.99, 7, 1.427, 9.99],
  ['a printed price without a catalogue price', 'price', 25, 0, 1, 25],
] as const)('sells %s', (_, mode, value, cataloguePrice, quantity, amount) => {
  const pack = labelledPack({ plu: '1', mode, value }, cataloguePrice);
  expect(pack.quantity).toBe(quantity);
  expect(pack.quantity * pack.priceBase).toBeCloseTo(amount, 9);
});

// 2 × 10 + 0.5 × 8 = 24, so the joint unit price is 24 / 2.5 = 9.6.
it('charges both packs of a line in full, whatever each of them costs', () => {
  const line = addPack({ quantity: 2, priceBase: 10 }, { quantity: 0.5, priceBase: 8 });
  expect(line.quantity).toBe(2.5);
  expect(line.quantity * line.priceBase).toBeCloseTo(24, 9);
});
