import type { TextKey } from '../../core/i18n/dictionary';

/** What the server itself writes on its adjustments. */
const SYSTEM_NOTE_KEYS = new Map<string, TextKey>([
  ['Opening balance', 'openingBalance'],
  ['Opening balance (credit)', 'openingBalanceNoteCredit'],
  ['Opening balance (advance)', 'openingBalanceNoteAdvance'],
  ['Realized FX rate difference at settlement', 'fxDiffNote'],
]);

/** The text that says a note of the server in the user's language; null for what people wrote. */
export function systemNoteKey(note: string | null | undefined): TextKey | null {
  return SYSTEM_NOTE_KEYS.get(note?.trim() ?? '') ?? null;
}
