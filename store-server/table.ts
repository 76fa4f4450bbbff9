import type { DatabaseSync, SQLInputValue, StatementSync } from 'node:sqlite';

import { exact } from './money.ts';
import { version } from './version.ts';

type End = string | number | null;

/** Every value from one up to another, both included; a missing end is open. */
export class Span {
  readonly from: End;
  readonly to: End;

  constructor(from: End, to: End) {
    this.from = from;
    this.to = to;
  }
}

/** Dates and times within some days, both included. */
export const days = (from: string | null = null, to: string | null = null): Span =>
  // "~" comes after every hour of the last day.
  new Span(from, to && `${to}~`);

/** What is wanted in some columns: a value, one of several, a span, or (null) that nothing is there. */
export type Wanted<Piece> = {
  [Column in keyof Piece]?: Piece[Column] | Piece[Column][] | Span | null;
};

type Column<Piece> = keyof Piece & string;

interface Columns<Row, Piece> {
  /** Rows are looked up by these. */
  by: Column<Piece>[];
  /** These are only added up, compared or searched. */
  also?: Column<Piece>[];
  /** Columns that the row itself does not have. */
  extra?: (row: Row) => Partial<Piece>;
  /** For a row that is found by each of its parts, such as the lines of a ledger entry. */
  pieces?: (row: Row) => Piece[];
}

/** An order, and the part of it that is wanted. */
export interface Part<Piece> {
  by: Column<Piece>;
  direction: 'asc' | 'desc';
  skip: number;
  take: number;
}

/** A condition of the caller's own, with its values; columns go by their names. */
export interface Condition {
  sql: string;
  values: SQLInputValue[];
}

/**
 * A list that grows with the shop's age, such as its sales. It lies in the database: a row is read
 * when somebody asks for it, as an ordinary object. While a request changes the store, what is done to
 * such an object is saved with the rest.
 */
export class Table<Row extends { id: number }, Piece = Row> implements Iterable<Row> {
  private readonly columns: Columns<Row, Piece>;
  private name = '';
  private database!: DatabaseSync;
  private statements = new Map<string, StatementSync>();
  /** What the running request has in its hands, with the text it was stored as. Null between changes. */
  private known: Map<number, { row: Row; text: string }> | null = null;

  constructor(columns: Columns<Row, Piece>) {
    this.columns = columns;
  }

  /**
   * The text differs whenever rows may be indexed in another way than before: each version can have changed
   * what the functions call.
   */
  get form(): string {
    const { by, also = [], extra, pieces } = this.columns;
    return [version, ...by, '-', ...also, extra, pieces].join(' ');
  }

  /** How rows are counted. */
  private get rows(): string {
    return this.columns.pieces ? 'count(DISTINCT id)' : 'count(*)';
  }

  private get allColumns(): Column<Piece>[] {
    return [...this.columns.by, ...(this.columns.also ?? [])];
  }

  /** Takes its place in a database; `storedForm` is how the rows there are indexed. */
  open(database: DatabaseSync, name: string, storedForm: string | undefined): void {
    this.database = database;
    this.name = name;
    this.statements = new Map();
    if (storedForm === this.form) return;
    const columns = this.allColumns.map((column) => `"${column}"`);
    database.exec(`
      CREATE TABLE IF NOT EXISTS "${name}" (id INTEGER PRIMARY KEY, row TEXT NOT NULL);
      DROP TABLE IF EXISTS "${name}_by";
      CREATE TABLE "${name}_by" (id INTEGER NOT NULL, ${columns.join(', ')});
      CREATE INDEX "${name}_by_id" ON "${name}_by" (id);`);
    for (const column of this.columns.by) {
      database.exec(
        `CREATE INDEX "${name}_by_${column}" ON "${name}_by" ("${column}", id)
         WHERE "${column}" IS NOT NULL`,
      );
    }
    for (const row of this) this.index(row);
  }

  /** A request begins to change the store. */
  begin(): void {
    this.known = new Map();
  }

