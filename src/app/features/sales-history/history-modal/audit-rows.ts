/*
 * Turns the untyped snapshot of an audit entry into fields and cards that a template can show.
 * `entryFields` reads the record's own values and `itemListSections` its lists, whose rows pass
 * through `splitRowFields` and `rowFieldDescriptors`. Since the content is `unknown`, each of them
 * checks the shape first and answers with something empty when it does not fit. Whether a value
 * changed is decided by comparing JSON texts.
 */
import { roundTo } from '../../../core/numbers/numbers';
import type { AuditLogEntry } from '../../../core/records/sales';

type Fields = Record<string, unknown>;

/** A field of an entry: what it is, or what it became. */
export type AuditField = { key: string } & (
  { changed: true; before: unknown; after: unknown } | { changed: false; value: unknown }
);

export interface AuditItemCard {
  /** What the row is about, mostly a product's name. */
  title: AuditField | null;
  fields: AuditField[];
}

export type ActionTone = 'remove' | 'create' | 'update' | 'neutral';

/**
 * The order matters, as the first match wins: `cancel_edit` is 'remove' because that pattern
 * stands before the one with EDIT.
 */
const tones: [RegExp, ActionTone][] = [
  [/CANCEL|DELETE|REMOVE|UNLINK/i, 'remove'],
  [/CREATE|ADD/i, 'create'],
  [/EDIT|UPDATE|CHANGE/i, 'update'],
];

export function actionTone(action: unknown): ActionTone {
  const text = typeof action === 'string' ? action : '';
  return tones.find(([words]) => words.test(text))?.[1] ?? 'neutral';
}

export function formatValue(value: unknown): string {
  // The loose comparison catches undefined as well as null; 0 and false are still shown as values.
  if (value == null) return '—';
  if (typeof value === 'number') return String(roundTo(value, 4));
  return typeof value === 'object' ? jsonText(value) : String(value);
}

/**
 * `JSON.stringify` gives undefined for undefined or a function, hence the fallback, and throws on
 * a cycle or a bigint, where `String` takes over.
 */
function jsonText(value: unknown): string {
  try {
    return JSON.stringify(value) ?? '';
  } catch {
    return String(value);
  }
}

/**
 * Compares by content, so two separate but equal arrays are the same; the order of keys in an
 * object counts.
 */
const isSame = (a: unknown, b: unknown): boolean => jsonText(a) === jsonText(b);

const isFields = (value: unknown): value is Fields => typeof value === 'object' && value !== null;

/** `quantityBefore` and `quantityAfter` are one field, left out while they are the same. */
export function rowFieldDescriptors(row: unknown): AuditField[] {
  if (!isFields(row)) return [];
  // Holds the `After` names already joined to a `Before`, so that the loop skips them. This relies
  // on `Before` standing ahead of its `After` in the row.
  const partners = new Set<string>();
  const fields: AuditField[] = [];
  for (const [name, value] of Object.entries(row)) {
    if (partners.has(name)) continue;
    const key = name.replace(/Before$/, '');
    const partner = `${key}After`;
    if (key !== name && partner in row) {
      // Noted even when both values are equal; otherwise the unchanged `After` would turn up later
      // as a plain field.
      partners.add(partner);
      const after = row[partner];
      if (!isSame(value, after)) fields.push({ key, changed: true, before: value, after });
    } else if (value != null) {
      fields.push({ key: name, changed: false, value });
    }
  }
  return fields;
}

/**
 * The first field becomes the title only if it is unchanged: a row with productName 'Tea' and a
 * quantity going from 1 to 2 gets the title 'Tea' and one field, `quantity`.
 */
export function splitRowFields(row: unknown): AuditItemCard {
  const [first, ...rest] = rowFieldDescriptors(row);
  if (!first) return { title: null, fields: [] };
  return first.changed ? { title: null, fields: [first, ...rest] } : { title: first, fields: rest };
}

/** The record's own fields: those that changed, or all of a plain entry. */
export function entryFields({ snapshot }: Pick<AuditLogEntry, 'snapshot'>): AuditField[] {
  if (!isFields(snapshot)) return [];
  const hasBefore = 'before' in snapshot;
  const hasAfter = 'after' in snapshot;
  if (hasBefore && hasAfter) return changedFields(snapshot['before'], snapshot['after']);
  // With one side only there is nothing to compare, so no field is listed.
  if (hasBefore || hasAfter) return [];
  return Object.entries(snapshot)
    .filter(([, value]) => !Array.isArray(value))
    .map(([key, value]) => ({ key, changed: false, value }));
}

/**
 * A side that is no object counts as empty, which makes each key of the other side a change.
 */
function changedFields(before: unknown, after: unknown): AuditField[] {
  const [old, now] = [before, after].map((fields) => (isFields(fields) ? fields : {})) as [
    Fields,
    Fields,
  ];
  // The spread collects the keys of both sides, each once. A key missing on one side is a change
  // even if its value is null.
  return Object.keys({ ...old, ...now })
    .filter((key) => !(key in old && key in now) || !isSame(old[key], now[key]))
    .map((key) => ({ key, changed: true, before: old[key], after: now[key] }));
}

/** The lists of an entry, each with a card for a row; a row in which nothing changed has none. */
export function itemListSections({
  snapshot,
}: Pick<AuditLogEntry, 'snapshot'>): { key: string; cards: AuditItemCard[] }[] {
  return Object.entries(isFields(snapshot) ? snapshot : {})
    .filter(([key, value]) => key !== 'before' && key !== 'after' && Array.isArray(value))
    .map(([key, rows]) => ({ key, cards: (rows as unknown[]).map(splitRowFields) }));
}
