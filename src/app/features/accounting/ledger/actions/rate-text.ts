const plain = new Intl.NumberFormat('en-US', { maximumFractionDigits: 4 });
const tiny = new Intl.NumberFormat('en-US', { maximumSignificantDigits: 4 });

/** An exchange rate; what a pound is worth in dollars has its first digits far behind the point. */
export const rateText = (rate: number): string => (rate < 0.01 ? tiny : plain).format(rate);
