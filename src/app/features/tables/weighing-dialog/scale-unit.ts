const KILOGRAM = ['kg', 'كغ'];
const GRAM = ['g', 'غ'];

/** False where the scale counts kilograms and the product grams, or the other way round. */
export function isCompatibleUnit(scaleUnit: string, productUnit: string | null): boolean {
  const unit = productUnit?.trim().toLowerCase() ?? '';
  if (scaleUnit === 'kg') return !GRAM.includes(unit);
  return scaleUnit !== 'g' || !KILOGRAM.includes(unit);
}
