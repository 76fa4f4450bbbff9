import type { ProductPackagingRequest } from '../../core/records/catalogue';

/** As products have always stored it, in both languages. */
export const PIECE_UNIT = 'قطعة';

/** What goods are counted in; the names are stored, screens show their labels. */
export const BASE_UNITS: readonly string[] = [
  PIECE_UNIT,
  'kg',
  'g',
  'liter',
  'ml',
  'box',
  'pack',
  'dozen',
  'meter',
  'م²',
  'yard',
];

/** For goods that a scale sells. */
export const WEIGHT_UNITS: readonly string[] = ['kg', 'g'];

/** The packagings of goods that come in one way only. */
export const onlyIn = (unit: string): ProductPackagingRequest[] => [
  { name: unit, conversionFactor: 1, isDefault: true },
];
