const oneDecimal = new Intl.NumberFormat('en-US', {
  minimumFractionDigits: 1,
  maximumFractionDigits: 1,
});

/** "32.5%"; empty where there was no revenue. */
export function marginText(percent: number | null): string {
  return percent === null || percent === undefined ? '' : `${oneDecimal.format(percent)}%`;
}
