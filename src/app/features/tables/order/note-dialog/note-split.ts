import { roundTo } from '../../../../core/numbers/numbers';
import type { TableOrderItem } from '../../../../core/records/table-orders';

/** A line as it will read once the note is saved. */
export interface NotedRow {
  quantity: number;
  notes: string | null;
  isNew: boolean;
}

/** Only whole pieces can be told apart. */
export const canSplitNote = ({ quantity }: TableOrderItem): boolean =>
  Number.isInteger(quantity) && quantity >= 2;

/** What becomes of a line when so many of it get this note. */
export function notePreview(line: TableOrderItem, notes: string, forHowMany: number): NotedRow[] {
  const rest = roundTo(line.quantity - forHowMany, 3);
  if (!canSplitNote(line) || rest <= 0) return [{ quantity: line.quantity, notes, isNew: true }];
  return [
    { quantity: rest, notes: line.notes, isNew: false },
    { quantity: forHowMany, notes, isNew: true },
  ];
}