  /** The request is over; what it had in its hands is no longer looked at. */
  end(): void {
    this.known = null;
  }

  /** Writes what was done to the rows that the request has read or added. */
  save(): void {
    for (const [id, each] of this.known ?? []) {
      const text = JSON.stringify(each.row);
      if (text === each.text) continue;
      this.run(`UPDATE "${this.name}" SET row = ? WHERE id = ?`, text, id);
      this.run(`DELETE FROM "${this.name}_by" WHERE id = ?`, id);
      this.index(each.row);
      each.text = text;
    }
  }

  add(row: Row): Row {
    this.known?.set(row.id, { row, text: this.append(row) });
    return row;
  }

  /** Adds a row that nobody touches any more; many of them cost less than with `add`. */
  append(row: Row): string {
    const text = JSON.stringify(row);
    this.run(`INSERT INTO "${this.name}" VALUES (?, ?)`, row.id, text);
    this.index(row);
    return text;
  }

  remove({ id }: Row): void {
    this.run(`DELETE FROM "${this.name}" WHERE id = ?`, id);
    this.run(`DELETE FROM "${this.name}_by" WHERE id = ?`, id);
    this.known?.delete(id);
  }

  get(id: number): Row | undefined {
    const [stored] = this.all(`SELECT id, row FROM "${this.name}" WHERE id = ?`, id);
    return stored && this.read(stored);
  }

  /** In the order they were added. */
  where(wanted: Wanted<Piece>, more?: Condition): Row[] {
    const { sql, values } = this.condition(wanted, more);
    return this.all(
      `SELECT id, row FROM "${this.name}"
       WHERE id IN (SELECT id FROM "${this.name}_by" WHERE ${sql}) ORDER BY id`,
      ...values,
    ).map((stored) => this.read(stored));
  }

  /** The same, only to be looked at: what is done to them is not saved, however many they are. */
  copies(wanted: Wanted<Piece>, more?: Condition): Row[] {
    const { sql, values } = this.condition(wanted, more);
    return this.all(
      `SELECT row FROM "${this.name}"
       WHERE id IN (SELECT id FROM "${this.name}_by" WHERE ${sql}) ORDER BY id`,
      ...values,
    ).map(({ row }) => JSON.parse(row as string) as Row);
  }

  /** Some of the rows in an order; among equals, as they were added. */
  part(wanted: Wanted<Piece>, { by, direction, skip, take }: Part<Piece>, more?: Condition): Row[] {
    const { sql, values } = this.condition(wanted, more);
    // A row that several of its parts are found by counts once.
    const once = this.columns.pieces ? 'DISTINCT' : '';
    const order = `"${by}" ${direction}, id ${direction}`;
    return this.all(
      `SELECT found.id, row FROM (
         SELECT ${once} id, "${by}" FROM "${this.name}_by" WHERE ${sql}
         ORDER BY ${order} LIMIT ? OFFSET ?
       ) found JOIN "${this.name}" USING (id) ORDER BY ${order}`,
      ...values,
      take,
      skip,
    ).map((stored) => this.read(stored));
  }

  has(wanted: Wanted<Piece>): boolean {
    const { sql, values } = this.condition(wanted);
    return this.all(`SELECT 1 FROM "${this.name}_by" WHERE ${sql} LIMIT 1`, ...values).length > 0;
  }

  count(wanted: Wanted<Piece>, more?: Condition): number {
    const { sql, values } = this.condition(wanted, more);
    const [found] = this.all(
      `SELECT ${this.rows} AS rows FROM "${this.name}_by" WHERE ${sql}`,
      ...values,
    );
    return found!['rows'] as number;
  }

  /** How many there are for each value of a column. */
  counts<Key extends Column<Piece>>(
    each: Key,
    wanted: Wanted<Piece> = {},
  ): Map<Piece[Key], number> {
    const { sql, values } = this.condition(wanted);
    const found = this.all(
      `SELECT "${each}" AS name, ${this.rows} AS total
       FROM "${this.name}_by" WHERE ${sql} GROUP BY 1`,
      ...values,
    );
    return new Map(found.map(({ name, total }) => [name as Piece[Key], total as number]));
  }

