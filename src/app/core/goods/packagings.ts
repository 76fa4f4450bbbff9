interface Packaging {
  id: number;
  conversionFactor: number;
  isDefault: boolean;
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
