/*
 * Checks how the two amounts and the rate of an exchange fill each other, what gain or loss
 * results, what is sent and when an entry is complete. Each case is a list of steps that `type`
 * plays on a new entry, in order, because the outcome depends on which field was typed first.
 * Unless a case says otherwise, dollars are the base and one is worth 14000 pounds.
 */
import type { CurrencyCode } from '../../../core/records/values';
import { ExchangeEntry, type ExchangeSide } from './exchange-entry';

type Step = ['rate', number | null] | [ExchangeSide, number | CurrencyCode | null];

/**
 * The value decides between the two actions on a side: a currency code is chosen, a number or null
 * is typed as the amount. The entry passed in is changed and returned.
 */
function type(entry: ExchangeEntry, steps: readonly Step[]): ExchangeEntry {
  for (const [field, entered] of steps) {
    if (field === 'rate') entry.typeRate(entered);
    else if (entered === 'USD' || entered === 'SYP') entry.choose(field, entered);
    else entry.typeAmount(field, entered);
  }
  return entry;
}

/**
 * After the first step both sides are pounds, and nothing can be converted until the second one.
 */
const fromPounds: Step[] = [
  ['from', 'SYP'],
  ['to', 'USD'],
];

// At 14000, 100 dollars fill in 1400000 pounds, 7000 pounds give 0.5 dollars, and 1000000 pounds
// give 71.428..., rounded to 71.43.
it.each<[string, Step[], from: number | null, to: number | null]>([
  ['the amount given fills the other', [['from', 100]], 100, 1400000],
  ['and the other way round', [['to', 7000]], 0.5, 7000],
  ['pounds to dollars, to the cent', [...fromPounds, ['from', 1000000]], 1000000, 71.43],
  [
    'another deal leaves both as typed',
    [
      ['from', 100],
      ['to', 1390000],
    ],
    100,
    1390000,
  ],
  [
    'the first amount drives again',
    [
      ['from', 100],
      ['to', 1],
      ['from', 2],
    ],
    2,
    28000,
  ],
  [
    'so does a new rate',
    [
      ['from', 100],
      ['to', 1],
      ['rate', 15000],
    ],
    100,
    1500000,
  ],
  [
    'an emptied field leaves the other',
    [
      ['from', 100],
      ['from', null],
    ],
    null,
    1400000,
  ],
  [
    'which then drives',
    [
      ['from', 100],
      ['from', null],
      ['to', 14000],
    ],
    1,
    14000,
  ],
  [
    'nothing without a rate',
    [
      ['rate', null],
      ['from', 100],
    ],
    100,
    null,
  ],
  [
    'nothing into the same currency',
    [
      ['to', 'USD'],
      ['from', 100],
    ],
    100,
    null,
  ],
])('%s', (_, steps, from, to) => {
  const entry = type(new ExchangeEntry('USD', 14000), steps);
  expect([entry.fromAmount(), entry.toAmount()]).toEqual([from, to]);
});

// 1330000 pounds are worth 95 dollars, so giving 100 for them loses 5. Rounding up to 71.43 brings
// about 0.0014, which is above the limit of 0.0001 and therefore counts.
it.each<[string, Step[], number | null]>([
  ['a rounded cent', [...fromPounds, ['from', 1000000]], 71.43 - 1000000 / 14000],
  ['an exact exchange', [['from', 100]], null],
  [
    'a bad deal',
    [
      ['from', 100],
      ['to', 1330000],
    ],
    -5,
  ],
  [
    'half an entry',
    [
      ['rate', null],
      ['from', 100],
      ['to', 1330000],
    ],
    null,
  ],
])('gain or loss of %s', (_, steps, expected) => {
  const difference = type(new ExchangeEntry('USD', 14000), steps).previewGainLossBase();
  if (expected === null) expect(difference).toBeNull();
  else expect(difference).toBeCloseTo(expected, 9);
});

it('sends the rate on the side that is not the base currency', () => {
  // The JSON round trip drops the rate of the base side, which is undefined.
  const sent = (base: 'USD' | 'SYP', steps: Step[] = []) =>
    JSON.parse(
      JSON.stringify(type(new ExchangeEntry(base, 14000), [...steps, ['from', 28000]]).toRequest()),
    );
  expect(sent('SYP')).toEqual({
    fromCurrency: 'SYP',
    fromAmount: 28000,
    toCurrency: 'USD',
    toAmount: 2,
    toRate: 14000,
  });
  expect(sent('USD', fromPounds)).toMatchObject({ fromRate: 14000, toAmount: 2 });
});

// The refused cases have both amounts filled in, so it is the rate, the equal currencies or the
// 0.001 that makes them invalid.
it.each<[string, number | null, Step[], boolean]>([
  ['whole entry', 14000, [['from', 100]], true],
  [
    'no rate known',
    null,
    [
      ['from', 100],
      ['to', 1400000],
    ],
    false,
  ],
  [
    'the same currency',
    14000,
    [
      ['from', 100],
      ['to', 'USD'],
    ],
    false,
  ],
  [
    'less than a cent',
    14000,
    [
      ['from', 0.001],
      ['to', 14],
    ],
    false,
  ],
])('can be recorded: %s', (_, rate, steps, expected) => {
  expect(type(new ExchangeEntry('USD', rate), steps).isValid()).toBe(expected);
});
