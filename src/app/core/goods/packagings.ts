interface Packaging {
  id: number;
  conversionFactor: number;
  isDefault: boolean;
}

/** The unit in which stock is counted; null for a product that is recorded only in larger ones. */
export function basePackaging<P extends Packaging>(product: {
  packagings?: readonly P[] | null;
}): P | null {
  return product.packagings?.find(({ conversionFactor }) => conversionFactor === 1) ?? null;
}

/** The packaging that a line stands for: the one chosen, else the one the product is usually sold in. */
export function resolvePackaging<P extends Packaging>(
  product: { packagings?: readonly P[] | null } | null | undefined,
  packagingId?: number | null,
): P | null {
  const packagings = product?.packagings ?? [];
  return (
    (packagingId != null && packagings.find(({ id }) => id === packagingId)) ||
    packagings.find(({ isDefault }) => isDefault) ||
    packagings.find(({ conversionFactor }) => conversionFactor === 1) ||
    packagings[0] ||
    null
  );
}
