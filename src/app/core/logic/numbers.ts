/** Rounds to a number of decimals, halves upwards; never gives −0. */
export function roundTo(value: number, decimals: number): number {
  const factor = 10 ** decimals;
  return Math.round(value * factor) / factor + 0;
}

const quantityFormat = new Intl.NumberFormat('en-US', { maximumFractionDigits: 3 });

/** A quantity as text, "1,234.568" in both languages; empty when there is none. */
export function formatQty(value: number | null | undefined): string {
  if (typeof value !== 'number' || !Number.isFinite(value)) return '';
  return quantityFormat.format(roundTo(value, 3));
}
