import type { Language } from '../src/app/core/i18n/dictionary';
import type { ApiError } from '../src/app/core/records/server';

/** What people read, in each language of the application. */
export type Words = Record<Language, string>;

/** Says no to a request, in words people can read. Whatever the request had written is undone. */
export class Refusal extends Error {
  readonly status: 400 | 401 | 403 | 404 | 409 | 429;
  readonly words: Words;
  readonly details: Omit<ApiError, 'message'>;

  /** The log keeps the English words. */
  constructor(
    status: Refusal['status'],
    words: Words | string,
    details: Omit<ApiError, 'message'> = {},
  ) {
    const both = typeof words === 'string' ? { en: words, ar: words } : words;
    super(both.en);
    this.status = status;
    this.words = both;
    this.details = details;
  }
}

/** The request itself is wrong. */
export const badRequest = (words: Words | string, details?: Omit<ApiError, 'message'>) =>
  new Refusal(400, words, details);

/** The caller lacks the right. */
export const forbidden = (
  words: Words | string = {
    en: 'You do not have permission to do this.',
    ar: 'ليس لديك صلاحية للقيام بذلك.',
  },
) => new Refusal(403, words);

export const notFound = (what: string) => new Refusal(404, `${what} not found.`);

/** The state of the data forbids it. */
export const conflict = (words: Words | string, details?: Omit<ApiError, 'message'>) =>
  new Refusal(409, words, details);
