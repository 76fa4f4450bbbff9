import type { CurrencyCode } from '../src/app/core/records/values';
import { fieldNames } from './field-names.ts';
import { grouped, largestAmount } from './money.ts';
import { badRequest, type Words } from './refusals.ts';

/**
 * Takes one value out of a request body, or refuses the request. `undefined` is a missing field.
 * Nothing reaches the journals that has not come through one of these.
 */
export type Reader<T> = (value: unknown, name: string) => T;

/** Items of a list have the list's name. What an address asks for is called as it is written there. */
function called(name: string): Words {
  const field = name.replace(/\[\d+\]$/, '');
  return {
    en: field.replace(/(?<=[a-z])[A-Z]/g, (letter) => ` ${letter.toLowerCase()}`),
    ar: (fieldNames as Record<string, string>)[field] ?? field,
  };
}

const expected = (name: string, en: string, ar: string) =>
  badRequest({
    en: `"${called(name).en}" must be ${en}.`,
    ar: `القيمة «${called(name).ar}» يجب أن تكون ${ar}.`,
  });

const empty = (name: string) =>
  badRequest({
    en: `"${called(name).en}" must not be empty.`,
    ar: `القيمة «${called(name).ar}» مطلوبة.`,
  });

/** As typed, blanks included; may be empty. */
export const text: Reader<string> = (value, name) => {
  if (typeof value !== 'string') throw expected(name, 'a text', 'نصاً');
  return value;
};

/** Trimmed and not empty. */
export const filledText: Reader<string> = (value, name) => {
  const trimmed = text(value, name).trim();
  if (!trimmed) throw empty(name);
  return trimmed;
};

export const textUpTo =
  (most: number, reader = text): Reader<string> =>
  (value, name) => {
    const read = reader(value, name);
    if (read.length > most)
      throw expected(name, `at most ${most} letters long`, `من ${most} حرف على الأكثر`);
    return read;
  };

/** A picture in one of these formats, as a data URL. */
export const pictureUpTo =
  (kilobytes: number, formats: string[]): Reader<string> =>
  (value, name) => {
    const [, format = '', data = ''] =
      /^data:image\/([a-z]+);base64,([A-Za-z0-9+/]+=*)$/.exec(text(value, name)) ?? [];
    if (!formats.includes(format))
      throw expected(name, `a picture (${formats.join(', ')})`, `صورة (${formats.join('، ')})`);
    if (Buffer.byteLength(data, 'base64') > kilobytes * 1024) {
      throw expected(
        name,
        `no larger than ${kilobytes} KB`,
        `بحجم ${kilobytes} كيلوبايت على الأكثر`,
      );
    }
    return value as string;
  };

export const num: Reader<number> = (value, name) => {
  if (typeof value !== 'number' || Number.isNaN(value)) throw expected(name, 'a number', 'رقماً');
  if (Math.abs(value) > largestAmount)
    throw expected(
      name,
      `no larger than ${grouped(largestAmount)}`,
      `${grouped(largestAmount)} على الأكثر`,
    );
  return value;
};

export const numFrom =
  (least: number, most = Infinity): Reader<number> =>
  (value, name) => {
    const read = num(value, name);
    if (read < least || read > most) {
      throw most === Infinity
        ? expected(name, `at least ${grouped(least)}`, `${grouped(least)} على الأقل`)
        : expected(
            name,
            `from ${grouped(least)} to ${grouped(most)}`,
            `من ${grouped(least)} إلى ${grouped(most)}`,
          );
    }
    return read;
  };

export const positive: Reader<number> = (value, name) => {
  if (num(value, name) <= 0) throw expected(name, 'above 0', 'أكبر من الصفر');
  return value as number;
};

export const intFrom =
  (least: number, most = Infinity): Reader<number> =>
  (value, name) => {
    if (!Number.isSafeInteger(value)) throw expected(name, 'a whole number', 'رقماً صحيحاً');
    return numFrom(least, most)(value, name);
  };

/** The id of another record; whether that exists is for the handler to find out. */
export const id = intFrom(0);

export const bool: Reader<boolean> = (value, name) => {
  if (typeof value !== 'boolean') throw expected(name, 'true or false', 'نعم أو لا');
  return value;
};

export const oneOf =
  <T extends string | number>(...allowed: T[]): Reader<T> =>
  (value, name) => {
    if (!allowed.includes(value as T))
      throw expected(name, `one of ${allowed.join(', ')}`, `إحدى هذه: ${allowed.join('، ')}`);
    return value as T;
  };

export const currency: Reader<CurrencyCode> = oneOf('USD', 'SYP');

const dayForm = /^\d{4}-\d\d-\d\d$/;
const timeForm = /^\d{4}-\d\d-\d\dT\d\d:\d\d(:\d\d)?(\.\d+)?$/;

function exists(day: string): boolean {
  const date = new Date(`${day}T00:00:00Z`);
  return !Number.isNaN(date.getTime()) && date.toISOString().startsWith(day);
}

export const day: Reader<string> = (value, name) => {
  if (typeof value !== 'string' || !dayForm.test(value) || !exists(value)) {
    throw expected(name, 'a day such as 2026-03-07', 'تاريخاً مثل 2026-03-07');
  }
  return value;
};

/** Date and time, or a day alone, which then begins at midnight. */
export const time: Reader<string> = (value, name) => {
  if (typeof value === 'string' && dayForm.test(value)) return `${day(value, name)}T00:00:00`;
  if (typeof value !== 'string' || !timeForm.test(value) || Number.isNaN(Date.parse(value))) {
    throw expected(name, 'a time such as 2026-03-07T14:05:09', 'وقتاً مثل 2026-03-07T14:05:09');
  }
  return `${day(value.slice(0, 10), name)}T${value.slice(11, 16)}:${value.slice(17, 19) || '00'}`;
};

/** Missing and null are the same. */
export const optional =
  <T>(reader: Reader<T>): Reader<T | null> =>
  (value, name) =>
    value === undefined || value === null ? null : reader(value, name);

export const orElse =
  <T>(reader: Reader<T>, missing: T): Reader<T> =>
  (value, name) =>
    value === undefined || value === null ? missing : reader(value, name);

export const list =
  <T>(reader: Reader<T>): Reader<T[]> =>
  (value, name) => {
    if (!Array.isArray(value)) throw expected(name, 'a list', 'قائمة');
    return value.map((item, index) => reader(item, `${name}[${index}]`));
  };

export const filledList =
  <T>(reader: Reader<T>): Reader<T[]> =>
  (value, name) => {
    const items = list(reader)(value, name);
    if (items.length === 0) throw empty(name);
    return items;
  };

/** Reads the named fields and drops all others. One that a refusal has no name for does not compile. */
export const record =
  <T extends { [K in keyof T]: K extends keyof typeof fieldNames ? unknown : never }>(fields: {
    [K in keyof T]-?: Reader<T[K]>;
  }): Reader<T> =>
  (value, name) => {
    if (typeof value !== 'object' || value === null || Array.isArray(value)) {
      throw expected(name, 'a record', 'سجلاً');
    }
    const read: Partial<T> = {};
    for (const key of Object.keys(fields) as (keyof T & string)[]) {
      read[key] = fields[key]((value as Record<string, unknown>)[key], key);
    }
    return read as T;
  };
