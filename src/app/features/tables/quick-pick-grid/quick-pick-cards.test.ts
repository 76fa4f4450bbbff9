/*
 * Checks how products turn into cards, which colour a category gets and what a card says of its
 * stock. The stock cases go through one helper, which builds the cards from a product and then
 * asks one of them for its stock against a made-up cart. So they rest on the order in which the
 * cards are built as well as on the reckoning.
 */
import type { ProductLookupItem } from '../../../core/records/catalogue';
import { goods } from '../../pos/add-sale/testing/open-sale';
import { cardStock } from './card-stock';
import { buildCards, categoryColor } from './quick-pick-cards';

const box = { name: 'box', conversionFactor: 12, retailPrice: 11 };
/**
 * One in the cart has to leave 6 in the recipe case, so the 5 in stock must come to 7 sellable
 * units at a yield of 3.
 */
const flour = { ingredientProductId: 9, quantityPerBase: 2, quantityInStock: 5, trackStock: true };

describe('tap cards', () => {
  it.each([
    [
      'every unit',
      { packagingCards: true, amountCards: true },
      ['1:10', '1:11', '2:20', '2:20:amount'],
    ],
    ['the usual unit', { packagingCards: false, amountCards: false }, ['1:10', '2:20']],
  ])('stand for %s', (_, options, keys) => {
    // The spaces around the second base unit are deliberate: without trimming it would not count
    // as a kilo unit and "2:20:amount" would be missing.
    const products = [
      goods({ id: 1, packagings: [box] }),
      goods({ id: 2, baseUnit: ' كيلو غرام ' }),
    ];
    expect(buildCards(products, options).map(({ key }) => key)).toEqual(keys);
  });

  // "KG" does count as a kilo unit, so the price of 0 alone keeps the amount card away.
  it('give no weight for money where there is no price', () => {
    const free = goods({ id: 1, baseUnit: 'KG', price: 0 });
    expect(buildCards([free], { packagingCards: true, amountCards: true })).toHaveLength(1);
  });

  // "A" has the character code 65, and 65 modulo 8 picks entry 1 of the palette. No name hashes to
  // 0 and takes entry 0.
  it.each([
    ['A', '#7fc496'],
    ['Sweets', '#5fc4bf'],
    ['Bakery', '#f5b970'],
    [null, '#f5b970'],
  ])('keep the colour of the category %s', (name, border) => {
    expect(categoryColor(name).border).toBe(border);
  });

  /** In the cart: so many of the first packaging, and of the second. */
  const stockOf = (
    product: ProductLookupItem,
    inCart: number[],
    { card = 0, weighing = false } = {},
  ) => {
    // Both kinds of cards are on, so that card 1 is the box and card 0 the single piece.
    const cards = buildCards([product], { packagingCards: true, amountCards: true });
    return cardStock(
      cards[card]!,
      (id, packagingId) => (id === product.id && inCart[packagingId! % 10]) || 0,
      weighing,
    );
  };

  it.each<[string, Parameters<typeof stockOf>, ReturnType<typeof cardStock>]>([
    [
      'pieces that no box can be made of',
      [goods({ id: 1, packagings: [box] }), [4, 0], { card: 1 }],
      { state: 'short', quantity: 6 },
    ],
    [
      'pieces beside full boxes',
      [goods({ id: 1, quantityInStock: 30, packagings: [box] }), [0, 2]],
      { state: 'left', quantity: 6 },
    ],
    [
      'half a box left',
      [goods({ id: 1, quantityInStock: 30, packagings: [box] }), [0, 2], { card: 1 }],
      { state: 'full', quantity: 0.5 },
    ],
    ['nothing at all', [goods({ id: 1, quantityInStock: 0 }), []], { state: 'out', quantity: 0 }],
    [
      'a service',
      [goods({ id: 1, quantityInStock: 0, trackStock: false }), [3]],
      { state: 'unlimited', quantity: Infinity },
    ],
    [
      'a recipe',
      [goods({ id: 1, recipe: true, recipeYield: 3, recipeIngredients: [flour] }), [1]],
      { state: 'left', quantity: 6 },
    ],
    [
      'a last piece of cheese without a scale',
      [goods({ id: 1, weighed: true, quantityInStock: 0.4 }), []],
      { state: 'full', quantity: 0.4 },
    ],
    [
      'a last piece of cheese with one',
      [goods({ id: 1, weighed: true, quantityInStock: 0.4 }), [], { weighing: true }],
      { state: 'left', quantity: 0.4 },
    ],
  ])('know how much is left: %s', (_, args, expected) => {
    expect(stockOf(...args)).toEqual(expected);
  });
});
