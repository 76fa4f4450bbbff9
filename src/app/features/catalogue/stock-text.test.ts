/*
 * Checks the stock text together with its tone, since both start from the same effective stock.
 * Each case changes a sample product in a few fields and names the expected English text and CSS
 * classes. A last test covers whether stock is shown at all.
 */
import { TestBed } from '@angular/core/testing';

import { SQUARE_METRE_UNIT } from '../../core/goods/area-goods';
import { TranslationService } from '../../core/i18n/translation.service';
import type { Product } from '../../core/records/catalogue';
import { packaging, sampleProduct } from './product-dialog/testing/sample-product';
import { displayStock, effectiveStock, isStockShown, stockTone } from './stock-text';

/**
 * Untracked, yet with 4 that the ingredients allow, so that figure is used instead of the stock.
 */
const recipe = { recipe: true, trackStock: false, recipeAvailableQuantity: 4 };
/**
 * For 3.7 m²: 2 boxes take 2.88, 2 pieces take 0.72 of the remaining 0.82, and 0.1 is left over.
 */
const tiles = {
  baseUnit: SQUARE_METRE_UNIT,
  packagings: [
    packaging({ name: SQUARE_METRE_UNIT }),
    packaging({ name: 'piece', conversionFactor: 0.36 }),
    packaging({ name: 'box', conversionFactor: 1.44 }),
  ],
};

// The tones turn at exactly 0 and above 10: -2 only warns, and 10.5 is quiet.
it.each<[string, Partial<Product>, string, string]>([
  ['none', {}, '0 piece', 'chip tone-bad'],
  ['little', { quantityInStock: 7 }, '7 piece', 'chip tone-warn'],
  ['less than nothing', { quantityInStock: -2 }, '-2 piece', 'chip tone-warn'],
  ['enough', { quantityInStock: 10.5, baseUnit: 'kg' }, '10.5 kg', 'up'],
  ['made at sale', recipe, '4 piece from ingredients', 'chip tone-warn'],
  ['made ahead', { ...recipe, makeToStock: true, quantityInStock: 12 }, '12 piece', 'up'],
  [
    'tiles',
    { ...tiles, quantityInStock: 3.7 },
    '3.7 m² (2 box + 2 piece + 0.1 m²)',
    'chip tone-warn',
  ],
])('stock: %s', (_, change, text, tone) => {
  const texts = TestBed.inject(TranslationService);
  texts.setLanguage('en');
  const product = sampleProduct(change);
  // Strips the invisible direction marks around the figure, which the expected texts do not have.
  expect(displayStock(product, texts).replace(/[\u2066\u2069]/g, '')).toBe(text);
  expect(stockTone(effectiveStock(product))).toBe(tone);
});

it('shows the stock of what is counted, or made from what is', () => {
  expect(isStockShown(sampleProduct({ trackStock: false }))).toBe(false);
  expect(isStockShown(sampleProduct(recipe))).toBe(true);
});
