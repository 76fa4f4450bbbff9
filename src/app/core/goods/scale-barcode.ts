import { roundTo } from '../numbers/numbers';

/** How this device's shop lays out the labels of its label-printing scale. */
export interface ScaleBarcodeSettings {
  enabled: boolean;
  /** The first two digits that mark a scale label. */
  prefixes: readonly string[];
  /** Digits of the product's code on the scale, right after the prefix. */
  pluDigits: number;
  /** Digits of the value, right after that code. */
  valueDigits: number;
  /** What the value is: the pack's weight, or its price in the base currency. */
  mode: 'weight' | 'price';
  /** How many of the value's digits are decimals. */
  decimalPlaces: number;
}

export const DEFAULT_SCALE_SETTINGS: ScaleBarcodeSettings = {
  enabled: false,
  prefixes: ['21', '22'],
  pluDigits: 5,
  valueDigits: 5,
  mode: 'weight',
  decimalPlaces: 3,
};

/** A label as read. */
export interface ScaleBarcode {
  /** The product's code on the scale; leading zeros are part of it. */
  plu: string;
  mode: ScaleBarcodeSettings['mode'];
  /** A weight, or a price in the base currency. */
  value: number;
}

/** Null for every code that is no scale label under these settings. */
export function parseScaleBarcode(
  code: string,
  settings: ScaleBarcodeSettings,
): ScaleBarcode | null {
  const { enabled, prefixes, pluDigits, valueDigits, mode, decimalPlaces } = settings;
  const pluEnd = 2 + pluDigits;
  if (!enabled || pluEnd + valueDigits !== 12) return null;
  if (!isValidEan13(code) || !prefixes.includes(code.slice(0, 2))) return null;
  return {
    plu: code.slice(2, pluEnd),
    mode,
    value: Number(code.slice(pluEnd, 12)) / 10 ** decimalPlaces,
  };
}

export function isValidEan13(code: string): boolean {
  if (!/^[0-9]{13}$/.test(code)) return false;
  const digits = Array.from(code, Number);
  const sum = digits
    .slice(0, 12)
    .reduce((total, digit, index) => total + digit * (index % 2 ? 3 : 1), 0);
  return digits[12] === (10 - (sum % 10)) % 10;
}

/** Weighed goods on a line of a sale. */
export interface WeighedGoods {
  quantity: number;
  /** Per unit of the quantity, in the base currency. */
  priceBase: number;
}

/**
 * What a labelled pack puts on a line. A price label comes to exactly the printed amount: the
 * quantity follows from the catalogue price, which must be in the base currency like the label.
 */
export function labelledPack(label: ScaleBarcode, cataloguePriceBase: number): WeighedGoods {
  if (label.mode === 'weight') return { quantity: label.value, priceBase: cataloguePriceBase };
  const quantity = cataloguePriceBase > 0 ? roundTo(label.value / cataloguePriceBase, 3) : 1;
  return { quantity, priceBase: quantity > 0 ? label.value / quantity : label.value };
}

/** Two packs on one line: weights add up, and so do the amounts that each of them costs. */
export function addPack(line: WeighedGoods, pack: WeighedGoods): WeighedGoods {
  const quantity = roundTo(line.quantity + pack.quantity, 3);
  const amountBase = line.quantity * line.priceBase + pack.quantity * pack.priceBase;
  return { quantity, priceBase: quantity > 0 ? amountBase / quantity : amountBase };
}
