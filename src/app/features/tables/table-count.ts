/** The largest number of tables a floor may have. */
export const MAX_TABLE_COUNT = 200;

/** A typed number of tables, or null when it is not a whole number from 1 to `MAX_TABLE_COUNT`. */
export function parseTableCount(value: unknown): number | null {
  const count = typeof value === 'number' ? value : Number(String(value ?? '').trim());
  return Number.isInteger(count) && count >= 1 && count <= MAX_TABLE_COUNT ? count : null;
}
