/** A reason's part in what came in or went out. */
export interface ReasonBucket {
  reason: string;
  quantity: number;
  /** Of the whole, 0 to 100. */
  percent: number;
}

/** The largest first; equal ones as the server lists them. */
export function bucketize(
  byReason: Partial<Record<string, number>> | null | undefined,
): ReasonBucket[] {
  const parts = Object.entries(byReason ?? {})
    .map(([reason, quantity]) => ({ reason, quantity: Number(quantity) }))
    .filter(({ quantity }) => quantity > 0);
  const total = parts.reduce((sum, { quantity }) => sum + quantity, 0);
  return parts
    .map((part) => ({ ...part, percent: (part.quantity / total) * 100 }))
    .sort((a, b) => b.quantity - a.quantity);
}
