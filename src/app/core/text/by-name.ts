const collator = new Intl.Collator('ar', { sensitivity: 'base' });

/** Puts records in the order in which a shop's lists show them. */
export const byName = (a: { name: string }, b: { name: string }): number =>
  collator.compare(a.name, b.name);