  total(column: Column<Piece>, wanted: Wanted<Piece>): number {
    const { sql, values } = this.condition(wanted);
    const [found] = this.all(
      `SELECT sum("${column}") AS total FROM "${this.name}_by" WHERE ${sql}`,
      ...values,
    );
    return exact((found!['total'] as number | null) ?? 0);
  }

  /** Adds up a column, separately for each value of another one. */
  totals<Key extends Column<Piece>>(
    each: Key,
    column: Column<Piece>,
    wanted: Wanted<Piece> = {},
    more?: Condition,
  ): Map<Piece[Key], number> {
    const { sql, values } = this.condition(wanted, more);
    const found = this.all(
      `SELECT "${each}" AS name, sum("${column}") AS total
       FROM "${this.name}_by" WHERE ${sql} GROUP BY 1`,
      ...values,
    );
    return new Map(found.map(({ name, total }) => [name as Piece[Key], exact(total as number)]));
  }

  /** All of them. This takes as long as the shop is old. */
  *[Symbol.iterator](): Iterator<Row> {
    this.save();
    const rows = this.database.prepare(`SELECT id, row FROM "${this.name}" ORDER BY id`);
    for (const stored of rows.iterate()) yield this.read(stored);
  }

  private read({ id, row: text }: Record<string, unknown>): Row {
    const known = this.known?.get(id as number);
    if (known) return known.row;
    const row = JSON.parse(text as string) as Row;
    this.known?.set(row.id, { row, text: text as string });
    return row;
  }

  private index(row: Row): void {
    const columns = this.allColumns;
    const sql = `INSERT INTO "${this.name}_by" VALUES (?${', ?'.repeat(columns.length)})`;
    const { extra, pieces } = this.columns;
    for (const piece of pieces?.(row) ?? [{ ...row, ...extra?.(row) } as unknown as Piece]) {
      this.run(sql, row.id, ...columns.map((column) => stored(piece[column])));
    }
  }

  private condition(wanted: Wanted<Piece>, more?: Condition): Condition {
    const parts = ['1'];
    const values: SQLInputValue[] = [];
    for (const [column, value] of Object.entries(wanted)) {
      if (value instanceof Span) {
        parts.push(`"${column}" IS NOT NULL`);
        for (const [end, sign] of [
          [value.from, '>='],
          [value.to, '<='],
        ] as const) {
          if (end === null) continue;
          parts.push(`"${column}" ${sign} ?`);
          values.push(end);
        }
      } else if (Array.isArray(value)) {
        parts.push(`"${column}" IN (SELECT value FROM json_each(?))`);
        values.push(JSON.stringify(value));
      } else if (value === null) {
        parts.push(`"${column}" IS NULL`);
      } else if (value !== undefined) {
        parts.push(`"${column}" = ?`);
        values.push(stored(value));
      }
    }
    if (more) {
      parts.push(`(${more.sql})`);
      values.push(...more.values);
    }
    return { sql: parts.join(' AND '), values };
  }

  private run(sql: string, ...values: SQLInputValue[]): void {
    this.statement(sql).run(...values);
  }

  /** What the request has changed counts at once. */
  private all(sql: string, ...values: SQLInputValue[]): Record<string, unknown>[] {
    this.save();
    return this.statement(sql).all(...values);
  }

  private statement(sql: string): StatementSync {
    const known = this.statements.get(sql);
    if (known) return known;
    const made = this.database.prepare(sql);
    this.statements.set(sql, made);
    return made;
  }
}

/** A value as a column holds it. */
function stored(value: unknown): SQLInputValue {
  return typeof value === 'boolean' ? Number(value) : ((value ?? null) as SQLInputValue);
}
