import type { ApiError } from '../src/app/core/records/server';

/** Says no to a request, in words people can read. Whatever the request had written is undone. */
export class Refusal extends Error {
  readonly status: 400 | 401 | 403 | 404 | 409;
  readonly details: Omit<ApiError, 'message'>;

  constructor(status: Refusal['status'], message: string, details: Omit<ApiError, 'message'> = {}) {
    super(message);
    this.status = status;
    this.details = details;
  }
}

/** The request itself is wrong. */
export const badRequest = (message: string, details?: Omit<ApiError, 'message'>) =>
  new Refusal(400, message, details);

/** The caller lacks the right. */
export const forbidden = (message = 'You do not have permission to do this.') =>
  new Refusal(403, message);

export const notFound = (what: string) => new Refusal(404, `${what} not found.`);

/** The state of the data forbids it. */
export const conflict = (message: string, details?: Omit<ApiError, 'message'>) =>
  new Refusal(409, message, details);
