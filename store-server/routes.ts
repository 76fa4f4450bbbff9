import type { Readable } from 'node:stream';

import { wordsOf } from '../src/app/core/text/search-text.ts';
import type { Language } from '../src/app/core/i18n/dictionary';
import type { PagedResult } from '../src/app/core/records/server';
import type { CurrencyCode } from '../src/app/core/records/values';
import type { Retell } from './answers.ts';
import type { Right } from './areas/permissions.ts';
import { currency, day, num, type Reader } from './fields.ts';
import { searchFor } from './general-sale.ts';
import { baseCurrency, sharedRate, type Denomination } from './money.ts';
import { badRequest, notFound, type Thing } from './refusals.ts';
import type { Edited } from './revisions.ts';
import type { Shop } from './shop.ts';
import { byId, type StoreData } from './state.ts';
import { days, type Condition, type Part, type Span, type Table, type Wanted } from './table.ts';
import type { WholeStore } from './whole-store.ts';

export type { Right };

export interface RouteOptions<Body> {
  /** Any one of them will do. Without it a sign-in is enough. */
  needs?: Right[];
  /** Answers without a token as well; the shop's user is then `nobody`. */
  open?: boolean;
  /** Reads the JSON body; without it a body is ignored. */
  body?: Reader<Body>;
  /** A page for people, whose address does not begin with "/api". */
  outsideApi?: boolean;
  /** Takes a file from a form. */
  upload?: boolean;
  /** Works on the store as a whole, and so outside of any change of its records. */
  whole?: boolean;
  /** Answers a repeated request from the record it made; without it the first reply is kept. */
  retell?: Retell;
  /** Answers with such records, which bring their revisions. */
  gives?: Edited;
  /** Edits the record that its path names. */
  edits?: Edited;
  /** Expects that record to be as the caller saw it, but edits nothing: a cancellation, for one. */
  expects?: Edited;
}

export interface Route {
  method: 'GET' | 'POST' | 'PUT' | 'DELETE';
  path: string;
  options: RouteOptions<unknown>;
  handler: (shop: Shop, call: Call<unknown>) => unknown;
}

/**
 * One endpoint. The handler's result is sent as JSON; `undefined` is an empty reply and a `Download`
 * a file. A `Refusal` may be thrown at any point: what was written before it is undone.
 */
export function route<Body = undefined>(
  method: Route['method'],
  path: string,
  options: RouteOptions<Body>,
  handler: (shop: Shop, call: Call<Body>) => unknown,
): Route {
  const { gives, edits, expects = edits } = options;
  const withRevisions = (shop: Shop, call: Call<Body>) => {
    expects?.refuseOutdated(shop, call);
    const reply = handler(shop, call);
    edits?.raise(shop, edits.idIn(call));
    return gives && reply ? gives.give(shop.data, reply) : reply;
  };
  const retell: Retell | undefined =
    gives && options.retell && ((data, id) => gives.give(data, options.retell!(data, id)));
  const handled = { ...options, ...(retell && { retell }) };
  return { method, path, options: handled, handler: withRevisions as Route['handler'] };
}

export const signedIn = {};
export const anyone = { open: true };

/** What a request brings beside the shop. */
export interface Call<Body = unknown> {
  body: Body;
  /** The `:id` of the path. */
  id: number;
  /** Any other part of the path, as text. */
  param(name: string): string;
  query: Query;
  /** Of the record that the caller began with, in the body or the query; null when he knows none. */
  revision: number | null;
  /** The uploaded file. */
  file: Uint8Array;
  /** Writes an uploaded file that may be larger than the memory; for routes without `upload`. */
  saveFile(path: string): Promise<void>;
  header(name: string): string | null;
  /** Of the caller; empty where nobody has signed in. */
  token: string;
  /** Of the caller's screen: for what people read in a reply. */
  language: Language;
  /** Where the request comes from. */
  address: string;
  /** The port that was asked. */
  port: number;
  store: WholeStore;
  /** For a route that works outside of any change: one step of its own. Others are served in between. */
  change<T>(work: (shop: Shop) => T): T;
}

/** The query of an address: unknown keys are ignored and an empty value counts as missing. */
export class Query {
  private readonly values: URLSearchParams;

  constructor(values: URLSearchParams) {
    this.values = values;
  }

  text(key: string): string | null {
    return this.values.get(key)?.trim() || null;
  }

  flag(key: string): boolean {
    return this.text(key) === 'true';
  }

  num(key: string): number | null {
    const value = this.text(key);
    return value === null ? null : num(Number(value), key);
  }

  /** A whole number that is not negative, such as a page. */
  count(key: string, missing: number): number {
    return Math.max(Math.trunc(this.num(key) ?? missing), 0);
  }

  day(key: string): string | null {
    const value = this.text(key);
    return value === null ? null : day(value.slice(0, 10), key);
  }

  /** A date that the request cannot do without. */
  requiredDay(key: string): string {
    const value = this.day(key);
    if (!value) {
      throw badRequest({ en: `"${key}" is missing.`, ar: `القيمة "${key}" مطلوبة.` });
    }
    return value;
  }

