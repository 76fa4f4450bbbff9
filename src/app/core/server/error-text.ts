import type { ApiError } from '../records/server';

/** Refused because the record, or a sum, is no longer what the screen showed. */
export const hasChangedMeanwhile = (failure: unknown): failure is { error: ApiError } =>
  (failure as { error?: Partial<ApiError> | null } | null)?.error?.code === 'CHANGED_MEANWHILE';

/** What a failed request says to the user: the server's own message, else the screen's text. */
export function errorText(error: unknown, fallback: string): string {
  const body = (error as { error?: unknown } | null)?.error;
  const message = (body as { message?: unknown } | null | undefined)?.message;
  return typeof message === 'string' && message.trim() !== '' ? message : fallback;
}
