import { roundTo } from '../../../core/numbers/numbers';
import { asName } from '../../../core/text/direction';
import type { StocktakeSheetRow } from '../../../printing/stocktake-sheet';

interface SheetProduct {
  name?: unknown;
  barcode?: unknown;
  baseUnit?: unknown;
  systemQty?: unknown;
}

const textOf = (value: unknown): string => (typeof value === 'string' ? value : '');

function quantityText(value: unknown): string {
  const quantity = Number(value);
  return Number.isFinite(quantity) ? String(roundTo(quantity, 3)) : '0';
}

/** The products of the count sheet, in the order of the page. */
export function buildSheetRows(
  rows: readonly SheetProduct[],
  { includeSystemQty }: { includeSystemQty: boolean },
): StocktakeSheetRow[] {
  return rows.map(({ name, barcode, baseUnit, systemQty }, index) => ({
    no: index + 1,
    name: textOf(name),
    barcode: textOf(barcode).trim(),
    unit: textOf(baseUnit),
    systemQty: includeSystemQty ? quantityText(systemQty) : null,
  }));
}

interface SheetFilters {
  categoryName: string | null | undefined;
  searchTerm: string;
  changedOnly: boolean;
}

/** Says which products a sheet holds: "Category: Dairy · Search: milk". */
export function sheetFilterCaption(
  { categoryName, searchTerm, changedOnly }: SheetFilters,
  labels: { allProducts: string; category: string; search: string; changedOnly: string },
): string {
  const parts = [
    categoryName?.trim() && `${labels.category}: ${asName(categoryName.trim())}`,
    searchTerm.trim() && `${labels.search}: ${asName(searchTerm.trim())}`,
    changedOnly && labels.changedOnly,
  ].filter(Boolean);
  return parts.join(' · ') || labels.allProducts;
}

/** What ticking "print the system quantity" leads to; only an administrator may see it at all. */
export function systemQtyToggleDecision(
  ticked: boolean,
  isAdmin: boolean,
  revealed: boolean,
): 'off' | 'on' | 'ask-pin' {
  if (!ticked || !isAdmin) return 'off';
  return revealed ? 'on' : 'ask-pin';
}