  /** The days asked for, both included; a missing end is open. */
  span(fromKey: string, toKey: string): Span {
    return days(this.day(fromKey), this.day(toKey));
  }

  /** Tells whether a date lies within those days. */
  days(fromKey: string, toKey: string): (date: string) => boolean {
    const { from, to } = this.span(fromKey, toKey);
    return (date) => date >= (from ?? '') && date <= (to ?? '~');
  }

  currency(key: string): CurrencyCode | null {
    const value = this.text(key);
    return value === null ? null : currency(value, key);
  }

  /**
   * How the screen shows base amounts: in `displayCurrency` at `todaysRate`. Without both they stay
   * in base; the rate is then the store's.
   */
  display(data: StoreData): Denomination {
    const currencyRate = this.num('todaysRate') ?? 0;
    const currencyMode = currencyRate > 0 ? this.currency('displayCurrency') : null;
    return currencyMode
      ? { currencyMode, currencyRate }
      : { currencyMode: baseCurrency(data), currencyRate: sharedRate(data).rate ?? 1 };
  }

  /** The word sent, when it is one of those known. */
  choice<T extends string>(key: string, known: readonly T[], missing: T): T {
    return known.find((word) => word === this.text(key)) ?? missing;
  }
}

/** The page that `page` and `size` ask for; `reply` is only made for the rows on it. */
export function paged<Row, Reply = Row>(
  rows: Row[],
  query: Query,
  size: number,
  reply: (row: Row) => Reply = (row) => row as unknown as Reply,
): PagedResult<Reply> {
  const { page, perPage, totalPages, last } = pageOf(rows.length, query, size);
  const content = rows.slice(page * perPage, (page + 1) * perPage).map(reply);
  return { content, totalElements: rows.length, totalPages, page, last };
}

/** The same straight from a table, of which no more than the page is read. */
export function pagedTable<Row extends { id: number }, Piece, Reply>(
  table: Table<Row, Piece>,
  wanted: Wanted<Piece>,
  order: Pick<Part<Piece>, 'by' | 'direction'>,
  query: Query,
  size: number,
  reply: (row: Row) => Reply,
  more?: Condition,
): PagedResult<Reply> {
  const totalElements = table.count(wanted, more);
  const { page, perPage, totalPages, last } = pageOf(totalElements, query, size);
  const rows = table.part(wanted, { ...order, skip: page * perPage, take: perPage }, more);
  return { content: rows.map(reply), totalElements, totalPages, page, last };
}

/** As many as any screen asks for: more would fill the memory. */
const largestPage = 500;

function pageOf(totalElements: number, query: Query, size: number) {
  const page = query.count('page', 0);
  const perPage = Math.min(query.count('size', size) || size, largestPage);
  const totalPages = Math.ceil(totalElements / perPage);
  return { page, perPage, totalPages, last: page >= totalPages - 1 };
}

/** The record with this id, or a 404. */
export function find<T extends { id: number }>(
  rows: T[] | Pick<Table<T>, 'get'>,
  id: number,
  what: Thing,
  owner?: string,
): T {
  const row = Array.isArray(rows) ? byId(rows, id) : rows.get(id);
  if (!row) throw notFound(what, id, owner);
  return row;
}

/** What records in memory are found by. A record that changes is another object. */
const knownWords = new WeakMap<object, string>();

/** Keeps those that a search means, by the texts that each is found by. */
export function searched<T extends object>(
  records: T[],
  search: string,
  textsOf: (record: T) => (string | null | undefined)[],
): T[] {
  const wanted = searchFor(search);
  return records.filter((record) => {
    let words = knownWords.get(record);
    if (words === undefined) knownWords.set(record, (words = wordsOf(...textsOf(record))));
    return wanted.isIn(words);
  });
}

/** The same for a table whose rows have their `words` in a column. */
export function meant(search: string): Condition {
  const { forms } = searchFor(search);
  return { sql: forms.map(() => 'instr(words, ?) > 0').join(' OR '), values: forms };
}

/**
 * Raw bytes, saved under `name` or, without one, shown in place. What is `lasting` never changes under
 * the same address, and is asked for once.
 */
export class Download {
  readonly name: string | null;
  readonly type: string;
  readonly bytes: Uint8Array<ArrayBuffer>;
  readonly lasting: boolean;

  constructor(
    name: string | null,
    type: string,
    content: Uint8Array | string,
    { lasting = false } = {},
  ) {
    this.name = name;
    this.type = type;
    this.bytes = new Uint8Array(Buffer.from(content as Uint8Array));
    this.lasting = lasting;
  }
}

/** What may be larger than the memory: it is read while it is sent. */
export class LargeDownload {
  readonly name: string;
  readonly type: string;
  readonly content: Readable;
  readonly size: number;

  constructor(name: string, type: string, content: Readable, size: number) {
    this.name = name;
    this.type = type;
    this.content = content;
    this.size = size;
  }
}
